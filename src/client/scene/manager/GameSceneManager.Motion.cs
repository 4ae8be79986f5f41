/*
 * Applies the server's news about single objects to the characters, drops and collection points of
 * the scene. BindMotion registers the handlers, and each handler looks its object up again by code
 * and mostly does nothing if it isn't found. Walking and skill starts go through CacheMessage into
 * the character's inbox, while health, hits, mounts, flight and revival change the character
 * directly. The local player is often an exception, because it acts on its own input before the
 * server answers. Where this client runs the fight, health and shield from the server are ignored.
 */
using Mirad.Maths;
using Network;
using Network.Messages;
using VeRazov;
using ZuzOzidi;

using DropItem = VeRazov.DropItem;

namespace Mirad;

// The server's messages about single objects: movement, fights and state.
public partial class GameSceneManager
{
    // On these maps it matters which player is collecting.
    private static readonly EMapAI[] s_collectMaps =
    [
        EMapAI.BattleField, EMapAI.Melee, EMapAI.Heavy, EMapAI.GoldHouseTheOmen, EMapAI.WorldGoldHouseTheOmen, EMapAI.TheSeaOfDemons,
        EMapAI.ColdWindForest,
    ];

    /// <summary>
    /// With an id selector, a message waits for that object if it is still to be created, so the
    /// selector must name the object that the handler can't do without. Messages without a selector
    /// concern the local player, a list, or objects that may simply be missing. Lists that need to
    /// wait do so entry by entry in their handlers.
    /// </summary>
    private void BindMotion()
    {
        Bind<GS2U_ActorStateFlagSet>(static msg => (ulong)msg.m_actorID, OnNetMessage);
        Bind<GS2U_AddBuff>(msg => TellOfBuff(msg.m_actor_id, BuffManager.Instance.CreateBuff, msg));
        Bind<GS2U_BattleStatus>(static msg => msg.m_playerID, OnNetMessage);
        Bind<GS2U_BreakSkill>(static msg => msg.m_userCode, OnNetMessage);
        Bind<GS2U_BuffList>(OnNetMessage);
        Bind<GS2U_BuffObjectList>(OnNetMessage);
        Bind<GS2U_BuffResult>(OnNetMessage);
        Bind<GS2U_ChangeBattleHeroTeam>(OnNetMessage);
        Bind<GS2U_CollectMultiCollectionSuccess>(OnNetMessage);
        // The message names a player and a collection point, but it waits only for the player. The
        // handler has to cope with a missing point itself.
        Bind<GS2U_CollectStart>(static msg => msg.m_playerID, OnNetMessage);
        Bind<GS2U_CollectStop>(static msg => msg.m_playerID, OnNetMessage);
        Bind<GS2U_DamageShieldValue>(OnNetMessage);
        Bind<GS2U_DelBuff>(msg => TellOfBuff(msg.m_actor_id, BuffManager.Instance.DeleteBuff, msg));
        Bind<GS2U_DropItemCleanNotify>(OnNetMessage);
        Bind<GS2U_FWingChangeStatus>(static msg => msg.m_playerID, OnNetMessage);
        Bind<GS2U_FlyMoveTo>(static msg => msg.m_id, OnNetMessage);
        Bind<GS2U_LookInfoPlayer_EqLookinfo>(static msg => msg.m_id, OnNetMessage);
        Bind<GS2U_MachineTrap>(OnNetMessage);
        Bind<GS2U_MonsterDisappear>(static msg => msg.m_id, OnNetMessage);
        Bind<GS2U_MonsterDrop>(OnNetMessage);
        Bind<GS2U_MonsterTransferBegin>(static msg => msg.m_id, OnNetMessage);
        Bind<GS2U_MonsterTransferEnd>(static msg => msg.m_id, OnNetMessage);
        Bind<GS2U_MountChangeStatus>(static msg => msg.m_playerID, OnNetMessage);
        Bind<GS2U_MoveInfo>(static msg => msg.m_id, OnNetMessage);
        Bind<GS2U_MyBuffFix>(OnNetMessage);
        Bind<GS2U_MySkillFix>(OnNetMessage);
        Bind<GS2U_ObjectHP>(static msg => msg.m_code, OnNetMessage);
        Bind<GS2U_ObjectRage>(static msg => msg.m_code, OnNetMessage);
        Bind<GS2U_ObjectShield>(static msg => msg.m_code, OnNetMessage);
        Bind<GS2U_ObjectSkillFix>(OnNetMessage);
        Bind<GS2U_PlayerRebornResult>(static msg => msg.m_playerID, OnNetMessage);
        Bind<GS2U_PlayerSkillBuffRet>(OnNetMessage);
        Bind<GS2U_PlayerSkillCdChange>(OnNetMessage);
        Bind<GS2U_SKillHitRet>(OnNetMessage);
        Bind<GS2U_SkillStat>(static msg => msg.m_code, OnNetMessage);
        Bind<GS2U_StopMove>(static msg => msg.m_id, OnNetMessage);
        Bind<GS2U_UpdateBuff>(msg => TellOfBuff(msg.m_actor_id, BuffManager.Instance.UpdateBuff, msg));
        Bind<GS2U_UseBuffObject>(OnNetMessage);
        Bind<GS2U_UseSkill>(static msg => msg.m_attackerid, OnNetMessage);
        Bind<GS2U_UseSkillFail>(static msg => msg.m_attackerid, OnNetMessage);
        Bind<GS2U_sendRequireBorn>(OnNetMessage);
        Bind<GS2U_syncPlayerMapSutra>(OnNetMessage);
    }

