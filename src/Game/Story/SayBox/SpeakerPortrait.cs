namespace Pobbles.Game;

/// <summary>The live model and the name of whoever is speaking.</summary>
public sealed class SpeakerPortrait : Component
{
    ModelView m_View;
    Tween m_Entrance;
    Text m_SpeakerName;

    /// <summary>The era whose clothes the character wears; None for that of the island.</summary>
    Era m_Era;

    public Character? Character { get; private set; }

    /// <summary>The length of the character's longest <see cref="Babble"/>.</summary>
    public float BabbleSeconds => AudioClip.Find($"{Character?.Sound}.{Character?.Voice}")?.Seconds ?? 0;

    /// <summary>Null hides the portrait, for the narrator.</summary>
    public void Show(Character? a_Character, Era a_Era = Era.None)
    {
        Owner.SetActive(a_Character != null);
        if (a_Character != null && (a_Character, a_Era) != (Character, m_Era))
        {
            m_SpeakerName.Value = a_Character.Name;
            m_View.Show(a_Character.Model);
            m_Entrance.SetState(Tween.State.Out, true);
            m_Entrance.TweenIn();
        }
        Character = a_Character;
        m_Era = a_Era;
    }

    /// <summary>Shows the character as it looks now, in a motion. An empty motion returns to idle.</summary>
    public void Play(string a_Motion)
    {
        // Not in Show: the view has no model before the say box first appears.
        if (Character != null && m_View.Models is [Model model])
            Dress(model, Character);
        m_View.Play(a_Motion);
    }

    void Dress(Model a_Model, Character a_Character)
    {
        a_Model.Palette = m_Era == Era.None ? "" : m_Era.ToString();
        a_Model.Level = LevelOf(a_Character.Name) ?? 1;
        a_Model.Shade = a_Character.Shade;
        a_Model.Owner.LocalScale = new(a_Character.Size);
        a_Model.Get<Animator>()?.SetTruth("IsAwake", true);
    }

    /// <summary>
    /// Null if the player has no creature of this name in that era. During a visit the creatures on screen are the friend's, but
    /// the player's own speak.
    /// </summary>
    int? LevelOf(string a_Name)
    {
        Era era = m_Era == Era.None ? SceneEraHelper.CurrentEra : m_Era;
        if (ServerSaveDataManager.IsInLocalPlayerInstance && era == SceneEraHelper.CurrentEra)
            return FlimboManager.Instance?.GetFlimboByName(a_Name)?.FlimboUpgradable.CurrentLevel;
        return ServerSaveDataManager
            .LocalPlayerInstance?.FlimboData.m_FlimboDataDict.GetValueOrDefault(era)
            ?.Find(a_Record => a_Record.FlimboName.Equals(a_Name, StringComparison.OrdinalIgnoreCase))
            ?.CurrentLevel;
    }

    public void Babble()
    {
        if (Character != null)
            AudioManager.Instance?.PlayWorldSound(Character.Sound, true, Character.Voice);
    }
}
