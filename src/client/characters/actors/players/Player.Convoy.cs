using Mirad;
using Network;
using Network.Messages;

namespace VeRazov;

// Boarding and leaving a convoy car. The player is invisible inside.
public partial class Player
{
    public enum ECarrierActionState { None = 0, CheckCarrier = 1, SoulballMoveTo = 2, MoveTo = 3, OnCarrier = 4 }

    /// <summary>The values in records and messages for a player who is aboard, and for one who isn't.</summary>
    public const int DefaultOnCarrierAttributeState = 0, DefaultUnCarrierAttributeState = 1;

    private const uint ConvoyInvalidState_FarFromConovy = 156024, ConvoyInvalidState_NotSameScene = 156025;

    public LocalConvoyCar? LocalConvoyCar => CurrentCarrier as LocalConvoyCar;

    /// <summary>The name display was created while aboard; the car still has to hide it.</summary>
    public bool IsCorrectOnceHud { get => _ride.CorrectOnceHud; set => _ride.CorrectOnceHud = value; }

    private ConvoyCar? Convoy => CurrentCarrier as ConvoyCar;

    private bool RidesUnseen => _ride.Action is ECarrierActionState.SoulballMoveTo or ECarrierActionState.OnCarrier;

    public void RemotePlayerAddHudNotify() => IsCorrectOnceHud = true;

    /// <summary>Aboard, or on the way there.</summary>
    public bool IsOnConvoyCar() => _ride.Action >= ECarrierActionState.SoulballMoveTo;

    public bool IsOnConvoyCarVisual() => IsOnConvoyCar() && Layer == LayerUtils.Hide && !HasFlag(ECharacterFlag.Render);

    public override void OnCarrier() => TryOnConvoyCar(false);
    public override void UnCarrier() => BreakOnConvoyCar(syncUI: true, sendMsg: true);

    /// <summary>The local player sends a request to the server. Another player is put aboard when forced, as its record says.</summary>
    public void TryOnConvoyCar(bool force)
    {
        if (!IsLocalPlayer())
        {
            if (force) DoOnConvoyCar();
        }
        else if (!IsOnConvoyCar()) ConvoyManager.Instance.TryOnConvoy();
    }

    public void GS2U_PlayerVehicleChangeStateHandle(GS2U_PlayerVehicleChangeState msg)
    {
        if (IsLocalPlayer()) ConvoyManager.Instance.BoardingAnswered();
        if (IsLocalPlayer() && msg.m_result == ConvoyInvalidState_NotSameScene) TeleportToConvoyCar();
        if (IsLocalPlayer() && msg.m_result == ConvoyInvalidState_FarFromConovy)
            ConvoyManager.Instance.ShowOnCarrierCDTime();
        if (msg is { m_state: DefaultOnCarrierAttributeState, m_result: 0 } && msg.m_mapDataID == GameSceneManager.Instance.mapId)
            _ride.Action = ECarrierActionState.CheckCarrier;
        else if (msg.m_state == DefaultUnCarrierAttributeState || IsLocalPlayer()) UnCarrier();
    }

    public override void SyncCarrierState(float dt)
    {
        if (Convoy is not { } car) return;
        switch (_ride.Action)
        {
            case ECarrierActionState.CheckCarrier:
                OnConvoyCar();
                break;
            case ECarrierActionState.MoveTo when IsWithin(car, car.GetAboardRange().Min):
                MoveToConvoyCarWithSoulball(car);
                break;
            case ECarrierActionState.MoveTo when IsLocalPlayer() && !IsMoveState():
                BreakOnConvoyCar(syncUI: false, sendMsg: true);
                break;
            case ECarrierActionState.SoulballMoveTo:
                _ride.Soulball?.Update(dt);
                break;
            case ECarrierActionState.OnCarrier:
                SetPosition(car.position, true);
                break;
        }
    }

    public void OnConvoyCar()
    {
        if (_ride.Action == ECarrierActionState.CheckCarrier) ImplementOnConvoyCar();
    }

    /// <summary>Starts moving to the car; false when there is none, or it is too far away.</summary>
    public bool ImplementOnConvoyCar()
    {
        if (Convoy is not { } car) return false;
        var (near, far) = car.GetAboardRange();
        if (IsWithin(car, near)) MoveToConvoyCarWithSoulball(car);
        else if (!IsWithin(car, far) || m_actionController == null) return false;
        else if (MoveTo(car.position, 0) != null) _ride.Action = ECarrierActionState.MoveTo;
        return true;
    }

