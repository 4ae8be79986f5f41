/*
 * Turns announced records into characters and takes characters out of the scene again.
 * PostCreateCache is given CreateAnnounced as its maker, and a summon or carrier that can't be
 * made yet goes back into that cache. Single removals go through PostRemove, which signals the
 * removal and then clears the object's relations, while UnloadEntity works through a list and is
 * shared by the methods for NPCs and monsters. UnloadSceneEntitys empties everything before a map
 * is left. The lists by character type and the entity container both hold the characters, so a
 * removal has to reach both.
 */
using Common;
using Mirad.Engine;
using UniCinematic;
using VeRazov;

namespace Mirad;

// Removes characters, and empties the scene.
public partial class GameSceneManager
{
    private readonly SceneMessageHandler m_messages;
    private readonly PostCreateCache m_postCreateCache;
    private readonly PostRemoveCache m_postRemoveCache = new();

    public GameSceneManager()
    {
        m_messages = new SceneMessageHandler(this);
        m_postCreateCache = new PostCreateCache(CreateAnnounced);
    }

    public int CreateCacheCount => m_postCreateCache.Count;
    public PostCreateCache CreateCache => m_postCreateCache;

    /// <summary>
    /// Picks the loader by the kind of record. Summons are recognised by their record type before
    /// the career is looked at. A null result means that nothing was created now: the record may
    /// have been queued again, or it was dropped, as with robots outside a city scene and monsters
    /// without a configuration row.
    /// </summary>
    private Character? CreateAnnounced(CharacterUtils.EntityInfo record)
    {
        if (record is CharacterUtils.SummonInitInfo summon) return CreateSummon(summon);
        switch (CharacterUtils.GetCareer(record.m_id))
        {
            case Career.Player when record is CharacterUtils.PlayerInitInfo player:
                if (!player.m_isRobot) return LoadRemotePlayer(player);
                return IsCityScene ? LoadRobotPlayer(player) : null;
            case Career.Monster when record is CharacterUtils.MonsterInitInfo monster:
                if (MonsterBaseData.Get(monster.m_dataId) is not { } row) return null;
                return CharacterUtils.IsMonsterBoss(row) ? LoadBossMonster(monster) : LoadMonster(monster);
            case Career.Carrier when record is CharacterUtils.CarrierInitInfo carrier:
                return CreateCarrier(carrier);
            case Career.Guild:
                Log.Error($"Career.Guild {Career.Guild}");
                return null;
            default:
                return null;
        }
    }

    private SummonMonster? CreateSummon(CharacterUtils.SummonInitInfo record)
    {
        // It appears beside its owner, who may still be to be created.
        if (!m_postCreateCache.Contains(record.m_owner_id)) return LoadSummonMonster(record);
        // The owner's record is still waiting in the same cache, so the summon waits there too.
        m_postCreateCache.EnCache(record);
        return null;
    }

    private Character? CreateCarrier(CharacterUtils.CarrierInitInfo record)
    {
        // A car of another host loads at once, also while there is no local player, since a null
        // code equals no host. The player's own car loads only when convoyTransData is set.
        ConvoyCar? car = record.m_hostId != localPlayer?.code ? LoadRemoteConvoyCar(record)
            : ConvoyManager.Instance.convoyTransData != null ? LoadLocalConvoyCar(record) : null;
        // A record whose code is already taken is dropped here, as queueing it would only repeat
        // the attempt.
        if (car == null)
        {
            // The player's own car is created later, when the server has sent its destination.
            if (!IsTaken(record)) m_postCreateCache.EnCache(record);
            return null;
        }
        ConvoyManager.Instance.HandleConvoyHost(car);
        CheckEntity(car);
        HUDManager.Instance.RemoveHUD(car);
        HUDManager.Instance.AddHUD(car);
        car.CreateMonsterAtHead();
        return car;
    }

    /// <summary>
    /// Removes at once, despite its name; only the code of the entity is used.
    /// </summary>
    private void PostCache(RemoveEntity entity) => PostRemove(entity.entityCode);

    /// <summary>Removes an object now.</summary>
    public void PostRemove(ulong code)
    {
        if (code == 0) return;
        // The signal goes out first, while the object can still be found by its code. The
        // relations and the fight-back list are cleaned below even if no character is found or it
        // isn't marked as deleted.
        GameSig.Scene.emit_CharacterRemove(code);
        if (FindEntity(code) is Character character && character.IsDelete()) OnCharacterRemove(character);
        ClearCamp(code);
        DeleteFightBackShowListById(code);
        TellBattleField();
    }

