using Common;

namespace Tamsik.Update.Trans;

/// <summary>Copies from the expansion package, which is installed separately from the program.</summary>
public sealed class TransGoogleResourse : TransAndroidResource
{
    protected override bool BeginTransRes(int loadMode)
    {
        Mirad.Engine.Log.Info("TransGoogleResourse->BeginTransRes");
        Mirad.Engine.Log.Info("obbFIlePath = " + _resourcePath);
        if (!StartTransition(_resourcePath, loadMode)) return false;
        // One expansion package serves many stores, and each store's program names its own content server.
        CopyFile($"{PathUtils.ASSETSBUNDLE_PATH}/{VersionFileNames.Address}", $"{_outPath}/{VersionFileNames.Address}");
        return true;
    }
}
