namespace Mirad;

/// <summary>Events of the whole program.</summary>
public sealed class System_SigGroup
{
    private GameSigDef.MemoryWarning _onMemoryWarning = GameSigDef.dummy_handle_MemoryWarning;
    private GameSigDef.TimeScaleChange _onTimeScaleChange = GameSigDef.dummy_handle_TimeScaleChange;

    public GameSigDef.MemoryWarning emit_MemoryWarning => _onMemoryWarning;
    public event GameSigDef.MemoryWarning slot_MemoryWarning
    {
        add => _onMemoryWarning += value;
        remove => _onMemoryWarning = (_onMemoryWarning - value)!;
    }

    public GameSigDef.TimeScaleChange emit_TimeScaleChange => _onTimeScaleChange;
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
