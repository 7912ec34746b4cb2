namespace Pobbles.GameNet;

/// <summary>Writes and reads the protocol's messages and enums, each under its key.</summary>
public sealed class ProtoBufSerializer
{
    /// <summary>Every message and enum type with its key. The keys never reach the wire.</summary>
    public static IReadOnlyDictionary<Type, int> knownTypes { get; } =
        ProtocolCatalogue.s_knownTypes.Select((a_known, a_key) => (a_known.Type, a_key)).ToDictionary(a_pair => a_pair.Type, a_pair => a_pair.a_key);

    public int GetKeyImpl(Type a_type) => knownTypes.GetValueOrDefault(a_type, -1);

    public void Serialize(int a_key, object a_value, ProtoWriter a_writer)
    {
        if (Known(a_key) is not { } known) return;
        if (known.Members != null) a_writer.Enum(1 << 3, (int)a_value, known.Members);
        else ((ProtocolMessage)a_value).Write(a_writer);
    }

    public object? Deserialize(int a_key, object? a_value, ProtoReader a_reader)
    {
        if (Known(a_key) is not { } known) return null;
        if (known.Members != null) return Enum.ToObject(known.Type, a_reader.Enum(known.Members));
        ProtocolMessage message = (ProtocolMessage?)a_value ?? known.Create!();
        message.Read(a_reader);
        return message;
    }

    /// <summary>The bytes of a root message.</summary>
    public byte[] Serialize(ProtocolMessage a_message)
    {
        int key = GetKeyImpl(a_message.GetType());
        if (key < 0) throw new ProtocolException("Unexpected sub-type: " + a_message.GetType().FullName);
        ProtoWriter writer = new();
        Serialize(key, a_message, writer);
        return writer.Written.ToArray();
    }

    /// <summary>The root message that the bytes hold, all of them.</summary>
    public T Deserialize<T>(byte[] a_bytes, int a_start = 0) where T : ProtocolMessage, new()
    {
        return (T)Deserialize(GetKeyImpl(typeof(T)), new T(), new ProtoReader(a_bytes, a_start))!;
    }

    private static KnownType? Known(int a_key) => a_key >= 0 && a_key < ProtocolCatalogue.s_knownTypes.Length ? ProtocolCatalogue.s_knownTypes[a_key] : null;
}

/// <summary>A message type with the way to make one, or an enum type with its members.</summary>
internal sealed record KnownType(Type Type, Func<ProtocolMessage>? Create, EnumMembers? Members);
