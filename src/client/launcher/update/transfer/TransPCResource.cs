using Tamsik.Update.Flow;

namespace Tamsik.Update.Trans;

/// <summary>Out of the folder beside the program. Bundles without a record are read where they lie.</summary>
public sealed class TransPCResource(UpdateState state) : TransResource(state)
{
    // The machine stays usable meanwhile.
    private const int SpareProcessors = 2;

    protected override int WorkerCount => Device.ProcessorCount - SpareProcessors;

    public override bool BeginTransRes() => RunFromFolder();

    protected override bool IsWanted(string name) =>
        !name.Contains(".meta", StringComparison.Ordinal) && !IsEngineResource(name) && (!IsBundle(name) || m_transitionAssets.ContainsKey(name));
}
