namespace Mirad;

internal static class FirstFinger
{
    /// <summary>In pixels of the screen; the mouse stands in while nothing touches it.</summary>
    public static Vector2 Position => Input.TouchCount > 0 ? Input.GetTouch(0).Position : (Vector2)Input.MousePosition;
}
