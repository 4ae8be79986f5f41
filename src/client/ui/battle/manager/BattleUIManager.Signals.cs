/*
 * Keeps the panels and the scripts in step with the characters of the scene. JoinSignals attaches
 * the handlers and LeaveSignals detaches them; in between, each handler chooses by the kind of
 * character who hears of a signal. Monsters, players and collections can appear before the panels
 * are ready, so the handlers for their arrival queue themselves and run again later. The other
 * handlers act at once, and panels that aren't open miss the signal. Triggers and finished lines
 * go through StartTalk, which looks for the next line of the map's talk.
 */
using VeRazov;

namespace Mirad;

// Signals of characters, passed on to the panels.
public sealed partial class BattleUIManager
{
    /// <summary>
    /// StartTalk compares these with a row's PlayType. They also settle what the first number in
    /// PlayParam is matched with: a trigger's id for 5, the id of the finished line for 7.
    /// </summary>
    private const int TalkAtTrigger = 5, TalkAfterTalk = 7;

    public void OnCollectionEntityInite(Character collection)
    {
        // While the panels aren't ready, the call is queued and || skips the scene check. The
        // check is made when the queued call runs, as the collection may have left the scene by
        // then.
        if (QueueIfNotReady(() => OnCollectionEntityInite(collection)) || !IsInScene(collection)) return;
        m_worldMap.Get()?.CollectInit(collection);
        m_miniMap.Get()?.CollectInit(collection);
    }

    /// <summary>Starts the line that follows this one.</summary>
    public void BossTalkEnd(int talkID) => StartTalk(TalkAfterTalk, talkID);

    /// <summary>
    /// Must be paired with LeaveSignals: joining twice without leaving would make each handler run
    /// twice per signal.
    /// </summary>
    private void JoinSignals()
    {
        GameSig.Monster.slot_MonsterEntityInited += OnMonsterEntityInited;
        GameSig.Player.slot_PlayerEntityInited += OnPlayerEntityInited;
        GameSig.Player.slot_PlayerRevived += OnPlayerRevived;
        GameSig.Monster.slot_MonsterRageChange += OnMonsterRageChange;
        GameSig.Scene.slot_CharacterMove += OnCharacterMove;
        GameSig.Scene.slot_CharacterDead += OnCharacterDead;
        GameSig.Scene.slot_CharacterCreate += OnCharacterCreate;
        GameSig.Scene.slot_CharacterRemove += OnCharacterRemove;
        GameSig.Scene.slot_CharacterHPUpdate += OnCharacterHPUpdate;
        GameSig.Scene.slot_CharacterRageUpdate += OnCharacterRageUpdate;
        GameSig.Scene.slot_OnTriggerEnter += OnTriggerEnter;
    }

    /// <summary>
    /// Each line must mirror one in JoinSignals. A handler missing here would stay attached and go
    /// on reaching this manager's panels.
    /// </summary>
    private void LeaveSignals()
    {
        GameSig.Monster.slot_MonsterEntityInited -= OnMonsterEntityInited;
        GameSig.Player.slot_PlayerEntityInited -= OnPlayerEntityInited;
        GameSig.Player.slot_PlayerRevived -= OnPlayerRevived;
        GameSig.Monster.slot_MonsterRageChange -= OnMonsterRageChange;
        GameSig.Scene.slot_CharacterMove -= OnCharacterMove;
        GameSig.Scene.slot_CharacterDead -= OnCharacterDead;
        GameSig.Scene.slot_CharacterCreate -= OnCharacterCreate;
        GameSig.Scene.slot_CharacterRemove -= OnCharacterRemove;
        GameSig.Scene.slot_CharacterHPUpdate -= OnCharacterHPUpdate;
        GameSig.Scene.slot_CharacterRageUpdate -= OnCharacterRageUpdate;
        GameSig.Scene.slot_OnTriggerEnter -= OnTriggerEnter;
    }

    private void OnMonsterEntityInited(Monster monster)
    {
        // Queued and checked again in the same way as a collection, so a monster that is gone by
        // then gets no target bar or mark.
        if (QueueIfNotReady(() => OnMonsterEntityInited(monster)) || !IsInScene(monster)) return;
        if (monster.IsMonsterBoss())
        {
            m_targetInfo.Get()?.ShowTarget(monster, true);
            m_yanMoBattlePanel.Get()?.CreateBoss();
        }
        foreach (var map in Maps) map.MonsterInit(monster);
        Aim<ProtectAim>()?.RefreshMonsterNumText();
        m_protectFriend.Get()?.CreateMonster(monster);
        // The scripts hear of a monster after the panels, but of a player before them.
        m_OnMonsterEntityInited?.Tell(monster);
    }

