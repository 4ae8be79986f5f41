/*
 * Plays a player's clips and chooses the variant of a general name such as idle or run that suits
 * its present condition. PlayAnimation also animates the rider of a transformed player, and
 * SwitchAnimation does the choosing.
 */
using Mirad;
using Mirad.Engine;

namespace VeRazov;

public partial class Player
{
    public override bool PlayAnimation(string anim, WrapMode wrapMode = WrapMode.Default, bool isCrossFade = true,
        float crossFadeTime = CrossFade, float speed = 1, float normalizedTime = 0)
    {
        PlaySlotCharacterAnimation(anim, wrapMode, isCrossFade, crossFadeTime, speed, normalizedTime);
        return base.PlayAnimation(anim, wrapMode, isCrossFade, crossFadeTime, speed, normalizedTime);
    }

    // The rider of a transformed player is animated together with it.
    private void PlaySlotCharacterAnimation(string anim, WrapMode wrapMode, bool isCrossFade, float crossFadeTime, float speed, float normalizedTime)
    {
        if (_playerLife.Rider == null || _playerLife.Shape == null) return;
        // A shape without a slot table, or without an entry for this clip, leaves the rider in
        // idle_mount.
        var clip = _playerLife.Shape.dicSlotAnimation?.GetValueOrDefault(anim) ?? "idle_mount";
        _playerLife.Rider.PlayAnimation(clip, wrapMode, isCrossFade, crossFadeTime, speed, normalizedTime);
    }

    /// <summary>
    /// The order sets the priority: shape, mount, flight, battle, city. A mounted player's run is
    /// the mount's clip even in battle; on foot it stays run in battle and becomes run_city
    /// otherwise. A null from the mount or flight table passes the name on to the next check.
    /// </summary>
    public override string SwitchAnimation(string name)
    {
        if (IsCinematicCharacter) return name;
        if (TransformID != 0) return TransformedAnimation(name);
        if (IsOnMount() && MountedAnimation(name) is { } riding) return riding;
        if (IsInFlyState() && FlyingAnimation(name) is { } flying) return flying;
        if (IsBattleState) return name;
        return name switch { "idle" => "idle_city", "walk" or "run" => "run_city", _ => name };
    }

    private string TransformedAnimation(string name)
    {
        if (name == "born") return TransformModelData.Get((int)TransformID)?.BornAction ?? name;
        if (IsBattleState || GameSceneManager.Instance.currentMapAI == EMapAI.XORoom) return name;
        // A shape may lack city clips, so each is looked up first. Without run_city, walk becomes
        // run.
        return name switch
        {
            "idle" => HasClip("idle_city") ? "idle_city" : "idle",
            "walk" or "run" => HasClip("run_city") ? "run_city" : "run",
            _ => name,
        };
    }

    private bool HasClip(string name) => animation?.HasClip(name) ?? false;

    /// <summary>
    /// Call this only while mounted, as the mount's row is read without a null check.
    /// </summary>
    private string? MountedAnimation(string name) => name switch
    {
        "roll" or "fly_roll" or "idle" => _mount.Row!.Idle,
        "run" or "walk" => _mount.Row!.Run,
        "show" => _mount.Row!.Show,
        _ => null,
    };

    private static string? FlyingAnimation(string name) => name switch
    {
        "roll" => "fly_roll",
        "idle" => "idle_fly",
        "run" or "walk" => "run_fly",
        _ => null,
    };
}
