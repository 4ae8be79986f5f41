using Network.Messages;
using VeRazov;

namespace Mirad;

/// <summary>A map that the player opens. Also shows objects that only the server knows, and the player's path.</summary>
public abstract class LargeMapPanel : MapPanel
{
    private const float ServerUnit = 100;

    [Child("Panel")] private readonly ClipPlayer m_animation = null!;
    [Child("Panel/Panel/Close")] private readonly Button m_closeButton = null!;
    [Child(Picture + "/Point/Node")] private readonly GameObject m_pointItem = null!;

    /// <summary>A section of the player's path.</summary>
    private readonly record struct MapPointNode(RectTransform m_rect, GameObject m_object);

    private readonly List<MapPointNode> m_pointList = [];

    /// <summary>Already false while it is closing.</summary>
    private bool _isWanted;

    /// <summary>Keeps the size of the marks when the picture is scaled.</summary>
    protected override float MarkScale => 1 / m_MapScale;

    /// <summary>1 keeps the picture's size.</summary>
    protected float m_MapScale { get; private set; } = 1;

    protected override void InitBattleUI()
    {
        m_MapScale = PictureSetting.Scale;
        base.InitBattleUI();
        m_closeButton.Clicked.Add(ClosePanel);
        RegisterOnDownEvent();
        m_pointItem.SetActive(false);
        m_uiPanel.SetActive(false);
    }

    // The automatic battle draws its walks, but doesn't tell when they have ended.
    protected override void OnFrame()
    {
        if (IsOpen && Local is not { stateAutomat.currentState: SA_Move }) ClearMapPoint();
    }

    public void CloseWorldMap() => ClosePanel();

    public override bool OnESCKeyDown()
    {
        if (!m_uiPanel.ActiveInHierarchy) return false;
        ClosePanel();
        return true;
    }

    /// <summary>Marks from the server, including objects that aren't near the player.</summary>
    public void FillMapObject(List<MapObject>? list)
    {
        if (!IsOpen) return;
        foreach (var entry in list ?? [])
        {
            var kind = (MapObjectType)entry.m_relation;
            if (kind >= MapObjectType.Count || kind == MapObjectType.Boss && NeedHideMonster() || m_characterList.ContainsKey(entry.m_objectID))
                continue;
            if (entry.m_posInfo is { } place) m_characterList.Add(entry.m_objectID, GetNewImage(kind, GroundOf(place)));
        }
    }

    /// <summary>The gates and pillars in a guild war.</summary>
    public void FillOtherMapObject(List<OtherMapObject>? otherList)
    {
        if (!IsOpen) return;
        foreach (var entry in otherList ?? [])
        {
            if (entry == null || MonsterBaseData.Get((int)entry.m_monsterDataID) is not { } row) continue;
            var name = LuaCallCS.String0(row.Name);
            if ((EMonsterType)row.MonsterType == EMonsterType.ManorPillar)
                AddOtherObject(entry, MapObjectType.ManorPillar, name + HolderOf(entry));
            if ((EMonsterType)row.MonsterType != EMonsterType.ManorDoor) continue;
            if (entry.m_isAlive != 0) AddOtherObject(entry, MapObjectType.ManorDoor, name);
            else AddOtherObject(entry, MapObjectType.ManorCrushDoor, LuaCallCS.String1("ManorWar_MainDesc19", name));
        }
    }

    /// <summary>Draws the rest of the player's path, a line for each section.</summary>
    public void UpdateMapPoint(List<Vector2> paths)
    {
        if (!IsOpen || Local is not { stateAutomat.currentState: SA_Move move } player || paths.Count < move.CurrentMoveIndex)
            return;
        AddMapPointSize(paths.Count - move.CurrentMoveIndex - m_pointList.Count);
        var legs = 0;
        var from = ToMap(player.position2d);
        for (var i = move.CurrentMoveIndex; i < paths.Count; i++)
        {
            var to = ToMap(paths[i]);
            var (line, drawn) = m_pointList[legs++];
            drawn.SetActive(true);
            line.AnchoredPosition = from;
            line.SizeDelta = new Vector2((to - from).Length, line.SizeDelta.y);
            line.LocalRotation = Quaternion.Euler(0, 0, MathF.Atan2(to.y - from.y, to.x - from.x) * Numbers.RadiansToDegrees);
            from = to;
        }
        HideLines(legs);
    }

    public void ClearMapPoint() => HideLines(0);

    protected abstract void OnTap();

    /// <summary>Called at the end of the opening animation.</summary>
    protected abstract void OnOpened();

    /// <summary>Called at the end of the closing animation.</summary>
    protected virtual void OnClosed() { }

    protected void Open()
    {
        Show();
        if (!IsMainCity) NetSender.Instance.SendRequestMapObjects();
        FillMapData();
        _isWanted = true;
        m_uiPanel.SetActive(true);
        PlayAnimation(m_animation, PanelShow, false, () =>
        {
            if (_isWanted) OnOpened();
        }, force: true);
    }

    /// <summary>Also closes a panel whose opening animation still runs, so that it does not stay open when the player dies.</summary>
    protected virtual void ClosePanel()
    {
        if (!_isWanted) return;
        _isWanted = false;
        PlayAnimation(m_animation, PanelShow, true, () =>
        {
            if (_isWanted) return;
            OnClosed();
            m_uiPanel.SetActive(false);
        }, force: true);
    }

    /// <summary>The tapped position on the ground; null if it isn't walkable.</summary>
    protected Vector2? TappedGround()
    {
        if (canvas == null) return null;
        var picture = m_mapImage.RectTransform;
        var ground = ToGround(canvas.ScreenToLocal(LuaCallCS.GetCurrentPosition(), picture) - picture.Rect.Min);
        return Scene.navigator?.IsBlocked(ground.x, ground.y, true) == false ? ground : null;
    }

    /// <summary>False, with a message, for the bride and groom, who can't leave their wedding.</summary>
    protected static bool CanTravel()
    {
        if (MarryManager.Instance.isSelfLovers()) LuaCallCS.ShowFloatTextByName("Marry_MoveErrorText");
        return !MarryManager.Instance.isSelfLovers();
    }

    private static Vector2 GroundOf(PosInfo place) => new Vector2(place.m_x, place.m_y) / ServerUnit;

    private static string HolderOf(OtherMapObject pillar) =>
        Scene.currentMapAI == EMapAI.HolyWarRelics ? "\n" + pillar.m_server_name
        : string.IsNullOrEmpty(pillar.m_guildName) ? ""
        : $"\n{(pillar.m_server_name ?? "").Split('_')[0]}<{pillar.m_guildName}>";

    private void RegisterOnDownEvent() => CanvasEventListener.Get(m_mapImage.GameObject).onClick += _ => OnTap();

    private void AddOtherObject(OtherMapObject entry, MapObjectType type, string name)
    {
        if (entry.m_posInfo is { } place) AddPlace(type, GroundOf(place), name);
    }

    private void AddMapPointSize(int count)
    {
        for (var i = 0; i < count; i++)
        {
            var line = AddCopy(m_pointItem, m_pointItem.Transform.Parent!);
            m_pointList.Add(new((RectTransform)line.Transform, line));
        }
    }

    private void HideLines(int from)
    {
        for (var i = from; i < m_pointList.Count; i++) m_pointList[i].m_object.SetActive(false);
    }
}
