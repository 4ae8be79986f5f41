namespace Mirad;

/// <summary>Buffs that come and go.</summary>
public sealed class Buff_SigGroup
{
    public event GameSigDef.AddBuff slot_AddBuff = GameSigDef.dummy_handle_AddBuff;
    public GameSigDef.AddBuff emit_AddBuff => slot_AddBuff;

    public event GameSigDef.DeleteBuff slot_DeleteBuff = GameSigDef.dummy_handle_DeleteBuff;
    public GameSigDef.DeleteBuff emit_DeleteBuff => slot_DeleteBuff;

    public void Clear()
    {
        slot_AddBuff = GameSigDef.dummy_handle_AddBuff;
        slot_DeleteBuff = GameSigDef.dummy_handle_DeleteBuff;
    }
}
