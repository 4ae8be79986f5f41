using Mirad;

namespace HUD;

/// <summary>The canvases that displays over heads are drawn on, and their templates. It takes no fingers and is never hidden.</summary>
public sealed class TextFollowPanel : UIScene
{
    public const int CanvasType_Text = 0, CanvasType_Universal = 1, CanvasType_NameTitle = 2, CanvasType_CombatValue = 3, CanvasType_Others = 4;

    private static readonly string[] s_canvases = ["TextCanvas", "UniversalTexturesCanvas", "NameTitleCanvas", "CombatValueCanvas", "OthersCanvas"];

    public static TextFollowPanel? mInstance { get; private set; }

    [Child("HUDUnitTypeLib")] private readonly GameObject _templates = null!;
    [Child("Anchor")] private readonly GameObject _anchor = null!;
    [Child("HUDWareHouse")] private readonly GameObject _warehouse = null!;

    public override bool CanHide() => false;

    /// <summary>Shows or hides one of the canvases, as photographers wish.</summary>
    public void EnableHUDCanvasType(int type, bool enable)
    {
        GameObject.SetActive(true);
        if (type >= 0 && type < s_canvases.Length) LuaCallCS.SetChildActive(_anchor, s_canvases[type], enable);
    }

    public void EnableAllCanvasType(bool enable)
    {
        foreach (var canvas in s_canvases) LuaCallCS.SetChildActive(_anchor, canvas, enable);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        mInstance = this;
    }

    protected override void OnFirstFrame()
    {
        base.OnFirstFrame();
        if (graphicRaycaster != null) graphicRaycaster.Enabled = false;
        // Only the five canvases under it draw.
        EnableCanvas(false);
        HUDSys.Instance.InitWarehouse(_templates.Transform, _anchor.Transform, _warehouse.Transform);
    }
}
