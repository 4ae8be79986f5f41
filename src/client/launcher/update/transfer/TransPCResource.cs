namespace Tamsik.Update.Trans;

/// <summary>Copies from the folder beside the program. Bundles without a record are read from there.</summary>
public sealed class TransPCResource : TransResource
{
    // Processors left free, so that the computer stays responsive.
    private const int SpareProcessors = 2;

    // A record without its bundle means that the folder is incomplete.
    protected override bool BeginTransRes(int loadMode) =>
        RunFromFolder(_processorCount - SpareProcessors) && nBundleCount == m_transitionAssets.Count;

    protected override bool ShouldCopy(string name) =>
        !name.Contains(".meta", StringComparison.Ordinal) && !IsEngineResource(name) && (!IsBundle(name) || m_transitionAssets.ContainsKey(name));
}
