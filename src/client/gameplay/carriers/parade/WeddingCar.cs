/*
 * Moves one cart of the parade along the route that MarryCruiseManager generates for its side
 * offset. OnUpdate fetches the route, takes a place, and turns Ready into Idel; the manager then
 * sets Moving, after which each update steers for the next point until the route has none left.
 * SetCruiseState handles the ends of the drive, where the cart takes itself off the manager's
 * list. The distance along the route is shared: UpdateCurrentDistance adds the metres driven, and
 * the manager compares it with the first car's and corrects it or the speed.
 */
using Common;
using Mirad;
using ZuzOzidi;
using static VeRazov.EMarryCruiseState;

namespace VeRazov;

/// <summary>A cart of the parade. It drives itself, at its own distance behind the first car and to the side of the route.</summary>
public class WeddingCar : Carrier, ICruiseInterface
{
    /// <summary>
    /// The first value is in square metres, because it is compared with a squared distance: 25
    /// means 5 metres.
    /// </summary>
    private const float DefaultForceSyncSqrDistanceRange = 25, SecondsToVanish = 1;
    private const string VanishEffect = "common/scene_disappear_01";

    protected CCruiseCurvesData? m_cruiseCurvesData;
    protected float m_horizontalOffset;

    /// <summary>Metres along the route; negative while the car waits for its start.</summary>
    protected float m_currentDistance = -1;

    private EMarryCruiseState m_cruiseState = MarryCruiseReady;
    private float m_followDistance;

    protected static MarryCruiseManager Parade => MarryCruiseManager.Instance;

    public override bool IsWeddingCar() => true;
    public virtual bool IsHeadWeddingCar() => false;
    public override ECarrierType GetCarrierType() => ECarrierType.Wedding;

    public EMarryCruiseState GetCruiseState() => m_cruiseState;

    public float GetFollowDistance() => m_followDistance;
    public float GetCurrentDistance() => m_currentDistance;
    public void SetCurrentDistance(float targetDistance) => m_currentDistance = targetDistance;

    public void SetSpeedScale(float scale)
    {
        // Scales the table speed and not the present one, so corrections don't add up: 1.2 set
        // twice is still 1.2 times the table speed, and 1 restores it.
        if (m_currentDistance > 0 && TableSpeed is { } speed) Speed = speed * scale;
    }

    public override bool SetupStateAutomat()
    {
        AddStates(new SA_CarrierIdle(), new SA_CarrierMove());
        return true;
    }

    public override void EnableAction(bool enbale) { }

    public override void SetHost(Player? player)
    {
        base.SetHost(player);
        // Somebody who boards late gets the state the car is in now.
        player?.SetCruiseState(m_cruiseState, carBaseData);
    }

    public override void SyncCarrierInfo(CharacterUtils.CarrierInitInfo initInfo, bool syncPosition)
    {
        base.SyncCarrierInfo(initInfo, syncPosition);
        TeamId = initInfo.m_teamID;
        if (TableSpeed is { } speed) Speed = speed;
        (m_followDistance, m_horizontalOffset) = (initInfo.followDistance, initInfo.horizontalOffset);
        if (syncPosition) ResetDirection(initInfo.yaw * Numbers.DegreesToRadians);
    }

    public override void UpdateCurrentDistance(float moveDistance)
    {
        // Stops at the end of the route: at 99.5 of 100 metres, a move of 1 gives 100. Without a
        // route nothing is counted.
        if (m_cruiseCurvesData is { } route)
            m_currentDistance = Math.Min(m_currentDistance + moveDistance, route.totalCruiseDistance);
    }

    public override void PreHandleMoveInfo(Vector2 startPosition)
    {
        // Small gaps are left to the steering. An offset of 3 by 4 metres gives exactly 25 and
        // doesn't jump yet.
        if (GetSqrDistance2d(startPosition) > DefaultForceSyncSqrDistanceRange) RayCastToGroundXOZ(startPosition);
    }

    public void SetCruiseState(EMarryCruiseState state)
    {
        // A repeated state does nothing, so the effect and the leaving below aren't started twice.
        if (state == m_cruiseState) return;
        m_cruiseState = state;
        if (state is MarryCruiseIdel or MarryCruisePause or MarryCruiseWaitComplete or MarryCruiseStageEnd or MarryCruiseComplete)
            Halt();
        if (state == MarryCruiseStageEnd)
        {
            host?.SetCruiseState(state, carBaseData);
            EndStage();
        }
        else if (state == MarryCruiseComplete)
        {
            // The host gets None and no car here, while the car itself stays listed until Vanish
            // has run its delay. The manager's Complete step repeats as long as cars are listed.
            host?.SetCruiseState(None, null);
            Vanish();
        }
    }

    /// <summary>The car has come to the end of this map's route.</summary>
    protected virtual void EndStage() => Leave();

    /// <summary>The parade is over.</summary>
    protected virtual void Vanish()
    {
        VFXManager.Instance.Play(VanishEffect, position, LayerUtils.RemotePlayer);
        KivoUtils.WaitDo(Leave, SecondsToVanish);
    }

    protected void Leave()
    {
        Parade.RemoveCuriseCharacter(this);
        // Leave may run a second after it was ordered, so the code is looked up again and removed
        // only if it still belongs to this car.
        if (GameSceneManager.Instance.FindEntity(m_code) == this) GameSceneManager.Instance.PostRemove(m_code);
    }

    protected override void OnUpdate(float dt)
    {
        // The place comes before Idel, because the manager's WaitForFormation takes Idel as the
        // sign that a car is ready.
        InitPositionAndCurveData();
        if (m_cruiseState == MarryCruiseReady) SetCruiseState(MarryCruiseIdel);
        if (m_cruiseState != MarryCruiseMoving || m_cruiseCurvesData is not { } route) return;
        // Halting keeps the state Moving, so the cart drives on by itself once the first car does.
        // A cart with a negative distance isn't steered; it takes its place anew each update until
        // the distance reaches 0.
        if (!Parade.IsFollowCruiseCanMoveing()) Halt();
        else if (m_currentDistance < 0) TakePlace();
        else if (NextPoint(route, ref m_currentDistance, dt) is { } point)
        {
            PreHandleMoveInfo(new Vector2(point.x, point.z));
            SteerFor(point);
        }
        else SetCruiseState(MarryCruiseStageEnd);
    }

    protected void InitPositionAndCurveData()
    {
        // Tries again on each update until there is a route; after that the place is no longer
        // reset from here.
        if (m_cruiseCurvesData != null) return;
        m_cruiseCurvesData = Parade.GenerateCruiseMoveCurvesData(m_horizontalOffset);
        TakePlace();
    }

    private void TakePlace()
    {
        m_currentDistance = Parade.CalCuriseDistance(this, false);
        Parade.SetPosition(this, m_currentDistance, m_horizontalOffset);
    }
}