    /// <summary>Boards again, or asks the server to bring the car and the player together.</summary>
    public void TeleportToConvoyCar()
    {
        if (ImplementOnConvoyCar()) return;
        ConvoyManager.Instance.U2GS_requestRescueVehicle(m_code);
        BreakOnConvoyCar(syncUI: false, sendMsg: false);
    }

    /// <summary>Leaves the car at a gate, and asks the server to take it through. False when the player has none.</summary>
    public bool StartConvoyTeleport()
    {
        if (!IsLocalPlayer() || _ride.Action == ECarrierActionState.None) return false;
        UnCarrier();
        ConvoyManager.Instance.U2GS_readyTransferVehicle();
        ConvoyManager.Instance.UnConvoy(syncUI: false, sendMsg: true);
        return true;
    }

    /// <summary>The car has left the scene.</summary>
    public void OnConvoyUnloadCallBack()
    {
        if (!IsLocalPlayer()) UnCarrier();
        SetCarrier(null);
    }

    private bool IsWithin(Carrier car, float distance) => GetSqrDistance2d(car.position) <= distance * distance;

    private void MoveToConvoyCarWithSoulball(Carrier car)
    {
        DropSoulball();
        if (IsMoveState()) StopWalking();
        // Otherwise the player would go on to its earlier destination after the ride.
        (this as LocalPlayer)?.ClearMoveTarget();
        _ride.Soulball = new CarrierSoulball(this);
        _ride.Soulball.Set(position, car.position, () =>
        {
            if (CurrentCarrier != null) DoOnConvoyCar();
            else UnCarrier();
        });
        _ride.Action = ECarrierActionState.SoulballMoveTo;
        Vanish();
    }

    private void DoOnConvoyCar()
    {
        _ride.Action = ECarrierActionState.OnCarrier;
        SyncMountState(0);
        Vanish();
        if (IsLocalPlayer())
        {
            BattleUIManager.Instance.InitSkill();
            NetSender.Instance.SendMountChangeStatus(false);
            ConvoyManager.Instance.SyncLuaConvoyBattleStatusOn();
        }
        HideFollowObject();
        Convoy?.EnableAction(true);
        DropSoulball();
    }

    /// <summary>Leaves the car, or cancels the way there.</summary>
    /// <param name="syncUI">Tell the scripts.</param>
    /// <param name="sendMsg">Tell the server.</param>
    public void BreakOnConvoyCar(bool syncUI, bool sendMsg)
    {
        DropSoulball();
        if (_ride.Action == ECarrierActionState.None) return;
        var wasInside = _ride.Action == ECarrierActionState.OnCarrier;
        _ride.Action = ECarrierActionState.None;
        Safely.Run(() => StepDown(wasInside));
        SyncFollowObject();
        if (!IsLocalPlayer()) return;
        BattleUIManager.Instance.InitSkill();
        FreezeAboard(false);
        ConvoyManager.Instance.UnConvoy(syncUI, sendMsg);
    }

    private void StepDown(bool wasInside)
    {
        Convoy?.EnableAction(false);
        if (wasInside && Convoy is { } car)
        {
            RayCastToGround(Beside(car));
            GameSceneManager.Instance.ForceOutOfBarrier(this);
        }
        Reappear();
        if (IsLocalPlayer()) NetSender.Instance.SendRequestStopMove(this);
    }

    // On the side of the car that faces the camera if there is room, so that the player is visible.
    private Vector3 Beside(Carrier car)
    {
        var side = car.transform!.Right * car.LogicBodyRadius;
        if (CameraManager.Instance.mainCamera.OrNull() is { } camera && Vector3.Dot(side, camera.Transform.Forward) >= 0)
            side = -side;
        foreach (var place in (ReadOnlySpan<Vector3>)[position + side, position - side])
            if (GameSceneManager.Instance.navigator?.IsBlocked(place.x, place.z, false) != true) return place;
        return position;
    }

    private void DropSoulball()
    {
        _ride.Soulball?.Desotry();
        _ride.Soulball = null;
    }
}
