/*
 * Connects the code that creates, moves, hurts and removes characters, or changes maps, with the
 * code that reacts to it. Each signal has a private delegate chain that begins with an empty
 * handler from GameSigDef. Subscribers edit it through slot_X, and emit_X passes it to
 * Listeners.Tell with the arguments, packed into a tuple if there are several. Clear resets all
 * chains but four, so how long a subscription lasts depends on its signal. The game reaches the
 * group through GameSig.Scene.
 */
using VeRazov;

namespace Mirad;

/// <summary>Events of characters and of the scene.</summary>
public sealed class Scene_SigGroup
{
    /// <summary>
    /// The doubled On comes from the delegate type, whose own name starts with On.
    /// </summary>
    private GameSigDef.OnCharacterEquipVisualChanged _onOnCharacterEquipVisualChanged = GameSigDef.dummy_handle_OnCharacterEquipVisualChanged;
    private GameSigDef.CharacterRemove _onCharacterRemove = GameSigDef.dummy_handle_CharacterRemove;
    /// <summary>
    /// Clear leaves this chain alone, so its handlers stay until they are removed through the slot.
    /// </summary>
    private GameSigDef.PlayerCharacterControllerChanaged _onPlayerCharacterControllerChanaged =
        GameSigDef.dummy_handle_PlayerCharacterControllerChanaged;
    /// <summary>
    /// Also survives Clear: code that subscribes again after a Clear without removing its handler
    /// first ends up in the chain twice.
    /// </summary>
    private GameSigDef.CharacterCreate _onCharacterCreate = GameSigDef.dummy_handle_CharacterCreate;
    private GameSigDef.CharacterDead _onCharacterDead = GameSigDef.dummy_handle_CharacterDead;
    private GameSigDef.CharacterWillDead _onCharacterWillDead = GameSigDef.dummy_handle_CharacterWillDead;
    /// <summary>
    /// Of the three death signals, this one keeps its handlers in Clear; CharacterWillDead and
    /// CharacterDead lose theirs.
    /// </summary>
    private GameSigDef.CharacterDeadFinish _onCharacterDeadFinish = GameSigDef.dummy_handle_CharacterDeadFinish;
    private GameSigDef.QuitToLogin _onQuitToLogin = GameSigDef.dummy_handle_QuitToLogin;
    private GameSigDef.ChangeMap _onChangeMap = GameSigDef.dummy_handle_ChangeMap;
    private GameSigDef.EnterScene _onEnterScene = GameSigDef.dummy_handle_EnterScene;
    private GameSigDef.CharacterMove _onCharacterMove = GameSigDef.dummy_handle_CharacterMove;
    private GameSigDef.CharacterHPUpdate _onCharacterHPUpdate = GameSigDef.dummy_handle_CharacterHPUpdate;
    private GameSigDef.CharacterMPUpdate _onCharacterMPUpdate = GameSigDef.dummy_handle_CharacterMPUpdate;
    private GameSigDef.CharacterRageUpdate _onCharacterRageUpdate = GameSigDef.dummy_handle_CharacterRageUpdate;
    private GameSigDef.VisualEffectEnabled _onVisualEffectEnabled = GameSigDef.dummy_handle_VisualEffectEnabled;
    private GameSigDef.TriggerEnter _onTriggerEnter = GameSigDef.dummy_handle_TriggerEnter;
    private GameSigDef.CutsenceUIClose _onCutsenceUIClose = GameSigDef.dummy_handle_CutsenceUIClose;
    private GameSigDef.UnloadGameAsset _onUnloadGameAsset = GameSigDef.dummy_handle_UnloadGameAsset;

    public void emit_OnCharacterEquipVisualChanged(Character character) =>
        Listeners.Tell(_onOnCharacterEquipVisualChanged, character, static (l, character) => l(character));
    public event GameSigDef.OnCharacterEquipVisualChanged slot_OnCharacterEquipVisualChanged
    {
        add => _onOnCharacterEquipVisualChanged += value;
        remove => _onOnCharacterEquipVisualChanged = (_onOnCharacterEquipVisualChanged - value)!;
    }

    /// <summary>
    /// The character is given by its code, not as an object, so handlers have to look it up or
    /// match it themselves.
    /// </summary>
    public void emit_CharacterRemove(ulong code) => Listeners.Tell(_onCharacterRemove, code, static (l, code) => l(code));
    public event GameSigDef.CharacterRemove slot_CharacterRemove
    {
        add => _onCharacterRemove += value;
        // Removing h from dummy + h leaves dummy, and removing it again changes nothing. Null
        // could come out only if the dummy itself were subtracted as the sole entry, hence the !.
        remove => _onCharacterRemove = (_onCharacterRemove - value)!;
    }

