/*
 * Turns the parsed schema into the text of one C# source file. Write emits the top-level enums and
 * messages, each message emitting its nested types inside its own class, and then the
 * ProtocolCatalogue that ProtoBufSerializer looks types up in. For each field, the property, the
 * write statement and the read case are derived separately from the same rule and type, so a
 * change to one usually needs a matching change in the others. The generated calls must also match
 * the method names and parameters of ProtoWriter and ProtoReader. All text goes through Line into
 * m_Text, indented by m_Depth.
 */
using System.Collections.Generic;
using System.Linq;
using System.Text;

namespace Pobbles.GameNetGenerator;

/// <summary>Writes the classes, enums and the table of known types that the schema describes.</summary>
internal sealed class MessageSource(ProtocolSchema a_Schema)
{
    // For each scalar type: its wire type, its C# type, and the name of its method in ProtoWriter and ProtoReader.
    static readonly Dictionary<string, (int Wire, string Type, string Method)> s_Scalars = new()
    {
        ["string"] = (2, "string", "String"),
        ["bytes"] = (2, "byte[]", "Bytes"),
        ["bool"] = (0, "bool", "Bool"),
        ["int32"] = (0, "int", "Int32"),
        ["int64"] = (0, "long", "Int64"),
        ["sint32"] = (0, "int", "SInt32"),
        ["fixed64"] = (1, "ulong", "Fixed64"),
        ["float"] = (5, "float", "Float"),
    };

    readonly StringBuilder m_Text = new();
    int m_Depth;

    /// <summary>
    /// Call it once per instance: m_Text is not cleared, so a second call would append everything
    /// again.
    /// </summary>
    public string Write()
    {
        Line("// Written by the protocol generator from the .proto files.");
        Line("#nullable enable");
        Line("namespace Pobbles.GameNet;");
        // Name equals ShortName only for a type outside any message; WriteMessage emits the nested
        // ones.
        foreach (EnumSchema schema in a_Schema.Enums.Where(a_Enum => a_Enum.Name == a_Enum.ShortName))
            WriteEnum(schema);
        foreach (MessageSchema schema in a_Schema.Messages.Where(a_Message => a_Message.Name == a_Message.ShortName))
            WriteMessage(schema);
        WriteKnownTypes();
        return m_Text.ToString();
    }

    void WriteEnum(EnumSchema a_Enum)
    {
        string members = string.Join(", ", a_Enum.Members.Select(a_Member => $"{a_Member.Name} = {a_Member.Number}"));
        Line($"public enum {a_Enum.ShortName} {{ {members} }}");
    }

    /// <summary>
    /// Calls itself for nested messages, so their classes end up inside this one at a greater
    /// m_Depth.
    /// </summary>
    void WriteMessage(MessageSchema a_Message)
    {
        Line($"public partial class {a_Message.ShortName} : ProtocolMessage");
        Open();
        foreach (EnumSchema schema in a_Schema.Enums.Where(a_Enum => a_Enum.IsIn(a_Message.Name)))
            WriteEnum(schema);
        foreach (MessageSchema schema in a_Schema.Messages.Where(a_Inner => a_Inner.IsIn(a_Message.Name)))
            WriteMessage(schema);
        foreach (FieldSchema field in a_Message.Fields)
            WriteProperty(a_Message, field);

        // ProtocolMessage.Write compares this with GetType() and throws for a subclass, whose
        // additional data would otherwise be lost silently.
        Line($"private protected override System.Type DeclaredType => typeof({a_Message.Name});");
        Line("private protected override void WriteFields(ProtoWriter a_Writer)");
        Open();
        foreach (FieldSchema field in a_Message.Fields)
            WriteFieldWriter(a_Message, field);
        Close();
        Line("private protected override bool ReadField(int a_Number, ProtoReader a_Reader)");
        Open();
        Line("switch (a_Number)");
        Open();
        foreach (FieldSchema field in a_Message.Fields)
            Line($"case {field.Number}: {FieldReader(a_Message, field)}; return true;");
        // False makes ProtocolMessage.Read keep the field's raw bytes in extensionObject, so
        // unknown fields survive being read and written again.
        Line("default: return false;");
        Close();
        Close();
        Close();
    }

