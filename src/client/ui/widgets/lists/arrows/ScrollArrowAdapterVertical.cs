namespace Mirad;

/// <summary>The arrows of a grid with one column.</summary>
public class ScrollArrowAdapterVertical : ScrollArrowAdapter
{
    public void InitPanelTrans(Transform? childRootTf, Transform? scrollRectTf, Transform? topArrowTf, Transform? downArrowTf,
        LuaFunction? topRedCheck, LuaFunction? downRedCheck) =>
        Bind(childRootTf, scrollRectTf, topArrowTf, downArrowTf, topRedCheck, downRedCheck);
}
