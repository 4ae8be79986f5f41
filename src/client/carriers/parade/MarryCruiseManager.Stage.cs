/*
 * Builds the cars of one stage as soon as both the news and the right map are there.
 * InitCruiseInfo compares the stage's entry with the present map, stores the row, the way points
 * and the Route, and creates the head car and then the carts. It sets their state after that and
 * finally shows the effects. The head car is the condition for the rest: without it the method
 * returns before any cart is built. StartOf and CreateHeadWeddingCar read Route, so it has to be
 * set before them.
 */
using Common;
using Network.Messages;
using VeRazov;
using ZuzOzidi;
using static VeRazov.EMarryCruiseState;

namespace Mirad;

// Building the cars of this map's stage.
public sealed partial class MarryCruiseManager
{
    private const string DefaultCruiseTipVFX = "Prefabs/VFX/UI/Fx_UI_wedding_xunyouzhng";
    private const string Petals = "Prefabs/VFX/UI/Fx_UI_wedding_huaban", Flowers = "Prefabs/VFX/UI/Fx_UI_wedding_xianhua";
    /// <summary>
    /// The first way point has index 0, so -1 says that none has been reached.
    /// </summary>
    private const int ParadeWithFlowers = 2, BeforeFirstWayPoint = -1;

    private LoveCruiseData? m_loveCruiseData;
    /// <summary>
    /// Ids in driving order, without the map id that leads the stage's entry. Way point messages
    /// index into this list.
    /// </summary>
    private List<int> m_currentCruiseWaypointIDs = [];
    private VFXBase? m_curiseTipVFX, m_flowerVFX;
    private bool _hasPausedForBoxes;

    /// <summary>Null between stages, and on a map that lacks one of the way points: there the carts stay where they are.</summary>
    public CruiseRoute? Route { get; private set; }

    // Tried in every frame: the news of a stage may come before its map does.
    private void InitCruiseInfo(GS2U_sendCruiseInfo info)
    {
        if (LoveCruiseData.Get((int)info.m_cruise_id) is not { } row) return;
        // An entry is a map id followed by way point ids, as in [12, 7, 8, 9]. Nothing has been
        // stored up to here, so a wrong map leaves the former values alone and a later frame can
        // try again.
        if (row.MoveWayPoint?.ElementAtOrDefault(info.m_mapIndex) is not [var map, .. var wayPoints] || map != Scene.mapId) return;
        (m_loveCruiseData, m_currentCruiseWaypointIDs, _hasPausedForBoxes) = (row, wayPoints, false);
        (m_brideID, m_bridegroomID) = (info.m_brideID, info.m_bridegroomID);
        // At least two points are needed, because a single one gives no direction to drive in.
        Route = Scene.FindRoute(wayPoints) is { Count: > 1 } points ? new(points) : null;
        if (!CreateHeadWeddingCar(info, row)) return;

        CreateCarts(info, row);
        // A car on a later map may also have no way point behind it, but there the parade is
        // already under way and goes straight to moving.
        bool isFirstStart = info is { m_way_point: BeforeFirstWayPoint, m_mapIndex: 0 };
        SetCruiseCharacterState(isFirstStart ? MarryCruiseReady : MarryCruiseMoving);
        if (isFirstStart) Celebrate(row);
        if (IsOfCouple)
        {
            m_curiseTipVFX = ShowOnScreen(DefaultCruiseTipVFX, new Vector3(0, -0.5f, 0));
            ShadowManager.Instance.EnableRenderShadowMap(false, -1);
        }
        if (m_curiseStartAction != null) Safely.Run(m_curiseStartAction);
    }

    private bool CreateHeadWeddingCar(GS2U_sendCruiseInfo info, LoveCruiseData row)
    {
        if (row.FemaleCar is not [var kind, _, _, var yaw, ..]) return false;
        var start = StartOf(info);
        // The place comes from the news and not from the row, since the parade may already be on
        // its way; the row gives the kind and the direction.
        var record = new CharacterUtils.CarrierInitInfo { m_id = info.m_bride_object_id, m_dataId = (int)kind, m_x = start.x, m_z = start.z, yaw = yaw };
        if (Scene.LoadHeadWeddingCar(record) is not { } head) return false;
        head.SetTargetWaypointIndex(info.m_way_point, -1);
        head.SetLoveCruiseData(row);
        m_cruiseCharacters.Add(HeadWeddingCar = head);
        return true;
    }

    private Vector3 StartOf(GS2U_sendCruiseInfo info)
    {
        // The message's m_y is the z of the world. The height isn't told and starts at 0.
        var told = new Vector3(info.m_x, 0, info.m_y);
        if (Route == null) return told;
        // On a later map the first point counts for a car that has reached none, whatever place
        // the news gives.
        if (info is { m_way_point: BeforeFirstWayPoint, m_mapIndex: > 0 }) return Route.Points[0];
        // A couple that comes back inside the gate would never set it off.
        bool isInGate = info.m_way_point >= 1 && IsLocalPlayerCurising() && Scene.IsInTrigger(told.x, told.z, out float range) != null && range > 0;
        // The last point but one: of five points, the fourth. It exists because a Route is made
        // only from more than one point.
        return isInGate ? Route.Points[^2] : told;
    }

    private void CreateCarts(GS2U_sendCruiseInfo info, LoveCruiseData row)
    {
        // Places and carts are paired by their order, so with unequal counts no cart is built
        // rather than some at the wrong place.
        if (row.Oxcart is not { } places || places.Count != info.m_ox_list?.Count) return;
        foreach (var (place, cart) in places.Zip(info.m_ox_list))
        {
            if (place is not [_, var x, var z, var yaw, var right, var ahead, ..]) continue;
            var record = new CharacterUtils.CarrierInitInfo
            {
                m_id = cart.m_objectID, m_dataId = (int)cart.m_dataID, m_x = x, m_z = z, yaw = yaw, horizontalOffset = right, followDistance = ahead,
            };
            // A cart that can't be loaded is left out, and the others are still built, unlike with
            // the head car.
            if (Scene.LoadWeddingCar(record) is { } built) m_cruiseCharacters.Add(built);
        }
    }

    private void Celebrate(LoveCruiseData row)
    {
        m_flowerVFX = ShowOnScreen(row.ID == ParadeWithFlowers ? Flowers : Petals, Vector3.Zero);
        if (row.StartTalk is [var talk, ..]) BattleUIManager.Instance.BossTalk(talk);
    }

    private static VFXBase? ShowOnScreen(string path, Vector3 position)
    {
        // Without a transform there is nothing to place, so the caller gets null and its field
        // stays empty.
        if (VFXManager.Instance.Load(path, withRootPath: false) is not { transform: { } place } effect) return null;
        KivoUtils.SetLayer(place, LayerUtils.UI);
        (place.LocalPosition, place.LocalScale) = (position, Vector3.One);
        effect.Play(false);
        return effect;
    }
}
