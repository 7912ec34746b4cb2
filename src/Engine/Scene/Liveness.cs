using System.Diagnostics.CodeAnalysis;

namespace Pobbles.Engine;

/// <summary>Null checks that treat destroyed objects and components as null.</summary>
public static class Liveness
{
    public static bool IsAlive([NotNullWhen(true)] this SceneObject? a_Object) => a_Object is { Destroyed: false };

    public static bool IsAlive([NotNullWhen(true)] this Component? a_Component) => a_Component is { Destroyed: false };

    /// <summary>Returns the object, or null if it was destroyed: <c>m_Building.OrNone()?.Open()</c>.</summary>
    public static SceneObject? OrNone(this SceneObject? a_Object) => a_Object.IsAlive() ? a_Object : null;

    /// <summary>Returns the component, or null if it was destroyed.</summary>
    public static T? OrNone<T>(this T? a_Component)
        where T : Component => a_Component.IsAlive() ? a_Component : null;
}
