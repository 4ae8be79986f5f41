/*
 * Opens and closes the map panel, lists places to walk to and draws the player's way. OpenWorldMap
 * activates the panel, asks the server for map objects unless in a city, and has FillMapData mark
 * the characters at hand. InitCharacterType clones the list's titles and entries from templates,
 * and AddPlace gives each entry a mark of its own. A tap on the picture or on an entry ends in
 * SetMoveTarget. UpdateMapPoint takes its lines from the pool m_pointList, and HideLines switches
 * off those left over.
 */
using Common;
using VeRazov;

namespace Mirad;

// The large map: opening it, its list of places, and the ways that it shows and starts.
public partial class WorldMapPanel
{
    /// <summary>
    /// Text keys of the list's titles, at the index group minus one: group 2 takes BranchAuto1455.
    /// The length also limits the groups that InitCharacterType accepts, so a new group needs a key
    /// here.
    /// </summary>
    private static readonly string[] m_clickMoveItemName = ["BranchAuto1450", "BranchAuto1455", "BranchAuto1451"];

    // Optional, as the small map has none of them.
    [Child("Panel", Optional = true)] private readonly ClipPlayer m_animation = null!;
    [Child("Panel/Panel/Close", Optional = true)] private readonly Button m_closeButton = null!;
    [Child("Panel/Panel/title", Optional = true)] private readonly Text _title = null!;
    [Child(Page + "/Point/Node", Optional = true)] private readonly GameObject m_pointItem = null!;
    [Child("Panel/Panel/CharacterType", Optional = true)] private readonly GameObject m_clickMoveTran = null!;
    [Child("Panel/Panel/CharacterType/Title", Optional = true)] private readonly GameObject _groupTitle = null!;
    [Child("Panel/Panel/CharacterType/Item", Optional = true)] private readonly GameObject m_clickMoveItem = null!;

    private readonly List<RectTransform> m_pointList = [];

    protected virtual void InitPage()
    {
        _title.Value = Text(Scene.mapsettingData?.Name ?? "");
        m_closeButton.Clicked.Add(CloseWorldMap);
        CanvasEventListener.Get(m_mapImage.GameObject).onClick += _ => GoToTap();
        m_pointItem.SetActive(false);
        m_animation.GameObject.SetActive(false);
    }

    protected override void OnFirstFrame()
    {
        base.OnFirstFrame();
        InitCharacterType();
    }

    public void OpenWorldMap()
    {
        if (IsHidden) Show();
        // Activated before the clip starts, as CloseWorldMap leaves the object inactive.
        m_animation.GameObject.SetActive(true);
        if (!Scene.IsCityScene) NetSender.Instance.SendRequestMapObjects();
        FillMapData();
        PlayAnimation(m_animation, PanelShow, false, force: true);
    }

    public void CloseWorldMap()
    {
        // The panel is deactivated only in the callback, so that the clip can still be seen.
        if (IsOpen) PlayAnimation(m_animation, PanelShow, true, () => m_animation.GameObject.SetActive(false), force: true);
    }

    public override bool OnESCKeyDown()
    {
        // The panel is optional, so m_animation may be null; the key then counts as not handled,
        // just as when the panel is inactive.
        if (m_animation == null || !m_animation.GameObject.ActiveInHierarchy) return false;
        CloseWorldMap();
        return true;
    }

    /// <summary>Draws the rest of the player's way, a line for each leg.</summary>
    public void UpdateMapPoint(List<Vector2> path)
    {
        if (!IsOpen || Local is not { } player) return;
        var legs = 0;
        var from = ToMap(player.position2d);
        var next = (player.stateAutomat?.currentState as SA_Move)?.CurrentMoveIndex ?? 0;
        for (var i = next; i < path.Count; i++)
        {
            var to = ToMap(path[i]);
            var line = Line(legs++);
            // The line is put at the start of the leg, stretched along its x axis and turned,
            // while its thickness stays. From (10, 10) to (40, 50) it gets a length of 50 and an
            // angle of about 53 degrees.
            line.AnchoredPosition = from;
            line.SizeDelta = new Vector2((to - from).Length, line.SizeDelta.y);
            line.LocalRotation = Quaternion.Euler(0, 0, MathF.Atan2(to.y - from.y, to.x - from.x) * Numbers.RadiansToDegrees);
            from = to;
        }
        HideLines(legs);
    }

