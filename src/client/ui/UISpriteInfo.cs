namespace Mirad;

/// <summary>A sprite of the sprite table: a piece of an atlas texture, cut out while somebody uses it.</summary>
public sealed class UISpriteInfo
{
    public string texturePath = "";
    public string textureExt = "";
    public string spriteName = "";
    public string spriteFullPath = "";

    /// <summary>The border that stays unstretched: left, bottom, right, top.</summary>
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
