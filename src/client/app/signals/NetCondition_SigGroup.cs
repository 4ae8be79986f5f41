namespace Mirad;

/// <summary>The state of the connection.</summary>
public sealed class NetCondition_SigGroup
{
    public event GameSigDef.NetConditionChanged slot_NetConditionChanged = GameSigDef.dummy_handle_NetConditionChanged;
    public GameSigDef.NetConditionChanged emit_NetConditionChanged => slot_NetConditionChanged;

    public event GameSigDef.CancelDisconnectedState slot_CancelDisconnectedState = GameSigDef.dummy_handle_CancelDisconnectedState;
    public GameSigDef.CancelDisconnectedState emit_CancelDisconnectedState => slot_CancelDisconnectedState;

    public void Clear()
    {
        slot_NetConditionChanged = GameSigDef.dummy_handle_NetConditionChanged;
        slot_CancelDisconnectedState = GameSigDef.dummy_handle_CancelDisconnectedState;
    }
}
