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
            m_Entrance.SetState(Interface.Motion ? Tween.State.Out : Tween.State.In, true);
            m_Entrance.TweenIn();
        }
        Character = a_Character;
        if (a_Character == null || m_View.Models is not [Model model])
            return;
        model.Shade = a_Character.Shade;
        model.Owner.LocalScale = new(a_Character.Size);
        model.Get<Animator>()?.SetTruth("IsAwake", true);
        if (FlimboManager.Instance?.GetFlimboByName(a_Character.Name) is { } flimbo)
            model.Level = flimbo.FlimboUpgradable.CurrentLevel;
    }

    /// <summary>An empty motion returns to idle.</summary>
    public void Play(string a_Motion) => m_View.Play(a_Motion);

    public void Babble()
    {
        if (Character != null)
            AudioManager.Instance?.PlayWorldSound(Character.Sound, true, Character.Voice);
    }
}
