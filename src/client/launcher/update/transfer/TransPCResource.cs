namespace Tamsik.Update.Trans;

/// <summary>Out of the folder beside the program. Bundles without a record are read where they lie.</summary>
public sealed class TransPCResource : TransResource
{
    // Processors left free, so that the computer stays responsive.
    private const int SpareProcessors = 2;

    // A record without its bundle means that the folder is not whole.
    protected override bool BeginTransRes(int loadMode) =>
        RunFromFolder(_processorCount - SpareProcessors) && nBundleCount == m_transitionAssets.Count;

    protected override bool IsWanted(string name) =>
        !name.Contains(".meta", StringComparison.Ordinal) && !IsEngineResource(name) && (!IsBundle(name) || m_transitionAssets.ContainsKey(name));
}
