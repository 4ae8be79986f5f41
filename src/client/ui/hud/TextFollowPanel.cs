using Mirad;

namespace HUD;

/// <summary>The canvases that displays over heads are drawn on, and their templates. It takes no fingers and is never hidden.</summary>
public sealed class TextFollowPanel : UIScene
{
    public const int CanvasType_Text = 0, CanvasType_Universal = 1, CanvasType_NameTitle = 2, CanvasType_CombatValue = 3, CanvasType_Others = 4;

    private static readonly string[] s_canvases = ["TextCanvas", "UniversalTexturesCanvas", "NameTitleCanvas", "CombatValueCanvas", "OthersCanvas"];

    [Child("HUDUnitTypeLib")] private readonly GameObject _templates = null!;
    [Child("Anchor")] private readonly GameObject _anchor = null!;

    public override bool CanHide() => false;

    /// <summary>Shows or hides one of the canvases, as photographers wish.</summary>
    public void EnableHUDCanvasType(int type, bool enable)
    {
        GameObject.SetActive(true);
        if (type >= 0 && type < s_canvases.Length) _anchor.Transform.Find(s_canvases[type])?.GameObject.SetActive(enable);
    }

    public void EnableAllCanvasType(bool enable)
    {
        for (var type = 0; type < s_canvases.Length; type++) EnableHUDCanvasType(type, enable);
    }

    protected override void OnFirstFrame()
    {
        base.OnFirstFrame();
        if (graphicRaycaster != null) graphicRaycaster.Enabled = false;
        HUDSys.Instance.InitWarehouse(_templates.Transform, _anchor.Transform);
    }
}
