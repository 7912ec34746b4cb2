namespace Pobbles.Game;

/// <summary>A list of the learning server, loaded once in a run when somebody first needs it.</summary>
sealed class ServerList<T>(string a_Name, Action<Action<T[]>?, Action<string>?> a_Fetch)
{
    T[]? m_Items;
    Action? m_OnLoaded;

    public bool HasLoaded => m_Items != null;

    /// <summary>None as long as none are loaded.</summary>
    public IReadOnlyList<T> Items => m_Items ?? [];

    /// <summary>Answers whether it went well, and why not.</summary>
    public void Load(Action<bool, string>? a_Callback)
    {
        if (HasLoaded)
        {
            a_Callback?.Invoke(true, "");
            return;
        }
        a_Fetch(
            a_Items =>
            {
                m_Items = a_Items;
                a_Callback?.Invoke(true, "");
                TellWhoWaits();
            },
            a_Error =>
            {
                Log.Error($"Error loading {a_Name} list :{a_Error}");
                a_Callback?.Invoke(false, a_Error);
            }
        );
    }

    /// <summary>Runs the action now, or once when the list is there.</summary>
    public void FireWhenLoaded(Action? a_Action)
    {
        if (HasLoaded)
            a_Action?.Invoke();
        else
            m_OnLoaded += a_Action;
    }

    /// <summary>For a game whose server does not answer.</summary>
    public void Set(T[] a_Items)
    {
        m_Items = a_Items;
        TellWhoWaits();
    }

    void TellWhoWaits()
    {
        Action? waiting = m_OnLoaded;
        m_OnLoaded = null;
        waiting.Raise();
    }
}
