using Launcher;

namespace Tamsik.Update.Flow;

/// <summary>Reads the installed version, and finishes an update whose installation was interrupted.</summary>
public sealed class Flow2LocalXml : BaseFlow
{
    public override FlowEnum GetFlowType() => FlowEnum.Flow2LocalXml;

    protected override int DoWork() => Report(LauncherPoint.LocalVersion, parseLocalVersion(_localXmlPath));

    private int parseLocalVersion(string localXmlPath)
    {
        LocalXml = new();
        if (LocalXml.parseLocalVersionXml(localXmlPath) is <= 0 and var failure) return failure;
        LocalBaseResVersion = LocalXml.BaseResVersion;
        return Staged.Install(LocalXml);
    }
}
