/*
 * Defines the contract between the signal groups and their handlers: a delegate type for the
 * arguments of each signal, and a matching dummy that does nothing. A group starts its field with
 * the dummy and adds subscribers behind it, so an emit without subscribers still has a delegate to
 * pass on. The groups' Clear methods assign the same dummy again. A new signal needs its delegate
 * and dummy here, then a field, an emit_X, a slot_X and, unless its handlers are to be kept, a
 * line in Clear in its group.
 */
using Network;
using VeRazov;

namespace Mirad;

/// <summary>The signature of each signal, and the default handler that keeps the signals from being null.</summary>
public static class GameSigDef
{
    /// <summary>
    /// Off by default; SigLog writes nothing until something sets it.
    /// </summary>
    public static bool logEnable;

    public static void SigLog(string name, params object[] args)
    {
        // The message is put together only after the check, so a disabled log doesn't build the
        // string.
        if (logEnable) Common.ULogFile.sharedInstance.LogWarning(name + " has no delegated funs!!!");
    }

    /// <summary>
    /// Delegate types are distinct even with equal parameters: CharacterRemove and CharacterCreate
    /// both take a ulong, yet a stored delegate of one can't be added to the other, while a method
    /// with that signature fits either.
    /// </summary>
    public delegate void NetConditionChanged(SocketClient.Status condition);
    public delegate void CancelDisconnectedState();
    public delegate void MemoryWarning();
    public delegate void TimeScaleChange(float scale);
    public delegate void OnCharacterEquipVisualChanged(Character character);
    public delegate void CharacterRemove(ulong code);
    public delegate void PlayerCharacterControllerChanaged();
    public delegate void CharacterCreate(ulong code);
    /// <summary>
    /// deadMsg may be null, so handlers have to check it before use.
    /// </summary>
    public delegate void CharacterDead(Character owner, DeadInfo? deadMsg);
    public delegate void CharacterWillDead(Character owner);
    public delegate void CharacterDeadFinish(Character owner);
    public delegate void QuitToLogin();
    public delegate void ChangeMap(MapsettingData map);
    public delegate void EnterScene(int mapId);
    public delegate void CharacterMove(Character owner);
    /// <summary>
    /// The new value comes before the old one, and both are long, so a handler with the two swapped
    /// still compiles.
    /// </summary>
    public delegate void CharacterHPUpdate(Character owner, long value, long oldValue, HPUpdateType type);
    /// <summary>
    /// Unlike CharacterHPUpdate, this and CharacterRageUpdate give no earlier value; a handler that
    /// needs the difference has to remember it.
    /// </summary>
    public delegate void CharacterMPUpdate(Character owner, ulong value);
    public delegate void CharacterRageUpdate(Character owner, ulong value);
    public delegate void VisualEffectEnabled(int effectID, bool enabled);
    public delegate void TriggerEnter(int id);
    public delegate void CutsenceUIClose();
    public delegate void UnloadGameAsset(Transform transform);
    public delegate void MonsterEntityInited(Monster monster);
    public delegate void MonsterRageChange(Monster monster);
    public delegate void PlayerRevived(Player player);
    public delegate void PlayerEntityInited(Player player);
    public delegate void AllBattlePropInit(Character owner);
    public delegate void BasePropChange(Character owner, CharacterBaseAttribute type);
    public delegate void BattlePropChange(Character owner, CharacterBattleAttribute type);
    public delegate void UpdateHateInfo(ulong code, sbyte opreate);
    public delegate void ClearHateInfo();
    public delegate void AddBuff(BuffInstance buff);
    public delegate void DeleteBuff(BuffInstance buff);
    public delegate void TalkEnd(uint id);
    public delegate void CinematicEnd(string name);
    public delegate void VideoEnd();
    public delegate void FeatureEnd();
    public delegate void BlockerChange(int id, bool open);
    public delegate void MonsterCounterAttackEnd(Monster monster, int point);
    public delegate void MonsterUseSkill(Monster monster, int skill);
    public delegate void BossTalkEnd(int id);

