namespace Mirad;

/// <summary>What happens to the program as a whole.</summary>
public sealed class System_SigGroup
{
    public event GameSigDef.MemoryWarning slot_MemoryWarning = GameSigDef.dummy_handle_MemoryWarning;
    public GameSigDef.MemoryWarning emit_MemoryWarning => slot_MemoryWarning;

    public event GameSigDef.TimeScaleChange slot_TimeScaleChange = GameSigDef.dummy_handle_TimeScaleChange;
    public GameSigDef.TimeScaleChange emit_TimeScaleChange => slot_TimeScaleChange;

    public void Clear()
    {
        slot_MemoryWarning = GameSigDef.dummy_handle_MemoryWarning;
        slot_TimeScaleChange = GameSigDef.dummy_handle_TimeScaleChange;
    }
}
