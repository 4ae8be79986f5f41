namespace Mirad;

/// <summary>Changes of character properties.</summary>
public sealed class Propery_SigGroup
{
    private GameSigDef.AllBattlePropInit _onAllBattlePropInit = GameSigDef.dummy_handle_AllBattlePropInit;
    private GameSigDef.BasePropChange _onBasePropChange = GameSigDef.dummy_handle_BasePropChange;
    private GameSigDef.BattlePropChange _onBattlePropChange = GameSigDef.dummy_handle_BattlePropChange;
    private GameSigDef.UpdateHateInfo _onUpdateHateInfo = GameSigDef.dummy_handle_UpdateHateInfo;
    private GameSigDef.ClearHateInfo _onClearHateInfo = GameSigDef.dummy_handle_ClearHateInfo;

    public GameSigDef.AllBattlePropInit emit_AllBattlePropInit => _onAllBattlePropInit;
    public event GameSigDef.AllBattlePropInit slot_AllBattlePropInit
    {
        add => _onAllBattlePropInit += value;
        remove => _onAllBattlePropInit = (_onAllBattlePropInit - value)!;
    }

    public GameSigDef.BasePropChange emit_BasePropChange => _onBasePropChange;
    public event GameSigDef.BasePropChange slot_BasePropChange
    {
        add => _onBasePropChange += value;
        remove => _onBasePropChange = (_onBasePropChange - value)!;
    }

    public GameSigDef.BattlePropChange emit_BattlePropChange => _onBattlePropChange;
    public event GameSigDef.BattlePropChange slot_BattlePropChange
    {
        add => _onBattlePropChange += value;
        remove => _onBattlePropChange = (_onBattlePropChange - value)!;
    }

    public GameSigDef.UpdateHateInfo emit_UpdateHateInfo => _onUpdateHateInfo;
    public event GameSigDef.UpdateHateInfo slot_UpdateHateInfo
    {
        add => _onUpdateHateInfo += value;
        remove => _onUpdateHateInfo = (_onUpdateHateInfo - value)!;
    }

    public GameSigDef.ClearHateInfo emit_ClearHateInfo => _onClearHateInfo;
    public event GameSigDef.ClearHateInfo slot_ClearHateInfo
    {
        add => _onClearHateInfo += value;
        remove => _onClearHateInfo = (_onClearHateInfo - value)!;
    }

    public void Clear()
    {
        _onAllBattlePropInit = GameSigDef.dummy_handle_AllBattlePropInit;
        _onBasePropChange = GameSigDef.dummy_handle_BasePropChange;
        _onBattlePropChange = GameSigDef.dummy_handle_BattlePropChange;
        _onUpdateHateInfo = GameSigDef.dummy_handle_UpdateHateInfo;
        _onClearHateInfo = GameSigDef.dummy_handle_ClearHateInfo;
    }
}
