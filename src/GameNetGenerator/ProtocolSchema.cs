using System;
using System.Collections.Generic;
using System.Linq;

namespace Pobbles.GameNetGenerator;

internal sealed class SchemaException(string a_Message) : Exception(a_Message);

internal enum FieldRule
{
    Required,
    Optional,
    Repeated,
}

internal sealed class FieldSchema(FieldRule a_Rule, string a_Type, string a_Name, int a_Number)
{
    public FieldRule Rule => a_Rule;
    public string Type => a_Type;
    public string Name => a_Name;
    public int Number => a_Number;
}

/// <summary>A message or enum, with its names in the protocol and in C#.</summary>
internal abstract class TypeSchema(string a_Package, string a_Name)
{
    /// <summary>The name within the package, with a dot after each outer message; also the name in C#.</summary>
    public string Name => a_Name;
    public string FullName => a_Package + "." + a_Name;
    public string Package => a_Package;
    public string ShortName => a_Name.Substring(a_Name.LastIndexOf('.') + 1);

    public bool IsIn(string a_Outer) => a_Name == a_Outer + "." + ShortName;
}

internal sealed class MessageSchema(string a_Package, string a_Name) : TypeSchema(a_Package, a_Name)
{
    public List<FieldSchema> Fields { get; } = [];
}

internal sealed class EnumSchema(string a_Package, string a_Name) : TypeSchema(a_Package, a_Name)
{
    public List<(string Name, int Number)> Members { get; } = [];
}

internal sealed class ProtocolSchema
{
    public List<MessageSchema> Messages { get; } = [];
    public List<EnumSchema> Enums { get; } = [];

    /// <summary>Finds a field's type by searching from the innermost scope outwards, as the .proto language requires.</summary>
    public TypeSchema Resolve(MessageSchema a_Owner, string a_Type)
    {
        string scope = a_Owner.FullName;
        while (true)
        {
            string name = scope.Length == 0 ? a_Type : scope + "." + a_Type;
            TypeSchema? found = Messages.Concat<TypeSchema>(Enums).FirstOrDefault(a_Known => a_Known.FullName == name);
            if (found != null)
                return found;
            if (scope.Length == 0)
                throw new SchemaException($"{a_Owner.FullName}: there is no type {a_Type}");
            scope = scope.Substring(0, Math.Max(0, scope.LastIndexOf('.')));
        }
    }
}
