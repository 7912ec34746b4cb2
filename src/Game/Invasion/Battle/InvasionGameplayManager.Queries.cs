using System.Numerics;

namespace Pobbles.Game;

// How enemies and towers find each other. Only what still stands is found.
public sealed partial class InvasionGameplayManager
{
    /// <summary>How far from a point walkable ground is looked for.</summary>
    const float SAMPLE_DISTANCE = 5;

    long m_LastSearchFrame = -1;

    public static float HorizontalDistance(Vector3 a_From, Vector3 a_To) =>
        new Vector2(a_From.X - a_To.X, a_From.Z - a_To.Z).Length();

    /// <summary>The walkable place next to a point of a target's wall, on the side from which an enemy comes.</summary>
    public static Vector3 StandingPlace(Vector3 a_Wall, Vector3 a_From)
    {
        Vector3 outside = a_Wall + Yaw.Direction(Yaw.Of(a_From - a_Wall));
        return Navigation.Nearest(outside, SAMPLE_DISTANCE) ?? outside;
    }

    /// <summary>True for one caller a frame. Searching for a target is expensive, and a whole crowd asks at once.</summary>
    public bool TakeSearchTurn()
    {
        bool isFree = m_LastSearchFrame != Clock.Frame;
        m_LastSearchFrame = Clock.Frame;
        return isFree;
    }

    /// <summary>The target with the shortest walk from the enemy, or null.</summary>
    public InvasionTarget? FindClosestBuildingToEnemy(InvasionEnemy a_Enemy)
    {
        Vector3 from = a_Enemy.Owner.Position;
        float StraightDistance(InvasionTarget a_Target) => HorizontalDistance(from, a_Target.NearestPointTo(from));

        InvasionTarget? closest = null;
        float shortest = float.MaxValue;
        foreach (InvasionTarget target in WantedTargets().OrderBy(StraightDistance))
        {
            // No walk is shorter than the straight line.
            if (StraightDistance(target) >= shortest)
                break;
            float length = WalkLength(from, target.NearestPointTo(from));
            if (length >= shortest)
                continue;
            shortest = length;
            closest = target;
        }
        return closest;
    }

    /// <summary>The tutorial's enemy makes for a tower that shoots, so that it is beaten wherever the child has built.</summary>
    List<InvasionTarget> WantedTargets()
    {
        List<InvasionTarget> standing = m_InvasionTargets.FindAll(a_Target => a_Target.IsStanding);
        List<InvasionTarget> armed = IsTutorial ? standing.FindAll(a_Target => a_Target.Tower is { Damage: > 0 }) : [];
        return armed.Count > 0 ? armed : standing;
    }

    /// <summary>The part of the way that cannot be walked counts as a straight line.</summary>
    static float WalkLength(Vector3 a_From, Vector3 a_Wall)
    {
        WalkPath path = Navigation.FindPath(a_From, StandingPlace(a_Wall, a_From));
        Vector3 end = path.Corners.Count > 0 ? path.Corners[^1] : a_From;
        return path.Length + HorizontalDistance(end, a_Wall);
    }

    public List<InvasionTarget> GetAllBuildingsWithinRange(Vector3 a_Position, float a_Range) =>
        m_InvasionTargets.FindAll(a_Target =>
            a_Target.IsStanding && HorizontalDistance(a_Position, a_Target.Owner.Position) < a_Range
        );

    public InvasionEnemy? FindClosestEnemyToPosition(Vector3 a_Position, float a_MaxRange) =>
        GetAllEnemiesWithinRange(a_Position, a_MaxRange)
            ?.MinBy(a_Enemy => HorizontalDistance(a_Position, a_Enemy.Owner.Position));

    /// <summary>In spawn order. Null if there is none.</summary>
    public List<InvasionEnemy>? GetAllEnemiesWithinRange(Vector3 a_Position, float a_MaxRange)
    {
        List<InvasionEnemy>? found = null;
        foreach (InvasionEnemy enemy in m_Enemies)
        {
            if (enemy.IsStanding && HorizontalDistance(a_Position, enemy.Owner.Position) <= a_MaxRange)
                (found ??= []).Add(enemy);
        }
        return found;
    }

    public InvasionEnemy? GetRandomEnemyWithinRange(Vector3 a_Position, float a_MaxRange) =>
        GetAllEnemiesWithinRange(a_Position, a_MaxRange) is { } enemies ? Chance.Of(enemies) : null;
}
