/*
 * Builds the parade's cars on the current map once the stage's way points belong to it.
 * InitCruiseInfo stores the row and way points in _map, lays the route, loads the first car and
 * then the carts, and reads the talks and box points that Reach uses later. Only then does it set
 * the parade's state and run the start action. Later steps rely on what earlier ones left in _map,
 * so their order matters.
 */
using Common;
using VeRazov;
using ZuzOzidi;
using static VeRazov.EMarryCruiseState;

namespace Mirad;

// Building the cars of this map's stage.
public sealed partial class MarryCruiseManager
{
    private const string DefaultCruiseTipVFX = "Prefabs/VFX/UI/Fx_UI_wedding_xunyouzhng";
    private const string Petals = "Prefabs/VFX/UI/Fx_UI_wedding_huaban", Flowers = "Prefabs/VFX/UI/Fx_UI_wedding_xianhua";
    private const int ParadeWithFlowers = 2, BeforeFirstWayPoint = -1, NoStage = -1;

    // Indices in the lists of a "LoveCruise" row.
    private const int CruiseMountIndexMountID = 0;
    /// <summary>
    /// A cart's entry needs all six values, the first car's only those up to the yaw.
    /// </summary>
    private const int DataIndexPosX = 1, DataIndexPosZ = 2, DataIndexYaw = 3, DataIndexOffset = 4, DataIndexFollowDistance = 5;
    private const int CruiseStartTalkIndex = 0, CruiseMovingStartTalkIndex = 1;
    private const int CruiseWaypointTalkMapIDIndex = 0, CruiseWaypointTalkWaypointIDIndex = 1, CruiseWaypointTalkIDIndex = 2;
    private const int ProbabilityVFXNameIndex = 0, ProbabilitySFXNameIndex = 1;
    private const int ProbabilityVFXIntervalTimeIndex = 0, ProbabilityVFXProbabilityIndex = 1;

    private sealed partial class OfMap
    {
        /// <summary>What is said at a way point.</summary>
        public readonly Dictionary<int, int> Talks = [];
        /// <summary>The parade pauses at the first of these way points that it reaches.</summary>
        public readonly List<int> BoxPoints = [];
        public LoveCruiseData? Row;
        /// <summary>
        /// At -1 no entry is found in MoveWayPoint, so WayPointsHere gives null until a message
        /// brings a stage.
        /// </summary>
        public int Stage = NoStage;
        /// <summary>
        /// Without the leading map id, so the server's way point number is an index here.
        /// </summary>
        public List<int> PointIDs = [];
        public VFXBase? Sign, Flowers;
    }

    // Called every frame, since the message about a stage may arrive before the map is loaded.
    private void InitCruiseInfo(CCruiseInfo info)
    {
        if (LoveCruiseData.Get(info.cruiseDataId) is not { } row || WayPointsHere(info) is not { } wayPoints) return;
        (_map.Row, _map.PointIDs) = (row, wayPoints);
        (_map.Bride, _map.Groom) = (info.brideID, info.bridegroomID);
        // The car's distance and curve are taken from the route, so it must be laid first.
        // LayRoute also clears what an earlier attempt left.
        LayRoute();
        if (!CreateHeadWeddingCar(info, row)) return;
        CreateCarts(info, row);
        ReadStops(row);

        // Only the very start of the parade waits and celebrates. Stage 1 with way point -1 starts
        // moving at once.
        var isFirstStart = info.weddingCarWaypointIndex == BeforeFirstWayPoint && _map.Stage == 0;
        SetCruiseCharacterState(isFirstStart ? MarryCruiseReady : MarryCruiseMoving);
        if (isFirstStart) Celebrate(row);
        if (IsOfCouple)
        {
            _map.Sign = ShowOnScreen(DefaultCruiseTipVFX, new Vector3(0, -0.5f, 0));
            ShadowManager.Instance.EnableRenderShadowMap(false, -1);
        }
        if (m_curiseStartAction != null) Safely.Run(m_curiseStartAction);
    }

    /// <summary>Null while the stage is on another map than the player.</summary>
    private List<int>? WayPointsHere(CCruiseInfo info) =>
        LoveCruiseData.Get(info.cruiseDataId)?.MoveWayPoint?.ElementAtOrDefault(_map.Stage) is [var map, .. var wayPoints] && map == Scene.mapId
            ? wayPoints : null;