    public void emit_PlayerCharacterControllerChanaged() => Listeners.Tell(_onPlayerCharacterControllerChanaged, static l => l());
    public event GameSigDef.PlayerCharacterControllerChanaged slot_PlayerCharacterControllerChanaged
    {
        add => _onPlayerCharacterControllerChanaged += value;
        remove => _onPlayerCharacterControllerChanaged = (_onPlayerCharacterControllerChanaged - value)!;
    }

    public void emit_CharacterCreate(ulong code) => Listeners.Tell(_onCharacterCreate, code, static (l, code) => l(code));
    public event GameSigDef.CharacterCreate slot_CharacterCreate
    {
        add => _onCharacterCreate += value;
        remove => _onCharacterCreate = (_onCharacterCreate - value)!;
    }

    /// <summary>
    /// deadMsg may be null and is passed on as it is, inside the tuple.
    /// </summary>
    public void emit_CharacterDead(Character owner, DeadInfo? deadMsg) =>
        Listeners.Tell(_onCharacterDead, (owner, deadMsg), static (l, e) => l(e.owner, e.deadMsg));
    public event GameSigDef.CharacterDead slot_CharacterDead
    {
        add => _onCharacterDead += value;
        remove => _onCharacterDead = (_onCharacterDead - value)!;
    }

    public void emit_CharacterWillDead(Character owner) => Listeners.Tell(_onCharacterWillDead, owner, static (l, owner) => l(owner));
    public event GameSigDef.CharacterWillDead slot_CharacterWillDead
    {
        add => _onCharacterWillDead += value;
        remove => _onCharacterWillDead = (_onCharacterWillDead - value)!;
    }

    public void emit_CharacterDeadFinish(Character owner) => Listeners.Tell(_onCharacterDeadFinish, owner, static (l, owner) => l(owner));
    public event GameSigDef.CharacterDeadFinish slot_CharacterDeadFinish
    {
        add => _onCharacterDeadFinish += value;
        remove => _onCharacterDeadFinish = (_onCharacterDeadFinish - value)!;
    }

    /// <summary>
    /// With no arguments to carry, this uses the form of Tell that takes just the chain and a
    /// lambda.
    /// </summary>
    public void emit_QuitToLogin() => Listeners.Tell(_onQuitToLogin, static l => l());
    public event GameSigDef.QuitToLogin slot_QuitToLogin { add => _onQuitToLogin += value; remove => _onQuitToLogin = (_onQuitToLogin - value)!; }

    /// <summary>
    /// A delegate is immutable, and a slot puts a new one into the field. A handler that subscribes
    /// or unsubscribes while this runs therefore changes the next emit, not this one.
    /// </summary>
    public void emit_ChangeMap(MapsettingData map) => Listeners.Tell(_onChangeMap, map, static (l, map) => l(map));
    public event GameSigDef.ChangeMap slot_ChangeMap { add => _onChangeMap += value; remove => _onChangeMap = (_onChangeMap - value)!; }

    /// <summary>
    /// Gives the map's id, whereas ChangeMap gives its settings object.
    /// </summary>
    public void emit_EnterScene(int mapId) => Listeners.Tell(_onEnterScene, mapId, static (l, mapId) => l(mapId));
    public event GameSigDef.EnterScene slot_EnterScene { add => _onEnterScene += value; remove => _onEnterScene = (_onEnterScene - value)!; }

    public void emit_CharacterMove(Character owner) => Listeners.Tell(_onCharacterMove, owner, static (l, owner) => l(owner));
    public event GameSigDef.CharacterMove slot_CharacterMove
    {
        add => _onCharacterMove += value;
        remove => _onCharacterMove = (_onCharacterMove - value)!;
    }

    /// <summary>
    /// Keep the order in the lambda: value and oldValue are both long, so swapping them would still
    /// compile. A drop from 100 to 80 is emitted as (owner, 80, 100, type).
    /// </summary>
    public void emit_CharacterHPUpdate(Character owner, long value, long oldValue, HPUpdateType type) =>
        Listeners.Tell(_onCharacterHPUpdate, (owner, value, oldValue, type), static (l, e) => l(e.owner, e.value, e.oldValue, e.type));
    public event GameSigDef.CharacterHPUpdate slot_CharacterHPUpdate
    {
        add => _onCharacterHPUpdate += value;
        remove => _onCharacterHPUpdate = (_onCharacterHPUpdate - value)!;
    }

