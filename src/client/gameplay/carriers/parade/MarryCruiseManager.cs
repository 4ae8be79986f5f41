using Network;
using Network.Messages;
using VeRazov;
using ZuzOzidi;
using static VeRazov.EMarryCruiseState;

namespace Mirad;

/// <summary>The parade after a wedding. It crosses one or more maps, with a stage on each; the server sends the first car's progress.</summary>
public sealed partial class MarryCruiseManager : Singleton<MarryCruiseManager>
{
    /// <summary>Seconds between two checks of the formation.</summary>
    public const float DefaultSyncDistanceTime = 3;

    /// <summary>A car that is this many metres off its position adjusts its speed; beyond the second distance it jumps there.</summary>
    public const float DefaultModifySpeedDistanceRange = 2, DefaultForceSyncDistanceRange = 5;
    public const float DefaultModifySpeedScaleFactor = 0.2f;

    private const float FirstDelay = 0.5f, FirstSyncTime = 5, FinishReportPause = 5, NextMapPause = 10;

    /// <summary>The parade's stage on one map.</summary>
    private sealed partial class OfMap
    {
        public readonly List<ICruiseInterface> Cars = [];
        public HeadWeddingCar? Head;
        public CCruiseInfo? Info;
        public EMarryCruiseState State;
        public float Delay = FirstDelay, NextCheckIn = FirstSyncTime;
        /// <summary>Set from the start of the stage until the parade is complete.</summary>
        public ulong Bride, Groom;
        /// <summary>Who has left the player's view since then. The couple is still shown, until the parade is over.</summary>
        public readonly HashSet<ulong> OutOfView = [];
    }

    private OfMap _map = new();

    public Action? m_curiseStartAction, m_curiseCompleteAction;

    public HeadWeddingCar? HeadWeddingCar => _map.Head;
    public bool IsOnCurising => _map.State != None;

    private static GameSceneManager Scene => GameSceneManager.Instance;

    /// <summary>Is the local player the bride or the groom?</summary>
    private bool IsOfCouple => Scene.localPlayer is { } player && IsMarryCharacter(player.code);

    public override void Initialize() => MarryManager.Create();

    public bool IsLocalPlayerCurising() => Scene.localPlayer is { } player && IsPartner(player);
    public bool IsBrideCharacter(ulong code) => code == _map.Info?.brideID;
    public bool IsMarryCharacter(ulong code) => IsOnCurising && (IsBrideCharacter(code) || code == _map.Info?.bridegroomID);

    /// <summary>The couple and the parade's cars stay in the scene even when the server takes them out of view.</summary>
    public bool IsCruiseCharacter(ulong code) => _map.State != MarryCruiseComplete
        && (IsMarryCharacter(code) || Scene.FindEntity(code) is ICruiseInterface car && _map.Cars.Contains(car));

    /// <summary>The server has brought somebody into the player's view, or taken them out of it.</summary>
    public void SetInView(ulong code, bool isInView)
    {
        if (isInView) _map.OutOfView.Remove(code);
        else if (IsMarryCharacter(code)) _map.OutOfView.Add(code);
    }

    /// <summary>The carts wait whenever the first car does.</summary>
    public bool IsFollowCruiseCanMoveing() => HeadWeddingCar is not { } head || head.IsMoveState() || head.GetCruiseState() == MarryCruiseStageEnd;

    /// <summary>Where on the route a cart belongs.</summary>
    public float GetCurrentDistance(float followDistance) => HeadWeddingCar is { } head ? head.GetCurrentDistance() + followDistance : 0;

    /// <summary>Pets, guards and relics have no seats, so they are hidden.</summary>
    public void HideSelfFollowObject() => OwnPartner?.HideFollowObject();

    public void ShowSelfFollowObject() => OwnPartner?.ShowFollowObject();

    public void HideOtherFollowObject()
    {
        foreach (var partner in OtherPartners) partner.HideFollowObject();
    }

    public void ShowOtherFollowObject()
    {
        foreach (var partner in OtherPartners) partner.ShowFollowObject();
    }

    private Player? OwnPartner => IsLocalPlayerCurising() ? Scene.localPlayer : null;
    private IEnumerable<Player> OtherPartners => Scene.remotePlayers.OfType<Player>().Where(IsPartner);

    private bool IsPartner(Player player) => player.code == _map.Bride || player.code == _map.Groom;

    public void RemoveCuriseCharacter(ICruiseInterface c)
    {
        if (c == _map.Head) _map.Head = null;
        _map.Cars.Remove(c);
    }

    public void SetCruiseCharacterState(EMarryCruiseState state)
    {
        // Backwards, because a car may remove itself from the list.
        for (var i = _map.Cars.Count - 1; i >= 0; i--) _map.Cars[i].SetCruiseState(state);
        _map.State = state;
        if (state == MarryCruiseComplete) ResetCruiseCharacters();
    }

    /// <summary>Lets the couple get off.</summary>
    public void ResetCruiseCharacters()
    {
        foreach (var code in (ReadOnlySpan<ulong>)[_map.Bride, _map.Groom])
        {
            if (Scene.FindEntity(code) is not Player partner || !partner.IsMarryCruiseState()) continue;
            partner.SetCruiseState(MarryCruiseComplete, null);
            if (_map.OutOfView.Contains(code)) Scene.PostRemove(code);
        }
    }

    public void Clear()
    {
        ResetCruiseCharacters();
        Remove(ref _map.Sign);
        Remove(ref _map.Flowers);
        _map = new();
    }

