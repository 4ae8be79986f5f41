/*
 * Creates the scene's characters from info records and files them in two places: the entity
 * container, which finds them by code, and lists per character type. A loader either builds a new
 * object through LoadEntity or takes one from a pool and sets it up through Reuse. Both hand the
 * work particular to the kind to a callback run by Finish, which is where a character enters its
 * list. Nothing can be loaded until the entity container exists, because IsTaken then refuses
 * every record. The rest prepares the local player for a new map and passes creation and health
 * events on to the battle and HUD managers.
 */
using Common;
using Mirad.Engine;
using Mirad.Maths;
using Network.Messages;
using DropItem = VeRazov.DropItem;
using VeRazov;
using ZuzOzidi;

namespace Mirad;

// The characters of the scene, and how they are created.
public partial class GameSceneManager
{
    private const uint GuideMapMonster = 1408011;
    private const float SecondsToGuideText = 5;

    // The last id given to an object created by the client.
    private static uint GenerateID = 20000;

    /// <summary>
    /// Counts up before returning, so the first id is 20001. The counter is static and is not reset
    /// here, so ids go on rising from one map to the next.
    /// </summary>
    public static uint GenerateId() => ++GenerateID;

    public EntityContainer? entities => m_entityContainer;
    public Dictionary<int, List<Character>> Characters => m_characters;
    /// <summary>
    /// Null without a container, and also when the container's local player is not a LocalPlayer,
    /// so callers have to test it.
    /// </summary>
    public LocalPlayer? localPlayer => m_entityContainer?.localPlayer as LocalPlayer;

    public Entity? FindEntity(ulong code) => m_entityContainer?.Find(code);
    /// <summary>
    /// Without a container the result is an empty list, not null, so callers can loop over it
    /// directly.
    /// </summary>
    public List<Entity> FindAll(Predicate<Entity> predicate) => m_entityContainer?.FindAll(predicate) ?? [];
    public List<T> FindAll<T>() where T : Entity => m_entityContainer?.FindAll<T>() ?? [];

    /// <summary>
    /// Gives null for a type that has no list, whereas ListOf throws for a missing key. Both return
    /// the list itself, not a copy, so adding to it changes the scene's own record.
    /// </summary>
    public List<Character>? GetCharacterWithType(int type) => m_characters.GetValueOrDefault(type);

    private List<Character> ListOf(CharacterType type) => m_characters[(int)type];

    public List<Character> monsters => ListOf(CharacterType.Monster);
    public List<Character> remotePlayers => ListOf(CharacterType.RemotePlayer);
    public List<Character> mirrorPlayers => ListOf(CharacterType.MirrorPlayer);
    public List<Character> ActiveDungeon => ListOf(CharacterType.ActiveDungeon);
    public List<Character> PassiveDungeon => ListOf(CharacterType.PassiveDungeon);
    public List<Character> attackableObjects => ListOf(CharacterType.AttackDungeon);
    public List<Character> collections => ListOf(CharacterType.Collection);
    public List<Character> npcs => ListOf(CharacterType.NPC);
    public List<Character> mirrorMonster => ListOf(CharacterType.MirrorMonster);
    public List<Character> summons => ListOf(CharacterType.Summon);
    public List<Character> robotEntitys => ListOf(CharacterType.RobotEntity);
    public List<Character> dropBuff => ListOf(CharacterType.DropBuff);
    public List<Character> carriers => ListOf(CharacterType.Carrier);
    public List<Character> transferDoor => ListOf(CharacterType.TransferDoor);
    public List<Character> dropItems => ListOf(CharacterType.DropItem);

    /// <summary>The server's state for a task's NPC; 0 hides it.</summary>
    public byte GetTaskNpcState(uint id) => m_taskNpcData.Find(npc => npc.m_npcID == id)?.m_showState ?? 0;

