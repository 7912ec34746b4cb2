/*
 * Turns pointer and keys into shots, and copies the manager's counters to the screen each frame.
 * Shoot first asks the manager, which spends the ammo and picks the target, and launches an arrow
 * only if the shot was accepted. The arrow reports its landing to the manager, which uses
 * ActiveArrows to learn whether others are still flying. The card before a round holds the
 * manager's callback until the player dismisses it.
 */
using System.Numerics;

namespace Pobbles.Game;

/// <summary>The gallery's counters, its screen before each round, and the bow, which follows the pointer or the arrow keys.</summary>
public sealed class ShootingGalleryMinigameUI : Component
{
    /// <summary>
    /// For this long a new card ignores input, so that a press meant as a shot does not dismiss it
    /// unread.
    /// </summary>
    const float ROUND_START_GUARD_SECONDS = .2f;

    /// <summary>Viewport widths: the bow's least distance from the edges, and its speed per second when steered by keys.</summary>
    const float EDGE_MARGIN = .06f,
        KEY_SPEED = .8f;

    Text m_ScoreText,
        m_AmmoText,
        m_RoundText,
        m_TargetsRemainingText,
        m_RoundStartScreen_NumTargetsText,
        m_RoundStartScreen_RoundNumberText;
    MiniGameHearts m_Hearts;
    TouchArea m_AimZone;
    SceneObject m_Weapon,
        m_NockedArrow,
        m_AttackBlipContainer,
        m_ArrowsParent,
        m_RoundStartScreen_Parent;
    UIPopIn m_Bow,
        m_RoundCard;
    /// <summary>
    /// A pool: landed arrows are deactivated and stay in the list for reuse, so it grows only when
    /// all of them are in flight.
    /// </summary>
    readonly List<ShootingGallery_Arrow> m_InstantiatedArrows = [];
    Action? m_RoundStartCallback;
    double m_RoundStartShownAt;
    /// <summary>
    /// Starts off the screen, so that the first frame sees a change and takes its aim from the
    /// pointer.
    /// </summary>
    Vector2 m_LastPointer = new(-1);
    float m_AimX = .5f;

    static MiniGameManager_ShootingGallery Manager => (MiniGameManager_ShootingGallery)MiniGameManager.Instance!;

    /// <summary>The number of arrows in the air.</summary>
    public int ActiveArrows => m_InstantiatedArrows.Count(a_Arrow => a_Arrow.Owner.ActiveSelf);

    public ShootingGallery_TargetAttackUI CreateAttackBlip() =>
        Templates.Make<ShootingGallery_TargetAttackUI>(m_AttackBlipContainer);

    public void ShowPreRoundScreen(int a_Round, RoundVals a_Values, Action a_OnStart)
    {
        m_RoundStartScreen_RoundNumberText.Value = $"Round {a_Round}";
        m_RoundStartScreen_NumTargetsText.Value = $"Hit {a_Values.numTargetsToHit} monsters!";
        m_RoundStartScreen_Parent.SetActive(true);
        m_RoundCard.Play();
        m_RoundStartCallback = a_OnStart;
        m_RoundStartShownAt = Clock.Now;
    }

    public void OnClickStartRound()
    {
        // OnFrame calls this for new key strokes during play too. The check for a visible card
        // keeps the callback from starting the round again.
        if (!m_RoundStartScreen_Parent.ActiveSelf || Clock.Now - m_RoundStartShownAt < ROUND_START_GUARD_SECONDS)
            return;
        m_RoundStartScreen_Parent.SetActive(false);
        MiniGameSounds.Play("Count");
        m_RoundStartCallback.Raise();
    }

    protected override void OnCreated()
    {
        m_AimZone.Pressed.Add(_ => MiniGameSounds.Play("Draw"));
        // A click shoots at the pointer itself, while the keys shoot at m_AimX, which is held
        // within the margins.
        m_AimZone.Clicked.Add(() => Shoot(Input.Pointer.X / Camera.Screen.X));
    }

    protected override void OnFrame()
    {
        // Moves the bow first, so that a shot by key uses this frame's aim.
        MoveWeapon();
        if (Input.WentDown(Key.Space) || Input.WentDown(Key.Up))
            Shoot(m_AimX);
        // Comes after the shot: a Space that dismisses the card was refused as a shot just above,
        // since the round was not yet active, and so costs no arrow. Repeats are skipped so that a
        // held key does not dismiss the card.
        if (Input.Strokes.Any(a_Stroke => !a_Stroke.IsRepeat))
            OnClickStartRound();

        m_ScoreText.Value = $"{Manager.GetScore()}";
        m_AmmoText.Value = $"{Manager.Ammo}";
        m_RoundText.Value = $"{Manager.Round}";
        m_TargetsRemainingText.Value = $"{Manager.TargetsRemaining}";
        m_Hearts.Show(Manager.Health);
        m_NockedArrow.SetActive(Manager.Ammo > 0);
    }

    void MoveWeapon()
    {
        // The pointer takes over only when it moves. A resting pointer would otherwise undo the
        // steering by keys in each frame.
        if (Input.Pointer != m_LastPointer)
            m_AimX = Input.Pointer.X / Camera.Screen.X;
        m_LastPointer = Input.Pointer;
        if (Input.IsHeld(Key.Left))
            m_AimX -= KEY_SPEED * Clock.Delta;
        if (Input.IsHeld(Key.Right))
            m_AimX += KEY_SPEED * Clock.Delta;
        m_AimX = Math.Clamp(m_AimX, EDGE_MARGIN, 1 - EDGE_MARGIN);
        // The offset is measured from the middle: an aim of .5 gives 0, and .75 gives a quarter of
        // the interface's width.
        m_Weapon.Rect!.Offset = m_Weapon.Rect.Offset with { X = (m_AimX - .5f) * Interface.Size.X };
    }

    void Shoot(float a_ViewportX)
    {
        if (!Manager.PlayerShoot(a_ViewportX, out ShootingGallery_Target? target))
            return;
        ShootingGallery_Arrow? arrow = m_InstantiatedArrows.Find(a_Arrow => !a_Arrow.Owner.ActiveSelf);
        if (arrow == null)
        {
            arrow = Templates.Make<ShootingGallery_Arrow>(m_ArrowsParent);
            m_InstantiatedArrows.Add(arrow);
        }
        arrow.Spawn(a_ViewportX, target);
        m_Bow.Play();
        MiniGameSounds.Play("Shoot");
    }
}
