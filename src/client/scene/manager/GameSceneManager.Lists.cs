/*
 * Keeps the characters on the map in step with what the server reports. BindLists ties each
 * message type to an overload of OnNetMessage. A typical list handler wraps a record, asks
 * StillHere for the object with its code, and then updates that object or has a new one made,
 * either at once by a Load method or later through m_postCreateCache. GS2U_ActorDisapearList goes
 * the other way and puts objects into m_postRemoveCache. A code can thus be on the map, waiting to
 * be created or waiting to be removed, and a handler has to reckon with all three.
 */
using Common;
using Network;
using Network.Messages;
using VeRazov;

using DropItem = VeRazov.DropItem;

namespace Mirad;

// The server's lists of objects around the player. Existing objects are updated from the newer record.
public partial class GameSceneManager
{
    // With this many players around, a less important one is removed for each new one.
    private const int CrowdSize = 18;

    private void BindLists()
    {
        Bind<GS2U_MonsterList>(OnNetMessage);
        Bind<GS2U_NpcList>(OnNetMessage);
        Bind<GS2U_ActorDisapearList>(OnNetMessage);
        Bind<GS2U_Dead>(OnNetMessage);
        Bind<GS2U_PlayerList>(OnNetMessage);
        Bind<GS2U_VehicleList>(OnNetMessage);
        Bind<GS2U_MachineTrapList>(OnNetMessage);
        Bind<GS2U_MirroList>(OnNetMessage);
        Bind<GS2U_SummonList>(OnNetMessage);
        Bind<GS2U_BasePlayerList>(OnNetMessage);
        Bind<GS2U_ManorRiftList>(OnNetMessage);
        Bind<GS2U_CollectionList>(OnNetMessage);
        Bind<GS2U_MultiCollectionList>(OnNetMessage);
        Bind<GS2U_TeleporterList>(OnNetMessage);
        Bind<GS2U_DropItemNotify>(OnNetMessage);
        Bind<GS2U_MonsterSpeedSync>(static msg => msg.m_id, OnNetMessage);
        Bind<GS2U_BattleTopModelInfo>(OnNetMessage);
    }

    /// <summary>The object with that code, if it has exactly that class.</summary>
    private T? FindExactly<T>(ulong code) where T : Character => FindEntity(code) is T found && found.GetType() == typeof(T) ? found : null;

    private Character? FindCharacter(ulong code) => FindEntity(code) as Character;

    /// <summary>
    /// The object that a newer record can update. One that is leaving, or dies though the record says that it lives, is removed instead,
    /// to be built anew.
    /// </summary>
    private T? StillHere<T>(ulong code, bool lives = false) where T : Character
    {
        // A code that waits for removal is taken off that list and gives null, so the caller
        // builds the object again. The call therefore changes state and must be made once per
        // record. An object of another class under this code gives null as well.
        if (m_postRemoveCache.Remove(code) || FindEntity(code) is not T known) return null;
        // A record with 50 health for an object that is dead here means a new life, and leads to
        // the removal below. With 0 health lives is false, and the dead object is returned for the
        // update.
        if (!lives || !known.IsDead()) return known;
        PostRemove(code);
        return null;
    }

    private void OnNetMessage(GS2U_PlayerList msg)
    {
        // The guide map ignores each list; local mode ignores them only once the player's own
        // record has been read, which sets the flag below.
        if (m_mapId == GuideMapId || isLocalMode && BattleManager.Instance.LocalPlayerInitFinish) return;
        foreach (var info in msg.m_info_list ?? [])
        {
            if (info.m_id == localPlayer?.code)
            {
                localPlayer.SyncLocalPlayerInfo(new CharacterUtils.LocalPlayerInitInfo(info));
                BattleManager.Instance.LocalPlayerInitFinish = true;
                continue;
            }
            if (info.m_hp == 0 && !KeepsFallen) continue;
            var record = new CharacterUtils.PlayerInitInfo(info) { m_isCreate = msg.m_is_enter_map };
            // Its double in the city makes room.
            if (FindEntity(info.m_id) is RobotPlayer) PostRemove(info.m_id);
            MarryCruiseManager.Instance.SetInView(info.m_id, true);
            var known = StillHere<RemotePlayer>(info.m_id, info.m_hp > 0);
            if (IsDatingScene)
            {
                // On a date the partner is the only other player.
                LoadRemotePlayer(record);
                return;
            }
            if (known != null)
            {
                known.SyncRemotePlayerInfo(record);
                // StillHere returns a living player even if the record has 0 health, so the death
                // is made up for here, with an empty message that names no killer.
                if (info.m_hp == 0 && !known.IsDead()) known.HandleDeadMsg(new GS2U_Dead());
                if (record.m_transformID != 0) CheckPlayerLOD(known, CharacterWeightData.NodeTransform);
            }
            else
            {
                m_postCreateCache.EnCache(record);
            }
        }
    }

    /// <summary>Who dies on this map lies there until somebody helps.</summary>
    private bool KeepsFallen => m_mapSettingData is { CorpseRemain: not 0 };