    /// <summary>Passes a message to its character's inbox.</summary>
    private void CacheMessage(Character? character, BaseMessage message)
    {
        // The city's robots are controlled by this client, so the server's movement is ignored.
        if (character == null || character.IsRobotEntity()) return;
        // Only GS2U_BreakSkill can be dropped here, and only while the body isn't shown at the
        // default detail. Movement and skill starts must still arrive, whatever the detail.
        if (HideModelIgnoreMessageID(message.GetId()) && character.BodyLOD != ModelLODLevel.Default) return;
        character.QueueActionCmdController?.Inbox.DoHandleMessage(message);
    }

    private void CacheMessage(ulong code, BaseMessage message) => CacheMessage(FindCharacter(code), message);

    /// <summary>Can the message be skipped for a character that is only shown in reduced detail?</summary>
    public static bool HideModelIgnoreMessageID(int id) => id == GS2U_BreakSkill.ID;

    // The local player is moved by its own input.
    private bool SkipLocalPlayerMsg(ulong code) => code == localPlayer?.code;

    private void OnNetMessage(GS2U_MoveInfo msg)
    {
        if (!SkipLocalPlayerMsg(msg.m_id)) CacheMessage(msg.m_id, msg);
    }

    private void OnNetMessage(GS2U_StopMove msg)
    {
        if (!SkipLocalPlayerMsg(msg.m_id)) CacheMessage(msg.m_id, msg);
    }

    private void OnNetMessage(GS2U_BreakSkill msg) => CacheMessage(msg.m_userCode, msg);

    private void OnNetMessage(GS2U_UseSkill msg) => CacheMessage(msg.m_attackerid, msg);

    /// <summary>
    /// The message is given to the local player whatever it contains, so nothing is looked up by
    /// code.
    /// </summary>
    private void OnNetMessage(GS2U_MachineTrap msg) => CacheMessage(localPlayer, msg);

