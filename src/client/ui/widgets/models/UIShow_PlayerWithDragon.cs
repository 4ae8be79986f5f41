/*
 * Shows a dragon that can be rotated and plays a randomly chosen sound when it is set or tapped.
 * PlayRandomSound stops the previous sound before it starts the next. Press and Turn replace those
 * of the base class, and with them its dizziness.
 */
using VeRazov;

namespace Mirad;

/// <summary>A dragon that roars when it is shown or tapped. It never gets dizzy.</summary>
public sealed class UIShow_PlayerWithDragon : UITouchRotate
{
    private string[] m_showSoundStrs = [];
    private string m_lastPlaySound = "";

    /// <param name="showSound">The possible sounds, separated by "|".</param>
    public void Set(Character? character, Transform? plane, string touchAnimation, string idleAnimation, string showSound)
    {
        // Null gives no sounds, and empty entries are dropped: "a||b" gives two.
        m_showSoundStrs = (showSound ?? "").Split('|', StringSplitOptions.RemoveEmptyEntries);
        PlayRandomSound();
        base.Set(character, plane, touchAnimation, idleAnimation);
    }

    public void PlayRandomSound()
    {
        if (m_showSoundStrs.Length == 0) return;
        StopSound();
        m_lastPlaySound = m_showSoundStrs[Dice.Range(0, m_showSoundStrs.Length)];
        SFXManager.Instance.Play2DSound(m_lastPlaySound);
    }

    /// <summary>Keeps the dragon's rotation.</summary>
    public override void Clear()
    {
        // Makes Model null, so that the reset in base.Clear turns back only the platform.
        m_character = null;
        StopSound();
        base.Clear();
    }

    /// <summary>
    /// A press counts even without a character, so OnTap has to check for one.
    /// </summary>
    protected override void Press() => (m_isDown, m_isMoving) = (true, false);

    protected override void OnTap()
    {
        if (m_character is null) return;
        if (m_touchAnimation.Length > 0) m_character.PlayAnimation(m_touchAnimation);
        PlayRandomSound();
    }

    protected override void Turn(float degrees)
    {
        if (Model != null) m_character!.Rotate(0, degrees, 0);
    }

    private void StopSound()
    {
        if (m_lastPlaySound.Length > 0) SFXManager.Instance.StopSound(m_lastPlaySound);
    }
}
