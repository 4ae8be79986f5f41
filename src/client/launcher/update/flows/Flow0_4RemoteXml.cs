using Launcher;

namespace Tamsik.Update.Flow;

/// <summary>Asks the content server where the expansion package is, before anything of this installation has been read.</summary>
public sealed class Flow0_4RemoteXml(UpdateState state) : Flow3RemoteXml(state)
{
    public override FlowEnum FlowType => FlowEnum.Flow0_4RemoteXml;

    public override LauncherPoint Point => LauncherPoint.ExpansionVersion;

    public override int Work()
    {
        if (ReadAddress() is { } address)
            return Fetch(address);
        Failure = "read cdnsever error";
        return CodeDefine.RET_FAIL_DOWNLOAD_LOCAL_XML;
    }
}