    /// <summary>
    /// Not the same as testing GetTaskNpcState for 0: an NPC without an entry gives 0 there but
    /// false here, so it is not hidden. A negative id is never hidden.
    /// </summary>
    public bool IsTaskNpcNeedHide(int id) => id >= 0 && m_taskNpcData.Find(npc => npc.m_npcID == id) is { m_showState: 0 };

    /// <summary>Creates a character and adds it to the scene.</summary>
    /// <param name="postLoadCallback">Additional setup for the kind; if it throws, the character is kept.</param>
    /// <returns>Null when the code is already in use, or the character can't be created.</returns>
    public T? LoadEntity<T>(CharacterUtils.EntityInfo baseInfo, Action<T>? postLoadCallback = null) where T : Character, new()
    {
        // Once this has passed, the container is known to exist, which the null-forgiving uses
        // below rely on.
        if (IsTaken(baseInfo)) return null;
        var character = new T();
        try
        {
            // The container is asked only after Initialize has succeeded. The second argument is
            // false for the local player alone.
            if (!character.Initialize(baseInfo) || !m_entityContainer!.Add(character, character is not LocalPlayer))
            {
                character.Uninitialize();
                return null;
            }
            // Still inside the try: if this check throws, the character is taken out again. A
            // failure in the callback further down leaves it in the scene.
            CheckEntity(character);
        }
        catch (Exception e)
        {
            LogException(e);
            // The exception may have come after Add, so the container has to drop the character
            // before it is uninitialized.
            m_entityContainer!.Forget(character);
            character.Uninitialize();
            return null;
        }
        // Without a callback Finish does not run, and so the CharacterCreate signal is not sent
        // either.
        if (postLoadCallback != null) Finish(character, postLoadCallback, true);
        return character;
    }

    /// <summary>Reuses a pooled character.</summary>
    private T Reuse<T>(T character, CharacterUtils.EntityInfo record, Action<T> loaded, bool announce = false) where T : Character
    {
        // The caller must have asked IsTaken first, because the result of Add is not looked at
        // here. The record is applied while the object has yet to be activated by the next line.
        character.InitializeCustom(record);
        character.gameObject!.SetActive(true);
        m_entityContainer!.Add(character, true);
        // The two delegates are joined into one, so CheckEntity runs before the kind's own setup.
        // If it throws, that setup and the signal are skipped, but the character stays in the
        // container.
        Finish(character, (Action<T>)CheckEntity + loaded, announce);
        return character;
    }

    /// <summary>
    /// An exception is logged and goes no further. Whatever the callback did before it stands, and
    /// the CharacterCreate signal is not sent.
    /// </summary>
    private static void Finish<T>(T character, Action<T> loaded, bool announce) where T : Character
    {
        try
        {
            loaded(character);
            if (announce) GameSig.Scene.emit_CharacterCreate(character.code);
        }
        catch (Exception e)
        {
            LogException(e);
        }
    }

    private static void LogException(Exception e) => ULogFile.sharedInstance.LogExceptionEx(LogFile.Exception, e);

    /// <summary>
    /// More than a test: it also takes the code out of the pending removals, and does so before
    /// looking in the container. A missing container counts as taken, which makes the loaders
    /// return null. Loaders with a pool call this before they pop, so that no pooled object is used
    /// up on a code already in use; LoadEntity then asks again.
    /// </summary>
    private bool IsTaken(CharacterUtils.EntityInfo record)
    {
        // Who is leaving makes room.
        m_postRemoveCache.Remove(record.m_id);
        return m_entityContainer == null || m_entityContainer.Contains(record.m_id);
    }

    /// <summary>
    /// Only x and z are taken from the record; the height comes from the terrain at that point.
    /// </summary>
    private static void PlaceOnTerrain(Character character, CharacterUtils.EntityInfo record) =>
        character.SetPosition(FuncExtend.GetTerrainPosition(new Vector2(record.m_x, record.m_z)), true);

