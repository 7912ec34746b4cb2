namespace Pobbles.Game;

/// <summary>Stores and devices that may need their own module.</summary>
public enum SupportedModulePlatforms
{
    Editor,
    Steam,
    XboxOne,
    PS4,
    WiiU,
    GooglePlay,
    Windows10,
    Switch,
    Unknown,
}

public interface IModularManagerInitialisable
{
    void Initialise();
    void AutomaticallyRegisterModules();
}

/// <summary>The platform-specific part of a manager.</summary>
public interface IModularModuleBase
{
    void Initialise(IModularManagerInitialisable a_Manager);
    void Shutdown();
}

/// <summary>
/// Initialises its modules together and shuts them down when destroyed. A module registered later is initialised immediately.
/// </summary>
public abstract class ModularManagerBase<T_ThisType, T_ModuleType>
    : BehaviourSingletonPersistent<T_ThisType>,
        IModularManagerInitialisable
    where T_ThisType : ModularManagerBase<T_ThisType, T_ModuleType>, new()
    where T_ModuleType : class, IModularModuleBase
{
    readonly List<T_ModuleType> m_ModulesList = [];
    bool m_IsInitialised;
    Action? m_OnInitialised;

    public static SupportedModulePlatforms CurrentPlatform => SupportedModulePlatforms.Unknown;

    public virtual void Initialise()
    {
        if (m_IsInitialised)
            return;
        m_IsInitialised = true;
        Log.Info($"Initialising Modular Manager [{GetType().Name}]. Have a total of {m_ModulesList.Count} modules.", this);
        // Iterate over a copy: a module may register another, which RegisterNewModule initialises itself.
        foreach (T_ModuleType module in m_ModulesList.ToArray())
            Guard.Run(() => module.Initialise(this), this);
        Guard.RaiseOnce(ref m_OnInitialised);
    }

    public virtual void RegisterNewModule(T_ModuleType a_Module)
    {
        m_ModulesList.Add(a_Module);
        if (m_IsInitialised)
            a_Module.Initialise(this);
    }

    public virtual void AutomaticallyRegisterModules()
    {
        if (GetModuleForPlatform(CurrentPlatform) is { } module)
        {
            RegisterNewModule(module);
        }
        else
        {
            Log.Warning($"Module to register for platform [{CurrentPlatform}] is null for manager [{GetType().Name}].", this);
        }
    }

    /// <summary>The first module of that type, or null.</summary>
    public T? GetModuleOfType<T>()
        where T : class => m_ModulesList.OfType<T>().FirstOrDefault();

    public void FireOnInitialisedOrNow(Action a_Callback)
    {
        if (m_IsInitialised)
            a_Callback();
        else
            m_OnInitialised += a_Callback;
    }

    protected virtual T_ModuleType? GetModuleForPlatform(SupportedModulePlatforms a_Platform) => null;

    protected override void OnDestroyed() => m_ModulesList.ForEach(a_Module => Guard.Run(a_Module.Shutdown, this));
}
