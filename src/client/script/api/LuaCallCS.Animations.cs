using Common;

namespace Mirad;

/// <summary>Animation clips of panels and of objects in them.</summary>
public static partial class LuaCallCS
{
    /// <summary>
    /// Plays a clip once, and calls the function after the clip's length. Ignored while another clip plays, unless forced.
    /// </summary>
    public static void PlayAnimation(ClipPlayer? animation, string name, bool reverse, LuaFunction? callBack = null, float speed = 1,
        bool force = false)
    {
        if (animation == null || !force && !Finish(animation)) return;
        if (animation[name] is not { } state)
        {
            callBack?.Tell();
            return;
        }
        state.Speed = reverse ? -speed : speed;
        state.Time = reverse ? state.Length : 0;
        animation.Play(name);
        if (callBack is not null) KivoUtils.WaitDo(() => callBack.Tell(), state.Length);
    }

    /// <summary>
    /// A clip's callback comes before the clip's last frames, and may play the next one. These frames are skipped to the end.
    /// </summary>
    /// <returns>False if a clip is still playing.</returns>
    private static bool Finish(ClipPlayer animation)
    {
        const int lastFrames = 2;
        foreach (var state in animation)
        {
            if (!state.Enabled) continue;
            var isBackward = state.Speed < 0;
            var left = isBackward ? state.Time : state.Length - state.Time;
            var wrap = state.Wrap == WrapMode.Default ? animation.Wrap : state.Wrap;
            if (wrap is not (WrapMode.Default or WrapMode.Once) || left > lastFrames * MathF.Abs(state.Speed) * Clock.Delta) return false;
            animation.Sample(state.Name, isBackward ? 0 : state.Length);
        }
        return true;
    }

    public static void AnimationOpenPanel(Transform? tran, LuaFunction? callBack) =>
        PlayAnimation(TargetComponent<ClipPlayer>(tran), "PanelShow", false, callBack);

    public static void AnimationClosePanel(Transform? tran, LuaFunction? callBack) =>
        PlayAnimation(TargetComponent<ClipPlayer>(tran), "PanelShow", true, callBack);

    public static void PanelAnimation(EngineObject? panel, string animName, LuaFunction? callBack) =>
        PlayAnimation(TargetComponent<ClipPlayer>(panel), animName, false, callBack);

    public static bool PlayAnimationByLoop(ClipPlayer? ani, string name) => PlayWrapped(ani, name, WrapMode.Loop);
    public static bool PlayAnimationByOnce(ClipPlayer? ani, string name) => PlayWrapped(ani, name, WrapMode.Once);

    private static bool PlayWrapped(ClipPlayer? ani, string name, WrapMode wrap)
    {
        if (ani == null || ani[name] is null) return false;
        ani.Wrap = wrap;
        ani.Play(name);
        return true;
    }

    /// <summary>The length of a clip in seconds; 1 if there is no clip of this name.</summary>
    public static float GetAnimationEndSec(ClipPlayer? ani, string name) =>
        ani == null || string.IsNullOrEmpty(name) ? 1 : ani[name]?.Length ?? 1;
}
