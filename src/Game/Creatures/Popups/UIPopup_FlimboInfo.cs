/*
 * Runs the screen around one selected creature, held in Activator. Open fills the button row from
 * the era's roster, shows the main panel and selects the creature. Button clicks, stepping and
 * lookups by ID also end in Select, which marks the matching button, restarts its bounce and
 * refreshes the view. While Activator is set, OnFrame drives the bounce, the title, food dragging,
 * the marketplace and the emotes. Close clears Activator at once, but the portrait stays until the
 * group's closing sequence ends.
 */
using System.Numerics;

namespace Pobbles.Game;

/// <summary>Shows one creature of the era's roster, and lets the player train it, level it up, feed it and stroke it.</summary>
public sealed partial class UIPopup_FlimboInfo : UIPopup<UIPopup_FlimboInfo>
{
    const string MAIN_TITLE = "Pobbles";

    Text m_Title;
    SceneObject m_MainPobblePanel;
    Row m_FlimboButtons;
    EntityOverlayCameraHelper m_FlimboOverlayHelper;
    FlimboModel? m_ShownModel;
    string m_TargetTitle = MAIN_TITLE;

    /// <summary>The phase and the amplitude of the selected button's bounce.</summary>
    float m_BouncePhase,
        m_BounceSize;

    /// <summary>The selected creature; null while the popup is closed.</summary>
    public GameEntity_Flimbo? Activator
    {
        get => field.OrNone();
        private set;
    }

    /// <summary>Animates the creature's copy in the portrait.</summary>
    Animator_Flimbo? UIEntityAnimator { get; set; }

    FlimboButton? SelectedButton => m_FlimboButtons.Rows<FlimboButton>().FirstOrDefault(a_Button => a_Button.Chosen);

    protected override void OnCreated()
    {
        base.OnCreated();
        m_UIGroup.m_OnEndCloseSequenceE += ClearPortrait;
    }

    /// <summary>Opens nothing: the popup needs a creature.</summary>
    public override void Open() => Log.Info("Open()");

    public void Open(GameEntity_Flimbo? a_Flimbo)
    {
        Log.Info($"{Owner.Name}.Open({a_Flimbo?.Owner.Name})");
        if (!a_Flimbo.IsAlive())
            return;
        // A closing sequence that still runs is ended first, so that its end cannot clear the
        // portrait of the newly opened creature.
        if (m_UIGroup.IsClosing)
            m_UIGroup.CloseNow();
        m_UIGroup.Open();
        List<string> roster = FlimboInfoDatabase.Instance!.GetAllFlimboIDsForEra(SceneEraHelper.CurrentEra);
        // The row must be filled before Select, which finds the button to mark by its ID.
        m_FlimboButtons.Fill<string, FlimboButton>(roster, (a_Button, a_ID) => a_Button.Init(a_ID, OnFlimboButtonClicked));
        showMainPobblePanel();
        Select(a_Flimbo);
    }

    public override void Close()
    {
        if (!m_UIGroup.Close())
            m_UIGroup.CloseNow();
        EndFoodDrag();
        GameEntity_Flimbo? flimbo = Activator;
        // Cleared before the creature checks its bubble icons, so that code reached from there
        // already finds no selected creature.
        Activator = null;
        flimbo?.CheckForDisplayBubbleIcons();
    }

    public void showMainPobblePanel()
    {
        m_MainPobblePanel.SetActive(true);
        HideMarketplace();
        FillShelf();
        setPanelTitle(MAIN_TITLE);
        setTimeToShowEmote(EMOTE_SECONDS);
        HideNotices();
    }

    /// <summary>The title is retyped, one character per frame.</summary>
    public void setPanelTitle(string a_Title) => m_TargetTitle = a_Title;

    public void SelectFlimboByID(string a_EntityID) => Select(FlimboManager.Instance!.GetFlimbo(a_EntityID));

    /// <summary>Selects the next or the previous creature that is on the island.</summary>
    public void IterateMinionList(int a_Direction)
    {
        List<FlimboButton> buttons =
        [
            .. m_FlimboButtons.Rows<FlimboButton>().Where(a_Button => a_Button.Flimbo is { IsExploring: false }),
        ];
        if (buttons.Count == 0 || a_Direction == 0)
            return;
        // With three buttons, stepping back from the first gives -1, and (-1 + 3) % 3 = 2 wraps to
        // the last. Only the sign of the direction counts, so a step is one button. Without a
        // selection the first button is taken.
        int index = SelectedButton is { } selected ? buttons.IndexOf(selected) + Math.Sign(a_Direction) : 0;
        Select(buttons[(index + buttons.Count) % buttons.Count].Flimbo);
    }

