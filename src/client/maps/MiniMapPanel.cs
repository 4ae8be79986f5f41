/*
 * Shows the current map in small and, if the map's control data asks for it, shifts the picture so
 * that the player's mark stays in the middle. LoadMapImage reads that choice, and
 * UpdateLocalPosition applies it.
 */
using VeRazov;

namespace Mirad;

/// <summary>The small map in the corner. It keeps the player in its middle, and a tap opens the large one.</summary>
public sealed class MiniMapPanel : WorldMapPanel
{
    private const float TableScale = 10000;

    [Child("Panel")] private readonly Button m_openWorld = null!;
    [Child("Panel/Name")] private readonly Text _name = null!;

    private bool m_localCenter;

    protected override string Marks => "Atlas03/03_";
    protected override bool HidesMonsters => false;
    protected override bool IsOpen => true;

    public override bool OnESCKeyDown() => false;

    protected override void InitPage()
    {
        m_openWorld.Clicked.Add(ClickMap);
        _name.Value = Text(Scene.mapsettingData?.Name ?? "");
    }

    protected override void OnFirstFrame()
    {
        base.OnFirstFrame();
        FillMapData();
    }

    protected override void LoadMapImage()
    {
        // Fewer than four values leave the panel without a picture and not following. A size of
        // 5000 becomes a scale of 0.5.
        if (Control(Scene.currentMapAI) is not [_, _, var size, var follows, ..]) return;
        m_localCenter = follows == 1;
        ShowPicture(PictureOf(Scene.mapsettingData)[0], size / TableScale);
    }

    protected override void UpdateLocalPosition()
    {
        base.UpdateLocalPosition();
        if (!m_localCenter) return;
        var picture = m_mapImage.RectTransform;
        // A mark at (300, 200) on a 400 by 400 picture is (100, 0) from its middle, so an unturned
        // picture moves to (-100, 0). The offset is turned with the picture because it is measured
        // along the picture's own axes.
        var fromMiddle = m_selfImage.RectTransform.AnchoredPosition - picture.Rect.Size / 2;
        picture.AnchoredPosition = -(Vector2)(picture.LocalRotation * (Vector3)fromMiddle);
    }

    /// <summary>Scripts may have something to ask first. They open the large map themselves.</summary>
    private static void ClickMap()
    {
        using var script = LuaConfigManager.Instance.GetCfg("AiFridayMgr");
        // Without the script or its function the map opens directly.
        if (script?.Get<LuaFunction>("ConfirmCs") is { } ask) ask.CallV_V();
        else BattleUIManager.Instance.OpenWorldMap(true);
    }
}
