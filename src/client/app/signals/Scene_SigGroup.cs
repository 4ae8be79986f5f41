namespace Mirad;

/// <summary>Characters come, move, are hurt and leave; what the scene does.</summary>
public sealed class Scene_SigGroup
{
    public event GameSigDef.OnCharacterEquipVisualChanged slot_OnCharacterEquipVisualChanged = GameSigDef.dummy_handle_OnCharacterEquipVisualChanged;
    public GameSigDef.OnCharacterEquipVisualChanged emit_OnCharacterEquipVisualChanged => slot_OnCharacterEquipVisualChanged;

    public event GameSigDef.CharacterRemove slot_CharacterRemove = GameSigDef.dummy_handle_CharacterRemove;
    public GameSigDef.CharacterRemove emit_CharacterRemove => slot_CharacterRemove;

    public event GameSigDef.PlayerCharacterControllerChanaged slot_PlayerCharacterControllerChanaged = GameSigDef.dummy_handle_PlayerCharacterControllerChanaged;
    public GameSigDef.PlayerCharacterControllerChanaged emit_PlayerCharacterControllerChanaged => slot_PlayerCharacterControllerChanaged;

    public event GameSigDef.CharacterCreate slot_CharacterCreate = GameSigDef.dummy_handle_CharacterCreate;
    public GameSigDef.CharacterCreate emit_CharacterCreate => slot_CharacterCreate;

    public event GameSigDef.CharacterDead slot_CharacterDead = GameSigDef.dummy_handle_CharacterDead;
    public GameSigDef.CharacterDead emit_CharacterDead => slot_CharacterDead;

    public event GameSigDef.CharacterWillDead slot_CharacterWillDead = GameSigDef.dummy_handle_CharacterWillDead;
    public GameSigDef.CharacterWillDead emit_CharacterWillDead => slot_CharacterWillDead;

    public event GameSigDef.CharacterDeadFinish slot_CharacterDeadFinish = GameSigDef.dummy_handle_CharacterDeadFinish;
    public GameSigDef.CharacterDeadFinish emit_CharacterDeadFinish => slot_CharacterDeadFinish;

    public event GameSigDef.QuitToLogin slot_QuitToLogin = GameSigDef.dummy_handle_QuitToLogin;
    public GameSigDef.QuitToLogin emit_QuitToLogin => slot_QuitToLogin;

    public event GameSigDef.ChangeMap slot_ChangeMap = GameSigDef.dummy_handle_ChangeMap;
    public GameSigDef.ChangeMap emit_ChangeMap => slot_ChangeMap;

    public event GameSigDef.EnterScene slot_EnterScene = GameSigDef.dummy_handle_EnterScene;
    public GameSigDef.EnterScene emit_EnterScene => slot_EnterScene;

    public event GameSigDef.CharacterMove slot_CharacterMove = GameSigDef.dummy_handle_CharacterMove;
    public GameSigDef.CharacterMove emit_CharacterMove => slot_CharacterMove;

    public event GameSigDef.CharacterHPUpdate slot_CharacterHPUpdate = GameSigDef.dummy_handle_CharacterHPUpdate;
    public GameSigDef.CharacterHPUpdate emit_CharacterHPUpdate => slot_CharacterHPUpdate;

    public event GameSigDef.CharacterMPUpdate slot_CharacterMPUpdate = GameSigDef.dummy_handle_CharacterMPUpdate;
    public GameSigDef.CharacterMPUpdate emit_characterMPUpdate => slot_CharacterMPUpdate;

    public event GameSigDef.CharacterRageUpdate slot_CharacterRageUpdate = GameSigDef.dummy_handle_CharacterRageUpdate;
    public GameSigDef.CharacterRageUpdate emit_characterRageUpdate => slot_CharacterRageUpdate;

    public event GameSigDef.VisualEffectEnabled slot_VisualEffectEnabled = GameSigDef.dummy_handle_VisualEffectEnabled;
    public GameSigDef.VisualEffectEnabled emit_onVisualEffectEnabled => slot_VisualEffectEnabled;

    public event GameSigDef.TriggerEnter slot_OnTriggerEnter = GameSigDef.dummy_handle_TriggerEnter;
    public GameSigDef.TriggerEnter emit_OnTriggerEnter => slot_OnTriggerEnter;

    public event GameSigDef.CutsenceUIClose slot_CutsenceUIClose = GameSigDef.dummy_handle_CutsenceUIClose;
    public GameSigDef.CutsenceUIClose emit_cutsenceUIClose => slot_CutsenceUIClose;

    public event GameSigDef.UnloadGameAsset slot_UnloadGameAsset = GameSigDef.dummy_handle_UnloadGameAsset;
    public GameSigDef.UnloadGameAsset emit_UnloadGameAsset => slot_UnloadGameAsset;

    /// <summary>Drops the listeners, except those that serve the whole run: created and dead characters, screen effects and the change of control.</summary>
    public void Clear()
    {
        slot_OnCharacterEquipVisualChanged = GameSigDef.dummy_handle_OnCharacterEquipVisualChanged;
        slot_CharacterRemove = GameSigDef.dummy_handle_CharacterRemove;
        slot_CharacterDead = GameSigDef.dummy_handle_CharacterDead;
        slot_CharacterWillDead = GameSigDef.dummy_handle_CharacterWillDead;
        slot_QuitToLogin = GameSigDef.dummy_handle_QuitToLogin;
        slot_ChangeMap = GameSigDef.dummy_handle_ChangeMap;
        slot_EnterScene = GameSigDef.dummy_handle_EnterScene;
        slot_CharacterMove = GameSigDef.dummy_handle_CharacterMove;
        slot_CharacterHPUpdate = GameSigDef.dummy_handle_CharacterHPUpdate;
        slot_CharacterMPUpdate = GameSigDef.dummy_handle_CharacterMPUpdate;
        slot_CharacterRageUpdate = GameSigDef.dummy_handle_CharacterRageUpdate;
        slot_OnTriggerEnter = GameSigDef.dummy_handle_TriggerEnter;
        slot_CutsenceUIClose = GameSigDef.dummy_handle_CutsenceUIClose;
        slot_UnloadGameAsset = GameSigDef.dummy_handle_UnloadGameAsset;
    }
}
