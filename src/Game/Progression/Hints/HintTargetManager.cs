namespace Pobbles.Game;

/// <summary>Finds the scene's <see cref="HintTarget"/>s by id.</summary>
public sealed class HintTargetManager : BehaviourSingleton<HintTargetManager>
{
    /// <summary>The names of the pointer templates: for a tap, and for press-and-drag.</summary>
    public const string DefaultHintPointerPrefab = "HintPointer",
        HintPointerPrefab_PressAndHold = "HintPointer_PressAndHold";

    static readonly List<HintTarget> s_HintTargetsToRegister = [];
    readonly Dictionary<string, HintTarget> m_HintTargetDict = [];

    protected override void OnCreated()
    {
        base.OnCreated();
        if (Instance != this)
            return;
        foreach (HintTarget target in s_HintTargetsToRegister)
            RegisterHintTarget(target);
        s_HintTargetsToRegister.Clear();
    }

    /// <summary>Of two targets with the same id, the first is kept.</summary>
    public static void RegisterHintTarget(HintTarget? a_Target)
    {
        if (!a_Target.IsAlive() || a_Target.HintTargetID == "")
            return;
        if (Instance is not { } manager)
        {
            s_HintTargetsToRegister.RemoveAll(a_Waiting => !a_Waiting.IsAlive());
            s_HintTargetsToRegister.Add(a_Target);
            return;
        }
        string id = a_Target.HintTargetID;
        HintTarget? first = manager.m_HintTargetDict.GetValueOrDefault(id).OrNone();
        if (first == null)
            manager.m_HintTargetDict[id] = a_Target;
        else if (first != a_Target)
            Log.Error($"[ HintTargetManager ] Attempting to add HintTarget with duplicate key: [{id}]!");
    }

    public void UnregisterHintTarget(HintTarget? a_Target)
    {
        if (a_Target != null && m_HintTargetDict.GetValueOrDefault(a_Target.HintTargetID) == a_Target)
            m_HintTargetDict.Remove(a_Target.HintTargetID);
    }

    /// <summary>Null for an unknown id. Also finds a target on a screen that has never been open, and so has not registered.</summary>
    public HintTarget? GetHintTarget(string? a_ID)
    {
        if (string.IsNullOrEmpty(a_ID))
            return null;
        return m_HintTargetDict.GetValueOrDefault(a_ID).OrNone()
            ?? Scenes.FindAll<HintTarget>(true).FirstOrDefault(a_Target => a_Target.HintTargetID == a_ID);
    }

    static HintTargetManager() => Statics.OnReset(s_HintTargetsToRegister.Clear);
}
