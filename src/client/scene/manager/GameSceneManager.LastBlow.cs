using System.Collections;
using System.Globalization;
using Common;
using VeRazov;
using VisualEffect;
using VisualEffect.PostProcessing;

namespace Mirad;

// The last blow in slow motion.
public partial class GameSceneManager
{
    /// <param name="offsetScale">The camera's final distance, as a fraction of the usual one.</param>
    /// <param name="waitTime">Duration of the slow motion after the approach, in real seconds.</param>
    /// <param name="blurTime">Duration of the approach, in real seconds.</param>
    /// <param name="stayTime">Seconds after the slow motion.</param>
    private readonly record struct LastBlow(float offsetScale, float timeScale, float waitTime, float strength, float blurTime, float stayTime);

    private sealed partial class OfMap
    {
        public TimedTask? SlowMotion;
        public bool BlursLastBlow;
    }

    /// <summary>The picture is blurred for the last blow, and stays so when the cast that struck it ends.</summary>
    internal bool BlursLastBlow => _map.BlursLastBlow;

    /// <summary>Slows time down, and moves the camera towards the dying character.</summary>
    /// <param name="paramString">The six numbers of a <see cref="LastBlow"/>, separated by commas.</param>
    public void CameraScaleEffect(Character character, string paramString)
    {
        if (_map.SlowMotion != null || localPlayer?.IsDead() != false) return;
        float[] numbers = [.. paramString.Split(',')
            .Select(part => float.TryParse(part, CultureInfo.InvariantCulture, out var number) ? number : 0)];
        if (numbers is not [var offsetScale, var timeScale, var waitTime, var strength, var blurTime, var stayTime])
            return;
        // With a time scale of 0 the effect would never end.
        var blow = new LastBlow(offsetScale, timeScale > 0 ? timeScale : 1, waitTime, strength, blurTime, stayTime);
        _map.SlowMotion = Root.coro.OrNull()?.StartTask(UpdateCameraFollow(character, blow, StartSettleFlow));
    }

    private IEnumerator UpdateCameraFollow(Character character, LastBlow blow, Action callback)
    {
        var cameras = CameraManager.Instance;
        EnableRadiaBlurEffect(blow.strength, true);
        cameras.StopAllCameraShake();
        GameSpeed.Set(Holder.LastBlow, blow.timeScale);
        var approaches = blow.blurTime > 0 && !BattleManager.Instance.Pause;
        for (float scale = 1; approaches && scale > blow.offsetScale; scale -= Clock.UnscaledDelta * (1 - blow.offsetScale) / blow.blurTime)
        {
            cameras.cameraControl.OrNull()?.SetFollowDistanceScale(scale);
            cameras.SetCameraTarget(character, false);
            yield return null;
        }
        for (var end = Clock.UnscaledTime + blow.waitTime; Clock.UnscaledTime < end;) yield return null;
        GameSpeed.Set(Holder.LastBlow, 1);
        EnableRadiaBlurEffect(blow.strength, false);
        yield return Wait.Seconds(blow.stayTime);
        // A cinematic that this death sets off comes first.
        WhenScreenIsFree(() => ActiveCallBack(callback));
    }

    private void ActiveCallBack(Action callback)
    {
        CameraManager.Instance.ResetCameraTarget();
        _map.SlowMotion = null;
        callback();
    }

    // If it kept running, it would end the next map's fight.
    private void StopCameraScaleEffect()
    {
        if (_map.SlowMotion == null) return;
        _map.SlowMotion.Stop();
        _map.SlowMotion = null;
        GameSpeed.Set(Holder.LastBlow, 1);
        EnableRadiaBlurEffect(0, false);
        CameraManager.Instance.cameraControl.OrNull()?.SetFollowDistanceScale(1);
    }

    private void EnableRadiaBlurEffect(float strength, bool enable)
    {
        _map.BlursLastBlow = enable;
        if (VisualEffectManager.Instance.EnableVisualEffect(CVisualEffectType.RadiaBlur, enable) is RadiaBlurComponent blur && enable)
            blur.SetRadiaBlurStrength(strength);
    }
}