    /// <summary>
    /// Puts a character at a new place at once, without the inbox. For the local player, a pending
    /// teleportation is given up first. A jump that already leads to the same point is left to
    /// finish, so that the player isn't snapped to its end early.
    /// </summary>
    private void OnNetMessage(GS2U_FlyMoveTo msg)
    {
        if (FindCharacter(msg.m_id) is not { } character) return;
        if (character is LocalPlayer player)
        {
            _map.Teleportation?.GiveUp();
            if (player.IsJumpingTo(new(msg.m_posX, msg.m_posY))) return;
            // First, since a jump that is cut short ends on its own target.
            if (player.IsJumpState() || player.IsBBQ()) StopLocalPlayer();
        }
        // The walk has to end before the position is set, or it could carry the character on from
        // its old path.
        character.EndWalk();
        // The message holds only two coordinates, so the full position is taken from the terrain.
        // The same place also becomes a monster's new start.
        var place = FuncExtend.GetTerrainPosition(new Vector2(msg.m_posX, msg.m_posY));
        character.SetPosition(place, true);
        ForceOutOfBarrier(character);
        (character as Monster)?.SetStart(place);
        (character as Player)?.Relics?.ResetRelic();
        character.skillComponent?.ClearRecalData();
    }

    private void OnNetMessage(GS2U_ObjectHP msg)
    {
        // Where this client runs the fight, it keeps the health itself, and the server's value
        // would overwrite it. A character without props is passed over as well.
        if (!isLocalMode && FindCharacter(msg.m_code) is { props: not null } character)
            character.SetBattleHP((long)msg.m_value, HPUpdateType.Normal);
    }

    private void OnNetMessage(GS2U_ObjectShield msg)
    {
        if (!isLocalMode && FindCharacter(msg.m_code) is { props: not null } character)
            character.SetBattleHolyShield((long)msg.m_value);
    }

    private void OnNetMessage(GS2U_ObjectRage msg)
    {
        // Unlike health and shield, rage is taken from the server even in local mode.
        if (FindCharacter(msg.m_code) is { } character) character.CurrentRage = (uint)msg.m_value;
    }

    /// <summary>
    /// Shows the hits of one skill, target by target. Targets that aren't found are skipped one at
    /// a time, so the rest of the list still counts.
    /// </summary>
    private void OnNetMessage(GS2U_SKillHitRet msg)
    {
        var local = localPlayer?.code ?? 0;
        if (FindCharacter(msg.m_attackerid) is not { } attacker)
        {
            // An attacker that isn't found can't show a hit, but if the local player is among its
            // targets, the attacker is still noted as a threat. Hits on others are dropped.
            if (msg.m_damageList?.Exists(damage => damage.m_objectId == local) != true) return;
            BattleManager.Instance.AddThreatenCharacter(msg.m_attackerid);
            BattleManager.Instance.AddAttackMe(msg.m_attackerid);
            return;
        }
        if (attacker.skillComponent is not { } skills) return;
        // A passive skill of the local player can hit the player itself. Such a hit mustn't count
        // as an attack: it neither checks the collecting state nor adds the player to its own
        // attackers.
        var ownPassive = attacker.IsLocalPlayer() && skills.IsPassivitySkill(msg.m_skillid);
        // Chosen once for the whole list, since it depends on the skill and not on the target. The
        // tests in the loop still use the real attacker, not the pet or relic.
        var shown = ShownAttacker(attacker, msg.m_skillid);
        foreach (var damage in msg.m_damageList ?? [])
        {
            if (FindCharacter(damage.m_objectId) is not { } target) continue;
            // On this map, hits by monsters on other players aren't shown. The next line does the
            // same for monsters that hit monsters in GuardGuild.
            if (m_currentMapAI == EMapAI.YanMoBoss && attacker.IsMonster() && target.IsRemotePlayer()) continue;
            if (m_currentMapAI == EMapAI.GuardGuild && attacker.IsMonster() && target.IsMonster()) continue;
            if (!ownPassive && target.IsLocalPlayer())
            {
                target.CheckCollectionState();
                if (attacker.IsPlayer()) BattleManager.Instance.AddAttackMe(msg.m_attackerid);
            }
            shown.HitResult(damage.m_objectId, damage);
        }
    }

    // A player's pet and relics attack in its place.
    private static Character ShownAttacker(Character attacker, uint skill)
    {
        // Callers must have checked skillComponent before, as it is used below without a test. If
        // the pet or relic isn't there, the player itself shows the hit.
        if (attacker is not Player player) return attacker;
        Character? helper = null;
        if (attacker.skillComponent!.IsPetSkill(skill)) helper = player.Pet;
        else if (attacker.skillComponent.IsRelicSkill(skill)) helper = player.Relics?.GetRelic(skill);
        return helper ?? attacker;
    }

