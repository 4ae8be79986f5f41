/*
 * Runs the display cycle of an extra model such as wings. A subclass's Init calls Begin first,
 * then stores or starts its effects if it has them, and ends with StartShow. After that
 * UpdateVisual has to be called once a frame: it counts down the hidden frames, adds up the time
 * and moves to the next state through Enter, which plays the clip and effects with PlayVisual.
 * Reset lets go of the model and the animation player, after which updates do nothing until the
 * next Begin.
 */
using Common;
using Mirad.Engine;
using VeRazov;
using ZuzOzidi;

namespace Mirad;

public enum VariedModelType { None = 0, Wing = 1, GodWeapon = 2 }

/// <summary>Animates a model in a cycle: it rests, grows, shows itself and shrinks back, each state with its own clip and effects.</summary>
public abstract class VariedModelUtilsBase(Transform model, Character? owner, VariedModelType type)
{
    /// <summary>
    /// These values index s_clips and m_dicVFXs and give the order of the texts for
    /// SetStateEffects, so the three must change together.
    /// </summary>
    public const int StateIdle = 0, StateChangeToShow = 1, StateShow = 2, StateChangeToIdle = 3, StateCount = 4;
    /// <summary>The quality of the states' effects.</summary>
    public const int VFXHighQuality = 0, VFXLowQuality = 1, VFXNone = 2;

    private const int DefaltDelayFrame = 3;
    private const int VFXSlotIndex = 0, VFXPathIndex = 1, IdleTimeIndex = 0, ShowTimeIndex = 1;
    private const float CrossFade = 0.2f;
    // A state without a duration doesn't end by itself.
    private const float NoTime = -1;

    /// <summary>
    /// The two changes play once because UpdateVisual leaves them when the clip has ended. The
    /// looping clips are left by time.
    /// </summary>
    private static readonly (string Clip, WrapMode Wrap)[] s_clips =
        [("idle", WrapMode.Loop), ("idle_3", WrapMode.Once), ("show", WrapMode.Loop), ("idle_4", WrapMode.Once)];

    /// <summary>
    /// The first set lasts until Reset; the second is replaced whenever a state with effects of its
    /// own is played.
    /// </summary>
    private readonly ModelEffects m_wholeVfxIDs = new(), m_stateVfxIDs = new();
    private readonly List<(string Slot, string Path)>?[] m_dicVFXs = new List<(string, string)>?[StateCount];
    private readonly Character? m_owner = owner;
    private Transform? m_modelTransform = model;
    private AnimationPlayer? m_animationPlayer;
    private int m_configDataID = -1, m_vfxLevel = VFXLowQuality, m_layer, m_delayShowFrame;
    private float m_stateTime, m_idleTime = NoTime, m_showTime = NoTime;

    public Transform? ModelTransform => m_modelTransform;
    public int State { get; private set; }
    public VariedModelType m_variedModelType { get; } = type;

    /// <summary>Should it repeat the show state? Otherwise it shows itself once and then rests.</summary>
    public bool IaActived { get; set; }

    /// <param name="delayDisplay">Hides the model for its first frames, in which it still has its initial pose.</param>
    public abstract void Init(AnimationPlayer? animationPlayer, int dataID, int VFXLevel, bool delayDisplay);

    /// <summary>
    /// Has to run before the effects and StartShow, which read the quality and the state set here.
    /// The cycle begins in the show state, not at rest.
    /// </summary>
    protected void Begin(AnimationPlayer? animationPlayer, int dataID, int VFXLevel, List<float>? intervals)
    {
        (m_animationPlayer, m_configDataID, m_vfxLevel) = (animationPlayer, dataID, VFXLevel);
        (m_stateTime, m_delayShowFrame, State) = (0, 0, StateShow);
        // A list with fewer than two entries leaves the times as they are. On a fresh instance
        // that is NoTime, so the model stays in the show state.
        if (intervals?.Count > ShowTimeIndex)
            (m_idleTime, m_showTime) = (intervals[IdleTimeIndex], intervals[ShowTimeIndex]);
    }

    protected void PlayWholeEffects(string? text)
    {
        if (ModelTransform.OrNull() is { } model && ParseVFXInfo(text) is { } effects)
            m_wholeVfxIDs.Play(model, effects, m_vfxLevel == VFXHighQuality);
    }

    /// <summary>
    /// Expects one text for each state, in the order of the state numbers. An empty text stores
    /// null, and that state then starts no effects.
    /// </summary>
    protected void SetStateEffects(params ReadOnlySpan<string?> texts)
    {
        for (var state = 0; state < StateCount; state++) m_dicVFXs[state] = ParseVFXInfo(texts[state]);
    }