    private void OnPlayerEntityInited(Player player)
    {
        if (QueueIfNotReady(() => OnPlayerEntityInited(player)) || !IsInScene(player)) return;
        m_OnPlayerEntityInited?.Tell(player);
        m_pvpBattlePanel.Get()?.PlayerInit(player);
        m_miniMap.Get()?.PlayerInit(player);
        m_theOmenRankPanel.Get()?.PlayerInit(player);
        if (!player.IsLocalPlayer()) m_protectFriend.Get()?.CreateTeamMember(player);
    }

    // Its mark was removed when it died.
    private void OnPlayerRevived(Player player)
    {
        if (!player.IsLocalPlayer()) m_miniMap.Get()?.PlayerInit(player);
    }

    private void OnMonsterRageChange(Monster monster)
    {
        if (monster.IsMonsterBoss()) m_targetInfo.Get()?.BossRageChange(monster);
    }

    private void OnCharacterMove(Character owner)
    {
        foreach (var map in Maps) map.CharacterMove(owner);
    }

    private void OnCharacterDead(Character character, DeadInfo? deadMsg)
    {
        foreach (var map in Maps) map.CharacterDead(character);
        // The tests are separate, not alternatives: a character that passes both is reported to
        // m_OnBossDead first and then to m_OnMonsterDead.
        if (character.IsMonsterBoss())
        {
            m_targetInfo.Get()?.BossDead(character);
            m_OnBossDead?.Tell(character.dataId, character.code);
        }
        if (character.IsMonster())
        {
            m_OnMonsterDead?.Tell(character.dataId, character.code);
            Aim<ProtectAim>()?.RefreshMonsterNumText();
            m_protectFriend.Get()?.MonsterDead(character);
        }
        if (character.IsCarrier()) m_protectFriend.Get()?.CarrierDead(character);
    }

    private void OnCharacterCreate(ulong code)
    {
        // The signal brings only a code, so an entity that can't be found, or isn't a Character,
        // is ignored.
        if (Scene.FindEntity(code) is not Character character) return;
        m_magnifierPanel.Get()?.CharacterCreate(character);
        if (character.IsMonster()) m_OnMonsterCreate?.Tell(character.dataId, code);
        // Only this step waits for the panels, through the queue in the method it calls; the
        // script callback above is told at once.
        if (character.IsCollection()) OnCollectionEntityInite(character);
        if (character.IsGuidePlayer()) m_miniMap.Get()?.PlayerInit(character);
    }

    private void OnCharacterRemove(ulong code)
    {
        // The entity may already be gone. Then only the steps that need the character itself are
        // skipped, and those below still clean up by code.
        if (Scene.FindEntity(code) is Character character)
        {
            m_magnifierPanel.Get()?.CharacterRemove(character);
            m_targetInfo.Get()?.BossDead(character);
        }
        foreach (var map in Maps) map.CharacterRemove(code);
        m_protectFriend.Get()?.RemoveTeamMember(code);
        // The entity can still be in the scene during this signal, as the lookup above shows, so
        // its code is passed to tell the count who is leaving.
        Aim<ProtectAim>()?.RefreshMonsterNumText(leaving: code);
    }

    private void OnCharacterHPUpdate(Character character, long value, long old, HPUpdateType type)
    {
        Aim<CompareAim>()?.UpdateText(character, value);
        if (character.IsMonsterBoss()) m_targetInfo.Get()?.UpdateHP(character, value, old);
        m_protectFriend.Get()?.UpdateHP(character, value);
        m_pvpBattlePanel.Get()?.CharacterHpUpdate(character, value);
        // The scripts hear only of players and bosses, and get the new value and the type of
        // change, but not the old value.
        if (character.IsPlayer() || character.IsMonsterBoss()) m_OnCharacterHpUpdate?.Tell(character, value, type);
        // Without a local player the expression is null, not false, hence the comparison with
        // true.
        if (Scene.localPlayer?.FightBackShowList.Contains(character.code) == true)
            m_BeatBackPanel.Get()?.ShowHp(character, value);
    }

    private void OnCharacterRageUpdate(Character character, ulong value)
    {
        if (character.IsLocalPlayer()) m_useSkillPanel.Get()?.UpdateRage(value);
    }

    private void OnTriggerEnter(int id) => StartTalk(TalkAtTrigger, id);

    /// <summary>Starts the map's first line with this trigger.</summary>
    private void StartTalk(int playType, int cause)
    {
        // Without a map or a list of talks, the loop has nothing to go through and no line starts.
        foreach (var talk in m_map?.MonsterTalk ?? [])
        {
            // Only the first number of the first list counts. For trigger 3, a row with PlayType 5
            // and [[3, 9], [4]] matches, but [[4], [3]] doesn't. Missing rows and empty lists fail
            // the pattern and are skipped.
            if (MonsterTalkData.Get(talk) is not { PlayParam: [[var awaited, ..], ..] } row || row.PlayType != playType || awaited != cause)
                continue;
            BossTalk(talk);
            // Stops at the first match, so the order of MonsterTalk decides between rows with the
            // same cause. Further lines follow through BossTalkEnd, until no row awaits the id of
            // the last one.
            return;
        }
    }
}
