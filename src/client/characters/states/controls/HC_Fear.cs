/*
 * Drives a frightened character along a straight line and picks a new random heading about every
 * half second. Update does the moving frame by frame; RunTo changes the heading and announces it
 * to the server, for the timed turn and for a blocked path alike.
 */
using Mirad.Engine;
using Mirad.Maths;
using VeRazov;

namespace Mirad;

/// <summary>Runs around at random and turns back at walls.</summary>
internal sealed class HC_Fear(Character owner) : HC_Animated(owner, "run", WrapMode.Loop)
{
    private const float TurnSeconds = 0.5f;
    private readonly float m_runSpeed = owner.Speed;
    private Vector2 m_dir;
    /// <summary>
    /// Seconds since the last RunTo, which sets it back to zero, so a turn at a wall also postpones
    /// the next random one.
    /// </summary>
    private float m_lastSendTime;

    public override void SA_OnFocusGain(StateAutomatState state)
    {
        base.SA_OnFocusGain(state);
        m_dir = AnyDirection();
    }

    private static Vector2 AnyDirection()
    {
        var angle = Dice.Range(0, MathF.Tau);
        // Sine and cosine of one angle give a vector of length 1, so speed alone decides the
        // distance covered.
        return new Vector2(MathF.Sin(angle), MathF.Cos(angle));
    }

    public override void Update(float dt)
    {
        m_lastSendTime += dt;
        if (m_lastSendTime > TurnSeconds) RunTo(AnyDirection());
        m_owner.SetDirection2d(m_dir);
        var at = m_owner.position2d;
        var next = at + m_dir * (m_runSpeed * dt);
        // A blocked step is not taken: the character stays put for this frame and runs the
        // opposite way from the next one.
        if (GameSceneManager.Instance.navigator is { } navigator && !navigator.CanGoDirect(at, next, true)) RunTo(-m_dir);
        else m_owner.RayCastToGroundXOZ(next);
    }

    private void RunTo(Vector2 direction)
    {
        m_dir = direction;
        m_lastSendTime = 0;
        var at = m_owner.position2d;
        // The server gets the point that is reached when the next random turn is due: at speed 4
        // that is 4 * 0.5 = 2 units ahead.
        var target = at + m_dir * (m_runSpeed * TurnSeconds);
        NetSender.Instance.SendRequestMoveTo(m_owner.code, at.x, at.y, target.x, target.y);
    }
}
