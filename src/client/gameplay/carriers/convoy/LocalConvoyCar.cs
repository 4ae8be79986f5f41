/*
 * Drives the player's own car over the way points of the current map, one frame at a time.
 * OnUpdate runs the states: Idle looks up the map in the route and trims the way points,
 * StartWaypointMove builds the curve, and WaypointMoving steers along it until no point is left.
 * EndWaypointMove then leads to Complete on the delivery map and back to Idle elsewhere. Complete
 * asks ConvoyManager to finish the escort, and Waiting leads back to it if the answer is overdue.
 * Apart from that, OnHPChanged swaps the car's two skills as health drops.
 */
using Mirad;
using ZuzOzidi;

namespace VeRazov;

/// <summary>The local player's car. While the player is aboard, this client drives it along its route; each map creates a new one.</summary>
public sealed class LocalConvoyCar : ConvoyCar
{
    public enum EConvoyState { Waiting = 0, Idle = 1, StartWaypointMove = 2, WaypointMoving = 3, EndWaypointMove = 4, Complete = 5 }

    // Indices in the lists of a "CarBase" row.
    private const int InvincibleSkillIndex = 0, SpeedUpSkillIndex = 1;
    private const int SkillChangeCondition = 0, SkillChangeConditionValue = 1, SkillChangeInvincibleSkillId = 2, SkillChangeSpeedUpSkillId = 3;
    private const int SkillChangeConditionType_HP = 1;

    private EConvoyState m_convoyState = EConvoyState.Idle;
    private PendingAnswer _delivery;

    /// <summary>For each map on the route its id, followed by its way points.</summary>
    private List<List<int>>? m_pathWaypointIDs;
    private int m_convoyMapIndex;

    /// <summary>The remaining way points of this map.</summary>
    private List<int> m_currPathWaypointIDs = [];

    /// <summary>
    /// Stays null until StartWaypointMoving builds it and is then kept, so m_curDistance remains
    /// valid as the position along it while driving is interrupted.
    /// </summary>
    private CCruiseCurvesData? m_curveData;
    private float m_curDistance;
    /// <summary>
    /// While either one is 0, Skills gives the first pair of the car's row.
    /// </summary>
    private int m_invincibleSkillId, m_speedUpSkillId;

    /// <summary>The two skills that the car has at its current health.</summary>
    public (int Invincible, int SpeedUp) Skills =>
        m_invincibleSkillId != 0 && m_speedUpSkillId != 0 || carBaseData?.Skill is not { Count: > SpeedUpSkillIndex } first
            ? (m_invincibleSkillId, m_speedUpSkillId)
            : (first[InvincibleSkillIndex], first[SpeedUpSkillIndex]);

    private static LocalPlayer? hostPlayer => GameSceneManager.Instance.localPlayer;
    private static ConvoyManager Escort => ConvoyManager.Instance;

    public override bool IsLocal() => true;
    public override bool IsLocalCarrier() => true;

    protected override void InitCarrierCustom(CharacterUtils.CarrierInitInfo info)
    {
        base.InitCarrierCustom(info);
        // The route must be read before the map is looked up in it. Without a route, OnUpdate
        // doesn't get as far as the states.
        m_pathWaypointIDs = Escort.GetGlobalConvoyWaypoint()?.Param2;
        UpdateConvoyMapIndex();
    }

    protected override void InitSkillComponent(EntityInitInfo initInfo)
    {
        base.InitSkillComponent(initInfo);
        LearnSkills();
    }

    /// <summary>Lets the skill buttons show and cast the car's skills.</summary>
    private void LearnSkills()
    {
        if (Skills is (not 0 and var invincible, not 0 and var speedUp))
            skillComponent?.Initialize([invincible, speedUp]);
    }

    public override void EnableAction(bool enbale)
    {
        base.EnableAction(enbale);
        // From Idle, the next enabling looks up the map and the escort again, but goes on from the
        // distance already covered.
        if (!enbale) m_convoyState = EConvoyState.Idle;
        else if (hostPlayer is { } player)
            PlayAtSlot(CharacterSwitchData.Get(player.dataId)?.AboardVFX, carBaseData?.AboardVFXPoint, withRootPath: false);
    }

    /// <summary>
    /// Capped at the curve's length: at 118 of 120, a move of 5 gives 120.
    /// </summary>
    public override void UpdateCurrentDistance(float moveDistance) =>
        m_curDistance = Math.Min(m_curDistance + moveDistance, m_curveData?.totalCruiseDistance ?? 0);

