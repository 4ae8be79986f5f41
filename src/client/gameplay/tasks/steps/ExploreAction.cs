/*
 * Plays an on-the-spot action of the player alongside a scripted progress panel. Enter opens the
 * panel and looks up its functions, and half a second later the delayed Ready starts the script,
 * sound, effect and clip plan. Only then is the state Doing, and Update begins to turn the player,
 * play due clips and poll the script for the end. Exit undoes all of this and clears the panel
 * field, which also stops a Ready that is still pending.
 */
using Common;
using Network;
using VeRazov;
using ZuzOzidi;

namespace Mirad;

/// <summary>The player performs an action on the spot, with sound, effect and clips, until the panel's script reports its end.</summary>
public sealed class ExploreAction : BasicTaskAction
{
    private const int HighestPanelThatStays = 110;
    private const float TimeToArrive = 0.5f;

    /// <summary>
    /// Holds clips with their start times, counted in m_Time from the moment the step is Doing.
    /// </summary>
    private readonly Queue<(float At, string? Clip, WrapMode Wrap)> _clips = [];
    private LuaUIBaseExecutor? m_ExplorePanel;
    private LuaFunction? m_FinishFun, enterFun, setStatusFun;
    private SoundSource? asLoop;
    private VFXBase? m_TaskVFX;
    private bool isRotation;
    private float m_Time;

    public override void Enter()
    {
        UIManager.Instance.ClearScreen(Holder.Exploration, HighestPanelThatStays, true);
        m_ExplorePanel = ShowPanel("TaskExplorePanel");
        if (m_ExplorePanel.OrNull()?.GetLuaTable() is not { } script)
        {
            m_CurrentState = TaskActionState.Exception;
            return;
        }
        // Safe to dereference, as the pattern above has already returned for a missing panel.
        m_ExplorePanel!.IsShownAgain = true;
        enterFun = script.RawGetFunction("Enter");
        m_FinishFun = script.RawGetFunction("CheckFinish");
        setStatusFun = script.RawGetFunction("SetStatus");
        // The script's status stays false until Ready has started the action.
        setStatusFun?.Tell(false);
        // The state remains Ready during this delay, so Update does nothing yet.
        Root.PostCall(Ready, TimeToArrive);
    }

    private void Ready()
    {
        // The task may have ended since.
        if (m_ExplorePanel == null || m_FinishFun == null
            || enterFun?.Tell(Row.time, LuaCallCS.String0(Row.task_desid), Row.CollectionImage) != true)
        {
            m_CurrentState = TaskActionState.Exception;
            return;
        }
        // Comes after the script has accepted its data; if it refuses, no sound or effect is
        // started.
        setStatusFun?.Tell(true);
        asLoop = SFXManager.Instance.Play2DSound(Row.actloop_sfx, loop: true, type: ESoundType.EST_Wav);
        ShowEffect();
        NetSender.Instance.SendMountChangeStatus(false);
        // Set locally at once, without waiting for an answer to the message above.
        m_Host.SyncMountState(0);
        PlanClips();
        m_CurrentState = TaskActionState.Doing;
    }

    private void ShowEffect()
    {
        if (string.IsNullOrEmpty(Row.showvfx) || VFXManager.Instance.Load(Row.showvfx) is not { } effect) return;
        // Stored before the position is checked, so Exit removes the effect even when the row
        // gives no position.
        m_TaskVFX = effect;
        if (Row.vfx_pos is not [var x, var y, var z, ..]) return;
        effect.transform!.Position = new Vector3(x, y, z);
        // Uses the player's own height, so the look direction stays level whatever the height of
        // the effect.
        m_Host.LookAtPosition(new Vector3(x, m_Host.position.y, z));
    }

    /// <summary>
    /// Plans a start clip, a loop and an end clip timed to stop at Row.time. With act_delay 500, a
    /// first clip of 2 s, a last one of 1.5 s and a time of 10, they start at 0.5, 2.5 and 8.5.
    /// </summary>
    private void PlanClips()
    {
        var start = Row.act_delay / 1000f;
        _clips.Enqueue((start, Row.act1, WrapMode.Once));
        _clips.Enqueue((start + LengthOf(Row.act1), Row.act2, WrapMode.Loop));
        _clips.Enqueue((Row.time - LengthOf(Row.act3), Row.act3, WrapMode.Once));
    }

    /// <summary>
    /// An empty or unknown clip counts as 0 seconds, so the following clip starts without a gap.
    /// </summary>
    private float LengthOf(string? clip) => string.IsNullOrEmpty(clip) ? 0 : m_Host.animation?.GetClipLength(clip) ?? 0;

    public override void Update()
    {
        if (m_CurrentState != TaskActionState.Doing) return;
        // The turn to rot_y happens once, and waits until some animation is playing.
        if (!isRotation && m_Host.animation?.animation.OrNull() is { IsPlayingAny: true })
        {
            isRotation = true;
            m_Host.ResetDirection(Quaternion.Euler(0, Row.rot_y, 0) * Vector3.Forward);
        }
        PlayNextClip();
        if (!m_FinishFun!.Ask(true)) return;
        StopSound();
        SFXManager.Instance.Play2DSound(Row.actfinish_sfx);
        m_CurrentState = TaskActionState.Finish;
    }

    /// <summary>
    /// Takes at most one clip per frame and looks only at the head of the queue, so the planned
    /// order holds even if a later clip is due sooner. Empty clips, and clips due while the player
    /// is dead, are dropped silently.
    /// </summary>
    private void PlayNextClip()
    {
        m_Time += Clock.Delta;
        if (!_clips.TryPeek(out var next) || m_Time < next.At) return;
        _clips.Dequeue();
        if (!string.IsNullOrEmpty(next.Clip) && !m_Host.IsDead()) m_Host.PlayAnimation(next.Clip, next.Wrap);
    }

    private void StopSound()
    {
        SFXManager.Instance.StopSound(asLoop);
        asLoop = null;
    }

    public override void Exit()
    {
        // Needed for a step that ends early; after a normal finish the loop has already been
        // stopped in Update.
        StopSound();
        // A clip that loops would go on until the player walks away.
        if (m_Host.IsEntityState((uint)EntityState.Idle)) m_Host.stateAutomat?.currentState?.Refresh(true);
        UIManager.Instance.GiveScreenBack(Holder.Exploration);
        VFXManager.Instance.Remove(m_TaskVFX);
        UIManager.Instance.CloseScene(m_ExplorePanel);
        m_ExplorePanel = null;
    }
}
