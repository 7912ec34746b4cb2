namespace Pobbles.Engine;

/// <summary>A field that scene and template files may set, by its name without m_.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class AuthoredAttribute : Attribute;

/// <summary>Adding the component also adds the named one, unless the object has it.</summary>
[AttributeUsage(AttributeTargets.Class, AllowMultiple = true)]
public sealed class RequiresAttribute(Type a_Component) : Attribute
{
    public Type Component => a_Component;
}
