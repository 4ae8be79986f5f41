using Mirad;
using Mirad.Engine;
using UniCinematic;
using ZuzOzidi;

namespace VeRazov;

public partial class Character
{
    protected partial class Life
    {
        public bool IsActor;
        public PrivateCinematic? Cinematic;
        public List<QueueAnimationInfo>? QueuedClips;
    }

    protected const float CrossFade = AnimationPlayer.DefaultCrossFadeTime;

    // The clip that the mount plays along with the rider's.
    private static readonly Dictionary<string, string> s_mountClips = new()
    {
        ["fly_roll"] = "roll",
        ["idle_mount"] = "idle", ["idle_mount2"] = "idle", ["idle_city"] = "idle",
        ["run_mount"] = "run", ["run_mount2"] = "run", ["walk"] = "run", ["run_city"] = "run",
    };

    public override bool PlayAnimation(string anim, WrapMode wrapMode = WrapMode.Default, bool isCrossFade = true,
        float crossFadeTime = CrossFade, float speed = 1, float normalizedTime = 0)
    {
        if (!base.PlayAnimation(SwitchAnimation(anim), wrapMode, isCrossFade, crossFadeTime, speed, normalizedTime))
            return false;
        PlayMountAnimation(anim, wrapMode, isCrossFade, crossFadeTime, speed, normalizedTime);
        return true;
    }

    /// <summary>The clip that is played for a general name, such as "idle" in the city.</summary>
    public virtual string SwitchAnimation(string animationClipName) => animationClipName;

    public void PlayMountAnimation(string anim, WrapMode wrapMode, bool isCrossFade, float crossFadeTime, float speed, float normalizedTime) =>
        _mount.Player?.Play(s_mountClips.GetValueOrDefault(anim, anim), wrapMode, isCrossFade, crossFadeTime, speed, normalizedTime);

    /// <summary>The clip in which it stands.</summary>
    public virtual string IdleClip => "idle";

    /// <summary>Plays the idle clip when nothing else is playing, or always when forced.</summary>
    public void PlayDefaultAnimation(bool force)
    {
        if (animation is not { } player || player.animation == null) return;
        if (force || player.IsPlayEnd() && !player.IsLoop()) PlayAnimation(IdleClip, WrapMode.Loop);
    }

    public void StopAnimation() => animation?.ForceAnimationEnd();

    public void ResetAnimation() => animation?.Reset();

    public void SetAnimationCullingType(CullingType type) => animation?.SetCullingType(type);

    public virtual bool IsPlayEnd() => animation?.IsPlayEnd() ?? true;

    public virtual bool IsPlaying(string name) => animation?.IsPlaying(name) ?? false;

    /// <summary>Duration of the clip at that speed, in seconds; 0 when it doesn't exist.</summary>
    public float GetAnimationTime(string animationName, float scale)
    {
        if (animationName.Length == 0 || animation == null) return 0;
        var length = animation.GetClipLength(animationName);
        return scale == 0 ? length : length / scale;
    }

    public float GetDurationTime(string animation, bool Loop, float loopTime, float scale) =>
        Loop ? loopTime : GetAnimationTime(animation, scale);

    public void PlayQueueAnimation(string animationName, WrapMode mode, LuaFunction? luaf = null, LuaFunction? beginLuaf = null) =>
        (_life.QueuedClips ??= []).Add(new QueueAnimationInfo
        {
            animationName = animationName, wrapMode = mode, luaf = luaf, beginLuaf = beginLuaf,
        });

    public void DeleteAllQueueAnimation()
    {
        if (_life.QueuedClips is not { } queue) return;
        foreach (var queued in queue) queued.Drop();
        queue.Clear();
    }

    /// <summary>Plays the queued clips one after another. Only NPCs and the models in panels have a queue.</summary>
    public virtual void UpdateQueueAnimation()
    {
        var model = IsPatternEntity() && characterSkin?.IsAsyncLoading(EquipmentType.Clothing) != true;
        if (!model && !IsNpc()) return;
        if (_life.QueuedClips is not { Count: > 0 } queue)
        {
            PlayDefaultAnimation(false);
            return;
        }
        var head = queue[0];
        if (head.isPlaying)
        {
            if (!IsPlayEnd()) return;
            head.Ended();
            // The script's callback may have cleared the queue or started a new one.
            queue.Remove(head);
            return;
        }
        head.Started();
        PlayAnimation(head.animationName, head.wrapMode);
        head.isPlaying = true;
    }

    public virtual void InitPrivateCinematic(string cinematicName) { }

    public bool PlayCinematic(string name, CinematicCallFunction? startFunction, CinematicCallFunction? endFunction, bool cameraBindHost)
    {
        if (_life.Cinematic == null || !_life.Cinematic.InitCinematic(name, startFunction, endFunction, cameraBindHost))
            return false;
        _life.Cinematic.StartCinematic(-1, true);
        return true;
    }

    // Monsters of a kind share their cinematics, so another monster may be using this one now.
    private PrivateCinematic? OwnCinematic => _life.Cinematic?.host == this ? _life.Cinematic : null;

    public void StopCinematic() => OwnCinematic?.EndCinematic(true);

    public void DisposeCinematic()
    {
        OwnCinematic?.Dispose();
        _life.Cinematic = null;
    }

    public bool IsCinematicEnd() => OwnCinematic?.IsCinematicEnd() ?? true;

    public void UpdateCinematic(float dt) => OwnCinematic?.UpdateCinematic();

    public bool IsCinematicCharacter { get => _life.IsActor; set => _life.IsActor = value; }
}
