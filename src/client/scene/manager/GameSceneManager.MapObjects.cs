using Common;
using MapElement;
using VeRazov;
using ZuzOzidi;

namespace Mirad;

// Creates the objects that are defined in the map's file.
public partial class GameSceneManager
{
    private sealed partial class OfMap
    {
        public Transform? ObjectsRoot, BlockerRoot;
        public GameObject? Effects;
        public SceneObject[]? Objects;
        public readonly List<SceneObject> Triggers = [];
    }

    // The squared distance at which objects appear.
    private const float NearDistance = 900;

    // NPCs of these types appear and disappear with the tasks.
    private const int TaskNpcType = 0, MovingTaskNpcType = 4;

    // This door doesn't exist on the border maps between servers.
    private const int InnerDoor = 195;

    public WayPointPlanData? WayPointGraph => _map.Ways.OrNull();

    /// <summary>The effects that a level holds itself.</summary>
    public GameObject? SceneVFXEffects => _map.Effects;

    /// <summary>The elements that detect characters.</summary>
    public List<SceneObject> TriggerObjects => _map.Triggers;

    public SceneObject[]? GetSceneObject => _map.Objects;

    /// <summary>The elements that still exist.</summary>
    internal IEnumerable<SceneObject> MapObjects => (_map.Objects ?? []).Where(element => element != null);

    /// <summary>Whether the map's own file has placed this machine or collection point. The server doesn't know of those.</summary>
    internal bool IsOfMapFile(ulong code) => MapObjects.Any(element => element is NearStub stub && stub.Code == code);

    public SceneObject? FindSceneObject(uint id)
    {
        foreach (var element in _map.Objects ?? [])
            if (element != null && element.m_id == id) return element;
        return null;
    }

    public DynamicBlocker? FindDynamicBlockerByName(string name)
    {
        if (_map.BlockerRoot == null) return null;
        foreach (var child in _map.BlockerRoot)
            if (child.Name.Equals(name, StringComparison.CurrentCultureIgnoreCase) && child.Get<DynamicBlocker>() is { } blocker)
                return blocker;
        return null;
    }

    public void InitlaizeSceneMapInfo()
    {
        if (_map.Objects == null) return;
        AutoRobotManager.Instance.placeInfos.Clear();
        var waves = 0;
        for (var i = 0; i < _map.Objects.Length; i++)
        {
            var element = _map.Objects[i];
            if (element == null) continue;
            try
            {
                element.Initlaize();
                if (Prepare(element)) _map.Triggers.Add(element);
                if (element is Trigger trigger && LoadTotalWave(trigger)) waves++;
            }
            catch (Exception e)
            {
                ULogFile.sharedInstance.LogErrorEx(LogFile.Exception, "LevelName: {0}, index： {1} info ： {2}", m_levelName, i, e);
            }
        }
        if (isLocalMode) TotalWave = waves;
        ReportNamesakes();
    }

    // Their number makes the code of the person, door or machine, and each code exists once.
    private void ReportNamesakes()
    {
        foreach (var same in MapObjects.Where(element => element is NpcStub or TransferDoorTrap or NearStub)
            .GroupBy(element => (Kind: element.GetType(), element.m_id)).Where(same => same.Count() > 1))
        {
            Log.Warning($"{m_levelName}: only one of {string.Join(", ", same.Select(element => element.Name))} appears, since all have the number "
                + $"{same.Key.m_id}.");
        }
    }

