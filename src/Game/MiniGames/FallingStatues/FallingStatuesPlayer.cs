using System.Numerics;

namespace Pobbles.Game;

/// <summary>The Pobble that runs left and right with a basket on its head.</summary>
public sealed class FallingStatuesPlayer : Component
{
    /// <summary>How far to the side a falling object counts as caught. Bombs get less, to err in the child's favour.</summary>
    const float REACH = 1.9f,
        BOMB_REACH = 1.1f;

    /// <summary>The heights above the player's feet between which objects are caught.</summary>
    const float CATCH_TOP = 2.7f,
        BOMB_CATCH_BOTTOM = 1.5f;

    /// <summary>World units per second.</summary>
    [Authored]
    float m_Speed = 12;
    Model m_Body;
    SceneObject m_Basket;
    float m_BasketHeight;

    public bool MoveLeft { get; set; }
    public bool MoveRight { get; set; }
    public Vector3 BasketPosition => m_Basket.Position;

    Animator? Animator => m_Body.Get<Animator>();

    public void CaughtStatue() => Animator?.Trigger("Catch");

    public void CaughtBomb() => Animator?.Trigger("CatchBomb");

    public bool Reaches(FallingStatue a_Statue)
    {
        Vector3 offset = a_Statue.Owner.Position - Owner.Position;
        if (offset.Y > CATCH_TOP)
            return false;
        if (a_Statue.StatueType == EStatueType.Bomb)
            return offset.Y > BOMB_CATCH_BOTTOM && MathF.Abs(offset.X) < BOMB_REACH;
        return MathF.Abs(offset.X) < REACH;
    }

    protected override void OnCreated() => m_BasketHeight = m_Basket.LocalPosition.Y;

    protected override void OnFrame()
    {
        MiniGameManager_FallingStatues game = Owner.Above<MiniGameManager_FallingStatues>()!;
        int direction = 0;
        if (game.IsPlaying && MoveLeft != MoveRight)
            direction = MoveLeft ? -1 : 1;
        float x = Owner.Position.X + direction * m_Speed * Clock.Delta;
        Owner.Position = Owner.Position with { X = Math.Clamp(x, game.PlayAreaMin.X, game.PlayAreaMax.X) };

        Animator?.SetTruth("WalkLeft", direction < 0);
        Animator?.SetTruth("WalkRight", direction > 0);
        Quaternion facing = Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.PI - direction * .7f);
        m_Body.Owner.LocalRotation = Quaternion.Slerp(m_Body.Owner.LocalRotation, facing, MathF.Min(1, 16 * Clock.Delta));
        m_Basket.LocalPosition = Vector3.UnitY * (m_BasketHeight + (m_Body.Stance?.Lift ?? 0));
    }
}