    private void OnNetMessage(GS2U_MonsterSpeedSync msg)
    {
        if (FindCharacter(msg.m_id) is { } character) character.Speed = msg.m_move_speed;
    }

    private void OnNetMessage(GS2U_MonsterList msg)
    {
        foreach (var info in msg.m_info_list ?? [])
        {
            var record = new CharacterUtils.MonsterInitInfo(info) { m_isCreate = msg.m_is_enter_map };
            // New monsters enter the queue at its head, ahead of the players, summons and vehicles
            // that wait there.
            if (StillHere<Monster>(info.m_id, info.m_hp > 0) is { } known) known.SyncMonsterInfo(record, false);
            else m_postCreateCache.EnCacheHead(record);
        }
    }

    private void OnNetMessage(GS2U_NpcList msg)
    {
        foreach (var info in msg.m_info_list ?? [])
        {
            if ((CNpcType)info.m_npcType == CNpcType.CruiseNpc) continue;
            var record = new CharacterUtils.NpcInitInfo(info);
            var npc = StillHere<Npc>(info.m_id);
            if (npc != null)
            {
                npc.SyncNpcInfo(record);
            }
            else
            {
                // An Npc is loaded at once and not queued, because the lines below need the object
                // itself.
                npc = LoadNpc(record);
                if (npc == null) continue;
                // Only a new one is turned; the angle arrives in degrees, so 90 becomes about
                // 1.57.
                npc.ResetDirection(float.DegreesToRadians(info.m_rotw));
            }
            npc.ResId = info.m_resID;
            ConvoyManager.Instance.HandleConvoyVehicleNPC(npc, false);
        }
    }

    private void OnNetMessage(GS2U_MachineTrapList msg)
    {
        if (isLocalMode) return;
        foreach (var info in msg.m_info_list ?? []) LoadMachineTrap(info, null);
    }

    private void OnNetMessage(GS2U_BasePlayerList msg)
    {
        if (!IsMainScene || !AutoRobotManager.Instance.WantsRobots) return;
        foreach (var info in msg.m_info_list ?? [])
        {
            var record = new CharacterUtils.PlayerInitInfo(info);
            // A code that is already queued is left alone: a repeated list doesn't queue a robot
            // twice, and a real player who waits under this code isn't replaced by the double.
            if (StillHere<RobotPlayer>(info.m_id) is { } robot) robot.SyncRobotPlayerInfo(record);
            else if (!m_postCreateCache.Contains(info.m_id)) m_postCreateCache.EnCache(record);
        }
    }

    private void OnNetMessage(GS2U_BattleTopModelInfo msg)
    {
        if (IsMainScene) ShowRankingPlayer.Instance.RefreshRankingData(msg.m_topPlayers, msg.m_type);
    }

    private void OnNetMessage(GS2U_CollectionList msg)
    {
        foreach (var info in msg.m_collectionList ?? [])
        {
            if (m_currentMapAI == EMapAI.SeaFight && info.m_owner_id != localPlayer?.code) continue;
            var record = new CharacterUtils.CollectionInitInfo(info);
            if (StillHere<Collection>(info.m_id) is { } point) point.UpdateAttributes(record);
            else LoadCollection(record);
            if (record.m_playerID != 0) ShowCollector(record.m_playerID);
        }
    }

    // Players who collect something should be visible, so a missing one is requested.
    private void ShowCollector(ulong code)
    {
        // With 17 other players around, the second list is empty; from 18 on it can name one
        // player whom the server may unload in exchange.
        if (FindEntity(code) is Player collector) CheckPlayerLOD(collector, CharacterWeightData.Collection);
        else NetSender.Instance.SendRequestCharacter([code], GetFreeCharacter(1, CrowdSize));
    }

    private void OnNetMessage(GS2U_MultiCollectionList msg)
    {
        foreach (var info in msg.m_mCollectionList ?? [])
        {
            var record = new CharacterUtils.MutilCollectionInitInfo(info);
            if (StillHere<MutilCollection>(info.m_id) is { } point) point.UpdateAttributes(record);
            else LoadMutilCollection(record);
        }
    }

    private void OnNetMessage(GS2U_ManorRiftList msg)
    {
        foreach (var rift in msg.m_riftList ?? [])
        {
            // The data id also serves as the start for a unique code. If two rifts have data id 7,
            // the first takes the code for 7 and the second moves on to 8, while m_dataID stays 7
            // for both.
            var id = (int)rift.m_riftDataID;
            while (IsTaken(CharacterUtils.GenerateCode(id, ObjectType.MachineTrap))) id++;
            LoadMachineTrap(new LookInfoMachineTrap
            {
                m_id = CharacterUtils.GenerateCode(id, ObjectType.MachineTrap), m_dataID = (ushort)rift.m_riftDataID,
                m_x = rift.m_posX, m_y = rift.m_posY, m_stat = (sbyte)rift.m_state,
            }, null);
        }

        // A trap that was just requested may not be an entity yet, so ComingMachines is checked
        // too; otherwise the next rift could get the same code.
        bool IsTaken(ulong code) => FindEntity(code) != null || _map.ComingMachines.ContainsKey(code);
    }

