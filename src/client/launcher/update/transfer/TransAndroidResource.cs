using Common;
using Mirad;
using Tamsik.Update.Log;

namespace Tamsik.Update.Trans;

/// <summary>Copies from the zip file that the game was installed as.</summary>
public class TransAndroidResource : TransResource
{
    // The game runs if only these are in the data folder and the rest is in the package.
    private static readonly string[] RequiredFiles = ["CDNSever", "LocalVersion", "ClassesResources", "LocalMap", "Scripts"];

    public override void SetTransitionAssetCheckAction(bool isHasEnoughSpace) =>
        _isTransAssetAction = isHasEnoughSpace ? IsTransitionAsset : IsTransitionAssetLimit;

    protected override bool BeginTransRes(int loadMode) => StartTransition(PathUtils.DATA_PATH, loadMode);

    // All bundles are copied if the package has no records.
    protected override bool ShouldCopy(string name) => !IsBundle(name) || m_transitionAssets.Count == 0 || m_transitionAssets.ContainsKey(name);

    protected bool StartTransition(string packagePath, int loadMode)
    {
        if (!File.Exists(packagePath)) return false;
        ReadRecords(PathUtils.ASSETSBUNDLE_PATH);
        UpdateLog.ERROR_LOG($"originStreamingPath: {packagePath}  ResourcesTransition  count: {m_transitionAssets.Count} "
            + $"_processorCount : {_processorCount}  loadMode：{loadMode}");
        using var transitionStream = new Package(packagePath);
        return Run(new(transitionStream, _outPath), _processorCount);
    }

    private static bool IsTransitionAsset(string name) => PackageTransfer.BelongsToProgram(name);

    private static bool IsTransitionAssetLimit(string name) => !RequiredFiles.Any(name.Contains);
}
