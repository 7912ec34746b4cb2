using System.Buffers;

namespace Pobbles.GameNet;

/// <summary>Base of every game-server message. The messages themselves are described in Protocol/*.proto.</summary>
public abstract class ProtocolMessage
{
    /// <summary>The raw bytes of unknown fields. They are written back after the known fields.</summary>
    public ArrayBufferWriter<byte>? extensionObject { get; set; }

    private protected abstract Type DeclaredType { get; }
    private protected abstract void WriteFields(ProtoWriter a_Writer);
    private protected abstract bool ReadField(int a_Number, ProtoReader a_Reader);

    internal void Write(ProtoWriter a_Writer)
    {
        if (GetType() != DeclaredType)
            throw new ProtocolException("Unexpected sub-type: " + GetType().FullName);
        WriteFields(a_Writer);
        if (extensionObject != null)
            a_Writer.Raw(extensionObject.WrittenSpan);
    }

    internal void Read(ProtoReader a_Reader)
    {
        for (int number = a_Reader.FieldNumber(); number > 0; number = a_Reader.FieldNumber())
        {
            if (!ReadField(number, a_Reader))
                (extensionObject ??= new ArrayBufferWriter<byte>()).Write(a_Reader.UnknownField());
        }
    }
}

/// <summary>Thrown when a message cannot be serialised or the input is not a valid message.</summary>
public sealed class ProtocolException(string a_Message) : Exception(a_Message);
