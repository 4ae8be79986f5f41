using System.Globalization;
using Common;
using VeRazov;

namespace Mirad;

/// <summary>
/// The map of where the player is: a picture with a mark for everybody, and a list of places. A tap on either sends the player there.
/// The small map in the corner is made of the same parts.
/// </summary>
public partial class WorldMapPanel : BattleUIScene
{
    private const string Page = "Panel/Panel/Map";

    [Child(Page)] protected readonly RawImage m_mapImage = null!;
    [Child(Page + "/Self/Self")] protected readonly Image m_selfImage = null!;
    [Child(Page + "/Node")] protected readonly GameObject m_node = null!;
    [Child(Page + "/ManorObject")] private readonly GameObject _marks = null!;

    private Vector2 m_posScale = Vector2.One;
    private Vector2 _corner;

    protected static GameSceneManager Scene => GameSceneManager.Instance;
    protected static LocalPlayer? Local => Scene.localPlayer;

    /// <summary>What the settings say of maps of this kind: [kind, has a large map, size of the small one in 1/10000, which follows the player].</summary>
    public static List<int>? Control(EMapAI map) => globalSetupTextData.Get("MapControl")?.Param2?.Find(control => control is [var kind, ..] && kind == (int)map);

    /// <summary>Whether it is seen, so that marks have to be kept in place.</summary>
    protected virtual bool IsOpen => m_animation.GameObject.ActiveSelf;

    protected override void InitBattleUI()
    {
        m_node.SetActive(false);
        InitPage();
        LoadMapImage();
    }

    public override void DestroyUI() => TextureLoader.UnloadTexture(m_mapImage.Picture);

    public virtual void CharacterMove(Character character)
    {
        if (!IsOpen) return;
        if (character.IsLocalPlayer()) UpdateLocalPosition();
        else if (!character.IsFollowObject() && m_characterList.TryGetValue(character.code, out var mark)) UpdatePosition(character.position2d, mark.m_rect);
    }

    /// <summary>Where a place of the world is on the picture, from its lower left corner.</summary>
    protected Vector2 ToMap(Vector2 ground) => (ground - _corner) * m_posScale;

    protected Vector2 ToGround(Vector2 map) => new(map.x / m_posScale.x + _corner.x, map.y / m_posScale.y + _corner.y);

    protected void UpdatePosition(Vector2 ground, RectTransform mark) => mark.AnchoredPosition = ToMap(ground);

    protected virtual void UpdateLocalPosition()
    {
        if (Local is not { } player) return;
        UpdatePosition(player.position2d, m_selfImage.RectTransform);
        if (player.MoveTransform.OrNull() is { } body) m_selfImage.Transform.LocalRotation = Quaternion.Euler(0, 0, -body.LocalEulerAngles.y);
    }

    /// <summary>Shows the map's picture in a size, and turns it as the camera looks.</summary>
    protected void ShowPicture(string path, float size)
    {
        if (path.Length == 0) return;
        SetRawImageTexture(m_mapImage, path, true, false);
        m_mapImage.RectTransform.SizeDelta *= size;
        m_mapImage.Transform.LocalRotation = Quaternion.Euler(0, 0, Scene.mapsettingData?.CameraYaw ?? 0);
        // The picture covers the whole grid, of which two cells make a metre.
        if (Scene.navigator?.GetPathGridData() is not { numberOfColumns: > 1, numberOfRows: > 1 } grid) return;
        _corner = new Vector2(grid.position.x, grid.position.z);
        var picture = m_mapImage.RectTransform.Rect.Size;
        m_posScale = new Vector2(picture.x / (grid.numberOfColumns / 2), picture.y / (grid.numberOfRows / 2));
    }

    protected static string[] PictureOf(MapsettingData? map) => (map?.MiniMap ?? "").Split('|');

    /// <summary>The table gives the picture, how far it is moved, and its size in percent.</summary>
    protected virtual void LoadMapImage()
    {
        var parts = PictureOf(Scene.mapsettingData);
        ShowPicture(parts[0], 2);
        if (parts is not [_, var x, var y, var percent]) return;
        var scale = Number(percent) / 100;
        if (scale <= 0) return;
        m_mapImage.RectTransform.AnchoredPosition += new Vector2(Number(x), Number(y));
        m_mapImage.Transform.LocalScale = new Vector3(scale, scale, scale);
        // Marks keep their size.
        m_markScale = 1 / scale;
        m_selfImage.Transform.LocalScale = new Vector3(m_markScale, m_markScale, m_markScale);

        static float Number(string text) => float.TryParse(text, CultureInfo.InvariantCulture, out var number) ? number : 0;
    }
}
