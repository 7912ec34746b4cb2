using System.Collections.Generic;
using System.Linq;
using System.Text;

namespace Pobbles.GameNetGenerator;

/// <summary>Writes the classes, enums and the table of known types that the schema describes.</summary>
internal sealed class MessageSource(ProtocolSchema a_schema)
{
    // Kind of wire value, C# type, method of the writer and the reader.
    private static readonly Dictionary<string, (int Wire, string Type, string Method)> s_scalars = new()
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

    private readonly StringBuilder m_text = new();
    private int m_depth;

    public string Write()
    {
        Line("// Written by the protocol generator from the .proto files.");
        Line("#nullable enable");
        Line("namespace Pobbles.GameNet;");
        foreach (EnumSchema schema in a_schema.Enums.Where(a_enum => a_enum.Name == a_enum.ShortName)) WriteEnum(schema);
        foreach (MessageSchema schema in a_schema.Messages.Where(a_message => a_message.Name == a_message.ShortName)) WriteMessage(schema);
        WriteKnownTypes();
        return m_text.ToString();
    }

    private void WriteEnum(EnumSchema a_enum)
    {
        Line($"public enum {a_enum.ShortName} {{ {string.Join(", ", a_enum.Members.Select(a_member => $"{a_member.Name} = {a_member.Number}"))} }}");
    }

    private void WriteMessage(MessageSchema a_message)
    {
        Line($"public partial class {a_message.ShortName} : ProtocolMessage");
        Open();
        foreach (EnumSchema schema in a_schema.Enums.Where(a_enum => a_enum.IsIn(a_message.Name))) WriteEnum(schema);
        foreach (MessageSchema schema in a_schema.Messages.Where(a_inner => a_inner.IsIn(a_message.Name))) WriteMessage(schema);
        foreach (FieldSchema field in a_message.Fields) WriteProperty(a_message, field);

        Line($"private protected override System.Type DeclaredType => typeof({a_message.Name});");
        Line("private protected override void WriteFields(ProtoWriter a_writer)");
        Open();
        foreach (FieldSchema field in a_message.Fields) WriteFieldWriter(a_message, field);
        Close();
        Line("private protected override bool ReadField(int a_number, ProtoReader a_reader)");
        Open();
        Line("switch (a_number)");
        Open();
        foreach (FieldSchema field in a_message.Fields) Line($"case {field.Number}: {FieldReader(a_message, field)}; return true;");
        Line("default: return false;");
        Close();
        Close();
        Close();
    }

    private void WriteProperty(MessageSchema a_message, FieldSchema a_field)
    {
        string type = CodeType(a_message, a_field);
        if (a_field.Rule == FieldRule.Repeated) Line($"public System.Collections.Generic.List<{type}> {a_field.Name} {{ get; }} = [];");
        else if (a_field.Type == "string" && a_field.Rule == FieldRule.Optional) Line($"public string {a_field.Name} {{ get; set; }} = \"\";");
        else Line($"public {type}{(IsReference(a_message, a_field) ? "?" : "")} {a_field.Name} {{ get; set; }}");
    }

    private void WriteFieldWriter(MessageSchema a_message, FieldSchema a_field)
    {
        string name = a_field.Name;
        if (a_field.Rule == FieldRule.Repeated)
        {
            Line($"foreach ({CodeType(a_message, a_field)} element in {name}) {WriteCall(a_message, a_field, "element")};");
            return;
        }
        string condition =
            a_field.Type == "string" && a_field.Rule == FieldRule.Optional ? $"if (!string.IsNullOrEmpty({name})) "
            : IsReference(a_message, a_field) ? $"if ({name} != null) "
            : a_field.Rule == FieldRule.Required ? ""
            : a_field.Type == "bool" ? $"if ({name}) "
            : $"if ({name} != 0) ";
        Line($"{condition}{WriteCall(a_message, a_field, name)};");
    }

    private string WriteCall(MessageSchema a_message, FieldSchema a_field, string a_value)
    {
        if (s_scalars.TryGetValue(a_field.Type, out var scalar)) return $"a_writer.{scalar.Method}({Header(a_field, scalar.Wire)}, {a_value})";
        TypeSchema type = a_schema.Resolve(a_message, a_field.Type);
        return type is MessageSchema
            ? $"a_writer.Message({Header(a_field, 2)}, {a_value})"
            : $"a_writer.Enum({Header(a_field, 0)}, (int){a_value}, ProtocolCatalogue.{MembersName(type)})";
    }

    private string FieldReader(MessageSchema a_message, FieldSchema a_field)
    {
        string value;
        if (s_scalars.TryGetValue(a_field.Type, out var scalar))
        {
            value = a_field.Type == "bytes" && a_field.Rule != FieldRule.Repeated ? $"a_reader.Bytes({a_field.Name})" : $"a_reader.{scalar.Method}()";
        }
        else
        {
            TypeSchema type = a_schema.Resolve(a_message, a_field.Type);
            value = type is EnumSchema ? $"({type.Name})a_reader.Enum(ProtocolCatalogue.{MembersName(type)})"
                : a_field.Rule == FieldRule.Repeated ? $"a_reader.Message(new {type.Name}())"
                : $"a_reader.Message({a_field.Name} ?? new {type.Name}())";
        }
        return a_field.Rule == FieldRule.Repeated ? $"{a_field.Name}.Add({value})" : $"{a_field.Name} = {value}";
    }

    private void WriteKnownTypes()
    {
        Line("internal static class ProtocolCatalogue");
        Open();
        foreach (EnumSchema schema in a_schema.Enums)
        {
            string numbers = string.Join(", ", schema.Members.Select(a_member => a_member.Number));
            Line($"internal static readonly EnumMembers {MembersName(schema)} = new(\"{schema.FullName}\", {numbers});");
        }
        Line("internal static readonly KnownType[] s_knownTypes =");
        Line("[");
        string[] first = ["RequestHeader", "ResponseHeader", "Error"];
        foreach (MessageSchema schema in a_schema.Messages.OrderBy(a_message => (System.Array.IndexOf(first, a_message.Name) + 4) % 4))
        {
            Line($"    new(typeof({schema.Name}), static () => new {schema.Name}(), null),");
        }
        foreach (EnumSchema schema in a_schema.Enums) Line($"    new(typeof({schema.Name}), null, {MembersName(schema)}),");
        Line("];");
        Close();
    }

    private string CodeType(MessageSchema a_message, FieldSchema a_field) =>
        s_scalars.TryGetValue(a_field.Type, out var scalar) ? scalar.Type : a_schema.Resolve(a_message, a_field.Type).Name;

    private bool IsReference(MessageSchema a_message, FieldSchema a_field) =>
        a_field.Type is "string" or "bytes" || (!s_scalars.ContainsKey(a_field.Type) && a_schema.Resolve(a_message, a_field.Type) is MessageSchema);

    private static string MembersName(TypeSchema a_enum) => "s_" + a_enum.Name.Replace(".", "");

    private static int Header(FieldSchema a_field, int a_wire) => (a_field.Number << 3) | a_wire;

    private void Line(string a_line) => m_text.Append(' ', m_depth * 4).Append(a_line).Append('\n');

    private void Open()
    {
        Line("{");
        m_depth++;
    }

    private void Close()
    {
        m_depth--;
        Line("}");
    }
}
