using MapElement;
using VeRazov;

namespace Mirad;

// Barriers that change during wars: gates fall, bridges are put down, camps open. A blocker that is "open" blocks the way.
public partial class GameSceneManager
{
    private const float WarDoorTurn = 100;

    private dcitywarData? CityWar => currentMapAI == EMapAI.Manor ? dcitywarData.Get((int)mapId) : null;

    // The guardian, its blocker and the door next to it.
    private List<int>? GateOf(int guardian) => CityWar?.DoorID?.Find(gate => gate.Count >= 3 && gate[0] == guardian);

    public void KingOfDragonCityLoadDoor(int monsterDataId)
    {
        if (GateOf(monsterDataId) is [_, var blocker, ..]) SwitchBlockers(blocker, blocker, true);
    }

    public void KingOfDragonCityCloseDoorDynamicBlocker(int monsterDataId)
    {
        if (GateOf(monsterDataId) is not [_, var blocker, var door, ..]) return;
        SwitchBlockers(blocker, blocker, false);
        foreach (var found in transferDoor.FindAll(other => other.dataId == door)) PostRemove(found.code);
    }

    public void KingOfDragonCityCreatTeleport()
    {
        foreach (var row in CityWar?.ConnectTrigger ?? [])
            if (row is [_, var door, var x, var z, ..]) PlaceWarDoor(door, x, z);
    }

    /// <summary>The camps open.</summary>
    public void KingOfDragonCityHideDynamicBlockerAndNpc()
    {
        if (CityWar is not { } war) return;
        foreach (var blocker in war.CampingBlocker ?? []) SwitchBlockers(blocker, blocker, false);
        foreach (var npc in war.CampingNPC ?? [])
            if (FindCharacter(CharacterUtils.GenerateCode(npc, ObjectType.Npc)) is { } found) PostRemove(found.code);
        foreach (var row in war.CampingTeleport ?? [])
            if (row is [_, var door, var x, var z, ..]) PlaceWarDoor((int)door, x, z);
    }

    private void PlaceWarDoor(int door, float x, float z)
    {
        if (Dungeon_TeleportData.Get(door) == null) return;
        LoadTransferDoor(new CharacterUtils.TransferDoorInitInfo
        {
            m_id = CharacterUtils.GenerateCode(door, ObjectType.Teleporter), m_dataId = door, m_x = x, m_z = z, m_rotw = WarDoorTurn,
        });
    }

    public void GuildContendHegemonyLayDownBridge()
    {
        if (currentMapAI != EMapAI.GuildContendHegemony) return;
        SwitchBlockers(901, 912, false);
        SwitchBlockers(401, 406, true);
    }

    public void GuildContendHegemonyLayDownBlocker()
    {
        if (currentMapAI == EMapAI.GuildContendHegemony) SwitchBlockers(501, 506, false);
    }

    internal void SwitchBlockers(int firstId, int lastId, bool open)
    {
        foreach (var blocker in MapObjects.OfType<DynamicBlocker>().Where(blocker => blocker.m_id >= firstId && blocker.m_id <= lastId))
            Switch(blocker, open);
    }

    /// <summary>Puts whoever this client moves beside a barrier that has gone up around them, since no way begins on blocked ground.</summary>
    internal void ForceOutOfBarrier()
    {
        foreach (var fighter in monsters.Concat(mirrorMonster).Concat(mirrorPlayers))
            if ((isLocalMode || fighter.IsLocal()) && !fighter.IsDead() && CanMove(fighter)) ForceOut(fighter);
        // On the way into a map the player gets its place at the end.
        if (HasArrived && localPlayer is { IsAboard: false } player && !player.IsEntityState((uint)EntityState.SceneJump)) ForceOutOfBarrier(player);
    }

    private static bool CanMove(Character fighter) => fighter is not Monster monster || monster.MonsterBaseData?.Speed > 0;

    /// <summary>The player has come to a place where a barrier may have gone up meanwhile.</summary>
    internal void ForceOutOfBarrier(Character character)
    {
        if (character.IsLocalPlayer() && ForceOut(character)) NetSender.Instance.SendRequestStopMove(character);
    }

    private bool ForceOut(Character character)
    {
        if (!IsBlocked(character.position) || FindWayOut(character) is not { } place) return false;
        character.RayCastToGround(place);
        return true;
    }

    // Straight on first, so that the last of a group gets through the gate that closes behind it.
    private Maths.Vector3? FindWayOut(Character character)
    {
        for (var step = 0; step < PushSteps; step++)
        {
            var turn = (step + 1) / 2 * (step % 2 == 0 ? -1 : 1) * 360f / PushSteps;
            var onwards = Maths.Quaternion.Euler(0, turn, 0) * character.GetFacingDirection() * m_navigator!.cellSize;
            var place = character.position;
            while (IsBlocked(place) && !m_navigator.IsBlocked(place.x, place.z, false)) place += onwards;
            if (!IsBlocked(place)) return place;
        }
        return null;
    }

    private static void Switch(DynamicBlocker blocker, bool open) => _ = open ? blocker.Open() : blocker.Close();
}
