using System.Reflection;

namespace Pobbles.Game;

/// <summary>A flowchart's call, resolved to a public method of a dialogue and to its arguments.</summary>
public sealed record FlowchartCall(MethodInfo Method, object?[] Arguments)
{
    /// <summary>Null if the class has no such method, or the arguments do not fit it.</summary>
    public static FlowchartCall? Resolve(Type a_Dialogue, Statement.Call a_Call) =>
        a_Dialogue
            .GetMethods(BindingFlags.Instance | BindingFlags.Public)
            .Where(a_Method => a_Method.Name == a_Call.Method && a_Method.GetParameters().Length == a_Call.Arguments.Count)
            .Select(a_Method => new FlowchartCall(a_Method, [.. a_Method.GetParameters().Zip(a_Call.Arguments, Convert)]))
            .FirstOrDefault(a_Resolved => !a_Resolved.Arguments.Contains(null));

    public void Invoke(Dialogue a_Dialogue) => Method.Invoke(a_Dialogue, BindingFlags.DoNotWrapExceptions, null, Arguments, null);

    static object? Convert(ParameterInfo a_Parameter, string a_Text)
    {
        Type type = a_Parameter.ParameterType;
        if (type == typeof(int))
            return int.TryParse(a_Text, out int number) ? number : null;
        if (type == typeof(bool))
            return bool.TryParse(a_Text, out bool truth) ? truth : null;
        if (type.IsEnum)
            return Enum.TryParse(type, a_Text, out object? member) ? member : null;
        return type == typeof(string) ? a_Text : null;
    }
}