    protected override void OnUpdate(float dt)
    {
        base.OnUpdate(dt);
        // The flag stays set until the battle UI accepts the car, so this is tried again every
        // frame, even while the car may not drive.
        if (HasCarrierFlag(ECarrierFlag.CheckSelfTip) && BattleUIManager.Instance.SetCarrier(this))
            SetCarrierFlag(ECarrierFlag.CheckSelfTip, false);
        if (!HasCarrierFlag(ECarrierFlag.SelfActionEnable) || m_pathWaypointIDs == null) return;
        switch (m_convoyState)
        {
            case EConvoyState.Idle:
                // The index can equal the count when the route is empty, and ResetWaypoints would
                // then read past the list.
                if (!UpdateConvoyMapIndex() || m_convoyMapIndex >= m_pathWaypointIDs.Count) break;
                if (m_curveData == null) ResetWaypoints();
                m_convoyState = EConvoyState.StartWaypointMove;
                break;
            case EConvoyState.StartWaypointMove:
                StartWaypointMoving();
                break;
            case EConvoyState.WaypointMoving when m_curveData != null:
                Drive(m_curveData, dt);
                break;
            case EConvoyState.EndWaypointMove:
                m_convoyState = IsOnLastMap ? EConvoyState.Complete : EConvoyState.Idle;
                break;
            // A false result leaves the state as it is, so the call is repeated in the next frame.
            case EConvoyState.Complete when Escort.OnCompleteConvoyCallBack():
                (m_convoyState, _delivery) = (EConvoyState.Waiting, PendingAnswer.Await());
                break;
            case EConvoyState.Waiting when _delivery.IsOverdue:
                m_convoyState = EConvoyState.Complete;
                break;
        }
    }

    /// <summary>
    /// The index alone isn't enough, since it keeps its old value on a map that the route doesn't
    /// list.
    /// </summary>
    private bool IsOnLastMap =>
        m_convoyMapIndex == m_pathWaypointIDs!.Count - 1 && Escort.convoyTransData?.comMapDataID == GameSceneManager.Instance.mapId;

    /// <summary>False when the escort is over; the player gets off then.</summary>
    private bool UpdateConvoyMapIndex()
    {
        if (hostPlayer is not { } player) return false;
        if (Escort.convoyTransData == null)
        {
            player.BreakOnConvoyCar(syncUI: true, sendMsg: true);
            return false;
        }
        if (m_pathWaypointIDs?.FindIndex(static way => way is [var map, ..] && map == GameSceneManager.Instance.mapId) is >= 0 and var index)
            m_convoyMapIndex = index;
        return true;
    }

    // A car that comes back into view halfway continues from the nearest point.
    private void ResetWaypoints()
    {
        // The first number is the map's id. From [12, 501, 502, 503], with 502 nearest, [502, 503]
        // remains.
        m_currPathWaypointIDs = [.. m_pathWaypointIDs![m_convoyMapIndex].Skip(1)];
        if (m_currPathWaypointIDs.Count == 0) return;
        var nearestWaypointPos = m_currPathWaypointIDs.IndexOf(m_currPathWaypointIDs.MinBy(SqrDistanceTo));
        m_currPathWaypointIDs.RemoveRange(0, nearestWaypointPos);
    }

    /// <summary>
    /// A way point that can't be found counts as farthest, so it is picked as the nearest only if
    /// none can be found.
    /// </summary>
    private float SqrDistanceTo(int wayPoint) =>
        GameSceneManager.Instance.FindMonsterWayPointById(wayPoint) is { } point ? (point.pos - position).LengthSquared : float.MaxValue;

    private void StartWaypointMoving()
    {
        if (m_curveData == null)
        {
            if (m_currPathWaypointIDs.Count == 0) return;
            if (GameSceneManager.Instance.FindRoute(m_currPathWaypointIDs) is { } movePathList)
                m_curveData = CarrierUtils.CreateApproachCurveData(position, movePathList);
        }
        m_convoyState = EConvoyState.WaypointMoving;
    }

    private void Drive(CCruiseCurvesData route, float dt)
    {
        if (NextPoint(route, ref m_curDistance, dt) is { } point)
        {
            SteerFor(point);
            hostPlayer?.ResetDirection(GetFacingDirection());
            return;
        }
        // Lets the car finish its last move, which takes it into the gate.
        m_actionController!.GetCmd().Clear();
        m_convoyState = EConvoyState.EndWaypointMove;
    }

    protected override void OnHPChanged(long value)
    {
        base.OnHPChanged(value);
        if (MaxHP <= 0) return;
        var share = (float)value / MaxHP;
        Escort.SyncUIHP(share);
        // Thresholds are in ten-thousandths, and the first match wins, so lower ones must come
        // first: with 5000 before 3000, a car at 20% gets the entry for 5000.
        var change = carBaseData?.SkillChangeCorr?.Find(entry => entry.Count > SkillChangeSpeedUpSkillId
            && entry[SkillChangeCondition] == SkillChangeConditionType_HP && share <= entry[SkillChangeConditionValue] / 10000f);
        // With no matching entry the current skills stay, also when health rises above the
        // thresholds again.
        if (share <= 0 || change == null) return;
        var skills = (change[SkillChangeInvincibleSkillId], change[SkillChangeSpeedUpSkillId]);
        if (skills == Skills) return;
        (m_invincibleSkillId, m_speedUpSkillId) = skills;
        LearnSkills();
        BattleUIManager.Instance.InitSkill();
    }
}
