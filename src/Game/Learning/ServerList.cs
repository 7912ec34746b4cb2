namespace Pobbles.Game;

/// <summary>A list from the learning server, loaded on demand and cached until the application quits.</summary>
sealed class ServerList<T>(string a_Name, Action<Action<T[]>?, Action<string>?> a_Fetch)
{
    T[]? m_Items;
    Action? m_OnLoaded;

    public bool HasLoaded => m_Items != null;

    /// <summary>Empty until loaded.</summary>
    public IReadOnlyList<T> Items => m_Items ?? [];

    /// <summary>Loads the list unless it is cached. The callback receives a success flag and an error message.</summary>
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
                RaiseLoaded();
            },
            a_Error =>
            {
                Log.Error($"Error loading {a_Name} list :{a_Error}");
                a_Callback?.Invoke(false, a_Error);
            }
        );
    }

    /// <summary>Runs the action now if the list has loaded, and otherwise once it loads.</summary>
    public void FireWhenLoaded(Action? a_Action)
    {
        if (HasLoaded)
            a_Action?.Invoke();
        else
            m_OnLoaded += a_Action;
    }

    /// <summary>Sets fallback items, for use when the server cannot be reached.</summary>
    public void Set(T[] a_Items)
    {
        m_Items = a_Items;
        RaiseLoaded();
    }

    void RaiseLoaded()
    {
        Guard.RaiseOnce(ref m_OnLoaded);
    }

    public void Reset()
    {
        m_Items = null;
        m_OnLoaded = null;
    }
}
