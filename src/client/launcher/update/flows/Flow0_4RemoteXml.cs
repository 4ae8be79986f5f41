using Launcher;
using Tamsik.Update.Log;

namespace Tamsik.Update.Flow;

/// <summary>Asks the content server for the address of the expansion package, before the installed version is read.</summary>
public sealed class Flow0_4RemoteXml : Flow3RemoteXml
{
    public override FlowEnum GetFlowType() => FlowEnum.Flow0_4RemoteXml;

    protected override int DoWork()
    {
        if (ReadAddress() is not { } address)
            return Report(LauncherPoint.ExpansionVersion, CodeDefine.RET_FAIL_DOWNLOAD_LOCAL_XML, "read cdnsever error");
        var ret = Ask(address);
        UpdateLog.DEBUG_LOG("解析完毕 ret=" + ret); // "Parsing finished"
        return Report(LauncherPoint.ExpansionVersion, ret);
    }
}