    /// <summary>
    /// A list has no setter and starts empty, and an optional string starts as "". Other strings,
    /// bytes and messages are nullable and start as null, which WriteCondition takes to mean
    /// absent.
    /// </summary>
    void WriteProperty(MessageSchema a_Message, FieldSchema a_Field)
    {
        string type = CodeType(a_Message, a_Field);
        if (a_Field.Rule == FieldRule.Repeated)
            Line($"public System.Collections.Generic.List<{type}> {a_Field.Name} {{ get; }} = [];");
        else if (a_Field.Type == "string" && a_Field.Rule == FieldRule.Optional)
            Line($"public string {a_Field.Name} {{ get; set; }} = \"\";");
        else
            Line($"public {type}{(IsReference(a_Message, a_Field) ? "?" : "")} {a_Field.Name} {{ get; set; }}");
    }

    void WriteFieldWriter(MessageSchema a_Message, FieldSchema a_Field)
    {
        string name = a_Field.Name;
        // Each element gets its own header and is written even if it is zero or empty, because
        // skipping one would change the list's length. An empty list writes nothing.
        if (a_Field.Rule == FieldRule.Repeated)
        {
            Line($"foreach ({CodeType(a_Message, a_Field)} element in {name}) {WriteCall(a_Message, a_Field, "element")};");
            return;
        }
        Line($"{WriteCondition(a_Message, a_Field)}{WriteCall(a_Message, a_Field, name)};");
    }

    /// <summary>The "if" that skips a field with its default value; empty if the field is always written.</summary>
    string WriteCondition(MessageSchema a_Message, FieldSchema a_Field)
    {
        string name = a_Field.Name;
        // Must come before the IsReference test, which is also true for strings but would let ""
        // through.
        if (a_Field.Type == "string" && a_Field.Rule == FieldRule.Optional)
            return $"if (!string.IsNullOrEmpty({name})) ";
        // Comes before the test for Required, so a required string, bytes or message is also
        // skipped while it is null.
        if (IsReference(a_Message, a_Field))
            return $"if ({name} != null) ";
        if (a_Field.Rule == FieldRule.Required)
            return "";
        return a_Field.Type == "bool" ? $"if ({name}) " : $"if ({name} != 0) ";
    }

    /// <summary>
    /// Builds the call without its semicolon. An int32 field with number 3 gives a_Writer.Int32(24,
    /// Name), and a string with number 2 gives a_Writer.String(18, Name).
    /// </summary>
    string WriteCall(MessageSchema a_Message, FieldSchema a_Field, string a_Value)
    {
        if (s_Scalars.TryGetValue(a_Field.Type, out (int Wire, string Type, string Method) scalar))
            return $"a_Writer.{scalar.Method}({Header(a_Field, scalar.Wire)}, {a_Value})";
        TypeSchema type = a_Schema.Resolve(a_Message, a_Field.Type);
        return type is MessageSchema
            ? $"a_Writer.Message({Header(a_Field, 2)}, {a_Value})"
            : $"a_Writer.Enum({Header(a_Field, 0)}, (int){a_Value}, ProtocolCatalogue.{MembersName(type)})";
    }