    public void Update(float elapsedTime)
    {
        if (_map.Info == null) return;
        if (_map.State == None)
        {
            InitCruiseInfo(_map.Info);
            return;
        }
        if (Scene.HeartBeater is { } heart && (heart.IsPaused() || heart.IsConnecting())) return;
        Seat(_map.Bride);
        Seat(_map.Groom);
        if (_map.Delay > 0)
        {
            _map.Delay -= elapsedTime;
            return;
        }
        Step();
        SyncCruiseCharacterDistance(elapsedTime);
    }

    // The partners may come into view at any time. One who is already seated waits for the start like the cars.
    private void Seat(ulong code)
    {
        if (HeadWeddingCar is not { } head || Scene.FindEntity(code) is not Player partner) return;
        if (_map.State != MarryCruiseReady || !partner.IsMarryCruiseState())
            partner.SetCruiseState(_map.State, head.carBaseData);
    }

    private void Step()
    {
        switch (_map.State)
        {
            case MarryCruiseReady:
                WaitForFormation();
                break;
            case MarryCruiseIdel:
                SayStartTalk(CruiseMovingStartTalkIndex);
                SetCruiseCharacterState(MarryCruiseMoving);
                break;
            case MarryCruisePause:
                SetCruiseCharacterState(MarryCruiseMoving);
                break;
            case MarryCruiseMoving when HeadWeddingCar?.GetCruiseState() == MarryCruiseStageEnd:
                if (!IsOfCouple)
                {
                    EndStage(HeadWeddingCar);
                    break;
                }
                AskForNextMap();
                break;
            // The server has refused or never answered, and the couple can't get off.
            case MarryCruiseWaitTeleport:
                AskForNextMap();
                break;
            case MarryCruiseWaitComplete:
                SetCruiseCharacterState(MarryCruiseComplete);
                break;
            case MarryCruiseComplete:
                Complete();
                break;
        }
    }

    private void AskForNextMap()
    {
        SendU2GS_readyTransCruise();
        (_map.State, _map.Delay) = (MarryCruiseWaitTeleport, NextMapPause);
    }

    // The couple goes on to the next map. Whoever stays here may see it return without its car, or see another parade. The carts still
    // drive to the end by themselves.
    private void EndStage(HeadWeddingCar head)
    {
        foreach (var code in (ReadOnlySpan<ulong>)[_map.Bride, _map.Groom])
            if (Scene.FindEntity(code) is Player partner) partner.SetCruiseState(MarryCruiseStageEnd, null);
        Scene.PostRemove(head.code);
        Clear();
        m_curiseCompleteAction?.Invoke();
    }

    private void WaitForFormation()
    {
        _map.Delay = _map.Row!.NPC_CD;
        if (!IsOfCouple || HeadWeddingCar is not { } head) return;
        var camera = CameraManager.Instance;
        if (camera.GetCameraTarget() != head.code) camera.SetCameraTarget(head, true);
        if (!IsAllCruiseCharacterInState(MarryCruiseIdel)) return;
        (head as LocalHeadWeddingCar)?.SendSyncCruiseWayPoint();
        camera.SetFollowDefaultTarget(true);
        _map.State = MarryCruiseIdel;
    }

    private bool IsAllCruiseCharacterInState(EMarryCruiseState state) => _map.Row!.Oxcart is not { } carts
        || _map.Cars.Count == carts.Count + (_map.Row.NPC?.Count ?? 0) + 1
        && _map.Cars.TrueForAll(car => car.GetCruiseState() == state);

    private void SyncCruiseCharacterDistance(float dt)
    {
        if (_map.State != MarryCruiseMoving || HeadWeddingCar?.GetCruiseState() != MarryCruiseMoving) return;
        _map.NextCheckIn -= dt;
        if (_map.NextCheckIn >= 0) return;
        _map.NextCheckIn = DefaultSyncDistanceTime;
        foreach (var cart in _map.Cars)
            if (cart != HeadWeddingCar) CatchUp(cart, GetCurrentDistance(cart.GetFollowDistance()), mayBrake: true);
    }

    private static void CatchUp(ICruiseInterface car, float place, bool mayBrake)
    {
        var behind = place - car.GetCurrentDistance();
        if (behind < 0 && !mayBrake || Math.Abs(behind) < DefaultModifySpeedDistanceRange) car.SetSpeedScale(1);
        else if (Math.Abs(behind) <= DefaultForceSyncDistanceRange) car.SetSpeedScale(1 + Math.Sign(behind) * DefaultModifySpeedScaleFactor);
        else
        {
            car.SetSpeedScale(1);
            car.SetCurrentDistance(place);
        }
    }

    // Repeated until the cars have gone and the server has ended the wedding.
    private void Complete()
    {
        if (IsLocalPlayerCurising())
        {
            ShadowManager.Instance.EnableRenderShadowMap(true, -1);
            CameraManager.Instance.SetFollowDefaultTarget(true);
        }
        _map.Bride = _map.Groom = 0;
        m_curiseCompleteAction?.Invoke();
        if (_map.Cars.Count > 0) return;
        Remove(ref _map.Flowers);
        if (MarryManager.Instance.GetCurWeddingState() == MarryManager.Parading)
        {
            _map.Delay = FinishReportPause;
            if (IsOfCouple) Networker.Instance.SendMessage(new U2GS_WeddingFinish());
            return;
        }
        var (bride, groom) = (Scene.FindEntity(_map.Info!.brideID), Scene.FindEntity(_map.Info.bridegroomID));
        Clear();
        HUDSys.RefreshHUD(bride as Character, eHUDElementType.AchiTitle);
        HUDSys.RefreshHUD(groom as Character, eHUDElementType.AchiTitle);
    }

    private static void Remove(ref VFXBase? effect)
    {
        if (effect != null) VFXManager.Instance.Remove(effect);
        effect = null;
    }
}
