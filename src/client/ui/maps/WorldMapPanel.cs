/*
 * Sets up the large map's tabs and switches between its two pages: the current map with its list,
 * and the grid of maps. InitBattleUI prepares everything once; OpenWorldMap then runs at each
 * opening, chooses the tab and loads the pictures again. The toggles drive the pages: each handler
 * colours its label, and the one switched on calls ShowPage, directly or through InitWorldMap. A
 * tap on the current map clears the list's selection and sends the player to that spot.
 */
namespace Mirad;

/// <summary>The large map. One tab shows the current map with a list of places; the others show the maps to travel to.</summary>
public sealed partial class WorldMapPanel : LargeMapPanel
{
    internal const string BorderMap = "StormDCWorldMapPanel";
    private const string Box = "Panel/Panel/", Tabs = Box + "ComUI_tabBarGroup_left/";

    private static readonly Color32 s_tabOn = new(255, 236, 191, 255), s_tabOff = new(54, 34, 7, 255);

    [Child(Tabs + "btn1")] private readonly Toggle m_curMapToggle = null!;
    [Child(Tabs + "btn2")] private readonly Toggle m_worldMapToggle = null!;
    [Child(Tabs + "btn3")] private readonly Toggle m_theOmenToggle = null!;
    [Child(Tabs + "btn1/Text")] private readonly Text m_curMapLabel = null!;
    [Child(Tabs + "btn2/Text")] private readonly Text m_worldMapLabel = null!;
    [Child(Tabs + "btn3/Text")] private readonly Text m_theOmenLabel = null!;
    [Child(Picture)] private readonly GameObject m_curMap = null!;
    [Child(Box + "World/Grid")] private readonly Image m_worldMapImage = null!;
    [Child(Box + "NoticeBtn")] private readonly Button m_noticeButton = null!;
    [Child(Box + "World")] private readonly GameObject m_worldMap = null!;

    protected override bool m_isMiniMap => false;

    private static int WorldOpensAt => LuaCallCS.GetGlobalSetupParam("WorldMap_Open", 0);

    protected override void InitBattleUI()
    {
        // The base computes the picture's scale and finds the parents of the marks, so it has to
        // run before InitCharacterType creates marks.
        base.InitBattleUI();
        InitTabs();
        InitText();
        InitMapDesc();
        InitCharacterType();
    }

    /// <param name="normal">If true, opens the tab of this map, otherwise that of the world.</param>
    public void OpenWorldMap(bool normal)
    {
        Open();
        InitMapToggleState(normal);
        // The panel releases these when it closes.
        SetImageSprite(Box + "BackGround", "bg05/bg05", false, true);
        SetImageSprite(Box + "World", "bg05/bg05", false, true);
        SetImageSprite(m_worldMapImage, "WordMap001/WordMap001", false, true);
        SetMapImage();
    }

    /// <summary>The name of one of the three contested dragons; empty for any other monster.</summary>
    public static string GetDragonName(int dataID)
    {
        var names = FightMapData.Keys() is [var first, ..] ? FightMapData.Get(first)?.NameString : null;
        // Only the first row of the table is read. From {12,"name",3}, the id 12 gives the field
        // "name" with its quotes; they are split off and the rest is used as the key of a text.
        var entry = Entries(names).FirstOrDefault(fields => fields is [var id, _, ..] && Number(id) == dataID);
        return Text(entry?[1].Split('"', StringSplitOptions.RemoveEmptyEntries).FirstOrDefault());
    }

    // A full-screen view has disabled the panel, which released its pictures.
    protected override void OnEnabled()
    {
        base.OnEnabled();
        // Opening again with the same choice of tab restores the pictures without sending the
        // player back to the first page.
        if (IsOpen) OpenWorldMap(m_curMapToggle.On);
    }

    protected override void ClosePanel()
    {
        // The border map is a UI scene of its own and would otherwise stay open after this panel
        // is gone.
        CloseBorderMap();
        base.ClosePanel();
    }

    protected override void OnOpened() => ResetToggleGroupEx();

    protected override void OnClosed()
    {
        ClearToggleGroupEx();
        ResetCharacterTypeText();
        DisposeAllTexture();
    }