    public void ClearMapPoint() => HideLines(0);

    private RectTransform Line(int index)
    {
        // The pool grows by one line at most, so callers must count up from 0 without gaps; a
        // higher index would fail at the lookup below.
        if (index == m_pointList.Count) m_pointList.Add((RectTransform)EngineObject.Clone(m_pointItem, m_pointItem.Transform.Parent).Transform);
        var line = m_pointList[index];
        if (!line.GameObject.ActiveSelf) line.GameObject.SetActive(true);
        return line;
    }

    private void HideLines(int from)
    {
        for (var i = from; i < m_pointList.Count; i++)
        {
            if (m_pointList[i].GameObject.ActiveSelf) m_pointList[i].GameObject.SetActive(false);
        }
    }

    private void GoToTap()
    {
        if (canvas == null) return;
        var rect = m_mapImage.RectTransform;
        // Subtracting the minimum makes the point count from the picture's corner: with a minimum
        // x of -200, a local x of -50 becomes 150.
        var place = ToGround(canvas.ScreenToLocal(Input.MousePosition, rect) - rect.Rect.Min);
        // Without a navigator the comparison with false fails, so nobody moves.
        if (Scene.navigator?.IsBlocked(place.x, place.y, true) == false) Local?.SetMoveTarget(place, null);
    }

    /// <summary>The places that the table of the map names, in groups, each also with a mark.</summary>
    private void InitCharacterType()
    {
        if (m_clickMoveItem == null) return;
        _groupTitle.SetActive(false);
        m_clickMoveItem.SetActive(false);
        foreach (var group in MapPoint.Of(Scene.mapId).GroupBy(static point => point.Group).OrderBy(static group => group.Key))
        {
            // Groups without a title key, such as 0 or 4, are left out together with their marks.
            if (group.Key < 1 || group.Key > m_clickMoveItemName.Length) continue;
            // Titles and entries share one parent, so the order of cloning is their order in the
            // list.
            var title = EngineObject.Clone(_groupTitle, m_clickMoveTran.Transform);
            title.Get<Text>()!.Value = Text(m_clickMoveItemName[group.Key - 1]);
            title.SetActive(true);
            foreach (var point in group) AddPlace(point);
        }
    }

    private void AddPlace(MapPoint point)
    {
        var monster = point.IsMonster ? MonsterBaseData.Get(point.Id) : null;
        var name = Text(monster?.Name ?? NpcData.Get(point.Id)?.name ?? "");
        var item = EngineObject.Clone(m_clickMoveItem, m_clickMoveTran.Transform);
        item.Transform.Find("Text")!.GameObject.Get<Text>()!.Value = name;
        // The player is looked up at the click, not when the list is built.
        item.Get<Button>()!.Clicked.Add(() => Local?.SetMoveTarget(point.Position, null));
        item.SetActive(true);

        // This mark isn't entered in m_characterList, so neither FillMapData nor CharacterRemove
        // takes it away. The last arm stands for group 3, as InitCharacterType lets only 1 to 3
        // through.
        var mark = GetNewImage(point.Group switch
        {
            1 => CharacterUtils.IsMonsterBoss(monster) ? MapObjectType.Boss : MapObjectType.ConfigMonster,
            2 => MapObjectType.ConfigNPC,
            _ => MapObjectType.ConfigTeleport,
        });
        // Monsters are many; their names would cover the map.
        if (point.Group != 1) mark.m_text.Value = name;
        UpdatePosition(point.Position, mark.m_rect);
    }
}
