/*
 * Scripts the film's sections as routines that move the camera, the actors, the sea and the raft.
 * A step that is yielded holds the section up, while one passed to StartRoutine runs beside it and
 * may outlast it; the section ends with its last yielded step. Sections build on what earlier ones
 * left behind, such as the raft's place, the actors' parents and the last shot, from which GlideTo
 * starts, so they must play in order.
 */
using System.Collections;
using System.Numerics;

namespace Pobbles.Game;

// What each section shows. The last shot of a section leaves the lower quarter free for the say box.
public sealed partial class StoneAge_Intro_Cutscene
{
    const float SAND_HEIGHT = .35f;

    SceneObject m_Raft;
    Model m_Zippy,
        m_Treeny,
        m_Braver,
        m_Beetle,
        m_Lunch;

    IEnumerator Section(int a_Number) =>
        a_Number switch
        {
            0 => CalmSea(),
            5 => ZippySteers(),
            10 => BraverPoses(),
            15 => Storm(),
            20 => LandInSight(),
            25 => FullSpeed(),
            30 => Crash(),
            35 => BeetleAppears(),
            40 => BraverLeaves(),
            45 => Greeting(),
            _ => throw new ArgumentOutOfRangeException(nameof(a_Number)),
        };

    IEnumerator CalmSea()
    {
        // GlideTo starts from the current shot, so the first section has to set one.
        CutTo(new(new(-26, 16, 62), new(0, 9, 0)));
        StartRoutine(FadeFromWhite(1.5f));
        Act(m_Treeny, "FastSleep");
        yield return GlideTo(new(new(-9, 5.5f, 29), new(0, 2.8f, 0)), 4.5f);
    }

    IEnumerator ZippySteers()
    {
        Act(m_Zippy, "Dance");
        yield return GlideTo(new(new(-7, 3.6f, 15), new(-2, 1.7f, 1)), 1.6f);
        Act(m_Treeny, "Wake");
        yield return Wait.Seconds(1.3f);
        Act(m_Treeny, "Thinking");
    }

    IEnumerator BraverPoses()
    {
        Act(m_Zippy, "Idle");
        Act(m_Treeny, "Idle");
        yield return GlideTo(new(new(6, 2, 13), new(1.3f, 1.9f, 1.5f)), 1.3f);
        Act(m_Braver, "Cheer");
        PlaySound("Flimbo_LevelUp.Braver");
        yield return Wait.Seconds(1.3f);
    }

    IEnumerator Storm()
    {
        PlaySound("Intro_Storm");
        // Takes as long as the glide below, so the storm is at its full strength when the actors
        // take fright.
        StartRoutine(Over(3, a_Share => Sea.Storm = Ease(a_Share)));
        yield return GlideTo(new(new(5, 4.5f, 27), new(0, 3.2f, 0), 34), 3);
        Act(m_Zippy, "Startle");
        Act(m_Treeny, "Admire");
        Act(m_Braver, "StartleHideOnly");
        yield return ShakeCamera(1);
    }

    IEnumerator LandInSight()
    {
        StartRoutine(Over(2.5f, a_Share => Sea.Storm = 1 - Ease(a_Share)));
        yield return GlideTo(new(new(26, 6, 2), new(0, 3, 1)), 2);
        Act(m_Braver, "Idle");
        PlaySound("Intro_Land");
        yield return GlideTo(new(new(13, 7, -24), new(3, 3, 6), 34), 2.2f);
        Act(m_Zippy, "Dance");
        Act(m_Treeny, "Cheer");
        yield return Wait.Seconds(.8f);
    }

    IEnumerator FullSpeed()
    {
        Sea.Speed = 16;
        // The raft is set back and the camera cuts in the same frame, which hides the jump. The
        // raft then covers 36 units in 2.4 seconds while the camera covers 28, so it pulls ahead
        // by 8.
        m_Raft.LocalPosition = new(0, 0, -62);
        CutTo(new(new(14, 7, -84), new(0, 3, -40), 34));
        PlaySound("Player_SprintMode");
        StartRoutine(Move(m_Raft, new(0, 0, -26), 2.4f));
        yield return GlideTo(new(new(14, 7, -56), new(0, 3, -12), 34), 2.4f);

        // Seen from the front, the passing waves keep up the speed while the raft waits for the lines.
        CutTo(new(new(-3, 4, -6), new(0, 2, -26)));
        Act(m_Treeny, "Thinking");
        Act(m_Braver, "Startle");
        yield return GlideTo(new(new(-2, 3.4f, -9), new(0, 1.6f, -26)), 1);
    }

