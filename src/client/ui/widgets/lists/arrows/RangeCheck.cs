using Common;

namespace Mirad;

/// <summary>Shows a sign while a red dot is below the visible part of a list. Belongs on the list's view.</summary>
public sealed class RangeCheck : Behaviour
{
    public GameObject? tagobj;

    /// <summary>How often the sign may still be shown.</summary>
    public int hideTimes;

    private readonly List<RectTransform> redpoints = [];

    private RectTransform recttrans => (RectTransform)Transform;

    public void AddRedpoint(EngineObject? obj) => AddRedpointTrans(LuaCallCS.GetTranformType(obj) as RectTransform);

    /// <summary>Only adds active dots.</summary>
    public void AddRedpointTrans(RectTransform? dot)
    {
        if (LuaCallCS.IsActive(dot) && !redpoints.Contains(dot!)) redpoints.Add(dot!);
    }

    /// <summary>Only removes active dots.</summary>
    public void DelRedpointTrans(RectTransform? dot)
    {
        if (LuaCallCS.IsActive(dot)) redpoints.Remove(dot!);
    }

    public void DeleteAllRedpointTrans() => redpoints.Clear();

    public void SetTagObject(GameObject? obj)
    {
        // The previous sign would remain visible.
        HideRedpoint();
        tagobj = obj;
        HideRedpoint();
    }

    public void SetLoopTims(int times) => hideTimes = times;

    public void HideRedpoint() => KivoUtils.SetActiveSelf(tagobj, false);

    /// <summary>The world height of the view's lower edge.</summary>
    public float GetCurBottomPos() => recttrans.TransformPoint(recttrans.Rect.Min).y;

    protected override void OnFrame()
    {
        if (tagobj == null) return;
        if (!IsDotBelow()) HideRedpoint();
        else if (!tagobj.ActiveSelf && hideTimes > 0)
        {
            tagobj.SetActive(true);
            hideTimes--;
        }
    }

    private bool IsDotBelow()
    {
        var edge = GetCurBottomPos();
        foreach (var dot in redpoints)
            if (LuaCallCS.IsRedPointShown(dot) && dot.Position.y < edge) return true;
        return false;
    }
}
