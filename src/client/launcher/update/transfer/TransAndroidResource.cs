using Common;
using Mirad;
using Tamsik.Update.Flow;

namespace Tamsik.Update.Trans;

/// <summary>Out of the zip file that the game was installed as.</summary>
public class TransAndroidResource(UpdateState state) : TransResource(state)
{
    protected virtual string PackagePath => PathUtils.DATA_PATH;

    public override bool BeginTransRes()
    {
        if (!File.Exists(PackagePath))
            return false;
        using var package = new Package(PackagePath);
        return Run(new(package, State.StorePath));
    }

    // A package without records has all its bundles copied.
    protected override bool IsWanted(string name) => !IsBundle(name) || m_transitionAssets.Count == 0 || m_transitionAssets.ContainsKey(name);
}
