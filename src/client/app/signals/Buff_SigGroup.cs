/*
 * Holds one delegate chain for added and one for removed buffs; emit_X hands the chain and the
 * buff to Listeners.Tell, and slot_X edits the chain.
 */
namespace Mirad;

/// <summary>Added and removed buffs.</summary>
public sealed class Buff_SigGroup
{
    private GameSigDef.AddBuff _onAddBuff = GameSigDef.dummy_handle_AddBuff;
    private GameSigDef.DeleteBuff _onDeleteBuff = GameSigDef.dummy_handle_DeleteBuff;

    public void emit_AddBuff(BuffInstance buff) => Listeners.Tell(_onAddBuff, buff, static (l, buff) => l(buff));
    /// <summary>
    /// The ! holds because the dummy stays in the chain when a subscriber's handler is removed.
    /// </summary>
    public event GameSigDef.AddBuff slot_AddBuff { add => _onAddBuff += value; remove => _onAddBuff = (_onAddBuff - value)!; }

    public void emit_DeleteBuff(BuffInstance buff) => Listeners.Tell(_onDeleteBuff, buff, static (l, buff) => l(buff));
    public event GameSigDef.DeleteBuff slot_DeleteBuff { add => _onDeleteBuff += value; remove => _onDeleteBuff = (_onDeleteBuff - value)!; }

    public void Clear()
    {
        _onAddBuff = GameSigDef.dummy_handle_AddBuff;
        _onDeleteBuff = GameSigDef.dummy_handle_DeleteBuff;
    }
}
