using System.Reflection;
using Gamenet.Network.Proto;
using Google.Protobuf;
using Google.Protobuf.Reflection;

namespace Pobbles.GameNet.Tests;

/// <summary>The protocol as another implementation sees it, and random messages that both sides hold alike.</summary>
internal static class Peer
{
    public static IReadOnlyDictionary<string, MessageDescriptor> Messages { get; } = AllFiles(EnvelopeReflection.Descriptor)
        .Distinct().SelectMany(a_file => a_file.MessageTypes).SelectMany(WithNested)
        .ToDictionary(a_message => a_message.FullName[(a_message.File.Package.Length + 1)..]);

    /// <summary>Fills one message of ours and the peer's twin of it with the same random values.</summary>
    public static (ProtocolMessage Ours, IMessage Theirs) Random(string a_name, Random a_random, int a_depth = 0)
    {
        MessageDescriptor descriptor = Messages[a_name];
        Type type = typeof(ProtocolMessage).Assembly.GetType("Pobbles.GameNet." + a_name.Replace('.', '+'), true)!;
        ProtocolMessage ours = (ProtocolMessage)Activator.CreateInstance(type)!;
        IMessage theirs = descriptor.Parser.ParseFrom([]) is { } empty ? empty : throw new InvalidOperationException();
        foreach (FieldDescriptor field in descriptor.Fields.InDeclarationOrder())
        {
            PropertyInfo property = type.GetProperty(field.Name)!;
            bool nested = field.FieldType == FieldType.Message;
            if (field.IsRepeated)
            {
                System.Collections.IList ourList = (System.Collections.IList)property.GetValue(ours)!;
                System.Collections.IList theirList = (System.Collections.IList)field.Accessor.GetValue(theirs);
                for (int count = a_random.Next(nested && a_depth > 1 ? 1 : 4); count > 0; count--)
                {
                    (object our, object their) = Value(field, a_random, a_depth);
                    ourList.Add(our);
                    theirList.Add(their);
                }
            }
            else if (field.IsRequired || a_random.Next(nested ? 8 : 2) == 0)
            {
                (object our, object their) = Value(field, a_random, a_depth);
                property.SetValue(ours, our);
                // An optional value at its default stays off the wire.
                if (field.IsRequired || !(our is 0 or 0L or 0UL or 0f or false or "" || (our is Enum && (int)our == 0))) field.Accessor.SetValue(theirs, their);
            }
        }
        return (ours, theirs);
    }

    private static (object Ours, object Theirs) Value(FieldDescriptor a_field, Random a_random, int a_depth)
    {
        switch (a_field.FieldType)
        {
            case FieldType.Message:
                (ProtocolMessage ours, IMessage theirs) = Random(a_field.MessageType.FullName[(a_field.MessageType.File.Package.Length + 1)..], a_random, a_depth + 1);
                return (ours, theirs);
            case FieldType.Enum:
                int number = a_field.EnumType.Values[a_random.Next(a_field.EnumType.Values.Count)].Number;
                string name = a_field.EnumType.FullName[(a_field.EnumType.File.Package.Length + 1)..].Replace('.', '+');
                return (Enum.ToObject(typeof(ProtocolMessage).Assembly.GetType("Pobbles.GameNet." + name, true)!, number), Enum.ToObject(a_field.EnumType.ClrType, number));
            case FieldType.Bytes:
                byte[] bytes = new byte[a_random.Next(3) * a_random.Next(200)];
                a_random.NextBytes(bytes);
                return (bytes, ByteString.CopyFrom(bytes));
        }
        object value = a_field.FieldType switch
        {
            FieldType.String => string.Concat(Enumerable.Repeat("Añ島🏝", a_random.Next(3) * a_random.Next(30))),
            FieldType.Bool => a_random.Next(2) == 0,
            FieldType.Int32 or FieldType.SInt32 => (int)Number(a_random),
            FieldType.Int64 => Number(a_random),
            FieldType.Fixed64 => (ulong)Number(a_random),
            FieldType.Float => (float)Number(a_random) / 7,
            _ => throw new NotSupportedException(a_field.FieldType.ToString()),
        };
        return (value, value);
    }

    private static long Number(Random a_random) => a_random.Next(4) == 0 ? 0 : a_random.NextInt64(long.MinValue, long.MaxValue) >> a_random.Next(64);

    private static IEnumerable<FileDescriptor> AllFiles(FileDescriptor a_file) => a_file.Dependencies.SelectMany(AllFiles).Append(a_file);

    private static IEnumerable<MessageDescriptor> WithNested(MessageDescriptor a_message) => a_message.NestedTypes.SelectMany(WithNested).Prepend(a_message);
}
