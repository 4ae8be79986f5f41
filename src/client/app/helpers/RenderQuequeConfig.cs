namespace Mirad;

/// <summary>The order in which the materials of the scene are drawn.</summary>
public static class RenderQuequeConfig
{
    public static readonly int SceneOpaque = 2000;
    public static readonly int SceneTranparent = 3010;
    public static readonly int SceneSkyBox = 2010;
    public static readonly int SceneRain = 2015;
    public static readonly int SceneDirectionVFX = 2020;
    public static readonly int LocalPlayer = 1900;
    public static readonly int RemotePlayer = 1800;
    public static readonly int Collection = SceneOpaque - 10;
}