    private bool CreateHeadWeddingCar(CCruiseInfo info, LoveCruiseData row)
    {
        if (row.FemaleCar is not { Count: > DataIndexYaw } car) return false;
        if (IsLocalPlayerCurising())
        {
            Scene.localPlayer!.GetOff();
            Scene.localPlayer.UnCarrier();
            Scene.localPlayer.ClearMoveTarget();
        }
        HideSelfFollowObject();
        HideOtherFollowObject();

        // The row gives the car's data id and yaw; its position depends on how far the parade has
        // come.
        var start = StartOf(info);
        var head = Scene.LoadHeadWeddingCar(new()
        {
            m_id = info.weddingCarID, m_dataId = (int)car[CruiseMountIndexMountID], m_x = start.x, m_z = start.z, yaw = car[DataIndexYaw],
        });
        if (head == null) return false;
        // A distance of -1 makes the car measure it from the position at which it was just loaded.
        head.SetTargetWaypointIndex(info.weddingCarWaypointIndex, -1);
        LoadFireworks(head, row);
        head.SetLoveCruiseData(row);
        HUDManager.Instance.RemoveHUD(head);
        _map.Cars.Add(_map.Head = head);
        return true;
    }

    private static void LoadFireworks(HeadWeddingCar head, LoveCruiseData row)
    {
        // The text holds an effect and a sound, split by a bar; with only one of them there are no
        // fireworks.
        if (row.FW_VFX?.Split('|', StringSplitOptions.TrimEntries) is not { Length: > ProbabilitySFXNameIndex } names)
            return;
        // [4000, 30] means a round every 4 seconds, of which about 30% are skipped.
        if (row.FW_Param is not { Count: > ProbabilityVFXProbabilityIndex } rounds) return;
        head.SetProbabilityVFXInfo(names[ProbabilityVFXNameIndex], names[ProbabilitySFXNameIndex],
            rounds[ProbabilityVFXIntervalTimeIndex], rounds[ProbabilityVFXProbabilityIndex]);
    }

    private Vector3 StartOf(CCruiseInfo info)
    {
        var told = new Vector3(info.posX, 0, info.posZ);
        if (_map.Points.Count == 0) return told;
        // A later stage that hasn't started begins at its first way point, not at the position in
        // the message.
        if (info.weddingCarWaypointIndex == BeforeFirstWayPoint && _map.Stage > 0)
            return _map.Points[0];
        // Only for a cruising local player is the car moved out of a gate, to the last way point
        // but one. That one exists, because LayRoute keeps no route of fewer than two points.
        if (info.weddingCarWaypointIndex < 1 || !IsLocalPlayerCurising()) return told;

        // A gate only fires when something enters it, so a couple that reappears inside would be stuck.
        return Scene.IsInTrigger(told.x, told.z, out var range) != null && range > 0 ? _map.Points[^2] : told;
    }

    private void CreateCarts(CCruiseInfo info, LoveCruiseData row)
    {
        // Carts and places are matched by their order, so with different counts the pairs would be
        // wrong, and none is built.
        if (row.Oxcart is not { } places || places.Count != info.oxCarList.Count) return;
        foreach (var (place, cart) in places.Zip(info.oxCarList))
        {
            if (place.Count <= DataIndexFollowDistance) continue;
            var built = Scene.LoadWeddingCar(new()
            {
                m_id = cart.m_objectID, m_dataId = (int)cart.m_dataID, m_x = place[DataIndexPosX], m_z = place[DataIndexPosZ],
                yaw = place[DataIndexYaw], horizontalOffset = place[DataIndexOffset], followDistance = place[DataIndexFollowDistance],
            });
            if (built == null) continue;
            HUDManager.Instance.ResetHUD(built);
            _map.Cars.Add(built);
        }
    }

    private void ReadStops(LoveCruiseData row)
    {
        foreach (var talk in row.WayPointTalk ?? [])
        {
            // [12, 501, 77] gives talk 77 to way point 501 on map 12. If two entries name the same
            // way point, the first counts.
            if (talk.Count > CruiseWaypointTalkIDIndex && talk[CruiseWaypointTalkMapIDIndex] == Scene.mapId)
                _map.Talks.TryAdd(talk[CruiseWaypointTalkWaypointIDIndex], talk[CruiseWaypointTalkIDIndex]);
        }
        foreach (var boxes in row.BoxPoint ?? [])
            if (boxes is [var map, .. var wayPoints] && map == Scene.mapId) _map.BoxPoints.AddRange(wayPoints);
    }

    private void Celebrate(LoveCruiseData row)
    {
        _map.Flowers = ShowOnScreen(row.ID == ParadeWithFlowers ? Flowers : Petals, Vector3.Zero);
        SayStartTalk(CruiseStartTalkIndex);
    }

    private void SayStartTalk(int index)
    {
        if (_map.Row?.StartTalk is { } talks && index < talks.Count)
            BattleUIManager.Instance.BossTalk(talks[index]);
    }

    /// <summary>
    /// The effect is returned so that _map can hold it until it is removed, as CheckLastCruiseStage
    /// does with Sign.
    /// </summary>
    private static VFXBase? ShowOnScreen(string path, Vector3 position)
    {
        if (VFXManager.Instance.Load(path, withRootPath: false) is not { transform: { } place } effect) return null;
        KivoUtils.SetLayer(place, LayerUtils.UI, recursive: true);
        (place.LocalPosition, place.LocalScale) = (position, Vector3.One);
        effect.Play(false);
        return effect;
    }
}