    /// <summary>
    /// True means that the player was created and added. It is also true when a step of this
    /// callback throws, since LoadEntity keeps the character then.
    /// </summary>
    public bool LoadLocalPlayer(CharacterUtils.LocalPlayerInitInfo info) => LoadEntity<LocalPlayer>(info, player =>
    {
        m_entityContainer!.SetLocalPlayer(player);
        TriggerColliderManager.Instance.AddColliderCharacter(player);
        LocalPlayerRoot.BindInstance(player.gameObject!.Transform);
    }) != null;

    /// <summary>
    /// A new player gets the scene's current level of detail after it is initialized, a pooled one
    /// gets LOD1 before its record is applied. The rest of the setup is shared in Joined.
    /// </summary>
    public RemotePlayer? LoadRemotePlayer(CharacterUtils.PlayerInitInfo info)
    {
        if (IsTaken(info)) return null;
        if (PopRemotePlayer() is not { } idle)
            return LoadEntity<RemotePlayer>(info, player =>
            {
                player.SwitchModelLod(m_sceneModelLod);
                Joined(player);
            });
        idle.SwitchModelLod(SceneModelL0D.LOD1);
        return Reuse(idle, info, Joined);

        void Joined(RemotePlayer player)
        {
            remotePlayers.Add(player);
            GameSig.Player.emit_PlayerEntityInited(player);
            ConvoyManager.Instance.HandleRemotePlayerConvoy(player);
            // A player who arrives with 0 health where KeepsFallen holds goes on to be put in its
            // dead state, through HandleDeadMsg with a blank message. In other cases the setup
            // ends here.
            if (info.m_hp != 0 || !KeepsFallen) return;
            // Its fall is over.
            player.SpecDead = true;
            player.HandleDeadMsg(new GS2U_Dead());
        }
    }

    /// <summary>
    /// Pooled and new robots share Joined, which lists the robot and sets it on the terrain before
    /// AutoRobotManager gets it.
    /// </summary>
    public RobotPlayer? LoadRobotPlayer(CharacterUtils.PlayerInitInfo info)
    {
        if (IsTaken(info)) return null;
        return PopRobotPlayer() is { } idle ? Reuse(idle, info, Joined) : LoadEntity<RobotPlayer>(info, Joined);

        void Joined(RobotPlayer player)
        {
            robotEntitys.Add(player);
            PlaceOnTerrain(player, info);
            AutoRobotManager.Instance.AppendRobotPlayer(player, info);
        }
    }

    public MirrorPlayer? LoadMirrorPlayer(CharacterUtils.PlayerInitInfo info) => LoadEntity<MirrorPlayer>(info, player =>
    {
        mirrorPlayers.Add(player);
        PlaceOnTerrain(player, info);
        player.SwitchModelLod(SceneModelL0D.LOD1);
        GameSig.Player.emit_PlayerEntityInited(player);
    });

    /// <summary>
    /// Packs the three values into a record; the other overload fills in the code.
    /// </summary>
    public GeneralPlayer? LoadGeneralPlayer(int dataID, int fateLevel, int qualityLevel) => LoadGeneralPlayer(
        new CharacterUtils.PlayerInitInfo { m_dataId = dataID, m_fateLevel = (uint)fateLevel, m_quality = qualityLevel });

    /// <summary>
    /// Overwrites m_id in the caller's record with a newly generated code, so a code set beforehand
    /// is lost. The player is added to none of the lists here and is found through the container or
    /// the returned reference.
    /// </summary>
    public GeneralPlayer? LoadGeneralPlayer(CharacterUtils.PlayerInitInfo info)
    {
        info.m_id = CharacterUtils.GenerateCode((int)GenerateId(), ObjectType.Player);
        return LoadEntity<GeneralPlayer>(info, player => player.SwitchModelLod(m_sceneModelLod));
    }

    /// <summary>
    /// Works like LoadGeneralPlayer, with a code of the Character object type.
    /// </summary>
    public GeneralCharacter? LoadGeneralCharacter(CharacterUtils.CharacterInfo info)
    {
        info.m_id = CharacterUtils.GenerateCode((int)GenerateId(), ObjectType.Character);
        return LoadEntity<GeneralCharacter>(info, character => character.SwitchModelLod(m_sceneModelLod));
    }

