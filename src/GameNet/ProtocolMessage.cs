using System.Buffers;

namespace Pobbles.GameNet;

/// <summary>Base of every game-server message. The messages themselves are described in Protocol/*.proto.</summary>
public abstract class ProtocolMessage
{
    /// <summary>The fields that this program does not know, as they came; they are written back after the known ones.</summary>
    public ArrayBufferWriter<byte>? extensionObject { get; private set; }

    private protected abstract Type DeclaredType { get; }
    private protected abstract void WriteFields(ProtoWriter a_writer);
    private protected abstract bool ReadField(int a_number, ProtoReader a_reader);

    internal void Write(ProtoWriter a_writer)
    {
        if (GetType() != DeclaredType) throw new ProtocolException("Unexpected sub-type: " + GetType().FullName);
        WriteFields(a_writer);
        if (extensionObject != null) a_writer.Raw(extensionObject.WrittenSpan);
    }

    internal void Read(ProtoReader a_reader)
    {
        for (int number = a_reader.FieldNumber(); number > 0; number = a_reader.FieldNumber())
        {
            if (!ReadField(number, a_reader)) (extensionObject ??= new ArrayBufferWriter<byte>()).Write(a_reader.UnknownField());
        }
    }
}

/// <summary>A message that cannot be written, or bytes that are no message.</summary>
public sealed class ProtocolException(string a_message) : Exception(a_message);