    public void AlertPobbleNotFound()
    {
        string building = SceneEraHelper.CurrentEra switch
        {
            Era.StoneAge => "Village Elders' Hut",
            Era.DynastyAge => "Harbour",
            _ => "Shipyard",
        };
        string text = $"Build a {building} to enable you to send your Pobble to search for their friends!";
        UIPopup_GenericPopup.Instance!.Show1ButtonPopup("Pobble Not Found!", text, "Okay");
    }

    /// <summary>
    /// A creature on the island is selected. A missing one gets a hint only if its ID begins with
    /// the era's common type, as "StoneAge.Flimbo.Vodorav:1" does in the Stone Age.
    /// </summary>
    void OnFlimboButtonClicked(FlimboButton a_Button)
    {
        Log.Info($"Selected Flimbo({a_Button.FlimboID})");
        if (a_Button.Flimbo is { } flimbo)
        {
            Select(flimbo);
            return;
        }
        // The others come with the story.
        if (!a_Button.FlimboID.StartsWith(FlimboManager.CommonTypeOf(SceneEraHelper.CurrentEra), StringComparison.Ordinal))
            return;
        if (ExplorationManager.Instance!.IsExplorationUnlocked())
            Interface.ShowTip("Find me on a voyage!", a_Button.Owner.Rect!);
        else
            AlertPobbleNotFound();
    }

    void Select(GameEntity_Flimbo? a_Flimbo)
    {
        if (a_Flimbo == null)
            return;
        Activator = a_Flimbo;
        // Every scale is reset, because the button selected before may have been left in the
        // middle of its bounce.
        foreach (FlimboButton button in m_FlimboButtons.Rows<FlimboButton>())
        {
            button.Show(button.FlimboID == a_Flimbo.FlimboUpgradable.EntityUniqueID);
            button.Owner.LocalScale = Vector3.One;
        }
        m_BouncePhase = 0;
        m_BounceSize = .2f;
        Refresh(EAnimTrigger.ReturnToDefault);
    }

    void ShowPortrait(FlimboModel? a_Model)
    {
        // The same model keeps its running copy. ClearPortrait forgets the model, so the next
        // opening builds a new copy even for the same creature.
        if (a_Model == null || a_Model == m_ShownModel)
            return;
        m_ShownModel = a_Model;
        UIEntityAnimator = m_FlimboOverlayHelper.Initialise(a_Model.Name, a_Model.Stage).Owner.Add<Animator_Flimbo>();
    }

    void ClearPortrait()
    {
        m_FlimboOverlayHelper.DestroyTarget();
        m_ShownModel = null;
        UIEntityAnimator = null;
    }

    protected override void OnFrame()
    {
        if (Activator is not { } flimbo)
            return;
        BounceSelectedButton();
        TypeTitle();
        UpdateFoodDrag();
        UpdateMarketplace();
        UpdateEmote(flimbo.FlimboUpgradable);
    }

    void BounceSelectedButton()
    {
        // The amplitude shrinks by a tenth per sixtieth of a second, whatever the frame rate, so
        // .2 falls below this limit after about 0.85 seconds. The last scale set is then within
        // .001 of 1 and needs no reset.
        if (m_BounceSize < .001f)
            return;
        m_BouncePhase += 18 * Clock.UnscaledDelta;
        m_BounceSize *= MathF.Pow(.9f, 60 * Clock.UnscaledDelta);
        SelectedButton?.Owner.LocalScale = new(1 + MathF.Sin(m_BouncePhase) * m_BounceSize);
    }

    void TypeTitle()
    {
        string title = m_Title.Value;
        // Deletes from the end until the text is a prefix of the target, then appends. "Pobbles"
        // to "Pond" keeps "Po", drops five characters and adds two, in seven frames. An empty text
        // is a prefix of any target, so the cut never meets one.
        if (!m_TargetTitle.StartsWith(title, StringComparison.Ordinal))
            m_Title.Value = title[..^1];
        else if (title.Length < m_TargetTitle.Length)
            m_Title.Value = m_TargetTitle[..(title.Length + 1)];
    }
}