    /// <summary>Sets up an element according to its kind; true for one that detects characters.</summary>
    private bool Prepare(SceneObject element)
    {
        switch (element)
        {
            case NpcStub stub: PlaceNpc(stub); return false;
            case TransferDoorTrap trap: PlaceDoor(trap); return false;
            case PlacePoint point: AutoRobotManager.Instance.placeInfos[point.m_id] = point.Transform.Position; return false;
            case NearStub { m_dataId: > 0, m_isActive: true } near:
                (near.localPlayer, near.validDistance) = (localPlayer, NearDistance);
                return false;
            case DynamicBlocker blocker:
                (blocker.VfxRoot, blocker.navigator) = (m_sceneDynamicVFXEffects, m_navigator);
                blocker.CreateBlockerVfx();
                return false;
            case AITrigger rules:
                if (rules.m_characterID == 0) LoadLocalPlayerTrigger(rules);
                return true;
            case SafeTrigger: return false;
            case VolumeElement volume:
                (volume.msger, volume.localPlayer) = (m_msger, localPlayer);
                return PrepareVolume(volume);
            default: return false;
        }
    }

    private bool PrepareVolume(VolumeElement element)
    {
        switch (element)
        {
            case Trigger trigger: LoadDeadTrigger(trigger); break;
            case UITrigger { vfx.transform: { } effect }: SceneObject.LieOnTerrain(effect, m_sceneDynamicVFXEffects); break;
            case CinematicTrigger cinematic:
                // If it waits for a monster, it stays inactive until that appears.
                if (cinematic.m_triggerMonsterId >= 1)
                {
                    cinematic.localPlayer = null;
                    cinematic.GameObject.SetActive(false);
                }
                cinematic.InitParams();
                break;
            case JumpTrigger pad:
                pad.VfxRoot = m_sceneDynamicVFXEffects;
                if (pad.m_isActive) pad.CreateVFX();
                break;
            // It plays near the player by itself, so it isn't included in the trigger checks.
            case SoundTrigger: return false;
        }
        return true;
    }

    private void PlaceNpc(NpcStub stub)
    {
        if (NpcData.Get(stub.m_dataId) is not { } row) return;
        var state = row.type is TaskNpcType or MovingTaskNpcType ? GetTaskNpcState((uint)stub.m_dataId) : -1;
        if (state == 0) return;
        var npc = LoadNpc(new CharacterUtils.NpcInitInfo { m_id = CharacterUtils.GenerateCode(stub.m_id, ObjectType.Npc), m_dataId = stub.m_dataId });
        if (npc?.transform is not { } place) return;
        // Sets the entity's own object, since its model will still be replaced.
        npc.gameObject!.SetActive(stub.m_isActive);
        if (state == 1 && row.type == MovingTaskNpcType && row.creat_pos is [var x, var z, var turn, ..])
            place.SetPositionAndRotation(new Vector2(x, z).GetTerrainPosition(), Quaternion.Euler(0, turn, 0));
        else place.SetPositionAndRotation(stub.Transform.Position, stub.Transform.Rotation);
    }

    private void PlaceDoor(TransferDoorTrap trap)
    {
        if (Dungeon_TeleportData.Get(trap.m_dataId) == null || trap.m_dataId == InnerDoor && GetBorderType() == BorderBetweenServers)
            return;
        var place = trap.Transform.Position;
        LoadTransferDoor(new CharacterUtils.TransferDoorInitInfo
        {
            m_id = CharacterUtils.GenerateCode(trap.m_id, ObjectType.MachineTrap), m_dataId = trap.m_dataId, m_x = place.x, m_z = place.z,
            m_rotw = trap.Facing,
        });
    }

    /// <summary>Takes the map apart. Whatever it was in the middle of ends with it.</summary>
    public void UnloadMap()
    {
        _map.EndCinematic?.Stop();
        StopCameraScaleEffect();
        _map.Teleportation?.GiveUp();
        foreach (var element in MapObjects) element.Uninitialize();
        ReleaseSceneTip();
        if (_map.ObjectsRoot != null) EngineObject.Destroy(_map.ObjectsRoot.GameObject);
        if (_map.Light != null) BackToOwnLight();
        // The next map may have the same level, and only finds what is active.
        KivoUtils.SetActiveSelf(_map.Effects, true);
        _map = new();
    }
}
