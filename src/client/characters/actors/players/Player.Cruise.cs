/*
 * Keeps a wedding couple on the seats of the parade's first car. UpdateWeddingCruise acts while
 * the cruise state isn't None: RideOn copies the seat's position, the car's direction and then the
 * car's state. SetCruiseState applies a change along with its clip, followers and input lock. The
 * state and the seat live in _ride, which riding in a convoy car shares.
 */
using System.Collections;
using Common;
using Mirad;
using ZuzOzidi;
using static VeRazov.EMarryCruiseState;

namespace VeRazov;

// The bride and the groom on the first car of their parade.
public partial class Player
{
    private const string BrideSeat = "slot_zuoqi", GroomSeat = "slot_zuoqi2";

    // Hides the followers a little later, when those that were still loading are there too.
    private const int FramesUntilFollowersHide = 30;

    public EMarryCruiseState cruiseState => _ride.Cruise;

    private static MarryCruiseManager Parade => MarryCruiseManager.Instance;

    public bool IsMarryCruiseState() => _ride.Cruise != None;
    public override bool IsOnCarrier() => IsMarryCruiseState();

    /// <param name="car">The row with the names of the couple's clips.</param>
    public void SetCruiseState(EMarryCruiseState state, CarBaseData? car)
    {
        // Lets RideOn pass the car's state again and again without restarting the clip or the
        // follower task.
        if (state == _ride.Cruise) return;
        // Stored first, because CruiseClip reads it below, and ShowFollowObject shows nothing
        // while IsAboard still sees a riding state.
        _ride.Cruise = state;
        HUDSys.RefreshHUD(this, eHUDElementType.AchiTitle);
        if (state == MarryCruiseStageEnd)
        {
            // The local player is only made invisible, with its input frozen, and EndCruise brings
            // it back; other players are removed from the scene.
            if (IsLocalPlayer()) Vanish();
            else GameSceneManager.Instance.PostRemove(m_code);
            return;
        }
        PlayAnimation(CruiseClip(car), WrapMode.Loop);
        UpdateBodyInfo(0, 1, 0);
        if (state is None or MarryCruiseWaitComplete) LeaveSeat();
        else Root.coro!.StartTask(PostHideFollowObject(FramesUntilFollowersHide));
        if (state == None) EndCruise();
        else FreezeAboard(true);
        TryEnableSimpleShadow(state == None);
    }

    private void ReleaseCuriseMount() => _ride.Seat = null;

    private void LeaveSeat()
    {
        ReleaseCuriseMount();
        RayCastToGround(position);
        GameSceneManager.Instance.ForceOutOfBarrier(this);
        ShowFollowObject();
    }

    private void EndCruise()
    {
        if (IsLocalPlayer())
        {
            SceneLoader.Instance.EnableUpdateSceneBlock(false);
            if (!HasFlag(ECharacterFlag.Render)) Reappear();
        }
        FreezeAboard(false);
    }

    private IEnumerator PostHideFollowObject(int frames)
    {
        for (; frames > 0; frames--) yield return Wait.EndOfFrame;
        // The player may have left during the wait, and its followers would then be hidden beside
        // a walking player.
        if (IsAboard) HideFollowObject();
    }

    private string CruiseClip(CarBaseData? car) => _ride.Cruise switch
    {
        MarryCruiseMoving => car?.Run is { Length: > 0 } run ? run : "run",
        MarryCruiseIdel or MarryCruisePause or MarryCruiseWaitTeleport when car?.Idle is { Length: > 0 } idle => idle,
        _ => "idle",
    };

    private void UpdateWeddingCruise()
    {
        if (_ride.Cruise == None) return;
        var car = Parade.HeadWeddingCar;
        switch (_ride.Cruise)
        {
            case MarryCruiseReady:
                SetCruiseState(MarryCruiseIdel, car?.carBaseData);
                break;
            // The condition covers all three states: without a first car the player stays where it
            // is.
            case MarryCruiseIdel or MarryCruisePause or MarryCruiseMoving when car != null:
                RideOn(car);
                break;
            case MarryCruiseComplete:
                SetCruiseState(None, null);
                return;
        }
        // Keeps the player off its mount, also while there is no car to ride on.
        SyncMountState(0);
    }

    private void SyncCruiseMount(HeadWeddingCar car)
    {
        // The found slot is kept until LeaveSeat; while none is found, each call searches again.
        if (_ride.Seat == null)
            _ride.Seat = SlotTool.FindSlotTransform(car.transform!, Parade.IsBrideCharacter(m_code) ? BrideSeat : GroomSeat);
    }

    private void RideOn(HeadWeddingCar car)
    {
        SyncCruiseMount(car);
        if (IsMoveState()) StopWalking();
        if (_ride.Seat != null)
        {
            ResetDirection(car.GetFacingDirection());
            SetPosition(_ride.Seat.Position, true);
        }
        if (IsLocalPlayer() && _ride.Cruise == MarryCruiseMoving)
        {
            if (CameraManager.Instance.GetCameraTarget() != m_code) CameraManager.Instance.SetCameraTarget(this, true);
            SceneLoader.Instance.EnableUpdateSceneBlock(true);
        }
        SyncPlayAnimation(car.carBaseData);
        // A car that is still getting ready is not copied, as that would send an idle player back
        // to MarryCruiseReady, from where the next update makes it idle again.
        if (car.GetCruiseState() != MarryCruiseReady) SetCruiseState(car.GetCruiseState(), car.carBaseData);
    }

    // The player's own states keep starting their clips, so the right one has to be restored.
    private void SyncPlayAnimation(CarBaseData? car)
    {
        var clip = CruiseClip(car);
        // Compared with the switched name, since run may be playing as run_city; comparing the
        // plain name would restart the clip at each call.
        if (animation is { } clips && clips.AnimationName != SwitchAnimation(clip)) PlayAnimation(clip, WrapMode.Loop);
    }
}