    private void OnNetMessage(GS2U_BuffResult msg)
    {
        // No attacker is looked up for damage from a buff, so the target reports the hit on
        // itself.
        if (msg.m_damage != null) FindCharacter(msg.m_objectID)?.HitResult(msg.m_objectID, msg.m_damage);
    }

    private void OnNetMessage(GS2U_DamageShieldValue msg)
    {
        if (localPlayer is { } player && !player.IsDead() && msg.m_damage is { } damage)
            HUDHelper.SetCombatMsg(player, player, damage.m_type, damage.m_value);
    }

    /// <summary>
    /// Takes back a skill that the server refused. The skill comes from the attacker's SkillCache
    /// by its id, so nothing happens if it isn't there. It is marked as about to break before
    /// BreakSkill is called.
    /// </summary>
    private void OnNetMessage(GS2U_UseSkillFail msg)
    {
        if (FindCharacter(msg.m_attackerid)?.skillComponent?.SkillCache.Get(msg.m_skillid) is not { } refused) return;
        refused.SetWillBreak(true);
        refused.BreakSkill();
    }

    private void OnNetMessage(GS2U_SkillStat msg)
    {
        // The ids must match, so that a late message about an earlier skill doesn't turn the one
        // in use now. The local player keeps its own direction.
        if (FindCharacter(msg.m_code) is { CurrentSkill: { } skill } character && !character.IsLocalPlayer() && skill.SkillID == msg.m_skillId)
            skill.SetDir(new Vector2(msg.m_angleX, msg.m_angleY));
    }

    private void OnNetMessage(GS2U_PlayerSkillCdChange msg) =>
        SkillManager.Instance.ChangeSkillCDTimeByIndex(localPlayer, (int)msg.m_index, (int)msg.m_change_cd);

    /// <summary>
    /// Replaces all skill corrections of the local player. A missing list changes nothing, while an
    /// empty one removes all the old corrections. The old ones must be cleared before SkillFixData
    /// is overwritten, because it is the only record here of which skills had them.
    /// </summary>
    private void OnNetMessage(GS2U_MySkillFix msg)
    {
        if (msg.m_fixList == null) return;
        // A skill that isn't listed any more has lost its corrections.
        foreach (var old in SkillManager.Instance.SkillFixData ?? []) localPlayer?.skillComponent?.FixSkill(old.m_skillID, null);
        SkillManager.Instance.SkillFixData = msg.m_fixList;
        FixSkill(msg.m_fixList);
    }

    private void OnNetMessage(GS2U_ObjectSkillFix msg)
    {
        foreach (var fix in msg.m_objectFixList ?? [])
        {
            // One message covers several objects, so each entry is kept separately for an object
            // that doesn't exist yet. The local player is left out, as it gets its corrections
            // through GS2U_MySkillFix.
            if (FindCharacter(fix.m_objectID) is not { } character) m_postCreateCache.CacheSkillFix(fix);
            else if (!character.IsLocalPlayer() && character.IsLocal()) character.InitSkillList(fix.m_fixList);
        }
    }

    private void OnNetMessage(GS2U_ActorStateFlagSet msg) => FindCharacter((ulong)msg.m_actorID)?.UpdateFlag((EServerFlag)msg.m_nSetStateFlag);

    private void OnNetMessage(GS2U_BattleStatus msg)
    {
        // The server's battle state is applied to others only; the local player's state isn't
        // touched here.
        if (FindCharacter(msg.m_playerID) is { } character && !character.IsLocalPlayer())
            character.IsBattleState = msg.m_battleStatus == 1;
    }

