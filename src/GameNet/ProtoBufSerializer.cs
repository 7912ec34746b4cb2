namespace Pobbles.GameNet;

/// <summary>Serialises the protocol's messages and enums. Each type is identified by an integer key.</summary>
public sealed class ProtoBufSerializer
{
    /// <summary>The key of every message and enum type. Keys are internal and are never sent.</summary>
    public static IReadOnlyDictionary<Type, int> knownTypes { get; } =
        ProtocolCatalogue
            .s_KnownTypes.Select((a_Known, a_Key) => (a_Known.Type, a_Key))
            .ToDictionary(a_Pair => a_Pair.Type, a_Pair => a_Pair.a_Key);

    public int GetKeyImpl(Type a_Type) => knownTypes.GetValueOrDefault(a_Type, -1);

    public void Serialize(int a_Key, object a_Value, ProtoWriter a_Writer)
    {
        if (Known(a_Key) is not { } known)
            return;
        if (known.Members != null)
            a_Writer.Enum(1 << 3, (int)a_Value, known.Members);
        else
            ((ProtocolMessage)a_Value).Write(a_Writer);
    }

    public object? Deserialize(int a_Key, object? a_Value, ProtoReader a_Reader)
    {
        if (Known(a_Key) is not { } known)
            return null;
        if (known.Members != null)
            return Enum.ToObject(known.Type, a_Reader.Enum(known.Members));
        ProtocolMessage message = (ProtocolMessage?)a_Value ?? known.Create!();
        message.Read(a_Reader);
        return message;
    }

    /// <summary>Serialises a root message.</summary>
    public byte[] Serialize(ProtocolMessage a_Message)
    {
        int key = GetKeyImpl(a_Message.GetType());
        if (key < 0)
            throw new ProtocolException("Unexpected sub-type: " + a_Message.GetType().FullName);
        ProtoWriter writer = new();
        Serialize(key, a_Message, writer);
        return writer.Written.ToArray();
    }

    /// <summary>Deserialises a root message from all bytes from <paramref name="a_Start"/> to the end.</summary>
    public T Deserialize<T>(byte[] a_Bytes, int a_Start = 0)
        where T : ProtocolMessage, new()
    {
        return (T)Deserialize(GetKeyImpl(typeof(T)), new T(), new ProtoReader(a_Bytes, a_Start))!;
    }

    static KnownType? Known(int a_Key) =>
        a_Key >= 0 && a_Key < ProtocolCatalogue.s_KnownTypes.Length ? ProtocolCatalogue.s_KnownTypes[a_Key] : null;
}

/// <summary>A message type with its factory, or an enum type with its valid values.</summary>
internal sealed record KnownType(Type Type, Func<ProtocolMessage>? Create, EnumMembers? Members);
