namespace Mirad;

/// <summary>The round shadows of all characters.</summary>
public static partial class KD_ShadowSimple
{
    public static void SetShareMaterialColor(Color color) => Unbuilt.Report();
}
