using System.Reflection;

namespace Pobbles.Game;

/// <summary>A button that invokes a parameterless method by name. The target and the name are set at run time.</summary>
public sealed class UIButtonHandler : Button
{
    public Component? scriptWithMethodToInvoke { get; set; }
    public string methodToInvoke { get; set; } = "";

    public override void Click()
    {
        base.Click();
        Component? target = scriptWithMethodToInvoke;
        if (!Interactable || !target.IsAlive() || string.IsNullOrEmpty(methodToInvoke))
            return;
        MethodInfo? method = target
            .GetType()
            .GetMethod(methodToInvoke, BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic, []);
        if (method == null)
            Log.Error($"{target.GetType().Name} has no method '{methodToInvoke}' without arguments.", this);
        else
            method.Invoke(target, BindingFlags.DoNotWrapExceptions, null, null, null);
    }
}
