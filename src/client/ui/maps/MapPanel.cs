using System.Globalization;
using VeRazov;

namespace Mirad;

/// <summary>A picture of the current map with a mark for each character. Not updated per frame: marks are moved when their owners
/// move.</summary>
public abstract partial class MapPanel : BattleUIScene
{
    protected const string Picture = "Panel/Panel/Map";

    // The arrow is drawn pointing to the lower right.
    private const float ArrowTurn = 135;

    [Child("Panel")] protected readonly GameObject m_uiPanel = null!;
    [Child(Picture)] protected readonly Image m_mapImage = null!;
    [Child(Picture + "/Self/Self")] protected readonly Image m_selfImage = null!;
    [Child(Picture + "/Node")] private readonly GameObject m_node = null!;

    private Transform[] m_parentList = [];
    private Vector2 m_posScale = Vector2.One;
    private Vector2 _corner;

    protected static GameSceneManager Scene => GameSceneManager.Instance;
    protected static LocalPlayer? Local => Scene.localPlayer;

    /// <summary>In the city there are only friends, and too many for marks.</summary>
    protected static bool IsMainCity => Scene.IsCityScene && !Scene.IsGuildCampScene;

    /// <summary>True if the map is visible, so that the marks' positions have to be updated.</summary>
    protected bool IsOpen => m_uiPanel.ActiveSelf;

    /// <summary>The settings for this map's picture: the sprite, its offset in x and y, and its size in percent.</summary>
    protected static (string Sprite, Vector2 Offset, float Scale) PictureSetting => (Scene.mapsettingData?.MiniMap ?? "").Split('|') switch
    {
        [var sprite, var x, var y, var percent] => (sprite, new Vector2(Number(x), Number(y)), Number(percent) is > 0 and var size ? size / 100f : 1),
        var parts => (parts[0], Vector2.Zero, 1),
    };

    /// <summary>The picture's own size. The marks need it before the picture itself is downloaded.</summary>
    protected Vector2 PictureSize => SpriteLoader.SizeOf(PictureSetting.Sprite) ?? m_mapImage.NativeSize;

    /// <summary>The settings for a type of map: [type, has a large map, size of the mini map in 1/10000, mini map follows the player].</summary>
    public static IEnumerable<List<int>> Controls(EMapAI map) =>
        globalSetupTextData.Get("MapControl")?.Param2?.Where(control => control is [var kind, ..] && kind == (int)map) ?? [];

    protected override void InitBattleUI()
    {
        m_node.SetActive(false);
        m_parentList = [.. Enumerable.Range(0, (int)MapObjectType.Count).Select(kind => m_mapImage.Transform.At(ParentOf((MapObjectType)kind)))];
        LoadMapImage();
        LoadMapRotation();
    }

    public void CharacterMove(Character character)
    {
        if (!IsOpen) return;
        if (character.IsLocalPlayer()) UpdateLocalPosition();
        else if (m_characterList.TryGetValue(character.code, out var mark) && !character.IsFollowObject())
            UpdatePosition(character.position2d, mark.m_rect);
    }

    /// <summary>Converts a position on the ground to one on the picture, from its lower left corner.</summary>
    protected Vector2 ToMap(Vector2 ground) => (ground - _corner) * m_posScale;

    protected Vector2 ToGround(Vector2 map) => new(map.x / m_posScale.x + _corner.x, map.y / m_posScale.y + _corner.y);

    protected void UpdatePosition(Vector2 ground, RectTransform mark) => mark.AnchoredPosition = ToMap(ground);

    protected virtual void UpdateLocalPosition()
    {
        if (Local is not { } player) return;
        UpdatePosition(player.position2d, m_selfImage.RectTransform);
        if (player.MoveTransform.OrNull() is { } body)
            UpdateRotation(body.LocalEulerAngles.y, m_selfImage.RectTransform);
    }

    /// <summary>Shows the picture in the size for this type of map, and computes its scale.</summary>
    protected abstract void LoadMapImage();

    /// <summary>The panel releases the sprite when it is disabled, so the map's picture is loaded again each time.</summary>
    protected void SetMapImage()
    {
        if (PictureSetting.Sprite is { Length: > 0 } sprite) SetImageSprite(m_mapImage, sprite, false, true);
    }

    protected void LoadMapScale(Vector2 size)
    {
        m_mapImage.RectTransform.SizeDelta = size;
        // The picture covers the whole grid, which has two cells per metre.
        if (Scene.navigator?.GetPathGridData() is not { numberOfColumns: > 1, numberOfRows: > 1 } grid) return;
        _corner = new Vector2(grid.position.x, grid.position.z);
        m_posScale = new Vector2(size.x / (grid.numberOfColumns / 2), size.y / (grid.numberOfRows / 2));
    }

    protected static int Number(string text) => int.TryParse(text, CultureInfo.InvariantCulture, out var number) ? number : 0;

    /// <summary>Rotates the picture with the camera.</summary>
    private void LoadMapRotation() => m_mapImage.Transform.LocalRotation = Quaternion.Euler(0, 0, Scene.mapsettingData?.CameraYaw ?? 0);

    private static void UpdateRotation(float facing, RectTransform mark) => mark.LocalRotation = Quaternion.Euler(0, 0, ArrowTurn - facing);
}
