/*
 * Connects the game's signals to handlers that inform the panels and, through Call, the script
 * hooks. Initialize attaches them with JoinSignals and Uninitialize detaches them with
 * LeaveSignals. Handlers for newly inited characters wait for the panels with TooEarly and then
 * check with IsHere that the character is still in the scene. Movement, health and death are
 * passed on at once to the panels already open. Entering a trigger can also start a boss's talk.
 */
using VeRazov;

namespace Mirad;

// What characters do, passed on to the panels that show it.
public sealed partial class BattleUIManager
{
    /// <summary>
    /// The PlayType of a talk that is started by entering a trigger; OnTriggerEnter passes over
    /// talks of other types.
    /// </summary>
    private const int TalkAtTrigger = 5;

    /// <summary>
    /// Every signal joined here needs its counterpart in LeaveSignals. Initialize runs again on the
    /// next map, and a handler left attached would then be called twice for one event.
    /// </summary>
    private void JoinSignals()
    {
        GameSig.Monster.slot_MonsterEntityInited += OnMonsterEntityInited;
        GameSig.Player.slot_PlayerEntityInited += OnPlayerEntityInited;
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
    /// Removal works without stored delegates, because two delegates for the same method on the
    /// same object are equal. A lambda written out again here would not be removed.
    /// </summary>
    private void LeaveSignals()
    {
        GameSig.Monster.slot_MonsterEntityInited -= OnMonsterEntityInited;
        GameSig.Player.slot_PlayerEntityInited -= OnPlayerEntityInited;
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
        if (TooEarly(() => OnMonsterEntityInited(monster))) return;
        // It may have left while the panels were opened.
        if (!IsHere(monster)) return;
        if (monster.IsMonsterBoss()) Panel<TargetUIInfo>()?.ShowTarget(monster, true);
        Panel<WorldMapPanel>()?.MonsterInit(monster);
        Panel<MiniMapPanel>()?.MonsterInit(monster);
        Call("OnMonsterEntityInited", monster);
    }

    private void OnPlayerEntityInited(Player player)
    {
        // The order matters: IsHere is checked only once the panels are there, so a player who
        // left in the meantime is reported neither to scripts nor to the mini map.
        if (TooEarly(() => OnPlayerEntityInited(player)) || !IsHere(player)) return;
        Call("OnPlayerEntityInited", player);
        Panel<MiniMapPanel>()?.PlayerInit(player);
    }

    private void OnMonsterRageChange(Monster monster)
    {
        if (monster.IsMonsterBoss()) Panel<TargetUIInfo>()?.BossRageChange(monster);
    }

    private void OnCharacterMove(Character owner)
    {
        Panel<WorldMapPanel>()?.CharacterMove(owner);
        Panel<MiniMapPanel>()?.CharacterMove(owner);
    }

    private void OnCharacterDead(Character character, DeadInfo? info)
    {
        // The maps drop the marker of any dead character; what follows concerns monsters only.
        Panel<WorldMapPanel>()?.CharacterRemove(character.code);
        Panel<MiniMapPanel>()?.CharacterRemove(character.code);
        if (!character.IsMonster()) return;
        // A dead boss calls both hooks, OnBossDead first and then OnMonsterDead, so a script that
        // counts monster deaths counts bosses as well.
        if (character.IsMonsterBoss())
        {
            Panel<TargetUIInfo>()?.BossDead(character);
            Call("OnBossDead", character.dataId, character.code);
        }
        Call("OnMonsterDead", character.dataId, character.code);
    }

    private void OnCharacterCreate(ulong code)
    {
        if (GameSceneManager.Instance.FindEntity(code) is not Character character) return;
        // This hook is called at once, even while panels are still being opened. A collection
        // point on the next line goes through a method that does its own waiting.
        if (character.IsMonster()) Call("OnMonsterCreate", character.dataId, code);
        if (character.IsCollection()) OnCollectionEntityInite(character);
    }

    private void OnCharacterRemove(ulong code)
    {
        // The target display needs the character itself, so it is told only while the scene still
        // finds the code. The maps work by code alone and are cleared in either case.
        if (GameSceneManager.Instance.FindEntity(code) is Character character) Panel<TargetUIInfo>()?.BossDead(character);
        Panel<WorldMapPanel>()?.CharacterRemove(code);
        Panel<MiniMapPanel>()?.CharacterRemove(code);
    }

    /// <summary>
    /// One change can go several ways: a boss reaches the target display and the hook, another
    /// player only the hook, and anyone on the local player's FightBackShowList also the
    /// BeatBackPanel. An ordinary monster outside that list is reported nowhere.
    /// </summary>
    private void OnCharacterHPUpdate(Character character, long value, long old, HPUpdateType type)
    {
        if (character.IsMonsterBoss()) Panel<TargetUIInfo>()?.UpdateHP(character, value, old);
        if (character.IsPlayer() || character.IsMonsterBoss()) Call("OnCharacterHpUpdate", character, value, (int)type);
        if (GameSceneManager.Instance.localPlayer?.FightBackShowList.Contains(character.code) == true) Panel<BeatBackPanel>()?.ShowHp(character, value);
    }

    private void OnCharacterRageUpdate(Character character, ulong value)
    {
        if (character.IsLocalPlayer()) Panel<UseSkillPanel>()?.UpdateRage(value);
    }

    private void OnTriggerEnter(int id)
    {
        // Without map data or talks the loop runs over an empty list.
        foreach (var talk in m_map?.MonsterTalk ?? [])
        {
            // The trigger is the first number of the first row of PlayParam: with [[12, 3], [7]]
            // only id 12 matches. Missing data, another type or an empty first row moves on to the
            // next talk, and the first match ends the search.
            if (MonsterTalkData.Get(talk) is not { PlayType: TalkAtTrigger, PlayParam: [[var trigger, ..], ..] } || trigger != id) continue;
            BossTalk(talk);
            return;
        }
    }

    /// <summary>
    /// Looks the code up again and compares the result with the character given, so it is false
    /// both when nothing is found and when the code now belongs to a different one.
    /// </summary>
    private static bool IsHere(Character character) => GameSceneManager.Instance.FindEntity(character.code) == character;
}
