namespace Mirad;

/// <summary>Events of characters and of the scene.</summary>
public sealed class Scene_SigGroup
{
    private GameSigDef.OnCharacterEquipVisualChanged _onOnCharacterEquipVisualChanged = GameSigDef.dummy_handle_OnCharacterEquipVisualChanged;
    private GameSigDef.CharacterRemove _onCharacterRemove = GameSigDef.dummy_handle_CharacterRemove;
    private GameSigDef.PlayerCharacterControllerChanaged _onPlayerCharacterControllerChanaged =
        GameSigDef.dummy_handle_PlayerCharacterControllerChanaged;
    private GameSigDef.CharacterCreate _onCharacterCreate = GameSigDef.dummy_handle_CharacterCreate;
    private GameSigDef.CharacterDead _onCharacterDead = GameSigDef.dummy_handle_CharacterDead;
    private GameSigDef.CharacterWillDead _onCharacterWillDead = GameSigDef.dummy_handle_CharacterWillDead;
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

    public GameSigDef.OnCharacterEquipVisualChanged emit_OnCharacterEquipVisualChanged => _onOnCharacterEquipVisualChanged;
    public event GameSigDef.OnCharacterEquipVisualChanged slot_OnCharacterEquipVisualChanged
    {
        add => _onOnCharacterEquipVisualChanged += value;
        remove => _onOnCharacterEquipVisualChanged = (_onOnCharacterEquipVisualChanged - value)!;
    }

    public GameSigDef.CharacterRemove emit_CharacterRemove => _onCharacterRemove;
    public event GameSigDef.CharacterRemove slot_CharacterRemove
    {
        add => _onCharacterRemove += value;
        remove => _onCharacterRemove = (_onCharacterRemove - value)!;
    }

    public GameSigDef.PlayerCharacterControllerChanaged emit_PlayerCharacterControllerChanaged => _onPlayerCharacterControllerChanaged;
    public event GameSigDef.PlayerCharacterControllerChanaged slot_PlayerCharacterControllerChanaged
    {
        add => _onPlayerCharacterControllerChanaged += value;
        remove => _onPlayerCharacterControllerChanaged = (_onPlayerCharacterControllerChanaged - value)!;
    }

    public GameSigDef.CharacterCreate emit_CharacterCreate => _onCharacterCreate;
    public event GameSigDef.CharacterCreate slot_CharacterCreate
    {
        add => _onCharacterCreate += value;
        remove => _onCharacterCreate = (_onCharacterCreate - value)!;
    }

    public GameSigDef.CharacterDead emit_CharacterDead => _onCharacterDead;
    public event GameSigDef.CharacterDead slot_CharacterDead
    {
        add => _onCharacterDead += value;
        remove => _onCharacterDead = (_onCharacterDead - value)!;
    }

    public GameSigDef.CharacterWillDead emit_CharacterWillDead => _onCharacterWillDead;
    public event GameSigDef.CharacterWillDead slot_CharacterWillDead
    {
        add => _onCharacterWillDead += value;
        remove => _onCharacterWillDead = (_onCharacterWillDead - value)!;
    }

    public GameSigDef.CharacterDeadFinish emit_CharacterDeadFinish => _onCharacterDeadFinish;
    public event GameSigDef.CharacterDeadFinish slot_CharacterDeadFinish
    {
        add => _onCharacterDeadFinish += value;
        remove => _onCharacterDeadFinish = (_onCharacterDeadFinish - value)!;
    }

    public GameSigDef.QuitToLogin emit_QuitToLogin => _onQuitToLogin;
    public event GameSigDef.QuitToLogin slot_QuitToLogin { add => _onQuitToLogin += value; remove => _onQuitToLogin = (_onQuitToLogin - value)!; }

    public GameSigDef.ChangeMap emit_ChangeMap => _onChangeMap;
    public event GameSigDef.ChangeMap slot_ChangeMap { add => _onChangeMap += value; remove => _onChangeMap = (_onChangeMap - value)!; }

    public GameSigDef.EnterScene emit_EnterScene => _onEnterScene;
    public event GameSigDef.EnterScene slot_EnterScene { add => _onEnterScene += value; remove => _onEnterScene = (_onEnterScene - value)!; }

    public GameSigDef.CharacterMove emit_CharacterMove => _onCharacterMove;
    public event GameSigDef.CharacterMove slot_CharacterMove
    {
        add => _onCharacterMove += value;
        remove => _onCharacterMove = (_onCharacterMove - value)!;
    }

    public GameSigDef.CharacterHPUpdate emit_CharacterHPUpdate => _onCharacterHPUpdate;
    public event GameSigDef.CharacterHPUpdate slot_CharacterHPUpdate
    {
        add => _onCharacterHPUpdate += value;
        remove => _onCharacterHPUpdate = (_onCharacterHPUpdate - value)!;
    }

    public GameSigDef.CharacterMPUpdate emit_characterMPUpdate => _onCharacterMPUpdate;
    public event GameSigDef.CharacterMPUpdate slot_CharacterMPUpdate
    {
        add => _onCharacterMPUpdate += value;
        remove => _onCharacterMPUpdate = (_onCharacterMPUpdate - value)!;
    }

    public GameSigDef.CharacterRageUpdate emit_characterRageUpdate => _onCharacterRageUpdate;
    public event GameSigDef.CharacterRageUpdate slot_CharacterRageUpdate
    {
        add => _onCharacterRageUpdate += value;
        remove => _onCharacterRageUpdate = (_onCharacterRageUpdate - value)!;
    }

    public GameSigDef.VisualEffectEnabled emit_onVisualEffectEnabled => _onVisualEffectEnabled;
    public event GameSigDef.VisualEffectEnabled slot_VisualEffectEnabled
    {
        add => _onVisualEffectEnabled += value;
        remove => _onVisualEffectEnabled = (_onVisualEffectEnabled - value)!;
    }

    public GameSigDef.TriggerEnter emit_OnTriggerEnter => _onTriggerEnter;
    public event GameSigDef.TriggerEnter slot_OnTriggerEnter
    {
        add => _onTriggerEnter += value;
        remove => _onTriggerEnter = (_onTriggerEnter - value)!;
    }

    public GameSigDef.CutsenceUIClose emit_cutsenceUIClose => _onCutsenceUIClose;
    public event GameSigDef.CutsenceUIClose slot_CutsenceUIClose
    {
        add => _onCutsenceUIClose += value;
        remove => _onCutsenceUIClose = (_onCutsenceUIClose - value)!;
    }

    public GameSigDef.UnloadGameAsset emit_UnloadGameAsset => _onUnloadGameAsset;
    public event GameSigDef.UnloadGameAsset slot_UnloadGameAsset
    {
        add => _onUnloadGameAsset += value;
        remove => _onUnloadGameAsset = (_onUnloadGameAsset - value)!;
    }

    /// <summary>Removes the handlers, except those that are kept for the whole run: created and dead characters, screen effects and the change of
    /// control.</summary>
    public void Clear()
    {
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
