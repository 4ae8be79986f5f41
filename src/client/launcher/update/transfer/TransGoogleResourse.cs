using Common;
using Tamsik.Update.Flow;

namespace Tamsik.Update.Trans;

/// <summary>Out of the expansion package, which came apart from the program.</summary>
public sealed class TransGoogleResourse(UpdateState state) : TransAndroidResource(state)
{
    protected override string PackagePath => State.ObbFilePath;

    public override bool BeginTransRes()
    {
        if (!base.BeginTransRes())
            return false;
        // One expansion package serves many stores, and each store's program names its own content server.
        var address = $"{State.AppPath}/{UpdateState.AddressFile}";
        if (FileUtils.Exist(address) && FileUtils.OpenFile(address, out _) is { } line)
            FileUtils.SaveByteFile($"{State.StorePath}/{UpdateState.AddressFile}", line);
        return true;
    }
}
