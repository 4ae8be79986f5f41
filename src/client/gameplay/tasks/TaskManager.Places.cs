/*
 * Works out the point to which the player must go for a task's next step. NextPlace chooses the
 * source by progress and target type: the row's own coordinates, an object in the loaded scene,
 * or, for another map, a transform read from that map's file. For NPCs and triggers to be
 * approached, InFrontOf moves the point ahead of the object, so that the player doesn't stand
 * inside it. GetCanUseFly judges the way to the same point.
 */
using System.Globalization;
using System.Xml.Linq;
using Common;
using MapElement;
using Tarsel.Xml;
using ZuzOzidi;

namespace Mirad;

// Where a task continues. All positions are ground points.
public sealed partial class TaskManager
{
    private const float TalkingDistance = 2;
    /// <summary>
    /// Gives 12 directions, from 0 to 330 degrees.
    /// </summary>
    private const int DegreesBetweenApproaches = 30;

    /// <summary>
    /// Without a known place the player's own position is the answer, so there is nowhere to go.
    /// </summary>
    public Vector2 GetTaskNextDealPos(int taskID) =>
        (TaskData.Get(taskID) is { } row ? NextPlace(row) : null) ?? GameSceneManager.Instance.localPlayer?.position2d ?? Vector2.Zero;

    private Vector2? NextPlace(TaskData row)
    {
        // Once the target is reached, only the NPC that takes the task matters, and it is only
        // looked for in the loaded scene.
        if (IsReached(row)) return IsHaveReward(row) ? Approach(row.rewardtrigerid) : null;
        var scene = GameSceneManager.Instance;
        var here = !row.IsElsewhere;
        // The order counts for dungeons: the entrance is searched for in the scene only after the
        // case of another map is ruled out. Collecting with a JumpId has no place, since Pursue
        // opens a panel for it.
        return row.Target switch
        {
            ETargetType.Dialog or ETargetType.DialogAndDungeon or ETargetType.DialogAndExplore =>
                here ? Approach(row.trigerid) : GetOtherMapNpcPositon(row.scenes, row.trigerid),
            ETargetType.KillMonster or ETargetType.Explore => row.Place,
            ETargetType.Collect when row.JumpId == 0 => row.Place,
            ETargetType.Dungeon when !here => GetOtherMapNpcPositon(row.scenes, ThreadTrigger),
            ETargetType.Dungeon when scene.FindSceneObject((uint)ThreadTrigger) is { } entrance => OnGround(entrance.Transform.Position),
            _ => null,
        };
    }

    private static Vector2? Approach(int objectId) =>
        GameSceneManager.Instance.FindSceneObject((uint)objectId) is { } target ? GetTriggerFinalPos(target) : null;

    /// <summary>The first free position around a map object, starting in front of it.</summary>
    public static Vector2 GetTriggerFinalPos(SceneObject target)
    {
        var navigator = GameSceneManager.Instance.navigator;
        var (position, rotation) = (target.Transform.Position, target.Transform.Rotation);
        for (var turn = 0; turn < 360; turn += DegreesBetweenApproaches)
        {
            // The turn is applied after the object's own rotation, and so goes around the vertical
            // axis even if the object is tilted.
            var point = InFrontOf(position, Quaternion.Euler(0, turn, 0) * rotation);
            // Without a navigator nothing counts as blocked, and the point in front is taken at
            // once.
            if (navigator?.IsBlocked(point.x, point.y, true) != true) return point;
        }
        // All directions are blocked, so the front is used regardless.
        return InFrontOf(position, rotation);
    }

    /// <summary>The position in front of an NPC or a trigger on any map, read from that map's file; zero when there is none.</summary>
    public static Vector2 GetOtherMapNpcPositon(int mapid, int npcid)
    {
        if (MapsettingData.Get(mapid) is not { } map) return Vector2.Zero;
        var path = ResourcesUtils.GetAssetRealPath($"{MapInfoData.MapInfoFolderName}/{map.MapInfo_Loc}");
        try
        {
            var root = TarselXmlUtils.LoadXml(path) ?? throw new FormatException("It holds no map.");
            foreach (var group in Named(root, "[NpcStub]", "[UITrigger]"))
            {
                // Only the object's first child is examined. If it isn't a transform, the search
                // goes on with the next group.
                if (Named(group, $"NpcStub{npcid}", $"Trigger{npcid}").FirstOrDefault()?.Elements().FirstOrDefault() is { } first
                    && IsTransform(first))
                    return InFrontOf((string?)first.Attribute("value") ?? "");
            }
        }
        catch (FormatException e)
        {
            // Missing maps, wrong counts and unreadable numbers, including an absent value, end
            // here and give zero. Other exceptions reach the caller.
            ULogFile.sharedInstance.LogError("Deserialize file: {0} failed!{1}", path, e.Message);
        }
        return Vector2.Zero;
    }

    /// <summary>Whether the distance is large enough for a flight.</summary>
    public bool GetCanUseFly(int taskID)
    {
        // A reached task without an NPC to hand it in to leads nowhere.
        if (TaskData.Get(taskID) is not { } row || IsReached(row) && !IsHaveReward(row)) return false;
        if (row.IsElsewhere) return true;
        var point = GetTaskNextDealPos(taskID);
        if (GameSceneManager.Instance.localPlayer is not { } player || !player.SearchPath(new(point.x, 0, point.y), 0, true, out var path))
            return false;
        // The number of points decides, not the length: a straight path of 2 points gives false,
        // one of 3 gives true. It is read before Free takes the path back.
        var hasCorners = path!.Count > 2;
        Path2dPool.sharedInstance.Free(ref path);
        return hasCorners;
    }

    private static IEnumerable<XElement> Named(XElement parent, params string[] names) =>
        parent.Elements("Object").Where(child => names.Contains((string?)child.Attribute("name")));

    private static bool IsTransform(XElement element) => (string?)element.Attribute("type") == nameof(Transform);

    private static Vector2 InFrontOf(string transform)
    {
        // The invariant culture reads "1.5" alike on every device, even where the decimal sign is
        // a comma. "10,0,5,0,0,0,1" is the position (10, 0, 5) without rotation; 6 numbers would
        // throw.
        var numbers = Array.ConvertAll(transform.Split(','), number => float.Parse(number, CultureInfo.InvariantCulture));
        return numbers is [var x, var y, var z, var rx, var ry, var rz, var rw]
            ? InFrontOf(new Vector3(x, y, z), new Quaternion(rx, ry, rz, rw))
            : throw new FormatException($"\"{transform}\" is not a position and a rotation.");
    }

    private static Vector2 InFrontOf(Vector3 position, Quaternion rotation) => OnGround(position + rotation * Vector3.Forward * TalkingDistance);

    /// <summary>
    /// The height y is dropped and z becomes the second coordinate, which GetCanUseFly reverses for
    /// its path search.
    /// </summary>
    private static Vector2 OnGround(Vector3 point) => new(point.x, point.z);
}
