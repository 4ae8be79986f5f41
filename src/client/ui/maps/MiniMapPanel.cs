using VeRazov;
using ZuzOzidi;

namespace Mirad;

/// <summary>The mini map in the corner. It may be centred on the player; tapping it opens the large map.</summary>
public sealed class MiniMapPanel : MapPanel
{
    private const float TableScale = 10000, AfterDialogue = 1;

    [Child("Panel")] private readonly Button m_openWorld = null!;

    private bool m_localCenter;
    private float m_mapScaleConfig;

    protected override string Atlas => "Atlas03/03_";
    protected override float MarkScale => 0.5f;

    protected override void InitBattleUI()
    {
        m_openWorld.Clicked.Add(ClickMap);
        LoadMapConfig();
        base.InitBattleUI();
        FillMapData();
    }

    // The manor is only known after the panels were created, and the mini map isn't opened again, so it is filled here.
    public override void SetCurManor(uint curManor)
    {
        base.SetCurManor(curManor);
        FillPlaces();
    }

    // A full-screen view has disabled the panel, which released its picture.
    public override void OnSceneChangedRefresh()
    {
        if (!m_mapImage.Enabled) SetMapImage();
    }

    public void PlayerInit(Character player)
    {
        if (!IsMainCity) CharacterInit(player);
    }

    /// <summary>Called by scripts when the large map may open.</summary>
    public void AiSureCancle()
    {
        // The tap that closed a dialogue may also have hit the mini map, so taps shortly after a dialogue are ignored.
        // The server may have set the clock back since then.
        if (LuaScriptManager.GetInstance().serverTime - TaskManager.Instance.CloseDialogTime is < 0 or > AfterDialogue)
            BattleUIManager.Instance.OpenWorldMap(true);
    }

    protected override void LoadMapImage()
    {
        SetMapImage();
        LoadMapScale(PictureSize * m_mapScaleConfig);
    }

    public override void FillPlaces()
    {
        base.FillPlaces();
        FillTeleport();
    }

    protected override void UpdateLocalPosition()
    {
        base.UpdateLocalPosition();
        if (!m_localCenter) return;
        var picture = m_mapImage.RectTransform;
        var fromMiddle = m_selfImage.RectTransform.AnchoredPosition - picture.Rect.Size / 2;
        picture.AnchoredPosition = -(Vector2)(picture.LocalRotation * (Vector3)fromMiddle);
    }

    private void LoadMapConfig()
    {
        var control = Controls(Scene.currentMapAI).FirstOrDefault() ?? [];
        m_mapScaleConfig = control.ElementAtOrDefault(2) / TableScale;
        m_localCenter = control is [_, _, _, 1, ..];
    }

    /// <summary>Scripts may show a confirmation first.</summary>
    private void ClickMap() => LuaScriptManager.GetInstance().CallPushWithVoid("AiFridayMgr.ConfirmCs", this);

    private void FillTeleport()
    {
        foreach (var teleport in Scene.GetTeleportTrigger())
        {
            if (teleport is { InMsgId: MessageId.Teleport, m_inArgs: [var way, ..] } && KindOfTeleport(Number(way.Split(',')[0])) is { } kind)
                AddTeleportImage(teleport, kind);
        }
    }

    private void AddTeleportImage(Component teleport, MapObjectType type) => AddPlace(type, teleport.Transform.Position.ToVector2());

    /// <param name="target">A manor, a map or a floor, depending on the type of this map.</param>
    private MapObjectType? KindOfTeleport(int target) => Scene.currentMapAI switch
    {
        EMapAI.Manor when Manor is { } here && ManorWarData.Get(target) is { } there =>
            there.level > here.level ? MapObjectType.HighTeleport : MapObjectType.LowTeleport,
        EMapAI.WildMap when MapsettingData.Get(target) != null => MapObjectType.HighTeleport,
        EMapAI.Heavy when HeavenBaseData.Keys()?.Select(HeavenBaseData.Get).FirstOrDefault(row => row?.Stage == target) is { } floor
            && MapsettingData.Get(floor.ID) != null => MapObjectType.HighTeleport,
        _ => null,
    };
}
