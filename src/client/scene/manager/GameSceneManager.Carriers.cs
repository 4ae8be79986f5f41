/*
 * Creates the wedding and convoy cars and passes the server's messages about them on. The Load
 * methods differ only in the type they give LoadCarrier, which puts the car on the ground and
 * lists it in carriers. BindCarriers registers the handlers, which mostly forward to ConvoyManager
 * or MarryCruiseManager.
 */
using Network;
using Network.Messages;
using VeRazov;

namespace Mirad;

// Creates cars, and handles the server's messages about them.
public partial class GameSceneManager
{
    public HeadWeddingCar? LoadHeadWeddingCar(CharacterUtils.CarrierInitInfo info) => LoadCarrier<HeadWeddingCar>(info);
    public LocalHeadWeddingCar? LoadLocalHeadWeddingCar(CharacterUtils.CarrierInitInfo info) => LoadCarrier<LocalHeadWeddingCar>(info);
    public WeddingCar? LoadWeddingCar(CharacterUtils.CarrierInitInfo info) => LoadCarrier<WeddingCar>(info);
    public LocalConvoyCar? LoadLocalConvoyCar(CharacterUtils.CarrierInitInfo info) => LoadCarrier<LocalConvoyCar>(info);
    public RemoteConvoyCar? LoadRemoteConvoyCar(CharacterUtils.CarrierInitInfo info) => LoadCarrier<RemoteConvoyCar>(info);

    /// <summary>The ground points of a car's way points; null when the map lacks one of them.</summary>
    internal List<Vector3>? FindRoute(IEnumerable<int> wayPoints)
    {
        // Keeps the order and repeats of the ids; no ids give an empty list, not null.
        var points = new List<Vector3>();
        foreach (var id in wayPoints)
        {
            // One missing id discards the whole route: for 3, 7, 9 without a point 7, the result
            // is null although 3 was already added.
            if (FindMonsterWayPointById(id) is not { } point) return null;
            points.Add(FuncExtend.GetTerrainPosition(point.pos));
        }
        return points;
    }

    private T? LoadCarrier<T>(CharacterUtils.CarrierInitInfo info) where T : Carrier, new() => LoadEntity<T>(info, car =>
    {
        PlaceOnTerrain(car, info);
        carriers.Add(car);
    });

    /// <summary>
    /// Without a local player the host is compared with null, so no record matches.
    /// </summary>
    private ulong ComingOwnCar => m_postCreateCache.Find(record => record is CharacterUtils.CarrierInitInfo car && car.m_hostId == localPlayer?.code);

    private void BindCarriers()
    {
        Bind<GS2U_convoyTransData>(msg =>
        {
            if (msg.m_playerID == localPlayer?.code) ConvoyManager.Instance.GS2U_convoyTransDataHandle(msg);
        });
        Bind<GS2U_sendConvoyNpcInfo>(static msg => ConvoyManager.Instance.GS2U_sendConvoyNpcInfoHandle(msg));
        // The id comes from the cached creation records, because the lambda ignores the message.
        Bind<GS2U_CompleteConvoyResult>(_ => ComingOwnCar, static msg => ConvoyManager.Instance.GS2U_CompleteConvoyResultHanle(msg));
        Bind<GS2U_PlayerVehicleChangeState>(static msg => msg.m_playerID,
            msg => (FindEntity(msg.m_playerID) as Player)?.GS2U_PlayerVehicleChangeStateHandle(msg));
        Bind<GS2U_readyTransferVehicleResult>(msg =>
        {
            // Result 0 leads to a request only on a wild map with a destination set; otherwise the
            // reply is dropped.
            if (msg.m_result == 0 && m_currentMapAI == EMapAI.WildMap && TeleportMapId != 0)
                NetSender.Instance.SendRequestEnterWilAuto(TeleportMapId);
        });

        Bind<GS2U_sendCruiseInfo>(static msg => MarryCruiseManager.Instance.GS2U_sendCruiseInfoHandle(msg));
        Bind<GS2U_broadcastWayPoint>(static msg => MarryCruiseManager.Instance.GS2U_broadcastWayPointHandle(msg));
        Bind<GS2U_WeddingEscortFinishNotify>(static msg => MarryCruiseManager.Instance.GS2U_WeddingEscortFinishNotifyHandle(msg));
        Bind<GS2U_readyTransCruiseResult>(msg => MarryCruiseManager.Instance.GS2U_readyTransCruiseResultHandle(msg, (int)TeleportMapId));
    }
}
