/*
 * Drives the player's own car along a curve through the way points of the present map, as a small
 * state machine that OnUpdate steps through. InitCarrierCustom finds the map's entry in the route,
 * StartWaypointMove builds the curve, and WaypointMoving steers until no point is left.
 * EndWaypointMove then leads to Complete on the last map and back to Idle on others. No state
 * advances before SelfActionEnable is set and the map is found in the route. Health changes come
 * through OnHPChanged, which updates the display and may exchange the two skills.
 */
using Mirad;
using ZuzOzidi;

namespace VeRazov;

/// <summary>The player's own car. While the player is aboard, this client drives it over its part of the route; each map has a new one.</summary>
public sealed class LocalConvoyCar : ConvoyCar
{
    /// <summary>
    /// OnUpdate has no case for Waiting, so a finished car rests there until EnableAction(false)
    /// puts it back to Idle.
    /// </summary>
    public enum EConvoyState { Waiting = 0, Idle = 1, StartWaypointMove = 2, WaypointMoving = 3, EndWaypointMove = 4, Complete = 5 }

    /// <summary>
    /// The first number of those SkillChangeCorr entries that depend on health; entries with
    /// another number are passed over.
    /// </summary>
    private const int SkillChangeConditionType_HP = 1;

    private EConvoyState m_convoyState = EConvoyState.Idle;

    /// <summary>For each map on the way its id, and then its way points.</summary>
    private List<List<int>>? m_pathWaypointIDs;
    /// <summary>
    /// Index into m_pathWaypointIDs, or -1 if there is no route or this map isn't on it. OnUpdate
    /// doesn't drive with -1.
    /// </summary>
    private int m_convoyMapIndex;
    /// <summary>
    /// Built once and then kept, so a player who gets off and on again goes on along the same curve
    /// from m_curDistance.
    /// </summary>
    private CCruiseCurvesData? m_curveData;
    private float m_curDistance;
    /// <summary>
    /// Zeros until a change of health picks a pair. While either number is 0, Skills takes the
    /// first two of the car's row instead.
    /// </summary>
    private (int Invincible, int SpeedUp) _skills;

    /// <summary>The two skills that the car has with its present health.</summary>
    public (int Invincible, int SpeedUp) Skills =>
        _skills is (not 0, not 0) || carBaseData?.Skill is not [var invincible, var speedUp, ..] ? _skills : (invincible, speedUp);

    private static LocalPlayer? hostPlayer => GameSceneManager.Instance.localPlayer;
    private static ConvoyManager Escort => ConvoyManager.Instance;

    public override bool IsLocal() => true;
    public override bool IsLocalCarrier() => true;

    protected override void InitCarrierCustom(CharacterUtils.CarrierInitInfo info)
    {
        base.InitCarrierCustom(info);
        m_pathWaypointIDs = Escort.GetGlobalConvoyWaypoint()?.Param2;
        m_convoyMapIndex = m_pathWaypointIDs?.FindIndex(way => way is [var map, ..] && map == GameSceneManager.Instance.mapId) ?? -1;
    }

    protected override void InitSkillComponent(EntityInitInfo initInfo)
    {
        base.InitSkillComponent(initInfo);
        // LearnSkills does nothing without a skillComponent, so it has to follow the base call.
        LearnSkills();
    }

    /// <summary>The buttons show and cast what the car knows.</summary>
    private void LearnSkills()
    {
        if (Skills is (not 0 and var invincible, not 0 and var speedUp)) skillComponent?.Initialize([invincible, speedUp]);
    }

    public override void EnableAction(bool enbale)
    {
        base.EnableAction(enbale);
        if (!enbale) m_convoyState = EConvoyState.Idle;
        else if (hostPlayer is { } player) PlayAtSlot(CharacterSwitchData.Get((int)player.dataId)?.AboardVFX, carBaseData?.AboardVFXPoint, withRootPath: false);
    }

    /// <summary>
    /// Stops at the end of the curve: with 118 covered of 120, a move of 5 gives 120. Without a
    /// curve the limit is 0.
    /// </summary>
    public override void UpdateCurrentDistance(float moveDistance) =>
        m_curDistance = Math.Min(m_curDistance + moveDistance, m_curveData?.totalCruiseDistance ?? 0);