    /// <summary>
    /// Builds the statement that stores one occurrence of a field. A single message is read into
    /// the object already there, so a second occurrence merges with the first, while a repeated one
    /// gets a new object each time.
    /// </summary>
    string FieldReader(MessageSchema a_Message, FieldSchema a_Field)
    {
        string value;
        if (s_Scalars.TryGetValue(a_Field.Type, out (int Wire, string Type, string Method) scalar))
        {
            value =
                a_Field.Type == "bytes" && a_Field.Rule != FieldRule.Repeated
                    ? $"a_Reader.Bytes({a_Field.Name})"
                    : $"a_Reader.{scalar.Method}()";
        }
        else
        {
            TypeSchema type = a_Schema.Resolve(a_Message, a_Field.Type);
            if (type is EnumSchema)
                value = $"({type.Name})a_Reader.Enum(ProtocolCatalogue.{MembersName(type)})";
            else if (a_Field.Rule == FieldRule.Repeated)
                value = $"a_Reader.Message(new {type.Name}())";
            else
                value = $"a_Reader.Message({a_Field.Name} ?? new {type.Name}())";
        }
        return a_Field.Rule == FieldRule.Repeated ? $"{a_Field.Name}.Add({value})" : $"{a_Field.Name} = {value}";
    }

    void WriteKnownTypes()
    {
        Line("internal static class ProtocolCatalogue");
        Open();
        // These fields must precede s_KnownTypes in the text. Static initialisers run in textual
        // order, so a table placed first would hold null for each enum's members, and
        // ProtoBufSerializer would take the enum for a message.
        foreach (EnumSchema schema in a_Schema.Enums)
        {
            string numbers = string.Join(", ", schema.Members.Select(a_Member => a_Member.Number));
            Line($"internal static readonly EnumMembers {MembersName(schema)} = new(\"{schema.FullName}\", {numbers});");
        }
        Line("internal static readonly KnownType[] s_KnownTypes =");
        Line("[");
        string[] first = ["RequestHeader", "ResponseHeader", "Error"];
        // An entry's index is the type's key. The names in first sort as 0, 1 and 2, and other
        // messages share 3 and keep the schema's order because OrderBy is stable.
        int SortKey(MessageSchema a_Message) =>
            first.Contains(a_Message.Name) ? System.Array.IndexOf(first, a_Message.Name) : first.Length;
        foreach (MessageSchema schema in a_Schema.Messages.OrderBy(SortKey))
            Line($"    new(typeof({schema.Name}), static () => new {schema.Name}(), null),");
        foreach (EnumSchema schema in a_Schema.Enums)
            Line($"    new(typeof({schema.Name}), null, {MembersName(schema)}),");
        Line("];");
        Close();
    }

    string CodeType(MessageSchema a_Message, FieldSchema a_Field) =>
        s_Scalars.TryGetValue(a_Field.Type, out (int Wire, string Type, string Method) scalar)
            ? scalar.Type
            : a_Schema.Resolve(a_Message, a_Field.Type).Name;

    /// <summary>
    /// Tells whether null is a possible value. WriteProperty and WriteCondition both rely on it, so
    /// the properties marked nullable are the ones tested for null. The scalar check keeps names
    /// such as int32 away from Resolve.
    /// </summary>
    bool IsReference(MessageSchema a_Message, FieldSchema a_Field) =>
        a_Field.Type is "string" or "bytes"
        || (!s_Scalars.ContainsKey(a_Field.Type) && a_Schema.Resolve(a_Message, a_Field.Type) is MessageSchema);

    /// <summary>
    /// Drops the dots, which an identifier cannot contain: Outer.Kind gives s_OuterKind.
    /// </summary>
    static string MembersName(TypeSchema a_Enum) => "s_" + a_Enum.Name.Replace(".", "");

    /// <summary>
    /// Computed here so that the generated code holds a plain number: field 5 with wire type 2
    /// gives 40 | 2 = 42.
    /// </summary>
    static int Header(FieldSchema a_Field, int a_Wire) => (a_Field.Number << 3) | a_Wire;

    void Line(string a_Line) => m_Text.Append(' ', m_Depth * 4).Append(a_Line).Append('\n');

    /// <summary>
    /// The brace is written before the depth grows, and Close lowers the depth first, so both
    /// braces align. Each Open needs its Close.
    /// </summary>
    void Open()
    {
        Line("{");
        m_Depth++;
    }

    void Close()
    {
        m_Depth--;
        Line("}");
    }
}
