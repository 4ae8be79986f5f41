using Common;
using Network;
using Network.Messages;
using VeRazov;

namespace Mirad;

/// <summary>
/// Fills the main city with robots. Each stands on a point in one of six areas, the last of which is out of sight. Now and then
/// some walk from a crowded area to another one.
/// </summary>
public sealed partial class AutoRobotManager : Singleton<AutoRobotManager>
{
    public const int MaxAreaPointNum = 6;
    public const int MoveType_Random = 0, MoveType_Queue = 1;
    private const int HideArea = MaxAreaPointNum - 1;
    private const float DefaultLeaveRate = 0.1f;

    /// <summary>A robot, and the point at which it stands or to which it walks.</summary>
    private sealed class PointInfo(RobotPlayer robot)
    {
        public readonly RobotPlayer robotPlayer = robot;
        public int areaIndex = -1;
        public short pointId;
        /// <summary>Where it still stands before it sets off, with the area.</summary>
        public (int Area, short Point)? Left;
        /// <summary>Seconds until the robot sets off, or since it did.</summary>
        public float time;
    }

    private sealed class AreaPoints(List<short>? points)
    {
        public readonly List<PointInfo> areaUsedPoints = [];
        public readonly List<short> areaAvailablePoints = [.. points ?? []];
    }

    /// <summary>The robots of one map, which has a row if it has any.</summary>
    private sealed class OfMap(CityModleShowData? row)
    {
        public readonly CityModleShowData? Row = row;
        public readonly List<PointInfo> Robots = [], Leaving = [], Moving = [];
        public readonly AreaPoints[] Areas = row == null ? []
            : [new(row.Area1Points), new(row.Area2Points), new(row.Area3Points), new(row.Area4Points), new(row.Area5Points), new(row.AreaHidePoints)];
        public float LeaveRate = row?.LeaveBaseRate ?? DefaultLeaveRate;
        public int Used, Requested;
    }

    private OfMap _map = new(null);
    private readonly Dictionary<int, Vector3> m_placeInfos = [];

    /// <summary>The map's place points by their ids.</summary>
    public Dictionary<int, Vector3> placeInfos => m_placeInfos;

    /// <summary>-1 on a map without robots.</summary>
    public int RequestRobotNum => _map.Row == null ? -1 : _map.Row.ShowNum + _map.Row.HideNum;
    public float RobotLeaveUpRate => _map.Row?.LeaveUpRate ?? DefaultLeaveRate;
    public float RobotLeaveBaseRate => _map.Row?.LeaveBaseRate ?? DefaultLeaveRate;

    /// <summary>Has this map asked for robots that are still wanted?</summary>
    public bool WantsRobots => _map.Requested > 0;

    /// <summary>They visit all areas in order, instead of walking between any two.</summary>
    private bool Circles => _map.Row?.MoveType == MoveType_Queue;

    public override void Initialize() => CityModleShowData.Load();

    public Vector3? GetPlaceInfo(int id) => placeInfos.TryGetValue(id, out var place) ? place : null;

    public static bool IsHideArea(int areaIndex) => areaIndex == HideArea;

    /// <summary>Restarts on the current map, and requests robots if the device is fast enough.</summary>
    public void SendRequestRobotPlayerMsg()
    {
        Reset();
        if (RequestRobotNum < 1 || GameSceneManager.Instance.IsGuideScene || OptimizeManager.Instance.OnLowMemory())
            return;
        if (!Root.SupportFeatureHighPerformance || !GameSettingManager.Instance.IsHighQualitySetting) return;
        _map.Requested = RequestRobotNum;
        Networker.Instance.SendMessage(new U2GS_BasePlayerList { m_maxCount = (ushort)_map.Requested });
    }

    public void EnableRobot(bool enable)
    {
        if (enable)
        {
            SendRequestRobotPlayerMsg();
            return;
        }
        // Includes the robots for which there was no free point.
        var scene = GameSceneManager.Instance;
        scene.CreateCache.Remove(record => record is CharacterUtils.PlayerInitInfo { m_isRobot: true });
        foreach (var robot in scene.GetCharacterWithType((int)CharacterType.RobotEntity)?.ToArray() ?? [])
            scene.PostRemove(robot.code);
        Reset();
    }

    public void Unload() => Reset();

    public void Reset()
    {
        if (GameSceneManager.Instance.mapsettingData is { } map) _map = new(CityModleShowData.Get(map.ID));
    }

    /// <summary>Percentage range of all robots above which some leave an area.</summary>
    public (int Least, int Most) GetLimitNumRange(int area) => Range(area switch
    {
        0 => _map.Row?.LimitNum1,
        1 => _map.Row?.LimitNum2,
        2 => _map.Row?.LimitNum3,
        3 => _map.Row?.LimitNum4,
        4 => _map.Row?.LimitNum5,
        _ =>
            _map.Row?.LimitNumHide,
    });

    /// <summary>How many then leave it.</summary>
    public (int Least, int Most) GetMoveNumRange(int area) => Range(area switch
    {
        0 => _map.Row?.MoveNum1,
        1 => _map.Row?.MoveNum2,
        2 => _map.Row?.MoveNum3,
        3 => _map.Row?.MoveNum4,
        4 => _map.Row?.MoveNum5,
        _ => _map.Row?.MoveNumHide,
    });

    private static (int, int) Range(List<sbyte>? ends) => ends is [var least, var most, ..] ? (least, most) : (0, 0);

    /// <summary>Assigns a point to a new robot. The areas take turns.</summary>
    public void AppendRobotPlayer(RobotPlayer? player, CharacterUtils.PlayerInitInfo baseInfo)
    {
        if (player == null || _map.Used >= _map.Requested) return;
        var area = _map.Used++ % MaxAreaPointNum;
        if (TakeFreePoint(area) is { } point)
        {
            var info = new PointInfo(player) { areaIndex = area, pointId = point };
            player.CurrentAreaIndex = area;
            _map.Robots.Add(info);
            PutOnPoint(info);
            Stay(info);
        }
        player.EnableAction(!RestsIn(area));
    }

    /// <summary>A robot leaves the scene. The pooled object must not be moved any more.</summary>
    public void Forget(RobotPlayer player)
    {
        if (_map.Robots.Find(known => known.robotPlayer == player) is not { } info) return;
        _map.Robots.Remove(info);
        _map.Leaving.Remove(info);
        _map.Moving.Remove(info);
        _map.Areas[info.areaIndex].areaUsedPoints.Remove(info);
        _map.Areas[info.areaIndex].areaAvailablePoints.Add(info.pointId);
        FreeLastPoint(info);
    }

    private void FreeLastPoint(PointInfo info)
    {
        if (info.Left is var (area, point)) _map.Areas[area].areaAvailablePoints.Add(point);
        info.Left = null;
    }

    private bool RestsIn(int area) => IsHideArea(area) && _map.Row!.MoveType == MoveType_Random;

    /// <summary>Null when none is free, or when the map has no position for the chosen point.</summary>
    private short? TakeFreePoint(int area)
    {
        var free = _map.Areas[area].areaAvailablePoints;
        if (free.Count == 0) return null;
        var point = free[Dice.Range(0, free.Count)];
        return placeInfos.ContainsKey(point) && free.Remove(point) ? point : null;
    }

    private void PutOnPoint(PointInfo info) => info.robotPlayer.RayCastToGround(placeInfos[info.pointId]);

    private void Stay(PointInfo info) => _map.Areas[info.areaIndex].areaUsedPoints.Add(info);
}