    private void OnNetMessage(GS2U_MountChangeStatus msg)
    {
        if (FindEntity(msg.m_playerID) is not Player player) return;
        // During a marriage cruise the whole message is ignored for the local player, its speed
        // included.
        if (player.IsLocalPlayer() && MarryCruiseManager.Instance.IsLocalPlayerCurising()) return;
        player.TakeBattleProp(CharacterBattleAttribute.Speed, msg.m_move_speed);
        player.SyncMountState(msg.m_mountStatus);
    }

    private void OnNetMessage(GS2U_FWingChangeStatus msg)
    {
        if (FindCharacter(msg.m_playerID) is not { } character) return;
        var flies = msg.m_fwingStatus == 1;
        character.IsFly = flies;
        if (character.IsLocalPlayer())
            CameraManager.Instance.SetCameraControl(flies ? CameraControlModifyType.EquipWing : CameraControlModifyType.None, 0.5f);
    }

    private void OnNetMessage(GS2U_ChangeBattleHeroTeam msg)
    {
        if (msg.m_errorCode == 0 && msg.m_id == localPlayer?.code) localPlayer.AIManager?.ClearTarget();
    }

    private void OnNetMessage(GS2U_BuffList msg)
    {
        // Split by holder, so that the buffs of an object still to be created wait without
        // delaying those of the others.
        foreach (var buffs in msg.m_buffList ?? []) TellOfBuff(buffs.m_objectId, BuffManager.Instance.CreateBuff, buffs);
    }

    // The records of players and monsters tell nothing of their buffs.
    private void TellOfBuff<T>(ulong holder, Action<T> handler, T news) => Tell(holder, handler, news, isInRecord: false);

    private void OnNetMessage(GS2U_MyBuffFix msg) => BuffManager.Instance.FixBuff(msg);

    // The player has already given itself the buff of its skill.
    private void OnNetMessage(GS2U_PlayerSkillBuffRet msg)
    {
        // A code of 0 means the buff was accepted and stays. After a refusal, only a buff that
        // changes the shape is removed.
        if (msg.m_err_code != 0 && localPlayer?.GetBuffWithConfig((int)msg.m_buffId) is { } refused
            && refused.m_effectType == EBuffEffectType.ChangeShape)
            localPlayer.DeleteBuff(refused);
    }

    /// <summary>
    /// Revives a character, or reports that it failed. The character is revived first, then placed,
    /// then given full health, and only the local player goes on to the steps for the scene blocks,
    /// skills, relics and triggers, which need its new position.
    /// </summary>
    private void OnNetMessage(GS2U_PlayerRebornResult msg)
    {
        if (FindCharacter(msg.m_playerID) is not { } character) return;
        if (msg.m_result != 0)
        {
            // The revival was refused, so a local player who is still dead is told of its death
            // again. For others there is nothing to do.
            if (character.IsLocalPlayer() && character.IsDead()) BattleUIManager.Instance.LocalPlayerDead();
            return;
        }
        if (character.IsLocalPlayer()) _map.Teleportation?.GiveUp();
        character.OnRevive();
        var point = new Vector2(msg.m_x, msg.m_y);
        // Without a valid position the character revives at the map's start point.
        if (point.Length <= 1 && FindDefualtStartPoint() is { } start) point = new Vector2(start.x, start.z);
        character.SetPosition(FuncExtend.GetTerrainPosition(point), true);
        ForceOutOfBarrier(character);
        character.SetBattleHP(character.MaxHP, HPUpdateType.Normal);
        CheckEntity(character);
        if (character is not LocalPlayer player) return;
        SceneLoader.Instance.DoUpdateSceneBlock(player.position);
        player.ReplayShapeBuff();
        BattleUIManager.Instance.InitSkill();
        player.SetShowRelic();
        player.skillComponent?.ClearSkillCD();
        UpdateTrigger();
    }

    private void OnNetMessage(GS2U_sendRequireBorn msg) => BattleUIManager.Instance.LocalPlayerDead();

    private void OnNetMessage(GS2U_CollectStart msg)
    {
        if (msg.m_errorCode != 0) RefuseCollect(msg);
        else CollectStart(msg);
    }