    protected override void OnTap()
    {
        // TappedGround gives null if the tap has no place on the ground, and then the selection
        // and the player's target stay as they are.
        if (!CanTravel() || TappedGround() is not { } ground) return;
        if (Scene.currentMapAI == EMapAI.HolyWarRelics)
            ScriptTables.Tell("HolyWarRelicsManager", "SetWillToTargetMapIdAndBossId");
        ClearSelection();
        Local?.SetMoveTarget(ground, null);
    }

    protected override void LoadMapImage()
    {
        SetMapImage();
        // The marks are placed in the units of this size. A picture 512 wide becomes 1024, and
        // with 256 columns, or 128 metres, a metre is 8 units.
        LoadMapScale(PictureSize * 2);
        // The offset is added to the position the picture already has, so each further call would
        // shift it again.
        m_mapImage.RectTransform.AnchoredPosition += PictureSetting.Offset;
        // Scaling the transform enlarges picture and marks together and leaves the marks'
        // coordinates valid, unlike a change of the size above.
        m_mapImage.Transform.LocalScale = Vector3.One * m_MapScale;
        m_selfImage.Transform.LocalScale = Vector3.One * MarkScale;
    }

    private void InitText()
    {
        m_curMapLabel.Value = Text("BranchAuto1452");
        m_worldMapLabel.Value = Text("BranchAuto1453");
        m_exampleTitleText.Value = Text("BranchAuto1454");
    }

    private void InitTabs()
    {
        m_curMapToggle.Changed.Add(OnClickCurMapToggle);
        m_worldMapToggle.Changed.Add(OnClickWorldMapToggle);
        m_theOmenToggle.Changed.Add(OnClickTheOmenToggle);
        m_noticeButton.Clicked.Add(NoticeUpText);
        m_theOmenToggle.GameObject.SetActive(false);
        m_worldMapItem.SetActive(false);
        // The handlers only run when a toggle changes, so the first state is set by hand: this
        // map's page is shown and the other labels get the colour for off.
        OnClickCurMapToggle(true);
        Colour(m_worldMapLabel, false);
        Colour(m_theOmenLabel, false);
    }

    private void OnClickCurMapToggle(bool isOn)
    {
        Colour(m_curMapLabel, isOn);
        if (isOn) ShowPage(false);
    }

    private void OnClickWorldMapToggle(bool isOn)
    {
        Colour(m_worldMapLabel, isOn);
        // The grid is built anew each time. InitWorldMap also tells the scripts to open the border
        // map, so leaving this tab closes it.
        if (isOn) InitWorldMap(true);
        else CloseBorderMap();
    }

    private void OnClickTheOmenToggle(bool isOn)
    {
        Colour(m_theOmenLabel, isOn);
        if (isOn) InitWorldMap(false);
    }

    private static void Colour(Text label, bool isOn)
    {
        // A label with its own colour handler keeps its own colours; the two constants are for the
        // others.
        if (label.Get<ToggleTextColorHandler>() is { } own) own.OnValueChanged(isOn);
        else label.Color = isOn ? s_tabOn : s_tabOff;
    }

    private static void NoticeUpText() => LuaConfigManager.Instance.ShowPopupText(LuaCallCS.String1("WorldMap_OpenDesc1", WorldOpensAt));

    /// <summary>Sets up the tabs. Below a certain level, the world's tab is covered by a button with a message.</summary>
    private void InitMapToggleState(bool normal)
    {
        // Without a local player the comparison is false, so the tab counts as locked. A locked
        // tab also overrides the caller's wish, and this map's tab is opened even if normal is
        // false.
        var isAllowed = Local?.Level >= WorldOpensAt;
        m_noticeButton.GameObject.SetActive(!isAllowed);
        if (isAllowed)
        {
            m_curMapToggle.GameObject.SetActive(true);
            m_worldMapToggle.GameObject.SetActive(true);
        }
        (normal || !isAllowed ? m_curMapToggle : m_worldMapToggle).On = true;
    }

    private void ShowPage(bool world)
    {
        m_curMap.SetActive(!world);
        m_worldMap.SetActive(world);
    }

    private static void CloseBorderMap()
    {
        // The scripts may not have opened it, so it is only closed if it is open.
        if (LuaCallCS.UIIsOpenByName(BorderMap)) LuaCallCS.TryCloseUIScene(BorderMap, true);
    }
}
