namespace Mirad;

/// <summary>A sprite of the sprite table, created from its atlas texture while it is in use.</summary>
public sealed class UISpriteInfo
{
    public string texturePath = "";
    public string textureExt = "";
    public string spriteName = "";
    public string spriteFullPath = "";

    /// <summary>The border that isn't stretched: left, bottom, right, top.</summary>
    public Vector4 bounds;

    /// <summary>In pixels of the atlas.</summary>
    public Rect rect;

    /// <summary>The pivot.</summary>
    public Vector2 off;

    public Sprite? sprite;
    public AssetBundleInfo? bundleInfo;
    public int refCount;

    public void AddRef()
    {
        if (sprite == null) return;
        refCount++;
        bundleInfo?.AddRefs(1);
    }

    public void DelRef()
    {
        if (sprite == null) return;
        refCount--;
        bundleInfo?.AddRefs(-1);
        if (refCount < 1) sprite = null;
    }
}
