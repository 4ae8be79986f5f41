using ZuzOzidi;
using VisualEffect.PostProcessing;
using VisualEffect;
using System.Collections;
using Common;
using Mirad.Engine;
using Mirad.Maths;
using Network;
using VeRazov;

namespace Mirad;

/// <summary>
/// The stages of a teleport within a map: the player vanishes in an effect, the picture wavers, and it stands at its new place.
/// </summary>
sealed class Teleportation(LocalPlayer player, Vector3 target, bool sendFlyMove)
{
    const string Effect = "Prefabs/VFX/common/Fx_Common_chuansong";

    public IEnumerator Run()
    {
        var config = GameConfigManager.Instance;
        int half = Math.Max(config.wiggleFrameTime / 2, 1);
        PlayEffect(player.position);
        player.PlayDefaultAnimation(true);
        player.SetActive(false);
        Waver(config);
        for (int frame = 0; frame <= half; frame++) yield return null;

        player.SetPosition(target, true);
        player.stateAutomat?.RequestTransitionTo((uint)EntityState.Idle);
        player.SetRender(false, -1);
        yield return null;
        player.SyncMountCamera();
        CameraManager.Instance.SetCameraTarget(player, true);
        CameraManager.Instance.Update(0);
        yield return null;
        PlayEffect(target);
        for (int frame = 0; frame < Math.Max(half / 2, 8); frame++) yield return null;

        player.SetRender(true, -1);
        player.SetActive(true);
        GameSceneManager.Instance.ForceSyncLocalHerosPosition();
        player.TeleportSuccess();
        if (sendFlyMove) NetSender.Instance.SendRequestFlyMoveTo(player.position2d.x, player.position2d.y);
    }

    static void PlayEffect(Vector3 place)
    {
        if (VFXManager.Instance.Load(Effect, false, false, true) is not { } effect) return;
        effect.transform!.Position = place;
        effect.Play(true, true);
    }

    static void Waver(GameConfigManager config)
    {
        if (VisualEffectManager.Instance.EnableVisualEffect(CVisualEffectType.Wiggle, true) is not WiggleComponent wiggle) return;
        float seconds = config.wiggleFrameTime * GameSceneManager.Instance.GameFPS / 1000f;
        wiggle.SetDynmicWiggle(config.wiggleMaxIntensity, seconds, config.wiggleMaxSize, null, null,
            () => VisualEffectManager.Instance.EnableVisualEffect(CVisualEffectType.Wiggle, false));
    }
}
