/*
 * Moves the car along its curve and tells the server how far it has come. Drive reports a way
 * point once its distance is passed, steers to the next curve point, and at the end reports the
 * last way point and closes the stage.
 */
using Mirad;
using Network;

namespace VeRazov;

/// <summary>A first car driven by this client, which reports each way point to the server.</summary>
public sealed class LocalHeadWeddingCar : HeadWeddingCar
{
    public override bool IsLocal() => true;
    public override bool IsLocalHeadWeddingCar() => true;

    /// <summary>
    /// Sends the way point just reached and then aims at the next.
    /// </summary>
    public void SendSyncCruiseWayPoint() => NetSender.Instance.SendSyncCruiseWayPoint(m_targetWaypointIndex++, m_currentDistance);

    protected override void Drive(CCruiseCurvesData route, float dt)
    {
        var distances = Parade.GetAllWaypointDistance();
        if (targetWaypointIndex < distances.Count && distances[targetWaypointIndex] <= m_currentDistance)
            SendSyncCruiseWayPoint();
        if (NextPoint(route, ref m_currentDistance, dt) is { } point)
        {
            SteerFor(point);
            return;
        }
        NetSender.Instance.SendSyncCruiseWayPoint(distances.Count - 1, route.totalCruiseDistance);
        SetPosition(route.PointAt(route.totalCruiseDistance), true);
        SetCruiseState(EMarryCruiseState.MarryCruiseStageEnd);
    }
}
