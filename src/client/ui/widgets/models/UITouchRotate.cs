/*
 * Lets a finger rotate and tap a character. Set stores the character with its clips, remembers the
 * rotations and starts the clips; the base class then turns pointer events into Press, Turn and
 * Release. Release tells a tap from a drag and calls OnTap, which subclasses can replace. Turn may
 * start the dizzy clip, and OnLateFrame returns to the idle clip when another has ended. Model is
 * null without a character, so a test of Model also covers m_character.
 */
using Common;
using VeRazov;

namespace Mirad;

/// <summary>Rotates a character in a panel. A tap plays an animation and a line; when rotated too fast, the character gets dizzy.</summary>
public class UITouchRotate : ModelTurner
{
    private const string Dizzy = "yunxuan";
    private const int DragsBeforeDizzy = 21;
    private const float FadeToIdle = 0.5f;

    /// <summary>Between these angles, the character faces the camera.</summary>
    private const float DizzyFrom = 130, DizzyTo = 230;

    /// <summary>The drag distance per event above which the character may get dizzy, in pixels.</summary>
    public float m_limitSpeed = 100;

    protected Character? m_character;
    protected string m_touchAnimation = "";

    private string m_idleAnimation = "";
    /// <summary>
    /// The number of drag events since the last press.
    /// </summary>
    private int m_moveFrame;
    private bool m_needShowSwim = true;
    private bool m_isWing, m_isTalisman;

    protected override Transform? Model => m_character?.Model;

    /// <param name="plane">The platform, which is rotated too.</param>
    /// <param name="playOnceTouch">If true, plays the animation of a tap first.</param>
    public virtual void Set(Character? character, Transform? plane = null, string touchAnimation = "", string idleAnimation = "",
        bool playOnceTouch = true)
    {
        (m_character, m_touchAnimation, m_idleAnimation) = (character, touchAnimation ?? "", idleAnimation ?? "");
        (m_isWing, m_isTalisman) = (Is(UIPatternObjectType.Wing), Is(UIPatternObjectType.Talisman));
        // Reads the rotation through Model, so the new character must already be stored.
        Remember(plane);
        if (character is null) return;
        if (playOnceTouch && m_touchAnimation.Length > 0)
        {
            character.StopAnimation();
            character.PlayQueueAnimation(m_touchAnimation, WrapMode.Once, null, null);
        }
        if (m_idleAnimation.Length > 0) character.PlayQueueAnimation(m_idleAnimation, WrapMode.Loop, null, null);
    }

    public void NeedPlaySwimAnimation(bool needShow) => m_needShowSwim = needShow;

    public override void Clear()
    {
        // Resets the rotation through Model, so the character may only be dropped afterwards.
        base.Clear();
        m_character = null;
    }

    protected override void Press()
    {
        (m_moveFrame, m_isMoving) = (0, false);
        // With a platform, a press counts even during the dizzy clip. Without one, the character
        // needs an animation that is not playing that clip.
        m_isDown = m_plane != null || m_character?.animation is { } animation && !animation.IsPlaying(Dizzy);
    }

    protected override void Release()
    {
        // Has to be worked out before the flags are cleared. A press that became a drag, or that
        // dizziness ended, is no tap.
        var tapped = m_isDown && !m_isMoving && m_clickable;
        (m_isDown, m_isMoving) = (false, false);
        if (tapped) OnTap();
    }

    protected virtual void OnTap()
    {
        // Wings ignore taps. Other characters need a touch animation, except talismans, and
        // without one the sound is left out too.
        if (m_character is null || m_isWing) return;
        // The flag is set only for a UIPatternObject, so the cast holds.
        if (m_isTalisman) ((UIPatternObject)m_character).PlayShow();
        else if (m_touchAnimation.Length > 0) m_character.PlayAnimation(m_touchAnimation, WrapMode.Once);
        else return;
        KivoUtils.PlayShowSoundByModelID(m_character.ModelId);
    }

    protected override void Turn(float degrees)
    {
        if (Model == null) return;
        m_character!.Rotate(0, degrees, 0);
        // The counter stands first so that slow drags count too. From the 22nd event on, a single
        // fast one is enough: with a limit of 100, 240 pixels at a canvas scale of 2 give 120
        // degrees and pass.
        if (++m_moveFrame <= DragsBeforeDizzy || MathF.Abs(degrees) <= m_limitSpeed || !m_needShowSwim || m_isWing)
            return;
        // Once the character gets dizzy, the press is over: the rest of the drag turns nothing,
        // and lifting the finger is no tap.
        if (Numbers.Repeat(Model.EulerAngles.y, 360) is not (> DizzyFrom and < DizzyTo)) return;
        (m_isDown, m_isMoving) = (false, false);
        m_character.PlayAnimation(Dizzy, WrapMode.Once);
    }

    protected override void OnLateFrame()
    {
        // Waits for the end of a clip that does not loop. The idle clip loops, so it is not
        // restarted in each frame.
        if (m_idleAnimation.Length == 0 || m_character?.animation is not { } animation || !animation.IsPlayEnd() || animation.IsLoop())
            return;
        // A transformed character returns to its own clips.
        if (m_character.IsPatternEntity() && m_character.TransformID != 0 && animation.AnimationName != m_touchAnimation)
            return;
        animation.Play(m_idleAnimation, WrapMode.Loop, true, FadeToIdle, 1, 0);
    }

    private bool Is(UIPatternObjectType kind) => m_character is UIPatternObject model && model.PatternObjectType == (int)kind;
}
