using Launcher;
using Tamsik.Update.Xml;

namespace Tamsik.Update.Flow;

/// <summary>Reads what is installed, and finishes an update that the last run was in the middle of putting in its place.</summary>
public sealed class Flow2LocalXml(UpdateState state) : BaseFlow(state)
{
    public override FlowEnum FlowType => FlowEnum.Flow2LocalXml;

    public override LauncherPoint Point => LauncherPoint.LocalVersion;

    public override int Work()
    {
        State.LocalXml = new LocalVersionXml();
        if (!State.LocalXml.parseLocalVersionXml(State.LocalXmlPath))
            return CodeDefine.RET_FAIL_PARSE_LOCAL_XML_FILE;
        return State.Waiting.Install(State.LocalXml) ? CodeDefine.RET_SUCCESS : CodeDefine.RET_FAIL_SAVE_LOCAL_XML_FILE;
    }
}
