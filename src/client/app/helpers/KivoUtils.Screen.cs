using Mirad;

namespace Common;

/// <summary>Cameras, touches and texts, and the conversion from screen to interface coordinates.</summary>
public static partial class KivoUtils
{
    /// <summary>Copies the first camera's view to the second one, whose world position and rotation become the first one's local ones.</summary>
    public static void CopyCameraTranformFovClipPlane(Camera? from, Camera? to)
    {
        if (from == null || to == null) return;
        to.Transform.Position = from.Transform.LocalPosition;
        to.Transform.Rotation = from.Transform.LocalRotation;
        to.Near = from.Near;
        to.Far = from.Far;
        to.FieldOfView = from.FieldOfView;
    }

    public static void CopyCamera(Camera? from, Camera? to, bool includeBackground = false)
    {
        if (from == null || to == null) return;
        CopyCameraTranformFovClipPlane(from, to);
        to.Transform.LocalScale = from.Transform.LocalScale;
        to.Orthographic = from.Orthographic;
        to.GameObject.Tag = from.GameObject.Tag;
        to.OrthographicSize = from.OrthographicSize;
        if (includeBackground) to.Background = from.Background;
    }

    public static bool IsPointInCamera(Vector3 position, Camera? camera)
    {
        if (camera == null) return false;
        var v = camera.WorldToViewport(position);
        return v.x is >= 0 and <= 1 && v.y is >= 0 and <= 1 && v.z > camera.Near && v.z < camera.Far;
    }

    /// <summary>The first touch that is not cancelled, or the one of the given finger.</summary>
    /// <param name="fingerId">-1 for any finger; receives the finger found.</param>
    public static bool GetTouch(ref int fingerId, out Vector3 position, int ignoredFingerId)
    {
        foreach (var touch in Input.Touches)
        {
            if (touch.Phase == TouchPhase.Canceled || touch.FingerId == ignoredFingerId) continue;
            if (fingerId != -1 && touch.FingerId != fingerId) continue;
            position = new Vector3(touch.Position.x, touch.Position.y, 0);
            fingerId = touch.FingerId;
            return true;
        }
        position = Vector3.Zero;
        return false;
    }

    public static Vector3 UIFixedPostion(Vector3 screen) => new(
        screen.x * ScreenConfig.screenWidth / Screen.Width,
        screen.y * ScreenConfig.screenHeight / Screen.Height * ScreenConfig.defaultAspectRatio / UIManager.Instance.SceneAspectRatio,
        screen.z);

    // Both axes are scaled by the width, so that dragged objects move equally far in x and y.
    public static Vector2 UIFixedPostion2D(Vector2 screen) => new(
        screen.x * ScreenConfig.screenWidth / Screen.Width,
        screen.y * ScreenConfig.screenWidth / Screen.Width);

    /// <summary>The position in the interface for something that belongs to a point in the world.</summary>
    public static Vector3 WorldToHUDPoint(Vector3 position)
    {
        var main = CameraManager.Instance.mainCamera;
        var ui = UIManager.Instance.GetCameraUI(0);
        return main == null || ui == null ? Vector3.Zero : UIFixedPostion(ui.ViewportToScreen(main.WorldToViewport(position)));
    }

    /// <summary>The width of a text in pixels, -1 without a font or a text.</summary>
    public static float CalculateTextWidth(string? font, int size, string? text)
    {
        if (font == null || string.IsNullOrEmpty(text)) return -1;
        var width = 0f;
        foreach (var letter in text.EnumerateRunes())
        {
            if (GlyphAtlas.Shared.TryGet(font, size, FontStyle.Normal, letter.Value, out var glyph))
                width += glyph.Advance;
        }
        return width;
    }

    /// <summary>The size of a text of square letters with this many letters per line; null without a font or a text.</summary>
    public static Vector2? CalculateTextInfo(string? font, int size, string? text, int lettersInLine, float extraHeight = 0)
    {
        if (font == null || string.IsNullOrEmpty(text)) return null;
        return lettersInLine < text.Length
            ? new Vector2(size * lettersInLine, size * (text.Length / Math.Max(1, lettersInLine) + 1) + extraHeight)
            : new Vector2(size * text.Length, size + extraHeight);
    }

    public static Vector3 GetTerrainPosition(float x, float z) => new Vector2(x, z).GetTerrainPosition();
}
