namespace Mirad;

/// <summary>The baked light of one scene.</summary>
public sealed class LightmapInfo
{
    /// <summary>Sets of lightmaps by number. 0 is the scene's normal one; weather and battles use others.</summary>
    public readonly Dictionary<int, IReadOnlyList<Texture2D>> dicLightmapDatas = [];

    /// <summary>By the name of the object.</summary>
    public readonly Dictionary<string, LightmapIndexScaleOffset> dicLightmapIndexScaleOffset = [];

    /// <summary>Stays when the scene is unloaded.</summary>
    public bool isPersistentInfo;
}
