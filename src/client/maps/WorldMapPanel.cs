/*
 * Runs the window of the large map: its tabs, its pictures and the tap that sends the player off.
 * InitBattleUI wires the tabs and places the picture; OpenWorldMap(bool) then opens the window,
 * picks the tab and sets the pictures. Turning a tab on runs the action given to AddTab, and
 * ShowPage shows either the picture of this map or the world page. Leaving the world tab or
 * closing the window also closes the border map, which is a UI scene of its own.
 */
namespace Mirad;

/// <summary>The large map. One tab shows where the player is, with a list of places; the others show the maps that it can travel to.</summary>
public sealed partial class WorldMapPanel : LargeMapPanel
{
    private const string Box = "Panel/Panel/", Tabs = Box + "ComUI_tabBarGroup_left/", BorderMap = "StormDCWorldMapPanel";

    private static readonly Color32 s_tabOn = new(255, 236, 191, 255), s_tabOff = new(54, 34, 7, 255);

    [Child(Tabs + "btn1")] private readonly Toggle m_curMapToggle = null!;
    [Child(Tabs + "btn2")] private readonly Toggle m_worldMapToggle = null!;
    [Child(Tabs + "btn3")] private readonly Toggle m_theOmenToggle = null!;
    [Child(Box + "NoticeBtn")] private readonly Button m_noticeButton = null!;
    [Child(Box + "World")] private readonly GameObject m_worldMap = null!;

    protected override bool ShowsMonsters => !NeedHideMonster();

    /// <summary>
    /// Both the check in InitMapToggleState and the text of the notice read this, so they go by the
    /// same level.
    /// </summary>
    private static int WorldOpensAt => LuaCallCS.GetGlobalSetupParam("WorldMap_Open", 0);

    protected override void InitBattleUI()
    {
        base.InitBattleUI();
        InitTabs();
        InitMapDesc();
        LoadMapImage();
        InitCharacterType();
    }

    /// <param name="normal">On the tab of this map; else on that of the world.</param>
    public void OpenWorldMap(bool normal)
    {
        Open();
        InitMapToggleState(normal);
        // Closing gives these back.
        SetImageSprite(Box + "BackGround", "bg05/bg05", false, true);
        SetImageSprite(Box + "World", "bg05/bg05", false, true);
        SetImageSprite(Box + "World/Grid", "WordMap001/WordMap001", false, true);
        // Only the picture is set again; the scale and offset from LoadMapImage still hold.
        SetMapImage();
    }

    public void CloseWorldMap() => Close();

    public override bool OnESCKeyDown()
    {
        if (!m_uiPanel.ActiveInHierarchy) return false;
        Close();
        return true;
    }

    // Switched off by a full-screen view, it has lost its pictures.
    protected override void OnEnabled()
    {
        base.OnEnabled();
        // Passing the state of the tab back in returns the player to the page that was showing.
        if (IsOpen) OpenWorldMap(m_curMapToggle.On);
    }

    protected override void Close()
    {
        CloseBorderMap();
        base.Close();
    }

    protected override void OnOpened() => ResetToggleGroupEx();

    /// <summary>
    /// Releases the textures, which is why OpenWorldMap has to set the pictures at each opening.
    /// </summary>
    protected override void OnClosed()
    {
        ClearToggleGroupEx();
        DisposeAllTexture();
    }

    protected override void OnTap()
    {
        // If going isn't allowed or the tap gives no ground, neither the script nor the player is
        // told anything.
        if (!MayGo() || TappedGround() is not { } ground) return;
        if (Scene.currentMapAI == EMapAI.HolyWarRelics) ScriptTables.Call("HolyWarRelicsManager", "SetWillToTargetMapIdAndBossId");
        Local?.SetMoveTarget(ground, null);
    }

    private void LoadMapImage()
    {
        var (_, offset, scale) = PictureSetting;
        SetMapImage();
        // Has to follow SetMapImage, as the scale is taken from the native size of the picture.
        LoadMapScale(m_mapImage.NativeSize * 2);
        // The offset is added to the present position, so a second run would shift the picture
        // again. OpenWorldMap therefore repeats SetMapImage alone.
        m_mapImage.RectTransform.AnchoredPosition += offset;
        m_mapImage.Transform.LocalScale = Vector3.One * scale;
        m_selfImage.Transform.LocalScale = Vector3.One * MarkScale;
    }

    private void InitTabs()
    {
        LuaCallCS.SetText(m_curMapToggle, "Text", Text("BranchAuto1452"));
        LuaCallCS.SetText(m_worldMapToggle, "Text", Text("BranchAuto1453"));
        AddTab(m_curMapToggle, () => ShowPage(false));
        AddTab(m_worldMapToggle, () => InitWorldMap(true));
        AddTab(m_theOmenToggle, () => InitWorldMap(false));
        // The listener from AddTab runs its action only when a tab goes on, so leaving the world
        // tab needs one of its own.
        m_worldMapToggle.Changed.Add(static isOn =>
        {
            if (!isOn) CloseBorderMap();
        });
        m_noticeButton.Clicked.Add(static () => LuaConfigManager.Instance.ShowPopupText(LuaCallCS.String1("WorldMap_OpenDesc1", WorldOpensAt)));
        m_theOmenToggle.GameObject.SetActive(false);
        m_worldMapItem.SetActive(false);
        // The tabs' actions wait for a change, so the first page is set directly.
        ShowPage(false);
    }

    private static void AddTab(Toggle tab, Action chosen)
    {
        var label = GetChildComponent<Text>(tab.GameObject, "Text")!;
        // The listener below hears only of changes, so the first colour is set by hand.
        Colour(tab.On);
        tab.Changed.Add(isOn =>
        {
            Colour(isOn);
            if (isOn) chosen();
        });

        void Colour(bool isOn)
        {
            // A label with a colour handler of its own is left to it; the two fixed colours are
            // for the others.
            if (label.Get<ToggleTextColorHandler>() is { } own) own.OnValueChanged(isOn);
            else label.Color = isOn ? s_tabOn : s_tabOff;
        }
    }

    /// <summary>Below a level the world stays closed: a button over its tab says so.</summary>
    private void InitMapToggleState(bool normal)
    {
        // Without a local player the comparison is false, and the world stays closed. If it opens
        // at 30, a player of level 29 gets the notice and the tab of this map even when the world
        // was asked for.
        var isAllowed = Local?.Level >= WorldOpensAt;
        m_noticeButton.GameObject.SetActive(!isAllowed);
        (normal || !isAllowed ? m_curMapToggle : m_worldMapToggle).On = true;
    }

    private void ShowPage(bool world)
    {
        m_mapImage.GameObject.SetActive(!world);
        m_worldMap.SetActive(world);
    }

    private static void CloseBorderMap()
    {
        // Asked first, because this also runs when no border map is open, for instance from Close.
        if (LuaCallCS.UIIsOpenByName(BorderMap)) LuaCallCS.TryCloseUIScene(BorderMap);
    }
}