    private void RefuseCollect(GS2U_CollectStart msg)
    {
        const uint PickedBefore = 165027;
        // Only the player who tried to collect sees the error and resets the point.
        if (msg.m_playerID != localPlayer?.code) return;
        // The special text replaces the row's own only for this code on these two maps. Even then,
        // the code must have a row in ErrorMessageData, or nothing is shown.
        var inPantheon = msg.m_errorCode == PickedBefore && m_currentMapAI is EMapAI.GoldHouseTheOmen or EMapAI.WorldGoldHouseTheOmen;
        if (ErrorMessageData.Get((int)msg.m_errorCode) is { } error)
            LuaConfigManager.Instance.ShowPopupText(inPantheon ? LuaCallCS.String0("Pantheon_Desc8") : error.ErrorString);
        if (FindCharacter(msg.m_collectionID) is not { } point || CollectionData.Get(point.dataId) is not { } row)
            return;
        // The row decides which class the point has: with a maximum of 1 it is a Collection, with
        // 2 or more a MutilCollection.
        if (row.Col_Maxnum > 1) FindExactly<MutilCollection>(point.code)?.SetError();
        else FindExactly<Collection>(point.code)?.SetError();
    }

    private static void ShowError(uint code)
    {
        if (ErrorMessageData.Get((int)code) is { } row) LuaConfigManager.Instance.ShowPopupText(row.ErrorString);
    }

    private void CollectStart(GS2U_CollectStart msg)
    {
        var matters = Array.IndexOf(s_collectMaps, m_currentMapAI) >= 0;
        // A collector who isn't found only skips the animation. On the maps in s_collectMaps,
        // ShowCollector is still called with the player's code.
        if (FindCharacter(msg.m_playerID) is { } player)
        {
            if (FindCharacter(msg.m_collectionID) is not { } point) return;
            FindExactly<Collection>(msg.m_collectionID)?.UpdateStatus(msg.m_playerID);
            player.StartCollect(point.code, point.dataId);
        }
        if (matters) ShowCollector(msg.m_playerID);
    }

    private void OnNetMessage(GS2U_CollectStop msg)
    {
        // After a success the point keeps the collector's code, otherwise 0 for nobody. This is
        // done before the player is looked up, so the point is updated even if the player isn't
        // found.
        FindExactly<Collection>(msg.m_collectionID)?.UpdateStatus(msg.m_isSucceed ? msg.m_playerID : 0);
        if (FindCharacter(msg.m_playerID) is not { } player) return;
        // Cleared before CheckCollectionState, so that the check no longer sees a collection that
        // is already complete.
        if (msg.m_isSucceed) player.CurCollectID = 0;
        player.CheckCollectionState();
        if (!player.IsLocalPlayer()) return;
        if (msg.m_errorCode != 0) ShowError(msg.m_errorCode);
        else (player.AI as PlayerAI)?.TryAgain(msg.m_collectionID);
    }

    private void OnNetMessage(GS2U_CollectMultiCollectionSuccess msg) => FindExactly<MutilCollection>(msg.m_collectionID)?.CollectFinish();

    // How a boss temporarily leaves its fight.
    private enum BossDeparture { CallsItselfAway = 0, Runs = 1, IsTaken = 2 }

    /// <summary>
    /// Starts a boss's departure, after breaking its current skill. Type 0 puts it under hard
    /// control, shows the progress for 5 seconds and lets it talk; type 1 only lets it talk; type 2
    /// only sets the control. GS2U_MonsterTransferEnd must arrive with the same type to undo this.
    /// </summary>
    private void OnNetMessage(GS2U_MonsterTransferBegin msg)
    {
        const int SecondsOfCall = 5;
        if (FindCharacter(msg.m_id) is not { } boss) return;
        boss.BreakSkill();
        var way = (BossDeparture)msg.m_type;
        if (way is BossDeparture.CallsItselfAway or BossDeparture.IsTaken)
            boss.SetHardControl(EHardControlType.Transfer, true);
        if (way == BossDeparture.Runs) BossTalk(boss, BossTalkType.StartRun);
        if (way != BossDeparture.CallsItselfAway) return;
        BattleUIManager.Instance.ShowBossTranProcess(SecondsOfCall, "");
        BossTalk(boss, BossTalkType.StartTransfer);
    }

