/*
 * Tells subscribers the socket's status and, through a second signal without arguments, that the
 * disconnected state is cancelled. Both go through Listeners.Tell with a lambda that calls the
 * handler.
 */
using Network;

namespace Mirad;

/// <summary>The state of the connection.</summary>
public sealed class NetCondition_SigGroup
{
    private GameSigDef.NetConditionChanged _onNetConditionChanged = GameSigDef.dummy_handle_NetConditionChanged;
    private GameSigDef.CancelDisconnectedState _onCancelDisconnectedState = GameSigDef.dummy_handle_CancelDisconnectedState;

    /// <summary>
    /// Passes on the status as given; it isn't compared with the earlier one, so the same status
    /// twice in a row is emitted twice.
    /// </summary>
    public void emit_NetConditionChanged(SocketClient.Status condition) =>
        Listeners.Tell(_onNetConditionChanged, condition, static (l, condition) => l(condition));
    public event GameSigDef.NetConditionChanged slot_NetConditionChanged
    {
        add => _onNetConditionChanged += value;
        remove => _onNetConditionChanged = (_onNetConditionChanged - value)!;
    }

    public void emit_CancelDisconnectedState() => Listeners.Tell(_onCancelDisconnectedState, static l => l());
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