    protected void StartShow(bool delayDisplay)
    {
        if (ModelTransform.OrNull() is { } model)
        {
            // Remembered before hiding, so that Reveal can restore it for a model without an
            // owner.
            m_layer = model.GameObject.Layer;
            // One that is hidden already stays so.
            if (delayDisplay && m_animationPlayer != null && m_layer != LayerUtils.Hide)
            {
                m_delayShowFrame = DefaltDelayFrame;
                KivoUtils.SetLayer(model, LayerUtils.Hide, recursive: true);
            }
        }
        PlayVisual(State);
    }

    /// <summary>Shows the look of a state without entering it.</summary>
    public void PlayVisual(int state)
    {
        // Callers may pass any number; one outside the range would be an invalid index below.
        if (m_animationPlayer == null || state is < 0 or >= StateCount) return;
        m_animationPlayer.SetAnimationEnable(true);
        var (clip, wrap) = s_clips[state];
        m_animationPlayer.Play(clip, wrap, true, CrossFade, 1, 0);
        if (m_vfxLevel == VFXNone || ModelTransform.OrNull() is not { } model || m_dicVFXs[state] is not { } effects)
            return;
        m_stateVfxIDs.Play(model, effects, m_vfxLevel == VFXHighQuality);
    }

    public void PlayShow() => PlayVisual(StateShow);

    /// <summary>
    /// Unlike PlayShow, this does change the state, so the idle time counts from 0 again. It starts
    /// no effects.
    /// </summary>
    public void PlayIdleVisual()
    {
        State = StateIdle;
        m_stateTime = 0;
        m_animationPlayer?.Play("idle", WrapMode.Loop, true, CrossFade, 1, 0);
    }

    public void UpdateVisual(float dt)
    {
        if (m_animationPlayer == null || m_configDataID <= 0) return;
        // Stands before the check of the times, so a model without intervals is revealed too. A
        // count of 3 ends in the third update.
        if (m_delayShowFrame > 0 && --m_delayShowFrame == 0) Reveal();
        m_stateTime += dt;
        if (m_idleTime <= 0 || m_showTime <= 0) return;
        switch (State)
        {
            case StateIdle when m_stateTime > m_idleTime:
                Enter(StateChangeToShow);
                break;
            case StateChangeToShow when m_animationPlayer.IsPlayEnd():
                Enter(StateShow);
                break;
            case StateShow when m_stateTime > m_showTime:
                Enter(StateChangeToIdle);
                break;
            case StateChangeToIdle when m_animationPlayer.IsPlayEnd():
                Enter(StateIdle);
                break;
        }
        // Without IaActived the first return to idle is the last step: both times become NoTime,
        // and later updates stop at the check above. The model goes through show and the change to
        // idle once, then rests.
        if (!IaActived && State == StateIdle) m_idleTime = m_showTime = NoTime;
    }

    /// <summary>
    /// The owner's present layer wins over the remembered one, as it can have changed while the
    /// model was hidden.
    /// </summary>
    private void Reveal() => KivoUtils.SetLayer(ModelTransform, m_owner?.Layer ?? m_layer, recursive: true);

    private void Enter(int state)
    {
        State = state;
        m_stateTime = 0;
        PlayVisual(state);
    }

    /// <summary>Ends the cycle and removes its effects. The model itself belongs to its owner.</summary>
    public void Reset()
    {
        // Must come before the transform is dropped, or the model would stay on the hidden layer.
        if (m_delayShowFrame > 0) Reveal();
        m_delayShowFrame = 0;
        State = StateIdle;
        m_configDataID = -1;
        m_stateTime = 0;
        m_idleTime = m_showTime = NoTime;
        m_modelTransform = null;
        Array.Clear(m_dicVFXs);
        m_animationPlayer?.Reset();
        m_animationPlayer = null;
        m_stateVfxIDs.Clear();
        m_wholeVfxIDs.Clear();
    }

    /// <summary>Parses "slot,path|slot,path"; null when there are no entries.</summary>
    public static List<(string Slot, string Path)>? ParseVFXInfo(string? text)
    {
        if (text is not { Length: > 1 }) return null;
        List<(string, string)>? effects = null;
        // Entries without a comma are skipped and fields after the second ignored: "a,b|c|d,e,f"
        // gives (a, b) and (d, e).
        foreach (var entry in text.Split('|'))
            if (entry.Split(',') is { Length: > VFXPathIndex } parts)
                (effects ??= []).Add((parts[VFXSlotIndex], parts[VFXPathIndex]));
        return effects;
    }
}