    /// <summary>
    /// Reuse is told to announce here, so CharacterCreate is sent for pooled monsters as well as
    /// for new ones.
    /// </summary>
    public Monster? LoadMonster(CharacterUtils.MonsterInitInfo info)
    {
        if (IsTaken(info)) return null;
        return PopMonster() is { } idle ? Reuse(idle, info, Joined, true) : LoadEntity<Monster>(info, Joined);

        void Joined(Monster monster)
        {
            CheckCinematicTrigger(info.m_mapUniqueId);
            MonsterCreatedCallBack(monster);
        }
    }

    /// <summary>
    /// Bosses are not taken from a pool. The battle field is told after MonsterCreatedCallBack has
    /// listed the boss, so the count includes it: with no other monsters it reports 1.
    /// </summary>
    public BossMonster? LoadBossMonster(CharacterUtils.MonsterInitInfo info) => LoadEntity<BossMonster>(info, boss =>
    {
        CheckCinematicTrigger(info.m_mapUniqueId);
        MonsterCreatedCallBack(boss);
        TellBattleField();
        if (IsBattleFieldGuide) ScriptTables.Tell("GameBattleManager", "ShowTheBossHead", boss.dataId);
    });

    // The battle field's guide shows how many monsters and collection points are left.
    private void TellBattleField()
    {
        if (IsBattleFieldGuide) ScriptTables.Tell("BattleFieldGuidPanel", "BattleFieldState", monsters.Count, collections.Count);
    }

    /// <summary>
    /// Kept in its own list and not passed to MonsterCreatedCallBack, so it gets no AI trigger and
    /// is not counted among the monsters.
    /// </summary>
    public MirrorMonster? LoadMirrorMonster(CharacterUtils.MonsterInitInfo info) => LoadEntity<MirrorMonster>(info, monster =>
    {
        mirrorMonster.Add(monster);
        PlaceOnTerrain(monster, info);
        GameSig.Monster.emit_MonsterEntityInited(monster);
    });

    public SummonMonster? LoadSummonMonster(CharacterUtils.SummonInitInfo info) => LoadEntity<SummonMonster>(info, monster =>
    {
        summons.Add(monster);
        GameSig.Monster.emit_MonsterEntityInited(monster);
    });

    /// <summary>
    /// Shared by ordinary monsters and bosses. The monster is listed first, and the signal comes
    /// last, when its AI, level of detail and HUD have been dealt with.
    /// </summary>
    private void MonsterCreatedCallBack(Monster monster)
    {
        monsters.Add(monster);
        monster.InitAITrigger(_map.Objects);
        monster.InitSpecialSkill();
        monster.InitMonsterTalk();
        if (IsGuideScene && monster.dataId == GuideMapMonster)
            CSGuideManager.Instance.DelayShowText(LuaCallCS.String0("guide_move_text3"), SecondsToGuideText);
        // Decided once, against the local player of this moment. A friend makes the star
        // conditions about friends' health refresh at once, and is registered with the trigger
        // colliders as the local player is.
        var friend = CombatUtils.IsFriend(localPlayer, monster);
        if (friend)
        {
            BattleManager.Instance.UpdateStarCondition(EStarType.FriendHP, monster.dataId);
            BattleManager.Instance.UpdateStarCondition(EStarType.FriendLowHp, monster.dataId);
            TriggerColliderManager.Instance.AddColliderCharacter(monster);
        }
        // Important monsters are shown in full detail.
        if (friend || monster.IsMonsterBoss() || monster.IsCreateCharacter() || CombatUtils.IsFriendMonster(monster)
            || CombatUtils.IsNeutrality(localPlayer, monster))
            monster.UserModelLOD = ModelLODLevel.Default;
        TryDoMapChangeLightmap(monster.dataId, MapChangeTriggerType_MonsterBorn);
        HUDManager.Instance.OnMonsterEntityInited(monster);
        GameSig.Monster.emit_MonsterEntityInited(monster);
    }

