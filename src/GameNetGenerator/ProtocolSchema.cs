using System;
using System.Collections.Generic;
using System.Linq;

namespace Pobbles.GameNetGenerator;

internal sealed class SchemaException(string a_message) : Exception(a_message);

internal enum FieldRule { Required, Optional, Repeated }

internal sealed class FieldSchema(FieldRule a_rule, string a_type, string a_name, int a_number)
{
    public FieldRule Rule => a_rule;
    public string Type => a_type;
    public string Name => a_name;
    public int Number => a_number;
}

/// <summary>A message or an enum: its place in the protocol and in the code.</summary>
internal abstract class TypeSchema(string a_package, string a_name)
{
    /// <summary>The name within the package, with a dot after each outer message; also the name in C#.</summary>
    public string Name => a_name;
    public string FullName => a_package + "." + a_name;
    public string Package => a_package;
    public string ShortName => a_name.Substring(a_name.LastIndexOf('.') + 1);
    public bool IsIn(string a_outer) => a_name == a_outer + "." + ShortName;
}

internal sealed class MessageSchema(string a_package, string a_name) : TypeSchema(a_package, a_name)
{
    public List<FieldSchema> Fields { get; } = [];
}

internal sealed class EnumSchema(string a_package, string a_name) : TypeSchema(a_package, a_name)
{
    public List<(string Name, int Number)> Members { get; } = [];
}

internal sealed class ProtocolSchema
{
    public List<MessageSchema> Messages { get; } = [];
    public List<EnumSchema> Enums { get; } = [];

    /// <summary>The type that a field names, looked up from the inside out as the language says.</summary>
    public TypeSchema Resolve(MessageSchema a_owner, string a_type)
    {
        string scope = a_owner.FullName;
        while (true)
        {
            string name = scope.Length == 0 ? a_type : scope + "." + a_type;
            TypeSchema? found = Messages.Concat<TypeSchema>(Enums).FirstOrDefault(a_known => a_known.FullName == name);
            if (found != null) return found;
            if (scope.Length == 0) throw new SchemaException($"{a_owner.FullName}: there is no type {a_type}");
            scope = scope.Substring(0, Math.Max(0, scope.LastIndexOf('.')));
        }
    }
}
