/*
 * Plays one numbered section at a time and calls back when it has ended. PlayAnimSection stores
 * the section and its callback, runs the section's routine and then reports to FinishedSection,
 * which raises the callback. The helpers below are what sections are made of: Over drives a value
 * through time, and Move, Turn, GlideTo, ShakeCamera and FadeFromWhite are built on it. Camera
 * helpers go through CutTo, which keeps m_Shot in step with the camera.
 */
using System.Collections;
using System.Numerics;

namespace Pobbles.Game;

/// <summary>
/// The film of the raft, in ten sections numbered 0, 5 ... 45. Places are local: the origin is on the waterline where the raft
/// crashes, and +z points inland.
/// </summary>
public sealed partial class StoneAge_Intro_Cutscene : Component
{
    const int NO_SECTION = -1;

    Camera m_Camera;

    [Authored]
    Vector3 m_MoveAwayFromIslandOffset;

    int m_CurrentSection = NO_SECTION;
    Action? m_Callback;
    Shot m_Shot;

    IntroSea Sea => Get<IntroSea>()!;

    /// <summary>The camera's place, the point that it looks at, and its field of view in degrees.</summary>
    readonly record struct Shot(Vector3 Eye, Vector3 Target, float FieldOfView = 30);

    protected override void OnCreated() => MoveAwayFromIsland();

    public void MoveAwayFromIsland() => Owner.LocalPosition = m_MoveAwayFromIslandOffset;

    public void MoveCloseToIsland() => Owner.LocalPosition = Vector3.Zero;

    public void PlayAnimSection(int a_Section, Action a_Callback)
    {
        Log.Info($"{Owner.Name}: Starting anim section {a_Section}");
        m_CurrentSection = a_Section;
        m_Callback = a_Callback;
        StartRoutine(Playing());

        IEnumerator Playing()
        {
            yield return Section(a_Section);
            FinishedSection(a_Section);
        }
    }

    public void FinishedSection(int a_Section)
    {
        // A section that was replaced by a later PlayAnimSection must not raise the newer
        // section's callback.
        if (a_Section != m_CurrentSection)
        {
            Log.Error(
                $"{Owner.Name}: Trying to finish anim section {a_Section} but it is not the current section! "
                    + $"Current section is {m_CurrentSection}"
            );
            return;
        }
        Log.Info($"{Owner.Name}: Finished anim section {a_Section}");
        // The fields are cleared before the call, because the callback may start the next section,
        // whose values would otherwise be wiped.
        Action? callback = m_Callback;
        m_CurrentSection = NO_SECTION;
        m_Callback = null;
        callback.Raise();
    }

    /// <summary>Calls the action in every frame with the share of the time that has passed, ending with 1.</summary>
    static IEnumerator Over(float a_Seconds, Action<float> a_Apply)
    {
        for (float time = 0; time < a_Seconds; time += Clock.Delta)
        {
            a_Apply(time / a_Seconds);
            yield return null;
        }
        // The loop stops short of the full time, so this sets the exact end value. With zero
        // seconds it is the only call, and no frame passes.
        a_Apply(1);
    }

    /// <summary>
    /// Starts and ends slowly: .25 gives about .16, .5 stays .5, and .75 gives about .84.
    /// </summary>
    static float Ease(float a_Share) => a_Share * a_Share * (3 - 2 * a_Share);

    static void Act(Model a_Actor, string a_Motion) => a_Actor.Owner.GetOrAdd<Animator>().Trigger(a_Motion);

    static void PlaySound(string a_ID) => AudioManager.Instance?.PlayUIClip(AudioClip.Find(a_ID));

    static IEnumerator Move(SceneObject a_Object, Vector3 a_To, float a_Seconds, float a_ArcHeight = 0)
    {
        // Read when Move is called, so the path starts from the object's place at that moment. The
        // arc term is 0 at both ends and equals a_ArcHeight halfway, as 4 * .5 * .5 is 1.
        Vector3 from = a_Object.LocalPosition;
        return Over(
            a_Seconds,
            a_Share =>
                a_Object.LocalPosition =
                    Vector3.Lerp(from, a_To, a_Share) + Vector3.UnitY * a_ArcHeight * 4 * a_Share * (1 - a_Share)
        );
    }

    static IEnumerator Turn(Model a_Actor, float a_Degrees)
    {
        Quaternion from = a_Actor.Owner.LocalRotation;
        // The angle is absolute, not added to the present one: turning to 180 twice changes
        // nothing the second time.
        Quaternion to = Quaternion.CreateFromAxisAngle(Vector3.UnitY, float.DegreesToRadians(a_Degrees));
        return Over(.4f, a_Share => a_Actor.Owner.LocalRotation = Quaternion.Slerp(from, to, Ease(a_Share)));
    }

    void CutTo(Shot a_Shot)
    {
        m_Shot = a_Shot;
        m_Camera.Owner.LocalPosition = a_Shot.Eye;
        // The eye is set as a local place, but LookAt is given a world place, so the target is
        // converted.
        m_Camera.LookAt(Owner.ToWorld(a_Shot.Target));
        m_Camera.FieldOfView = a_Shot.FieldOfView;
    }

    IEnumerator GlideTo(Shot a_Shot, float a_Seconds)
    {
        Shot from = m_Shot;
        return Over(a_Seconds, a_Share => Blend(Ease(a_Share)));

        void Blend(float a_Share) =>
            CutTo(
                new(
                    Vector3.Lerp(from.Eye, a_Shot.Eye, a_Share),
                    Vector3.Lerp(from.Target, a_Shot.Target, a_Share),
                    float.Lerp(from.FieldOfView, a_Shot.FieldOfView, a_Share)
                )
            );
    }

    IEnumerator ShakeCamera(float a_Seconds)
    {
        // Each frame offsets the steady shot, not the last shaken one, so the offsets do not add
        // up. The swing starts at up to .5 units and fades to 0, which leaves the camera where it
        // was.
        Shot steady = m_Shot;
        return Over(
            a_Seconds,
            a_Share =>
                CutTo(steady with { Target = steady.Target + Vector3.UnitY * .5f * (1 - a_Share) * MathF.Sin(a_Share * 28) })
        );
    }

    IEnumerator FadeFromWhite(float a_Seconds) =>
        Over(a_Seconds, a_Share => m_Camera.Overlay = Colour.White.WithAlpha(1 - a_Share));
}
