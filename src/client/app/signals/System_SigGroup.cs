/*
 * Keeps one delegate chain per signal; an emit method passes its chain and arguments to
 * Listeners.Tell with the lambda that calls a listener. Each chain starts with a dummy handler,
 * which Clear restores, dropping all subscribers.
 */
namespace Mirad;

/// <summary>Events of the whole program.</summary>
public sealed class System_SigGroup
{
    private GameSigDef.MemoryWarning _onMemoryWarning = GameSigDef.dummy_handle_MemoryWarning;
    private GameSigDef.TimeScaleChange _onTimeScaleChange = GameSigDef.dummy_handle_TimeScaleChange;

    public void emit_MemoryWarning() => Listeners.Tell(_onMemoryWarning, static l => l());
    public event GameSigDef.MemoryWarning slot_MemoryWarning
    {
        add => _onMemoryWarning += value;
        // The dummy stays in the chain when a subscriber leaves, so the subtraction does not end
        // in null.
        remove => _onMemoryWarning = (_onMemoryWarning - value)!;
    }

    public void emit_TimeScaleChange(float scale) => Listeners.Tell(_onTimeScaleChange, scale, static (l, scale) => l(scale));
    public event GameSigDef.TimeScaleChange slot_TimeScaleChange
    {
        add => _onTimeScaleChange += value;
        remove => _onTimeScaleChange = (_onTimeScaleChange - value)!;
    }

    public void Clear()
    {
        _onMemoryWarning = GameSigDef.dummy_handle_MemoryWarning;
        _onTimeScaleChange = GameSigDef.dummy_handle_TimeScaleChange;
    }
}