    protected override void OnUpdate(float dt)
    {
        base.OnUpdate(dt);
        // The flag is cleared only after SetCarrier has succeeded, so the call is repeated in
        // later frames until then.
        if (HasCarrierFlag(ECarrierFlag.CheckSelfTip) && BattleUIManager.Instance.SetCarrier(this)) SetCarrierFlag(ECarrierFlag.CheckSelfTip, false);
        if (!HasCarrierFlag(ECarrierFlag.SelfActionEnable) || m_convoyMapIndex < 0) return;
        switch (m_convoyState)
        {
            // Without data about the delivery there is nowhere to drive to, so the player is taken
            // off instead of setting out.
            case EConvoyState.Idle when Escort.convoyTransData == null:
                hostPlayer?.BreakOnConvoyCar(syncUI: true, sendMsg: true);
                break;
            case EConvoyState.Idle:
                m_convoyState = EConvoyState.StartWaypointMove;
                break;
            case EConvoyState.StartWaypointMove:
                m_curveData ??= CreateMoveCurveData();
                m_convoyState = EConvoyState.WaypointMoving;
                break;
            // Without a curve the car stands in this state. Getting off and on leads through Idle
            // to StartWaypointMove, which tries to build the curve again.
            case EConvoyState.WaypointMoving when m_curveData != null:
                Drive(m_curveData, dt);
                break;
            case EConvoyState.EndWaypointMove:
                m_convoyState = IsOnLastMap ? EConvoyState.Complete : EConvoyState.Idle;
                break;
            // Asked again in each frame until the callback returns true; Waiting then keeps it
            // from being called once more.
            case EConvoyState.Complete when Escort.OnCompleteConvoyCallBack():
                m_convoyState = EConvoyState.Waiting;
                break;
        }
    }

    /// <summary>
    /// Being the last entry isn't enough: the car must also be on the map where it is delivered.
    /// The list can't be null here, since a missing one leaves the index at -1.
    /// </summary>
    private bool IsOnLastMap => m_convoyMapIndex == m_pathWaypointIDs!.Count - 1 && Escort.convoyTransData?.comMapDataID == GameSceneManager.Instance.mapId;

    // A car that is found again in the middle of its way goes on from the nearest point.
    private CCruiseCurvesData? CreateMoveCurveData()
    {
        // The first number of an entry is the map, so it is skipped: [12, 3, 4, 5] leads through
        // the points 3, 4 and 5.
        if (GameSceneManager.Instance.FindRoute(m_pathWaypointIDs![m_convoyMapIndex].Skip(1)) is not { Count: > 0 } points) return null;
        // Squared lengths give the same nearest point as true ones. Points before it are dropped,
        // so the car doesn't turn back to them.
        int nearest = points.IndexOf(points.MinBy(point => (point - position).LengthSquared));
        return CarrierUtils.CreateApproachCurveData(position, points[nearest..]);
    }

    private void Drive(CCruiseCurvesData route, float dt)
    {
        if (NextPoint(route, ref m_curDistance, dt) is { } point)
        {
            SteerFor(point);
            hostPlayer?.ResetDirection(GetFacingDirection());
            return;
        }
        // It rolls to the end of its last move, which takes it into the gate.
        m_actionController!.GetCmd().Clear();
        m_convoyState = EConvoyState.EndWaypointMove;
    }

    protected override void OnHPChanged(long value)
    {
        base.OnHPChanged(value);
        if (MaxHP <= 0) return;
        float share = (float)value / MaxHP;
        Escort.SyncUIHP(share);
        // Limits are in ten-thousandths, so 5000 means half the health. The first match wins, so
        // low limits must stand before high ones: with 3000 and then 6000, a share of 0.25 takes
        // the first and 0.5 the second.
        var change = carBaseData?.SkillChangeCorr?.Find(entry => entry is [SkillChangeConditionType_HP, var below, _, _, ..] && share <= below / 10000f);
        if (share <= 0 || change == null || Skills == (change[2], change[3])) return;
        // Stored before LearnSkills is called, because that reads the pair back through Skills.
        _skills = (change[2], change[3]);
        LearnSkills();
        BattleUIManager.Instance.InitSkill();
    }
}
