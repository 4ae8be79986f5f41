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

    private EMarryCruiseState m_cruiseState;
    private Transform? m_slot;

    public EMarryCruiseState cruiseState => m_cruiseState;

    private static MarryCruiseManager Parade => MarryCruiseManager.Instance;

    public bool IsMarryCruiseState() => m_cruiseState != None;
    public override bool IsOnCarrier() => IsMarryCruiseState();

    /// <param name="car">The row with the names of the couple's clips.</param>
    public void SetCruiseState(EMarryCruiseState state, CarBaseData? car)
    {
        if (state == m_cruiseState) return;
        m_cruiseState = state;
        HUDSys.RefreshHUD(this, eHUDElementType.AchiTitle);
        if (state == MarryCruiseStageEnd)
        {
            if (IsLocalPlayer()) Vanish();
            else GameSceneManager.Instance.PostRemove(m_code);
            return;
        }
        PlayAnimation(CruiseClip(car), WrapMode.Loop);
        UpdateBodyInfo(0, 1, 0);
        if (state is None or MarryCruiseWaitComplete) LeaveSeat();
        else Root.coro!.StartTask(PostHideFollowObject(FramesUntilFollowersHide));
        if (state == None) EndCruise();
        else HoldStill(true);
        TryEnableSimpleShadow(state == None);
    }

    private void ReleaseCuriseMount() => m_slot = null;

    private void LeaveSeat()
    {
        ReleaseCuriseMount();
        RayCastToGround(position);
        ShowFollowObject();
    }

    private void EndCruise()
    {
        if (IsLocalPlayer())
        {
            SceneLoader.Instance.EnableUpdateSceneBlock(false);
            if (!HasFlag(ECharacterFlag.Render)) Reappear();
        }
        HoldStill(false);
    }

    private IEnumerator PostHideFollowObject(int frames)
    {
        for (; frames > 0; frames--) yield return Wait.EndOfFrame;
        if (m_cruiseState is not (None or MarryCruiseWaitComplete)) HideFollowObject();
    }

    private string CruiseClip(CarBaseData? car) => m_cruiseState switch
    {
        MarryCruiseMoving => car?.Run is { Length: > 0 } run ? run : "run",
        MarryCruiseIdel or MarryCruisePause or MarryCruiseWaitTeleport when car?.Idle is { Length: > 0 } idle => idle,
        _ => "idle",
    };

    private void UpdateWeddingCruise()
    {
        if (m_cruiseState == None) return;
        var car = Parade.HeadWeddingCar;
        switch (m_cruiseState)
        {
            case MarryCruiseReady:
                SetCruiseState(MarryCruiseIdel, car?.carBaseData);
                break;
            case MarryCruiseIdel or MarryCruisePause or MarryCruiseMoving when car != null:
                RideOn(car);
                break;
            case MarryCruiseComplete:
                SetCruiseState(None, null);
                return;
        }
        SyncMountState(0);
    }

    private void SyncCruiseMount(HeadWeddingCar car)
    {
        if (m_slot == null)
            m_slot = SlotTool.FindSlotTransform(car.transform!, Parade.IsBrideCharacter(m_code) ? BrideSeat : GroomSeat);
    }

    private void RideOn(HeadWeddingCar car)
    {
        SyncCruiseMount(car);
        if (IsMoveState()) StopWalking();
        if (m_slot != null)
        {
            ResetDirection(car.GetFacingDirection());
            SetPosition(m_slot.Position, true);
        }
        if (IsLocalPlayer() && m_cruiseState == MarryCruiseMoving)
        {
            if (CameraManager.Instance.GetCameraTarget() != m_code) CameraManager.Instance.SetCameraTarget(this, true);
            SceneLoader.Instance.EnableUpdateSceneBlock(true);
        }
        SyncPlayAnimation(car.carBaseData);
        if (car.GetCruiseState() != MarryCruiseReady) SetCruiseState(car.GetCruiseState(), car.carBaseData);
    }

    // The player's own states keep starting their clips, so the right one has to be restored.
    private void SyncPlayAnimation(CarBaseData? car)
    {
        string clip = CruiseClip(car);
        if (animation is { } clips && clips.AnimationName != SwitchAnimation(clip)) PlayAnimation(clip, WrapMode.Loop);
    }
}
