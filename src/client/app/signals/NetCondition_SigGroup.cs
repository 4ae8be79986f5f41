namespace Mirad;

/// <summary>The state of the connection.</summary>
public sealed class NetCondition_SigGroup
{
    private GameSigDef.NetConditionChanged _onNetConditionChanged = GameSigDef.dummy_handle_NetConditionChanged;
    private GameSigDef.CancelDisconnectedState _onCancelDisconnectedState = GameSigDef.dummy_handle_CancelDisconnectedState;

    public GameSigDef.NetConditionChanged emit_NetConditionChanged => _onNetConditionChanged;
    public event GameSigDef.NetConditionChanged slot_NetConditionChanged
    {
        add => _onNetConditionChanged += value;
        remove => _onNetConditionChanged = (_onNetConditionChanged - value)!;
    }

    public GameSigDef.CancelDisconnectedState emit_CancelDisconnectedState => _onCancelDisconnectedState;
    public event GameSigDef.CancelDisconnectedState slot_CancelDisconnectedState
    {
        add => _onCancelDisconnectedState += value;
        remove => _onCancelDisconnectedState = (_onCancelDisconnectedState - value)!;
    }

    public void Clear()
    {
        _onNetConditionChanged = GameSigDef.dummy_handle_NetConditionChanged;
        _onCancelDisconnectedState = GameSigDef.dummy_handle_CancelDisconnectedState;
    }
}
