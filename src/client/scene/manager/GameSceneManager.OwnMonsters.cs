using System.Globalization;
using MapElement;
using VeRazov;
using ZuzOzidi;

namespace Mirad;

// Monsters created by the client, and their waves.
public partial class GameSceneManager
{
    private const int Unknown = -1;

    private sealed partial class OfMap
    {
        public int Waves = Unknown, Wave;
    }

    /// <summary>The map's number of waves. Where the server runs the fight it comes from the tables; -1 if they have none.</summary>
    public int TotalWave
    {
        get
        {
            if (_map.Waves >= 0) return _map.Waves;
            foreach (var key in MapMonsterData.Keys() ?? [])
                if (MapMonsterData.Get(key) is { } row && row.ID == mapId)
                    _map.Waves = Math.Max(_map.Waves, row.Born);
            return _map.Waves;
        }
        set
        {
            _map.Waves = value;
            UpdateWaveText();
        }
    }

    public int CurWave
    {
        get => _map.Wave;
        set
        {
            if (value > _map.Wave && MapMonsterData.Get($"{mapId}_{value}_1")?.BornTips == 1)
                LuaCallCS.ShowFloatText(LuaCallCS.GetTextStrByNameWP1("Chongwu_NewDesc12", $"{value}/{TotalWave}"));
            _map.Wave = value;
            UpdateWaveText();
            BattleManager.Instance.WaveKillMonsterNum = 0;
        }
    }

    public bool IsLastMonsterWave => CurWave >= TotalWave;

    /// <summary>Monsters are still about to come.</summary>
    internal bool AwaitsMonsters => m_postCreateCache.HaveMonsterCache();

    private void UpdateWaveText() => BattleUIManager.Instance.UpdateMonsterWave(_map.Wave, _map.Waves);

    /// <summary>Does this trigger start a wave of monsters?</summary>
    public bool LoadTotalWave(Trigger trigger)
    {
        if (trigger.InMsgId != MessageId.ActiveMapObject) return false;
        foreach (var text in trigger.m_inArgs ?? [])
        {
            if (!uint.TryParse(text, CultureInfo.InvariantCulture, out var id)) continue;
            if (FindSceneObject(id) is not { } element) Log.Error($"Trigger {trigger.m_id} names {id}, which is not on the map.");
            else if (element is MonsterStub) return true;
        }
        return false;
    }

    /// <summary>Creates the monster for a marker on the map, with its own AI. It belongs to camp 1, whatever its row says.</summary>
    /// <returns>False when it has no row; true also while it lives already.</returns>
    public bool CreateMonster(uint id, SceneObject sceneObject)
    {
        if (MonsterBaseData.Get(sceneObject.m_dataId) is not { } row) return false;
        var record = OwnMonster((int)id, row, sceneObject.Transform.Position);
        (record.m_rotw, record.m_mapUniqueId) = (sceneObject.Facing, (int)id);
        if (StillHere<Monster>(record.m_id, lives: true) == null) m_postCreateCache.EnCache(record);
        return true;
    }

    /// <summary>Creates a monster that the player has to protect.</summary>
    public void CreateFriendMonster(int monster, Vector3? place = null)
    {
        if (monster == 0 || !isLocalMode || MonsterBaseData.Get(monster) is not { } row) return;
        var id = monster;
        while (IsHereOrComing(CharacterUtils.GenerateCode(id, ObjectType.Monster))) id++;
        var first = row.WayPoint is [var start, ..] ? FindMonsterWayPointById(start)?.pos ?? Vector3.Zero : Vector3.Zero;
        var record = OwnMonster(id, row, place ?? first);
        record.m_camp = (uint)row.Camp;
        m_postCreateCache.EnCache(record);
    }

    internal bool IsHereOrComing(ulong code) => FindEntity(code) != null || m_postCreateCache.Contains(code);

    internal bool IsAliveOrComing(ulong code) => FindEntity(code) is { } entity ? !entity.IsDead() : m_postCreateCache.Contains(code);

    private static CharacterUtils.MonsterInitInfo OwnMonster(int id, MonsterBaseData row, Vector3 at) => new()
    {
        m_id = CharacterUtils.GenerateCode(id, ObjectType.Monster), m_dataId = row.ID, m_fold = CombatUtils.GetMonsterHpFold(row.ID),
        m_speed = (uint)row.SpeedRadius, m_x = at.x, m_z = at.z, m_openAI = true,
    };
}