    IEnumerator Crash()
    {
        // The raft now runs up to the beach, where the waves would show on land.
        Sea.HideWaves();
        CutTo(new(new(17, 8, -22), new(0, 2, -3), 34));
        yield return Move(m_Raft, new(0, 0, -3), .9f);
        PlaySound("Intro_Crash");
        Particles.Once("RaftCrash", Owner.ToWorld(new(0, .5f, -.5f)), Owner);
        // Shorter than the 1.35 seconds of the throw that is waited for below, so the shake is
        // over before GlideTo moves the camera. Both set the whole shot and would otherwise
        // overwrite each other.
        StartRoutine(ShakeCamera(.7f));
        StartRoutine(Move(m_Raft, new(0, 0, -4), .5f, .8f));
        Act(m_Braver, "StartleHideOnly");
        StartRoutine(ThrowAshore(m_Zippy, new(0, SAND_HEIGHT, 3), 1.1f, "Cheer"));
        // The lunch lands last, after 1.6 seconds, while the camera already glides. That glide
        // ends at 2.55 seconds, so the landing still falls within this section.
        StartRoutine(ThrowAshore(m_Lunch, new(5.4f, SAND_HEIGHT, 3.4f), 1.6f, "Idle"));
        yield return ThrowAshore(m_Treeny, new(3, SAND_HEIGHT, 2.8f), 1.35f, "Fall");
        StartRoutine(Turn(m_Zippy, 140));
        StartRoutine(Turn(m_Treeny, 150));
        yield return GlideTo(new(new(14, 5, -11), new(1, 1, 1.5f)), 1.2f);
    }

    IEnumerator ThrowAshore(Model a_Actor, Vector3 a_Place, float a_Seconds, string a_Landing)
    {
        // Under the film's own object, a_Place counts from the crash site, and the actor stays
        // ashore when the raft leaves later.
        a_Actor.Owner.SetParent(Owner);
        // Drops any turn or tilt that the actor had, so it flies and lands upright.
        a_Actor.Owner.LocalRotation = Quaternion.Identity;
        Act(a_Actor, "StartHanging");
        yield return Move(a_Actor.Owner, a_Place, a_Seconds, 5);
        PlaySound("Building_Drop");
        Particles.Once("BuildingLanded", a_Actor.Owner.Position, Owner);
        Act(a_Actor, a_Landing);
    }

    IEnumerator BeetleAppears()
    {
        CutTo(new(new(4.5f, 6, 9), new(1.4f, 1.5f, -2.5f), 28));
        Act(m_Braver, "Stretch");
        m_Beetle.Owner.SetActive(true);
        PlaySound("Intro_Beetle");
        yield return Move(m_Beetle.Owner, new(.2f, .9f, 1.9f), 1.6f, 1.5f);
        yield return Turn(m_Braver, -35);
        yield return Wait.Seconds(.4f);
        PlaySound("Flimbo_Grab.Braver");
        Act(m_Braver, "Startle");
        // A hop to the side, relative to where he stands, unlike the other moves, which name a
        // fixed place.
        yield return Move(m_Braver.Owner, m_Braver.Owner.LocalPosition + new Vector3(.6f, 0, 0), .5f, 1.5f);
    }

    /// <summary>He flees from the beetle, which is still on the raft.</summary>
    IEnumerator BraverLeaves()
    {
        CutTo(new(new(9, 6, 15), new(1, 1, -4), 34));
        StartRoutine(Turn(m_Zippy, 180));
        StartRoutine(Turn(m_Treeny, 180));
        yield return Turn(m_Braver, 170);
        Act(m_Braver, "Dance");
        Act(m_Treeny, "Wave");
        PlaySound("Player_SprintMode");
        Particles.Once("Splash", m_Raft.Position, Owner);
        // Not waited for: the section ends after about 3 seconds, and the raft sails on behind the
        // greeting for the rest of its 16.
        StartRoutine(Move(m_Raft, new(-30, 0, -120), 16));
        yield return GlideTo(new(new(7, 5, 15), new(1, 1, -4), 34), 2.6f);
    }

    IEnumerator Greeting()
    {
        StartRoutine(Turn(m_Zippy, 25));
        StartRoutine(Turn(m_Treeny, 5));
        yield return GlideTo(new(new(4, 4, 14), new(1.8f, .8f, 3)), 1.4f);
        Act(m_Zippy, "Jump");
        Act(m_Treeny, "Wave");
        // Gives the last motions time to show, because the callback follows as soon as the section
        // ends.
        yield return Wait.Seconds(1);
    }
}
