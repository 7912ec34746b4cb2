/*
 * Builds pairs of equal random messages, one of our own type and one of the Google.Protobuf type
 * of the same name, so that tests can compare how both are serialised. Messages finds the schema's
 * descriptors, and Random walks the fields of one of them and sets the chosen values on both
 * sides. Value draws a single value and calls Random again for a nested message. The caller's
 * generator is passed all the way down, so one seed gives one sequence of messages.
 */
using System.Reflection;
using Gamenet.Network.Proto;
using Google.Protobuf;
using Google.Protobuf.Reflection;

namespace Pobbles.GameNet.Tests;

/// <summary>An independent implementation of the protocol, and random messages that are equal in both.</summary>
internal static class Peer
{
    /// <summary>
    /// The key is the full name without the package and its dot, so a nested message is found as
    /// Outer.Inner. Distinct is needed because a file imported along two paths turns up twice, and
    /// ToDictionary throws on a duplicate key.
    /// </summary>
    public static IReadOnlyDictionary<string, MessageDescriptor> Messages { get; } =
        AllFiles(EnvelopeReflection.Descriptor)
            .Distinct()
            .SelectMany(a_File => a_File.MessageTypes)
            .SelectMany(WithNested)
            .ToDictionary(a_Message => a_Message.FullName[(a_Message.File.Package.Length + 1)..]);

    /// <summary>Fills one of our messages and the peer's equivalent with the same random values.</summary>
    public static (ProtocolMessage Ours, IMessage Theirs) Random(string a_Name, Random a_Random, int a_Depth = 0)
    {
        MessageDescriptor descriptor = Messages[a_Name];
        // Reflection joins a nested type to its outer one with a plus, hence the Replace. A
        // message without a class of ours throws here.
        Type type = typeof(ProtocolMessage).Assembly.GetType("Pobbles.GameNet." + a_Name.Replace('.', '+'), true)!;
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
                // Lists get zero to three items, but lists of messages stay empty from depth 2 on,
                // which limits how far nesting multiplies.
                for (int count = a_Random.Next(nested && a_Depth > 1 ? 1 : 4); count > 0; count--)
                {
                    (object our, object their) = Value(field, a_Random, a_Depth);
                    ourList.Add(our);
                    theirList.Add(their);
                }
            }
            else if (field.IsRequired || a_Random.Next(nested ? 8 : 2) == 0)
            {
                (object our, object their) = Value(field, a_Random, a_Depth);
                // Ours gets the value even if it is the default, while theirs then stays unset,
                // which tests that our serialiser leaves it out. An empty byte array does not
                // count as a default and is set on both.
                property.SetValue(ours, our);
                // An optional value at its default is not serialised.
                if (field.IsRequired || !(our is 0 or 0L or 0UL or 0f or false or "" || (our is Enum && (int)our == 0)))
                    field.Accessor.SetValue(theirs, their);
            }
        }
        return (ours, theirs);
    }

    static (object Ours, object Theirs) Value(FieldDescriptor a_Field, Random a_Random, int a_Depth)
    {
        switch (a_Field.FieldType)
        {
            case FieldType.Message:
                (ProtocolMessage ours, IMessage theirs) = Random(
                    a_Field.MessageType.FullName[(a_Field.MessageType.File.Package.Length + 1)..],
                    a_Random,
                    a_Depth + 1
                );
                return (ours, theirs);
            case FieldType.Enum:
                int number = a_Field.EnumType.Values[a_Random.Next(a_Field.EnumType.Values.Count)].Number;
                string name = a_Field.EnumType.FullName[(a_Field.EnumType.File.Package.Length + 1)..].Replace('.', '+');
                return (
                    Enum.ToObject(typeof(ProtocolMessage).Assembly.GetType("Pobbles.GameNet." + name, true)!, number),
                    Enum.ToObject(a_Field.EnumType.ClrType, number)
                );
            case FieldType.Bytes:
                byte[] bytes = new byte[a_Random.Next(3) * a_Random.Next(200)];
                a_Random.NextBytes(bytes);
                return (bytes, ByteString.CopyFrom(bytes));
        }
        // The text mixes characters of one to four UTF-8 bytes, so a length counted in characters
        // would show. A field type not listed throws rather than go untested.
        object value = a_Field.FieldType switch
        {
            FieldType.String => string.Concat(Enumerable.Repeat("Añ島🏝", a_Random.Next(3) * a_Random.Next(30))),
            FieldType.Bool => a_Random.Next(2) == 0,
            FieldType.Int32 or FieldType.SInt32 => (int)Number(a_Random),
            FieldType.Int64 => Number(a_Random),
            FieldType.Fixed64 => (ulong)Number(a_Random),
            FieldType.Float => (float)Number(a_Random) / 7,
            _ => throw new NotSupportedException(a_Field.FieldType.ToString()),
        };
        return (value, value);
    }

    /// <summary>
    /// A quarter are zero. The others are shifted right by 0 to 63 bits with their sign kept, so
    /// numbers of every size occur.
    /// </summary>
    static long Number(Random a_Random) =>
        a_Random.Next(4) == 0 ? 0 : a_Random.NextInt64(long.MinValue, long.MaxValue) >> a_Random.Next(64);

    static IEnumerable<FileDescriptor> AllFiles(FileDescriptor a_File) => a_File.Dependencies.SelectMany(AllFiles).Append(a_File);

    static IEnumerable<MessageDescriptor> WithNested(MessageDescriptor a_Message) =>
        a_Message.NestedTypes.SelectMany(WithNested).Prepend(a_Message);
}