    private void OnCharacterRemove(Character character)
    {
        CheckRemove(character);
        TakeLightAlong(character);
        RemoveMonsterTip(character.code);
        HUDManager.Instance.RemoveHudChangedCharacters(character);
        BuffManager.Instance.RemoveBuffCache(character.code);
        // Not every type needs to have a list, hence the null check. The container comes last,
        // after the steps that still work with the character.
        GetCharacterWithType(character.GetCharacterType())?.Remove(character);
        m_entityContainer!.Remove(character.code);
    }

    private void OnCharacterDeadFinish(Character character)
    {
        // The local player stays in the scene when dead; others are queued for removal. A
        // monster's death can also switch the map's lighting.
        if (character.IsLocalPlayer()) return;
        m_postRemoveCache.EnCache(character);
        if (character.IsMonster()) TryDoMapChangeLightmap((int)character.dataId, MapChangeTriggerType_MonsterDead);
    }

    /// <summary>Removes up to this many characters of a list, 0 for all; true when the list is then empty.</summary>
    public bool UnloadEntity(List<Character> characters, int unloadNum)
    {
        // With 5 characters, an unloadNum of 2 removes the first two and returns false, while 0
        // becomes 5, empties the list and returns true. The caller's own list is changed.
        if (unloadNum < 1) unloadNum = characters.Count;
        for (; unloadNum > 0 && characters.Count > 0; unloadNum--)
        {
            var first = characters[0];
            characters.RemoveAt(0);
            GameSig.Scene.emit_CharacterRemove(first.code);
            TakeLightAlong(first);
            RemoveMonsterTip(first.code);
            m_entityContainer?.Remove(first.code);
        }
        return characters.Count == 0;
    }

    public bool UnloadNPC() => UnloadEntity(npcs, 0);

    public bool UnloadMonster(bool isClearBoss)
    {
        var leaving = monsters.FindAll(monster => isClearBoss || !monster.IsMonsterBoss());
        // UnloadEntity only empties the list it is given, so the leaving monsters must be taken
        // out of the shared list here. The result concerns the leaving ones and is true even when
        // bosses stay.
        monsters.RemoveAll(leaving.Contains);
        return UnloadEntity(leaving, 0);
    }

    /// <summary>Removes the trails of fast characters.</summary>
    public void ClearSkinPhantom()
    {
        foreach (var phantom in FindAll<CharacterSkinPhantom>()) m_entityContainer!.Remove(phantom.code);
    }

    /// <summary>Ends a fight: enemies die, and friends leave.</summary>
    public bool KillAllMonster(bool isKillBoss)
    {
        // Both groups are copies made before anyone dies, so deaths that change the monster list
        // can't disturb the loop. Bosses that are spared remain in the list.
        var friends = monsters.FindAll(monster => CombatUtils.IsFriend(localPlayer, monster));
        foreach (var enemy in monsters.FindAll(monster => !friends.Contains(monster)))
            if (isKillBoss || !enemy.IsMonsterBoss()) CombatUtils.TriggerDead(enemy, localPlayer);
        monsters.RemoveAll(friends.Contains);
        UnloadEntity(friends, 0);
        return true;
    }

    /// <summary>Removes all characters but the local player.</summary>
    public void UnloadSceneEntitys()
    {
        GameTime.FrameFreeze = 0;
        CinematicManager.Instance.Dispose();
        ShowRankingPlayer.Instance.DestoryLingDiModel();
        ReleaseStormDCCharacter();
        // Without a loaded level there is nothing more to empty; the steps above run in any case.
        if (m_levelName.Length == 0) return;
        // Previews end while the container still holds their characters.
        EndPreviews();
        ResetCharacterWeight();
        foreach (var list in m_characters.Values) list.Clear();
        m_entityContainer?.RemoveAllRemoteObjects();
        HUDManager.Instance.ForgetHudChangedCharacters();
        localPlayer?.ClearTargetList();
        UnloadMap();
        // Records still waiting belong to the scene being left and must not be created in the next
        // one.
        m_postCreateCache.Clear();
        UnhookPlayerRules();
        ExitGuildCampAI();
    }
}