    /// <summary>
    /// Written with a small c, but it belongs to slot_CharacterMPUpdate. The value is unsigned and
    /// comes without the earlier one.
    /// </summary>
    public void emit_characterMPUpdate(Character owner, ulong value) =>
        Listeners.Tell(_onCharacterMPUpdate, (owner, value), static (l, e) => l(e.owner, e.value));
    public event GameSigDef.CharacterMPUpdate slot_CharacterMPUpdate
    {
        add => _onCharacterMPUpdate += value;
        remove => _onCharacterMPUpdate = (_onCharacterMPUpdate - value)!;
    }

    /// <summary>
    /// The counterpart of slot_CharacterRageUpdate, again with a small c; it doesn't check whether
    /// the value differs from the last one emitted.
    /// </summary>
    public void emit_characterRageUpdate(Character owner, ulong value) =>
        Listeners.Tell(_onCharacterRageUpdate, (owner, value), static (l, e) => l(e.owner, e.value));
    public event GameSigDef.CharacterRageUpdate slot_CharacterRageUpdate
    {
        add => _onCharacterRageUpdate += value;
        remove => _onCharacterRageUpdate = (_onCharacterRageUpdate - value)!;
    }

    /// <summary>
    /// Handlers learn of switching on and switching off through this one signal, told apart by
    /// enabled. They survive Clear.
    /// </summary>
    public void emit_onVisualEffectEnabled(int effectID, bool enabled) =>
        Listeners.Tell(_onVisualEffectEnabled, (effectID, enabled), static (l, e) => l(e.effectID, e.enabled));
    public event GameSigDef.VisualEffectEnabled slot_VisualEffectEnabled
    {
        add => _onVisualEffectEnabled += value;
        remove => _onVisualEffectEnabled = (_onVisualEffectEnabled - value)!;
    }

    public void emit_OnTriggerEnter(int id) => Listeners.Tell(_onTriggerEnter, id, static (l, id) => l(id));
    public event GameSigDef.TriggerEnter slot_OnTriggerEnter
    {
        add => _onTriggerEnter += value;
        remove => _onTriggerEnter = (_onTriggerEnter - value)!;
    }

    /// <summary>
    /// Raises slot_CutsenceUIClose, despite the different case of the name.
    /// </summary>
    public void emit_cutsenceUIClose() => Listeners.Tell(_onCutsenceUIClose, static l => l());
    public event GameSigDef.CutsenceUIClose slot_CutsenceUIClose
    {
        add => _onCutsenceUIClose += value;
        remove => _onCutsenceUIClose = (_onCutsenceUIClose - value)!;
    }

    public void emit_UnloadGameAsset(Transform transform) => Listeners.Tell(_onUnloadGameAsset, transform, static (l, transform) => l(transform));
    public event GameSigDef.UnloadGameAsset slot_UnloadGameAsset
    {
        add => _onUnloadGameAsset += value;
        remove => _onUnloadGameAsset = (_onUnloadGameAsset - value)!;
    }

    /// <summary>Removes the handlers, except those that are kept for the whole run: created and dead characters, screen effects and the change of
    /// control.</summary>
    public void Clear()
    {
        // PlayerCharacterControllerChanaged, CharacterCreate, CharacterDeadFinish and
        // VisualEffectEnabled aren't reset here. Adding them would silence subscribers that
        // register once for the whole run, and a new signal whose handlers shouldn't outlast Clear
        // needs its own line.
        _onOnCharacterEquipVisualChanged = GameSigDef.dummy_handle_OnCharacterEquipVisualChanged;
        _onCharacterRemove = GameSigDef.dummy_handle_CharacterRemove;
        _onCharacterDead = GameSigDef.dummy_handle_CharacterDead;
        _onCharacterWillDead = GameSigDef.dummy_handle_CharacterWillDead;
        _onQuitToLogin = GameSigDef.dummy_handle_QuitToLogin;
        _onChangeMap = GameSigDef.dummy_handle_ChangeMap;
        _onEnterScene = GameSigDef.dummy_handle_EnterScene;
        _onCharacterMove = GameSigDef.dummy_handle_CharacterMove;
        _onCharacterHPUpdate = GameSigDef.dummy_handle_CharacterHPUpdate;
        _onCharacterMPUpdate = GameSigDef.dummy_handle_CharacterMPUpdate;
        _onCharacterRageUpdate = GameSigDef.dummy_handle_CharacterRageUpdate;
        _onTriggerEnter = GameSigDef.dummy_handle_TriggerEnter;
        _onCutsenceUIClose = GameSigDef.dummy_handle_CutsenceUIClose;
        _onUnloadGameAsset = GameSigDef.dummy_handle_UnloadGameAsset;
    }
}