    /// <summary>
    /// An anonymous method without a parameter list converts to a delegate type with any parameters
    /// but out ones, which lets the same empty body serve all these signatures. The fields are
    /// readonly and shared: whoever uses one holds the same instance.
    /// </summary>
    public static readonly NetConditionChanged dummy_handle_NetConditionChanged = delegate { };
    public static readonly CancelDisconnectedState dummy_handle_CancelDisconnectedState = delegate { };
    public static readonly MemoryWarning dummy_handle_MemoryWarning = delegate { };
    public static readonly TimeScaleChange dummy_handle_TimeScaleChange = delegate { };
    public static readonly OnCharacterEquipVisualChanged dummy_handle_OnCharacterEquipVisualChanged = delegate { };
    public static readonly CharacterRemove dummy_handle_CharacterRemove = delegate { };
    public static readonly PlayerCharacterControllerChanaged dummy_handle_PlayerCharacterControllerChanaged = delegate { };
    /// <summary>
    /// Scene_SigGroup.Clear doesn't return to this dummy, since handlers of created characters are
    /// kept; there it is just the starting value.
    /// </summary>
    public static readonly CharacterCreate dummy_handle_CharacterCreate = delegate { };
    public static readonly CharacterDead dummy_handle_CharacterDead = delegate { };
    public static readonly CharacterWillDead dummy_handle_CharacterWillDead = delegate { };
    public static readonly CharacterDeadFinish dummy_handle_CharacterDeadFinish = delegate { };
    public static readonly QuitToLogin dummy_handle_QuitToLogin = delegate { };
    public static readonly ChangeMap dummy_handle_ChangeMap = delegate { };
    public static readonly EnterScene dummy_handle_EnterScene = delegate { };
    public static readonly CharacterMove dummy_handle_CharacterMove = delegate { };
    public static readonly CharacterHPUpdate dummy_handle_CharacterHPUpdate = delegate { };
    public static readonly CharacterMPUpdate dummy_handle_CharacterMPUpdate = delegate { };
    public static readonly CharacterRageUpdate dummy_handle_CharacterRageUpdate = delegate { };
    public static readonly VisualEffectEnabled dummy_handle_VisualEffectEnabled = delegate { };
    public static readonly TriggerEnter dummy_handle_TriggerEnter = delegate { };
    public static readonly CutsenceUIClose dummy_handle_CutsenceUIClose = delegate { };
    public static readonly UnloadGameAsset dummy_handle_UnloadGameAsset = delegate { };
    public static readonly MonsterEntityInited dummy_handle_MonsterEntityInited = delegate { };
    public static readonly MonsterRageChange dummy_handle_MonsterRageChange = delegate { };
    public static readonly PlayerRevived dummy_handle_PlayerRevived = delegate { };
    public static readonly PlayerEntityInited dummy_handle_PlayerEntityInited = delegate { };
    public static readonly AllBattlePropInit dummy_handle_AllBattlePropInit = delegate { };
    public static readonly BasePropChange dummy_handle_BasePropChange = delegate { };
    public static readonly BattlePropChange dummy_handle_BattlePropChange = delegate { };
    public static readonly UpdateHateInfo dummy_handle_UpdateHateInfo = delegate { };
    public static readonly ClearHateInfo dummy_handle_ClearHateInfo = delegate { };
    /// <summary>
    /// Buff_SigGroup uses this both as the first value and in Clear. Because it stays first in the
    /// chain, removing the last real handler leaves the dummy and not null.
    /// </summary>
    public static readonly AddBuff dummy_handle_AddBuff = delegate { };
    public static readonly DeleteBuff dummy_handle_DeleteBuff = delegate { };
    public static readonly TalkEnd dummy_handle_TalkEnd = delegate { };
    public static readonly CinematicEnd dummy_handle_CinematicEnd = delegate { };
    public static readonly VideoEnd dummy_handle_VideoEnd = delegate { };
    public static readonly FeatureEnd dummy_handle_FeatureEnd = delegate { };
    public static readonly BlockerChange dummy_handle_BlockerChange = delegate { };
    public static readonly MonsterCounterAttackEnd dummy_handle_MonsterCounterAttackEnd = delegate { };
    public static readonly MonsterUseSkill dummy_handle_MonsterUseSkill = delegate { };
    public static readonly BossTalkEnd dummy_handle_BossTalkEnd = delegate { };
}
