using System.Collections;
using System.Numerics;

namespace Pobbles.Game;

/// <summary>A short text, such as the points of a hit, that pops up over the game, rises and fades.</summary>
public sealed class MiniGameCallout : Component
{
    const float SECONDS = 1,
        FADE_SECONDS = .3f,
        RISE_PER_SECOND = 50,
        COUNTDOWN_STEP_SECONDS = 1.2f;

    /// <summary>
    /// How far below the top of the window a notice appears, in canvas units. Even when it has risen, it stays clear of the counters.
    /// </summary>
    const float NOTICE_DEPTH = 210;

    Text m_Label;
    float m_Age;

    public static void Show(string a_Text, Vector3 a_WorldPosition) =>
        Show(nameof(MiniGameCallout), a_Text, Camera.Main!.WorldToScreen(a_WorldPosition).AsVector2());

    /// <summary>Shows the text below the counters. The caller may destroy it to make room for the next.</summary>
    public static SceneObject ShowNotice(string a_Text) =>
        Show(nameof(MiniGameCallout), a_Text, new(Camera.Screen.X / 2, Camera.Screen.Y - NOTICE_DEPTH * Interface.Scale));

    /// <summary>Shows the text in large letters in the middle of the window.</summary>
    public static void ShowLarge(string a_Text) => Show("MiniGameLargeCallout", a_Text, Camera.Screen / 2);

    /// <summary>Callouts lie above everything, so a screen that opens over the game removes them.</summary>
    public static void RemoveAll()
    {
        foreach (MiniGameCallout callout in Scenes.FindAll<MiniGameCallout>().ToArray())
            callout.Owner.Destroy();
    }

    /// <summary>A routine that counts down from three and ends as "Go!" appears.</summary>
    public static IEnumerator CountDown()
    {
        yield return Wait.Seconds(COUNTDOWN_STEP_SECONDS / 2);
        for (int count = 3; count > 0; count--)
        {
            ShowLarge($"{count}");
            MiniGameSounds.Play("Count");
            yield return Wait.Seconds(COUNTDOWN_STEP_SECONDS);
        }
        ShowLarge("Go!");
        MiniGameSounds.Play("Go");
    }

    static SceneObject Show(string a_Template, string a_Text, Vector2 a_Pixel)
    {
        SceneObject callout = Templates.Make(a_Template, MiniGameManager.Instance!.UIParticlesCanvas.Owner);
        callout.Get<MiniGameCallout>()!.m_Label.Value = a_Text;
        callout.Rect!.CentreOnPixel(a_Pixel);
        callout.Get<UIPopIn>()!.Play();
        return callout;
    }

    protected override void OnFrame()
    {
        m_Age += Clock.Delta;
        Owner.Rect!.Offset += new Vector2(0, RISE_PER_SECOND * Clock.Delta);
        Get<CanvasGroup>()!.Alpha = Math.Clamp((SECONDS - m_Age) / FADE_SECONDS, 0, 1);
        if (m_Age >= SECONDS)
            Owner.Destroy();
    }
}
