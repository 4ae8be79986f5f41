using System.Collections;
using Common;
using Network;
using VeRazov;
using VisualEffect.PostProcessing;
using ZuzOzidi;

namespace Mirad;

/// <summary>
/// A teleport within a map: the player disappears in an effect, the picture wavers, and the player reappears at the target. The wiggle effect
/// times the stages. Where it isn't available or is cut short, the teleport ends with the effect.
/// </summary>
internal sealed class Teleportation(LocalPlayer player, Vector3 target, bool sendFlyMove)
{
    private const string Effect = "Prefabs/VFX/common/Fx_Common_chuansong";

    private enum Stage { Move, Look, Shine, Show, Arrive, Done }

    // How much the wiggle effect's time increases per frame.
    private readonly float _step = GameSceneManager.Instance.GameFPS / 1000f;
    private readonly int _halfFrames = GameConfigManager.Instance.wiggleFrameTime / 2;
    private Stage _next;

    public void Start()
    {
        var effect = PlayEffect(player.position);
        if (effect != null)
        {
            player.PlayDefaultAnimation(true);
            player.HoldStill(Holder.Teleport, true);
        }
        var config = GameConfigManager.Instance;
        var wiggle = GameSceneManager.Instance
            .StartWiggleTeleport(config.wiggleMaxIntensity, config.wiggleFrameTime * _step, config.wiggleMaxSize, OnWiggle, null);
        Root.coro!.StartTask(Watch(wiggle, effect?.id ?? VFXBase.InvalidId));
    }

    /// <summary>Stops the teleport where the player is now, visible and able to act.</summary>
    public void GiveUp()
    {
        if (_next == Stage.Done) return;
        _next = Stage.Done;
        player.SetRender(true, -1);
        player.HoldStill(Holder.Teleport, false);
        player.TeleportSuccess();
    }

    private IEnumerator Watch(WiggleComponent? wiggle, uint effect)
    {
        while (_next != Stage.Done && (wiggle?.IsPassing ?? VFXManager.Instance.Get(effect) is { IsFinished: false }))
            yield return null;
        while (_next != Stage.Done) Run(_next++);
    }

    private void OnWiggle(float time)
    {
        while (_next != Stage.Done && time > FramesBefore(_next) * _step) Run(_next++);
    }

    private float FramesBefore(Stage stage) => stage switch
    {
        Stage.Move => _halfFrames,
        Stage.Look => _halfFrames + 1,
        Stage.Shine => _halfFrames + 2,
        Stage.Show => _halfFrames + 10,
        _ => _halfFrames * 1.5f,
    };

    private void Run(Stage stage)
    {
        switch (stage)
        {
            case Stage.Move:
                // First, since a jump that is cut short ends on its own target.
                GameSceneManager.Instance.StopLocalPlayer();
                player.SetPosition(target, true);
                // An area doesn't notice who leaves it hidden. On the player's own layer, a cinematic or a way back would begin here at once.
                player.SetRender(true, LayerUtils.Nothing);
                Physics.CheckTriggers();
                player.SetRender(false, -1);
                break;
            case Stage.Look:
                player.SyncMountCamera();
                CameraManager.Instance.SetCameraTarget(player, true);
                CameraManager.Instance.Update(0);
                break;
            case Stage.Shine: PlayEffect(target); break;
            case Stage.Show: player.SetRender(true, -1); break;
            case Stage.Arrive:
                player.HoldStill(Holder.Teleport, false);
                GameSceneManager.Instance.ForceOutOfBarrier(player);
                GameSceneManager.Instance.ForceSyncLocalHerosPosition();
                player.TeleportSuccess();
                if (sendFlyMove && !player.IsDead()) NetSender.Instance.SendRequestFlyMoveTo(player.position2d.x, player.position2d.y);
                break;
        }
    }

    private static VFXBase? PlayEffect(Vector3 place)
    {
        if (VFXManager.Instance.Load(Effect, false, false, true) is not { } effect) return null;
        effect.transform!.Position = place;
        effect.Play(true, true);
        return effect;
    }
}
