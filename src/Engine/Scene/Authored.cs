namespace Pobbles.Engine;

/// <summary>Marks a field that scene and template files can set, by its name without the m_ prefix.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class AuthoredAttribute : Attribute;

/// <summary>Adding the marked component also adds the required one, unless the object already has it.</summary>
[AttributeUsage(AttributeTargets.Class, AllowMultiple = true)]
public sealed class RequiresAttribute(Type a_Component) : Attribute
{
    public Type Component => a_Component;
}
