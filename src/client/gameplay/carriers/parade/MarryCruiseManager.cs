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

    private const float FirstDelay = 0.5f, FirstSyncTime = 5, FinishReportPause = 5;

    private readonly List<ICruiseInterface> m_cruiseCharacters = [];
    private HeadWeddingCar? m_headWeddingCar;
    private CCruiseInfo? m_curiseInfo;
    private EMarryCruiseState m_cruiseState;
    private float m_delayTime = FirstDelay, m_syncDistanceTime = FirstSyncTime;

    /// <summary>Set from the start of a stage until the parade is complete.</summary>
    private ulong m_brideID, m_bridegroomID;

    public Action? m_curiseStartAction, m_curiseCompleteAction;

    public HeadWeddingCar? HeadWeddingCar => m_headWeddingCar;
    public bool IsOnCurising => m_cruiseState != None;

    private static GameSceneManager Scene => GameSceneManager.Instance;

    /// <summary>Is the local player the bride or the groom?</summary>
    private bool IsOfCouple => Scene.localPlayer is { } player && IsMarryCharacter(player.code);

    public override void Initialize() => MarryManager.Create();

    public bool IsLocalPlayerCurising() => Scene.localPlayer is { } player && IsPartner(player);
    public bool IsBrideCharacter(ulong code) => code == m_curiseInfo?.brideID;
    public bool IsMarryCharacter(ulong code) => IsOnCurising && (IsBrideCharacter(code) || code == m_curiseInfo?.bridegroomID);

    /// <summary>The couple and the parade's cars stay in the scene even when the server takes them out of view.</summary>
    public bool IsCruiseCharacter(ulong code) => m_cruiseState != MarryCruiseComplete
        && (IsMarryCharacter(code) || Scene.FindEntity(code) is ICruiseInterface car && m_cruiseCharacters.Contains(car));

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

    private bool IsPartner(Player player) => player.code == m_brideID || player.code == m_bridegroomID;

    public void RemoveCuriseCharacter(ICruiseInterface c)
    {
        if (c == m_headWeddingCar) m_headWeddingCar = null;
        m_cruiseCharacters.Remove(c);
    }

    public void SetCruiseCharacterState(EMarryCruiseState state)
    {
        // Backwards, because a car may remove itself from the list.
        for (int i = m_cruiseCharacters.Count - 1; i >= 0; i--) m_cruiseCharacters[i].SetCruiseState(state);
        m_cruiseState = state;
        if (state == MarryCruiseComplete) ResetCruiseCharacters();
    }

    /// <summary>Lets the couple get off.</summary>
    public void ResetCruiseCharacters()
    {
        foreach (ulong code in (ReadOnlySpan<ulong>)[m_brideID, m_bridegroomID])
            if (Scene.FindEntity(code) is Player partner && partner.IsMarryCruiseState())
                partner.SetCruiseState(MarryCruiseComplete, null);
    }

    public void Clear()
    {
        ResetCruiseCharacters();
        m_cruiseState = None;
        m_cruiseCharacters.Clear();
        ClearRoute();
        (m_curiseInfo, m_loveCruiseData, m_headWeddingCar, m_cruiseWaypointSceneIndex) = (null, null, null, NoStage);
        m_brideID = m_bridegroomID = 0;
        Remove(ref m_curiseTipVFX);
        Remove(ref m_flowerVFX);
    }

    public void Update(float elapsedTime)
    {
        if (m_curiseInfo == null) return;
        if (m_cruiseState == None)
        {
            InitCruiseInfo(m_curiseInfo);
            return;
        }
        if (Scene.HeartBeater is { } heart && (heart.IsPaused() || heart.IsConnecting())) return;
        Seat(m_brideID);
        Seat(m_bridegroomID);
        if (m_delayTime > 0)
        {
            m_delayTime -= elapsedTime;
            return;
        }
        Step();
        SyncCruiseCharacterDistance(elapsedTime);
    }

    // The partners may come into view at any time. One who is already seated waits for the start like the cars.
    private void Seat(ulong code)
    {
        if (HeadWeddingCar is not { } head || Scene.FindEntity(code) is not Player partner) return;
        if (m_cruiseState != MarryCruiseReady || !partner.IsMarryCruiseState())
            partner.SetCruiseState(m_cruiseState, head.carBaseData);
    }

    private void Step()
    {
        switch (m_cruiseState)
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
                if (IsOfCouple) SendU2GS_readyTransCruise();
                m_cruiseState = MarryCruiseWaitTeleport;
                break;
            case MarryCruiseWaitComplete:
                SetCruiseCharacterState(MarryCruiseComplete);
                break;
            case MarryCruiseComplete:
                Complete();
                break;
        }
    }

    private void WaitForFormation()
    {
        m_delayTime = m_loveCruiseData!.NPC_CD;
        if (!IsOfCouple || HeadWeddingCar is not { } head) return;
        var camera = CameraManager.Instance;
        if (camera.GetCameraTarget() != head.code) camera.SetCameraTarget(head, true);
        if (!IsAllCruiseCharacterInState(MarryCruiseIdel)) return;
        (head as LocalHeadWeddingCar)?.SendSyncCruiseWayPoint();
        camera.SetFollowDefaultTarget(true);
        m_cruiseState = MarryCruiseIdel;
    }

    private bool IsAllCruiseCharacterInState(EMarryCruiseState state) => m_loveCruiseData!.Oxcart is not { } carts
        || m_cruiseCharacters.Count == carts.Count + (m_loveCruiseData.NPC?.Count ?? 0) + 1
        && m_cruiseCharacters.TrueForAll(car => car.GetCruiseState() == state);

    private void SyncCruiseCharacterDistance(float dt)
    {
        if (m_cruiseState != MarryCruiseMoving || HeadWeddingCar?.GetCruiseState() != MarryCruiseMoving) return;
        m_syncDistanceTime -= dt;
        if (m_syncDistanceTime >= 0) return;
        m_syncDistanceTime = DefaultSyncDistanceTime;
        foreach (var cart in m_cruiseCharacters)
            if (cart != HeadWeddingCar) CatchUp(cart, GetCurrentDistance(cart.GetFollowDistance()), mayBrake: true);
    }

    private static void CatchUp(ICruiseInterface car, float place, bool mayBrake)
    {
        float behind = place - car.GetCurrentDistance();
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
        m_brideID = m_bridegroomID = 0;
        m_curiseCompleteAction?.Invoke();
        if (m_cruiseCharacters.Count > 0) return;
        Remove(ref m_flowerVFX);
        if (MarryManager.Instance.GetCurWeddingState() == MarryManager.Parading)
        {
            m_delayTime = FinishReportPause;
            if (IsOfCouple) Networker.Instance.SendMessage(new U2GS_WeddingFinish());
            return;
        }
        var (bride, groom) = (Scene.FindEntity(m_curiseInfo!.brideID), Scene.FindEntity(m_curiseInfo.bridegroomID));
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