    /// <summary>
    /// Always goes through Reuse without announcing, so no CharacterCreate signal is sent for an
    /// NPC.
    /// </summary>
    public Npc? LoadNpc(CharacterUtils.NpcInitInfo info) => IsTaken(info) ? null : Reuse(PopNpc(), info, npc =>
    {
        npcs.Add(npc);
        PlaceOnTerrain(npc, info);
    });

    public TransferDoor? LoadTransferDoor(CharacterUtils.TransferDoorInitInfo info) => LoadEntity<TransferDoor>(info, door =>
    {
        transferDoor.Add(door);
        HUDManager.Instance.AddTeleportHUD(door);
    });

    public DropBuff? LoadDropBuff(CharacterUtils.DropBuffInitInfo info) => LoadEntity<DropBuff>(info, dropBuff.Add);

    public DropItem? LoadDropItem(CharacterUtils.DropItemInitInfo info)
    {
        if (IsTaken(info)) return null;
        return PopDropItem() is { } idle ? Reuse(idle, info, Joined) : LoadEntity<DropItem>(info, Joined);

        void Joined(DropItem item)
        {
            dropItems.Add(item);
            PlaceOnTerrain(item, info);
        }
    }

    /// <summary>
    /// The point is listed before the battle field is told, so the number shown already includes
    /// it.
    /// </summary>
    public Collection? LoadCollection(CharacterUtils.CollectionInitInfo info) => LoadEntity<Collection>(info, point =>
    {
        collections.Add(point);
        TellBattleField();
    });

    /// <summary>
    /// These share the list of the single collection points and so count in TellBattleField, but
    /// adding one does not itself send the new count.
    /// </summary>
    public void LoadMutilCollection(CharacterUtils.MutilCollectionInitInfo info) => LoadEntity<MutilCollection>(info, collections.Add);

    /// <summary>Prepares the local player for a new map.</summary>
    private void ResetLocalPlayer()
    {
        // The steps run in one try: if one throws, the error is logged, the later ones are
        // skipped, and the caller goes on.
        if (localPlayer is not { } player) return;
        try
        {
            player.EnterSceneInit();
            player.skillComponent?.Reset();
            // The server may have told of it while the map was loading.
            player.ReplayShapeBuff();
            // Only ever switches the battle state on; on other maps this line leaves it as it was.
            if (IsFightMap) player.IsBattleState = true;
            BattleManager.Instance.InitDamageInfo(player.code);
            // A lost connection may have left it the last map's display, which has other units.
            HUDManager.Instance.ResetHUD(player);
            SetControlPadState();
        }
        catch (Exception e)
        {
            LogException(e);
        }
    }

    /// <summary>Does the player keep its weapon drawn on this map?</summary>
    internal bool IsFightMap => m_mapSettingData?.Type == (int)ESceneMapType.GamePlay && !IsBattleFieldGuide
        && m_currentMapAI is not (EMapAI.Arena3v3 or EMapAI.Dating or EMapAI.GuildContendHegemony or EMapAI.XORoom
            or EMapAI.TripleHouse or EMapAI.GuildCamp);

    private void OnCharacterCreate(ulong code)
    {
        // Runs for whatever code was announced, even if no entity is found. The type test after it
        // is exact, so a class derived from Collection would not match.
        BattleManager.Instance.InitDamageInfo(code);
        if (FindEntity(code) is { } entity && entity.GetType() == typeof(Collection))
            BattleUIManager.Instance.OnCollectionEntityInite((Character)entity);
    }

    private static void OnPlayerInit(Player player) => BattleManager.Instance.InitDamageInfo(player.code);

    /// <summary>
    /// The old and new values are not used; both health elements of the owner's HUD are refreshed
    /// together.
    /// </summary>
    private static void OnCharacterHPUpdate(Character owner, long value, long oldValue, HPUpdateType type) =>
        HUDSys.RefreshHUD(owner, eHUDElementType.HP | eHUDElementType.LHP);
}
