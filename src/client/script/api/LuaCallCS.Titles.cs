namespace Mirad;

public static partial class LuaCallCS
{
    /// <summary>Writes a title's name on its badge.</summary>
    public static void SetTitleTextName(Image image, string nameStr, string outlineColor) => Unbuilt.Report();
}