    /// <summary>
    /// Undoes what the beginning set up, chosen by the same type. With another type, the control or
    /// the progress display would remain.
    /// </summary>
    private void OnNetMessage(GS2U_MonsterTransferEnd msg)
    {
        if (FindCharacter(msg.m_id) is not { } boss) return;
        var way = (BossDeparture)msg.m_type;
        if (way is BossDeparture.CallsItselfAway or BossDeparture.IsTaken)
            boss.SetHardControl(EHardControlType.Transfer, false);
        if (way == BossDeparture.Runs) BossTalk(boss, BossTalkType.EndRun);
        if (way != BossDeparture.CallsItselfAway) return;
        BattleUIManager.Instance.HideBossTranProcess();
        BossTalk(boss, BossTalkType.EndTransfer);
    }

    private void OnNetMessage(GS2U_MonsterDisappear msg)
    {
        // Only a parameter of 1 marks the monster; it isn't removed here.
        if (msg.m_param == 1 && FindCharacter(msg.m_id) is { } monster && monster.IsMonster()) monster.SpecDead = true;
    }

    private void OnNetMessage(GS2U_MonsterDrop msg)
    {
        // Both lists replace those of the previous drop, even when they are null.
        BattleManager.Instance.BossDrop = msg.m_itemList;
        BattleManager.Instance.EquipDrop = msg.m_eq_list;
        if (!IsPvPGuide) return;
        using var hide = ScriptTables.Find("PushItemManager", "HidePushWithConfigID");
        // In the guide, each dropped item is reported to the script by its configuration id. If
        // the script function isn't found, this is skipped without an error.
        foreach (var item in msg.m_itemList ?? []) hide?.Tell((uint)item.m_itemID);
        foreach (var equipment in msg.m_eq_list ?? []) hide?.Tell((uint)equipment.m_cfg_id);
    }

    private void OnNetMessage(GS2U_DropItemCleanNotify msg)
    {
        // Without a local player the picker is null too, so the drops are simply removed. Only
        // drops that the local player picked up are told who took them, through Selected.
        var picker = msg.m_playerid == localPlayer?.code ? localPlayer : null;
        foreach (var code in msg.m_uid ?? [])
        {
            if (picker == null) PostRemove(code);
            else (FindEntity(code) as DropItem)?.Selected(picker);
        }
    }

    private void OnNetMessage(GS2U_BuffObjectList msg)
    {
        foreach (var info in msg.m_buffObjectList ?? []) LoadDropBuff(new CharacterUtils.DropBuffInitInfo(info));
    }

    private void OnNetMessage(GS2U_UseBuffObject msg)
    {
        // Only the local player's own successful use shows a tip, and only for objects of type 2.
        if (msg.m_errorCode != 0 || msg.m_playerID != localPlayer?.code) return;
        if (BuffObjectData.Get((int)msg.m_dataID) is { Type: 2 } row)
            BattleUIManager.Instance.ShowSpecTips(LuaCallCS.String1("Ashura_Desc34", row.Parm), "UI/Atlas/Sprites/BuffTextures/95130");
    }

    private void OnNetMessage(GS2U_LookInfoPlayer_EqLookinfo msg)
    {
        if (FindEntity(msg.m_id) is not Player player) return;
        foreach (var worn in msg.m_eq_list ?? []) player.EquipWithEquipmentAndLevel(worn.m_itemid, worn.m_level);
    }

    private void OnNetMessage(GS2U_syncPlayerMapSutra msg)
    {
        // Each relic waits for its own player, so one who isn't created yet doesn't hold up the
        // others.
        foreach (var relic in msg.m_sutra_list ?? []) Tell(relic.m_playerID, ChangeRelic, relic);
    }

    private void ChangeRelic(playerMapSutra relic) => (FindEntity(relic.m_playerID) as Player)?.UpdateCurRelic(relic.m_cur_data_id);
}
