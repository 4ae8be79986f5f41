using Launcher;
using Tamsik.Update.Xml;

namespace Tamsik.Update.Flow;

/// <summary>Reads what is installed.</summary>
public sealed class Flow2LocalXml(UpdateState state) : BaseFlow(state)
{
    public override FlowEnum FlowType => FlowEnum.Flow2LocalXml;

    public override int Work()
    {
        State.LocalXml = new LocalVersionXml();
        var code = State.LocalXml.parseLocalVersionXml(State.LocalXmlPath) ? CodeDefine.RET_SUCCESS : CodeDefine.RET_FAIL_PARSE_LOCAL_XML_FILE;
        PlatformToolPlugin.sendPointer(10070, code, "");
        return code;
    }
}
