namespace Mirad;

internal static class FirstFinger
{
    /// <summary>In screen pixels; the mouse position if there are no touches.</summary>
    public static Vector2 Position => Input.TouchCount > 0 ? Input.GetTouch(0).Position : (Vector2)Input.MousePosition;
}
