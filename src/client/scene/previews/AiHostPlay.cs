/*
 * Keeps a sparring fight going. SetPlayEnvironment takes the stage and the double, looks up the
 * markers, removes the group of an earlier call and sends in a new one. Each monster reports its
 * death to CheckMonster, which sends the next group once nobody in the current one is left alive.
 * ReleaseMonster ends the cycle by emptying the list that CheckMonster reads. The stage and the
 * double are stored first, since the creation of a group uses both.
 */
using System.Globalization;
using VeRazov;

namespace Mirad;

/// <summary>Lets the player's double fight groups of monsters from the player's best dungeon, one after another.</summary>
public sealed class AiHostPlay : Behaviour
{
    private const int GroupSize = 4;

    /// <summary>
    /// Shared by all instances and raised before use, so the first id is 1 and no number is handed
    /// out again before the counter overflows.
    /// </summary>
    private static int InstanceIdGen;

    private readonly List<CreateMonster> m_CreateMonsters = [];
    private readonly List<Transform> m_MonsterPosition = [];
    private CreatePlayer? m_CreatePlayer;
    private Transform? m_SceneRoot, m_SelectPlayerPosition;

    [NotData]
    public IReadOnlyList<CreateMonster> Monsters => m_CreateMonsters;

    public static int GenInstanceId() => ++InstanceIdGen;

    /// <param name="transform">The parent of the markers for the fighters' positions.</param>
    public void SetPlayEnvironment(Transform transform, CreatePlayer createPlayer)
    {
        m_SceneRoot = transform;
        // Must come before the group is created, because each monster needs a marker and none are
        // sent without one.
        SetPosition();
        m_CreatePlayer = createPlayer;
        ReleaseMonster();
        CreateAiHostMonster();
        if (m_SelectPlayerPosition != null) createPlayer.SetPosition(m_SelectPlayerPosition.Position, true);
    }

    public void ReleaseMonster()
    {
        foreach (var monster in m_CreateMonsters) GameSceneManager.Instance.DestoryObject(monster);
        m_CreateMonsters.Clear();
    }

    /// <summary>
    /// Markers that were found are kept for later calls. A missing monster marker is skipped, so a
    /// group can be smaller than GroupSize.
    /// </summary>
    private void SetPosition()
    {
        var stage = m_SceneRoot!;
        if (m_SelectPlayerPosition == null) m_SelectPlayerPosition = stage.Find("SelectPlayerPosition");
        if (m_MonsterPosition.Count > 0) return;
        for (var i = 1; i <= GroupSize; i++)
            if (stage.Find($"SelectMonsterPosition{i}") is { } place) m_MonsterPosition.Add(place);
    }

    private void CreateAiHostMonster()
    {
        // It isn't in the scene's lists, so nobody takes the dead from its own.
        m_CreatePlayer!.ClearTargetList();
        var dungeon = ScriptTables.Ask("FBProg", "ReturnFinalFullStarPassFBId", 0);
        if (DungeonBaseNewData.Get(dungeon)?.MonsterID is not { Count: > 0 } kinds) return;
        if (MonsterBaseData.Get((int)kinds[Dice.Range(0, kinds.Count)]) is not { } row) return;
        // One draw decides the kind for the whole group: a boss gets only the first marker, any
        // other kind fills up to four.
        var alone = (EMonsterType)row.MonsterType is EMonsterType.NormalBoss or EMonsterType.LevelBoss or EMonsterType.ActivityBoss
            or EMonsterType.FieldBoss;
        foreach (var place in m_MonsterPosition.Take(alone ? 1 : GroupSize)) Send(row, dungeon, place);
    }

    private void Send(MonsterBaseData row, int dungeon, Transform place)
    {
        var record = new CharacterUtils.MonsterInitInfo { m_id = FreeCode(), m_dataId = row.ID, m_hp = 1, m_camp = (uint)row.Camp };
        if (GameSceneManager.Instance.Make<CreateMonster>(record) is not { } monster) return;
        m_CreateMonsters.Add(monster);
        // Skills without a prototype are left out; a row without active skills passes null on.
        monster.InitSkillList(row.ActiveSkills?.FindAll(skill => SkillManager.Instance.GetSkillProto((uint)skill) != null));
        monster.InitBattleProp((uint)dungeon);
        monster.DeadCallBack += CheckMonster;
        monster.CheckCamp(m_CreatePlayer);
        m_CreatePlayer!.CheckCamp(monster);
        monster.SetPosition(place.Position, true);
        monster.SetDirection(place.Forward);
    }

    // Leaves out the numbers of the map's own monsters, which begin at 1 too and may still be to come.
    private static ulong FreeCode()
    {
        // If 1 belongs to an entity and 2 to a scene object, a counter that starts at 0 yields the
        // code for 3.
        while (true)
        {
            var id = GenInstanceId();
            var code = CharacterUtils.GenerateCode(id, ObjectType.Monster);
            if (GameSceneManager.Instance.FindEntity(code) == null && GameSceneManager.Instance.FindSceneObject((uint)id) == null) return code;
        }
    }

    // Dead monsters are removed by the scene.
    private void CheckMonster()
    {
        // A monster whose code is 0 counts as gone. With three of four dead, the fourth still
        // holds back the next group.
        if (m_CreateMonsters.Count == 0 || m_CreateMonsters.Exists(monster => monster.code != 0 && !monster.IsDead()))
            return;
        m_CreateMonsters.Clear();
        CreateAiHostMonster();
    }
}
