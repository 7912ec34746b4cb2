namespace Pobbles.Game;

/// <summary>The live model and the name of whoever is speaking.</summary>
public sealed class SpeakerPortrait : Component
{
    ModelView m_View;
    Tween m_Entrance;
    Text m_SpeakerName;

    public Character? Character { get; private set; }

    /// <summary>Null hides the portrait, for the narrator.</summary>
    public void Show(Character? a_Character)
    {
        Owner.SetActive(a_Character != null);
        if (a_Character != null && a_Character != Character)
        {
            m_SpeakerName.Value = a_Character.Name;
            m_View.Show(a_Character.Model);
            m_Entrance.SetState(Tween.State.Out, true);
            m_Entrance.TweenIn();
        }
        Character = a_Character;
        if (a_Character == null || m_View.Models is not [Model model])
            return;
        model.Shade = a_Character.Shade;
        model.Owner.LocalScale = new(a_Character.Size);
        model.Get<Animator>()?.SetTruth("IsAwake", true);
        if (LevelOf(a_Character.Name) is { } level)
            model.Level = level;
    }

    /// <summary>
    /// Null if the player has no creature of this name. During a visit the creatures on screen are the friend's, but the
    /// player's own speak.
    /// </summary>
    static int? LevelOf(string a_Name)
    {
        if (ServerSaveDataManager.IsInLocalPlayerInstance)
            return FlimboManager.Instance?.GetFlimboByName(a_Name)?.FlimboUpgradable.CurrentLevel;
        return ServerSaveDataManager
            .LocalPlayerInstance?.FlimboData.m_FlimboDataDict.GetValueOrDefault(SceneEraHelper.CurrentEra)
            ?.Find(a_Record => a_Record.FlimboName.Equals(a_Name, StringComparison.OrdinalIgnoreCase))
            ?.CurrentLevel;
    }

    /// <summary>An empty motion returns to idle.</summary>
    public void Play(string a_Motion) => m_View.Play(a_Motion);

    public void Babble()
    {
        if (Character != null)
            AudioManager.Instance?.PlayWorldSound(Character.Sound, true, Character.Voice);
    }
}