    private void OnNetMessage(GS2U_MirroList msg)
    {
        foreach (var info in msg.m_info_list ?? [])
        {
            if (info.m_typeFrom != 0)
            {
                var player = new CharacterUtils.PlayerInitInfo(info);
                if (StillHere<MirrorPlayer>(info.m_id, info.m_hp > 0) is { } known) known.SyncRemotePlayerInfo(player);
                else LoadMirrorPlayer(player);
            }
            else
            {
                var monster = new CharacterUtils.MonsterInitInfo(info);
                if (StillHere<MirrorMonster>(info.m_id, info.m_hp > 0) is { } known) known.SyncMonsterInfo(monster, false);
                else LoadMirrorMonster(monster);
            }
        }
    }

    private void OnNetMessage(GS2U_SummonList msg)
    {
        foreach (var info in msg.m_info_list ?? [])
        {
            var record = new CharacterUtils.SummonInitInfo(info);
            if (StillHere<SummonMonster>(info.m_id, info.m_hp > 0) is { } known) known.SyncMonsterInfo(record, false);
            else m_postCreateCache.EnCache(record);
        }
    }

    private void OnNetMessage(GS2U_TeleporterList msg)
    {
        foreach (var info in msg.m_teleporterList ?? [])
            LoadTransferDoor(new CharacterUtils.TransferDoorInitInfo(info));
    }

    // The items drop one after another.
    private void OnNetMessage(GS2U_DropItemNotify msg)
    {
        // Without a list the count of dropped items keeps its last value; an empty list sets it to
        // 0.
        if (msg.m_items is not { } items) return;
        for (var i = 0; i < items.Count; i++)
        {
            var record = new CharacterUtils.DropItemInitInfo(items[i]);
            if (StillHere<DropItem>(record.m_id) is { } known)
            {
                known.SyncDropItem(record);
                continue;
            }
            // With an interval of 0.2 seconds the first item waits 0.2 and the third 0.6. Known
            // items keep their place in the count, so the ones after them don't fall earlier.
            record.m_waitTime = (i + 1) * GameConfigManager.Instance.m_itemDropTimeWait;
            LoadDropItem(record);
        }
        BattleManager.Instance.DropItemCount = items.Count;
    }

    private void OnNetMessage(GS2U_VehicleList msg)
    {
        foreach (var info in msg.m_info_list ?? [])
        {
            // A car without an entry in the data fails the pattern and is therefore still handled.
            if (CarBaseData.Get((int)info.m_dataID) is { Type: > 1 }) continue;
            var record = new CharacterUtils.CarrierInitInfo(info);
            if (StillHere<ConvoyCar>(info.m_id, info.m_hp > 0) is { } known) known.SyncCarrierInfo(record, false);
            else m_postCreateCache.EnCache(record);
        }
    }

    private void OnNetMessage(GS2U_ActorDisapearList msg)
    {
        foreach (var code in msg.m_info_list ?? [])
        {
            MarryCruiseManager.Instance.SetInView(code, false);
            // The order matters: what a feature holds is kept, what was only queued is forgotten,
            // and just a character that exists goes on to be removed.
            if (IsHeldByFeature(code) || ForgetComing(code) || FindCharacter(code) is not { } character)
                continue;
            // The HUD goes at once, while the object waits in m_postRemoveCache, where StillHere
            // finds it if a new record arrives first.
            HUDManager.Instance.RemoveHUD(character);
            m_postRemoveCache.EnCache(code);
        }
    }

    /// <summary>Forgets an object that hasn't been created yet, and the buffs that wait for it; false when there is none.</summary>
    private bool ForgetComing(ulong code)
    {
        // This runs for objects that exist as well, since both callers ask here before they search
        // the map.
        BuffManager.Instance.RemoveBuffCache(code);
        return m_postCreateCache.Remove(code) || _map.ComingMachines.Remove(code);
    }

    // The player's own car and a wedding's characters are removed by the features that created them.
    private bool IsHeldByFeature(ulong code)
    {
        if (code == localPlayer?.LocalConvoyCar?.code || MarryCruiseManager.Instance.IsCruiseCharacter(code))
            return true;
        return m_currentMapAI == EMapAI.TripleHouse && (code == MarryManager.Instance.ManCode || code == MarryManager.Instance.WomanCode);
    }

    private void OnNetMessage(GS2U_Dead msg)
    {
        // An object that dies before it was created is dropped from the queue, and neither the UI
        // nor the enemy list hears of it.
        if (ForgetComing(msg.m_deadActorCode) || FindCharacter(msg.m_deadActorCode) is not { } dead) return;
        if (dead.IsMonsterBoss()) BattleUIManager.Instance.OnBossDead(dead);
        if (dead.IsLocalPlayer()) BattleManager.Instance.AddLocalEnemy(msg.m_killerCode);
        if (dead.IsPlayer() && msg.m_killerCode == localPlayer?.code)
            BattleUIManager.Instance.KillEnemy(LuaCallCS.m_severState > 1 ? $"[{dead.ServerName}]{dead.Name}" : dead.Name ?? "");
        dead.SetBattleHP(0, HPUpdateType.Normal);
        dead.HandleDeadMsg(msg);
    }
}
