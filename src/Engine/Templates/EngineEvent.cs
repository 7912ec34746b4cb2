using System.Globalization;
using System.Reflection;

namespace Pobbles.Engine;

/// <summary>
/// An event of a component. Handlers named in the template run first, then those added by code. An exception in one handler is
/// logged and does not stop the others.
/// </summary>
public abstract class EventBase
{
    /// <summary>A handler named in a template, with its optional constant argument.</summary>
    private protected sealed record Call(Component Target, MethodInfo Method, object? Value);

    private protected string? m_Written;
    private protected readonly List<Call> m_Authored = [];

    /// <summary>Skips the handlers named in the template.</summary>
    public bool AuthoredMuted { get; set; }
    public int AuthoredCount => m_Authored.Count;

    private protected abstract Type? Argument { get; }

    internal void Write(string a_Text) => m_Written = a_Text;

    /// <summary>
    /// Resolves the handlers named in the template, searching the object and its ancestors. Returns an error message or null.
    /// </summary>
    internal string? Bind(SceneObject a_From)
    {
        if (m_Written is not { } written)
            return null;
        m_Written = null;
        foreach (string part in written.Split(';', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries))
        {
            int space = part.IndexOf(' ');
            string name = space < 0 ? part : part[..space];
            string? value = space < 0 ? null : part[(space + 1)..];
            int dot = name.IndexOf('.');
            if (Find(a_From, dot < 0 ? null : name[..dot], name[(dot + 1)..], value) is { } fault)
                return fault;
        }
        return null;
    }

    /// <summary>
    /// Binds the nearest method of that name. One that returns a result is used only if there is no other, so that "Close" in a
    /// popup finds the popup's own method and not that of its layer.
    /// </summary>
    string? Find(SceneObject a_From, string? a_Target, string a_Method, string? a_Value)
    {
        IEnumerable<Call> calls = Calls(a_From, a_Target, a_Method, a_Value);
        Call? call = calls.FirstOrDefault(a_Call => a_Call.Method.ReturnType == typeof(void)) ?? calls.FirstOrDefault();
        if (call != null)
        {
            m_Authored.Add(call);
            return null;
        }

        IEnumerable<string> seen = Upwards(a_From)
            .SelectMany(a_Object => Candidates(a_Object, a_Target))
            .Where(a_Component => a_Component is not (Graphic or Layout or Rect))
            .Select(a_Component => a_Component.GetType().Name);
        string takes = Argument == null ? "nothing" : $"nothing or a {Argument.Name}";
        if (a_Value != null)
            takes = $"'{a_Value}'";
        return $"no method '{a_Method}' that takes {takes} on {string.Join(", ", seen.Distinct())}";
    }

    /// <summary>All methods that can handle the event, nearest first.</summary>
    IEnumerable<Call> Calls(SceneObject a_From, string? a_Target, string a_Method, string? a_Value)
    {
        const BindingFlags DECLARED =
            BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
        foreach (Component component in Upwards(a_From).SelectMany(a_Object => Candidates(a_Object, a_Target)))
        {
            for (Type? type = component.GetType(); type != typeof(Component) && type != null; type = type.BaseType)
            {
                foreach (MethodInfo method in type.GetMember(a_Method, MemberTypes.Method, DECLARED).Cast<MethodInfo>())
                {
                    if (Accepts(method, a_Value, out object? value))
                        yield return new(component, method, value);
                }
            }
        }
    }

    static IEnumerable<SceneObject> Upwards(SceneObject a_From)
    {
        for (SceneObject? current = a_From; current != null; current = current.Parent)
            yield return current;
    }

    static IEnumerable<Component> Candidates(SceneObject a_Object, string? a_Target)
    {
        if (a_Target == null)
            return a_Object.Components;
        return a_Object.Components.Where(c => c.GetType().Name == a_Target).Concat(a_Object.Find(a_Target)?.Components ?? []);
    }

    bool Accepts(MethodInfo a_Method, string? a_Value, out object? a_Argument)
    {
        a_Argument = null;
        ParameterInfo[] parameters = a_Method.GetParameters();
        if (a_Value == null)
        {
            return parameters.Length == 0
                || parameters.Length == 1 && Argument != null && parameters[0].ParameterType.IsAssignableFrom(Argument);
        }

        if (parameters.Length != 1)
            return false;
        Type type = parameters[0].ParameterType;
        try
        {
            a_Argument = type.IsEnum
                ? Enum.Parse(type, a_Value, true)
                : Convert.ChangeType(a_Value, type, CultureInfo.InvariantCulture);
        }
        catch (Exception e) when (e is FormatException or InvalidCastException or ArgumentException or OverflowException)
        {
            return false;
        }
        return true;
    }

    private protected void RaiseAuthored(object? a_Value)
    {
        if (AuthoredMuted)
            return;
        for (int i = 0; i < m_Authored.Count; i++)
        {
            (Component target, MethodInfo method, object? value) = m_Authored[i];
            if (!target.IsAlive())
                continue;
            object?[] arguments = method.GetParameters().Length == 0 ? [] : [value ?? a_Value];
            try
            {
                method.Invoke(target, BindingFlags.DoNotWrapExceptions, null, arguments, CultureInfo.InvariantCulture);
            }
            catch (Exception e)
            {
                Log.Error(e, target);
            }
        }
    }

    /// <summary>Copies the template's handlers for a cloned component. Handlers added by code are not copied.</summary>
    internal EventBase CopyFor(Func<Component, Component> a_CloneOf)
    {
        EventBase copy = (EventBase)Activator.CreateInstance(GetType())!;
        copy.m_Written = m_Written;
        foreach (Call call in m_Authored)
            copy.m_Authored.Add(call with { Target = a_CloneOf(call.Target) });
        return copy;
    }
}

/// <summary>An event without arguments.</summary>
public class EngineEvent : EventBase
{
    Action? m_Added;

    private protected override Type? Argument => null;

    public void Add(Action a_Handler) => m_Added += a_Handler;

    public void Remove(Action a_Handler) => m_Added -= a_Handler;

    /// <summary>Removes the handlers added by code.</summary>
    public void Clear() => m_Added = null;

    /// <summary>Replaces all handlers added by code.</summary>
    public void Replace(Action? a_Handler) => m_Added = a_Handler;

    public void Raise()
    {
        RaiseAuthored(null);
        m_Added.Raise();
    }
}

/// <summary>An event with one argument.</summary>
public class EngineEvent<T> : EventBase
{
    Action<T>? m_Added;

    private protected override Type? Argument => typeof(T);

    public bool HasHandlers => AuthoredCount > 0 || m_Added != null;

    public void Add(Action<T> a_Handler) => m_Added += a_Handler;

    public void Remove(Action<T> a_Handler) => m_Added -= a_Handler;

    /// <summary>Removes the handlers added by code.</summary>
    public void Clear() => m_Added = null;

    /// <summary>Replaces all handlers added by code.</summary>
    public void Replace(Action<T>? a_Handler) => m_Added = a_Handler;

    public void Raise(T a_Value)
    {
        if (m_Authored.Count > 0)
            RaiseAuthored(a_Value);
        m_Added.Raise(a_Value);
    }
}
