namespace Mirad;

/// <summary>Changes of character properties.</summary>
public sealed class Propery_SigGroup
{
    public event GameSigDef.AllBattlePropInit slot_AllBattlePropInit = GameSigDef.dummy_handle_AllBattlePropInit;
    public GameSigDef.AllBattlePropInit emit_AllBattlePropInit => slot_AllBattlePropInit;

    public event GameSigDef.BasePropChange slot_BasePropChange = GameSigDef.dummy_handle_BasePropChange;
    public GameSigDef.BasePropChange emit_BasePropChange => slot_BasePropChange;

    public event GameSigDef.BattlePropChange slot_BattlePropChange = GameSigDef.dummy_handle_BattlePropChange;
    public GameSigDef.BattlePropChange emit_BattlePropChange => slot_BattlePropChange;

    public event GameSigDef.UpdateHateInfo slot_UpdateHateInfo = GameSigDef.dummy_handle_UpdateHateInfo;
    public GameSigDef.UpdateHateInfo emit_UpdateHateInfo => slot_UpdateHateInfo;

    public event GameSigDef.ClearHateInfo slot_ClearHateInfo = GameSigDef.dummy_handle_ClearHateInfo;
    public GameSigDef.ClearHateInfo emit_ClearHateInfo => slot_ClearHateInfo;

    public void Clear()
    {
        slot_AllBattlePropInit = GameSigDef.dummy_handle_AllBattlePropInit;
        slot_BasePropChange = GameSigDef.dummy_handle_BasePropChange;
        slot_BattlePropChange = GameSigDef.dummy_handle_BattlePropChange;
        slot_UpdateHateInfo = GameSigDef.dummy_handle_UpdateHateInfo;
        slot_ClearHateInfo = GameSigDef.dummy_handle_ClearHateInfo;
    }
}
