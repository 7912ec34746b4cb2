namespace Pobbles.Game;

/// <summary>A creature of the roster that is also its era's story character. A due story step comes before its own needs.</summary>
public abstract class GameEntity_StoryFlimbo(Era a_Era) : GameEntity_Flimbo
{
    ProgressionPointManager? m_Gates;

    /// <summary>Null during a voyage, because the tap is needed to end that.</summary>
    Action? DueStep => IsExploring ? null : EraFinale.DueStep(a_Era);

    protected override void OnFirstFrame()
    {
        base.OnFirstFrame();
        m_Gates = ProgressionPointManager.Instance!;
        m_Gates.OnProgressionPointCompletedE += OnProgressionPointCompletedE;
        CheckForDisplayBubbleIcons();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        m_Gates?.OnProgressionPointCompletedE -= OnProgressionPointCompletedE;
    }

    public override void CheckForDisplayBubbleIcons()
    {
        if (DueStep != null && !FlimboUpgradable.IsLevellingUp)
            AlertBubble = this.SpawnStoryBubble(BubbleOffset);
        else
            base.CheckForDisplayBubbleIcons();
    }

    protected override void OnClicked(Component? a_Source)
    {
        bool isAtHome = ServerSaveDataManager.IsInLocalPlayerInstance && SceneEraHelper.CurrentEra == a_Era;
        if (!isAtHome || ProgressionPointManager.Instance!.IsAnyProgressionPointActive())
            return;
        if (DueStep is { } step)
            step();
        else
            base.OnClicked(a_Source);
    }

    void OnProgressionPointCompletedE(EProgressionPoint a_Point) => CheckForDisplayBubbleIcons();
}

public sealed class GameEntity_GuanYu() : GameEntity_StoryFlimbo(Era.DynastyAge);

public sealed class GameEntity_GreatArtist() : GameEntity_StoryFlimbo(Era.RenaissanceAge);
