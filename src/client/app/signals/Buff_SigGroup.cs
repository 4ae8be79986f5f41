namespace Mirad;

/// <summary>Added and removed buffs.</summary>
public sealed class Buff_SigGroup
{
    private GameSigDef.AddBuff _onAddBuff = GameSigDef.dummy_handle_AddBuff;
    private GameSigDef.DeleteBuff _onDeleteBuff = GameSigDef.dummy_handle_DeleteBuff;

    public GameSigDef.AddBuff emit_AddBuff => _onAddBuff;
    public event GameSigDef.AddBuff slot_AddBuff { add => _onAddBuff += value; remove => _onAddBuff = (_onAddBuff - value)!; }

    public GameSigDef.DeleteBuff emit_DeleteBuff => _onDeleteBuff;
    public event GameSigDef.DeleteBuff slot_DeleteBuff { add => _onDeleteBuff += value; remove => _onDeleteBuff = (_onDeleteBuff - value)!; }

    public void Clear()
    {
        _onAddBuff = GameSigDef.dummy_handle_AddBuff;
        _onDeleteBuff = GameSigDef.dummy_handle_DeleteBuff;
    }
}
