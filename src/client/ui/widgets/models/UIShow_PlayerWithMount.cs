/*
 * Takes a mounted player through a cycle of posing, idling and running. OnFrame measures the time,
 * and Begin enters an act: it restarts the time, stops the hoof sound and starts the clips that
 * the act needs. Act.None is the state outside the cycle. Set, Clear and disabling return to it,
 * and OnFrame leaves it when the rider is on a mount.
 */
using VeRazov;

namespace Mirad;

/// <summary>A player on a mount, which alternates between posing, idling and running.</summary>
public sealed class UIShow_PlayerWithMount : UITouchRotate
{
    private enum Act { None, Show, Idle, Run }

    /// <summary>In seconds.</summary>
    public const float SHOW_LENGTH = 4, IDLE_LENGTH = 5, RUN_LENGTH = 5;

    private const float FadeToShow = 0.2f;

    /// <summary>The prefix of story sounds, during which hooves are silent.</summary>
    private const string StorySounds = "jq_";

    private Act m_curPlayAnim;
    private float m_curAnimTime;
    private SoundSource? m_modelRunSound;

    /// <summary>
    /// Null if the character is not a Player; the cycle does not start then.
    /// </summary>
    private Player? Rider => m_character as Player;

    public override void Set(Character? character, Transform? plane = null, string touchAnimation = "", string idleAnimation = "",
        bool playOnceTouch = true)
    {
        base.Set(character, plane, touchAnimation, idleAnimation, playOnceTouch);
        Begin(Act.None);
    }

    public override void ResetC()
    {
        base.ResetC();
        // The mount gets the rotation that was stored from the character's model.
        if (Rider?.MountSkin.OrNull() is { } mount) mount.Rotation = m_defaultCharacterDir;
    }

    public override void Clear()
    {
        // Calls ResetC while the character is still set, so the mount is turned back as well.
        base.Clear();
        Begin(Act.None);
    }

    public void PlayRunSoundByModelID(int mountID)
    {
        // Checked only when the sound is about to start; a loop that is already playing goes on.
        if (CSGuideManager.Instance.IsSpeaking() || SFXManager.Instance.IsPlaySoundByPrefix(StorySounds)) return;
        if (MountBaseNewData.Get(mountID)?.RunSound is { Length: > 0 } sound)
            m_modelRunSound = SFXManager.Instance.Play2DSound(sound, loop: true, type: ESoundType.EST_Wav);
    }

    public void StopRunSound()
    {
        if (m_modelRunSound != null) SFXManager.Instance.StopSound(m_modelRunSound);
        m_modelRunSound = null;
    }

    /// <summary>
    /// Without a rider that has an animation, the press does not count and drags turn nothing.
    /// </summary>
    protected override void Press() => (m_isDown, m_isMoving) = (Rider?.animation is not null, false);

    protected override void OnTap() { }

    protected override void Turn(float degrees)
    {
        if (Model != null && Rider?.MountSkin != null) Rider.Rotate(0, degrees, 0);
    }

    protected override void OnFrame()
    {
        if (Rider?.IsOnMount() != true)
        {
            // Ends the cycle once after dismounting; later frames find Act.None and do nothing.
            if (m_curPlayAnim != Act.None) Begin(Act.None);
            return;
        }
        m_curAnimTime += Clock.Delta;
        // Act.None has length 0, so Show begins in the same frame in which the rider is found on a
        // mount.
        var (length, next) = m_curPlayAnim switch
        {
            Act.Show => (SHOW_LENGTH, Act.Idle),
            Act.Idle => (IDLE_LENGTH, Act.Run),
            Act.Run => (RUN_LENGTH, Act.Show),
            _ => (0, Act.Show),
        };
        if (m_curAnimTime >= length) Begin(next);
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        Begin(Act.None);
    }

    private void Begin(Act act)
    {
        (m_curPlayAnim, m_curAnimTime) = (act, 0);
        // The sound loops, so it must be stopped at each change of act, or it would go on after
        // Run.
        StopRunSound();
        // Idle starts no clip, so the rider keeps the looping one from Show. Only OnFrame begins
        // Show and Run, after it has found a mounted rider, which is why Rider is not null here.
        if (act == Act.Show)
        {
            Rider!.PlayAnimation("idle", WrapMode.Loop);
            Rider.MountPlayer?.Play("show", WrapMode.Once, true, FadeToShow, 1, 0);
        }
        else if (act == Act.Run)
        {
            Rider!.PlayAnimation("run", WrapMode.Loop);
            PlayRunSoundByModelID(Rider.MountId);
        }
    }
}
