using static Mirad.MaterialManager;

namespace Mirad;

/// <summary>Materials of images and texts, animated images, and effects in panels.</summary>
public static partial class LuaCallCS
{
    private const string AnimatedPictures = "UI/Sprites/animTexture/", AlphaEnding = "_alpha";

    /// <summary>The shader per atlas type, which depends on where the texture stores its alpha.</summary>
    private static readonly string[] AtlasShaders = [ShderUISprite, ShderUISprite, UISpriteHorizontal, UISpriteVerticall, UISpriteMask];

    private static VFXForUI? tempLocalVfx;

    /// <summary>Shows an animated sprite sheet. An empty path hides it.</summary>
    public static void SetVfx(UIScene? uIScene, RawImage? vfxImage, string? path)
    {
        if (vfxImage == null) return;
        vfxImage.GameObject.SetActive(!string.IsNullOrEmpty(path));
        if (string.IsNullOrEmpty(path)) return;
        var name = path.Split('/')[0];
        if (uIScene != null) uIScene.SetRawImageTexture(vfxImage, AnimatedPictures + name, false, true);
        else Show(vfxImage, TextureLoader.SyncloadTexture(AnimatedPictures + name));
        vfxImage.Material = MaterialManager.Instance.GetUIFramMaterial(name);
    }

    public static void SetFrameImage(UIScene? uIScene, EngineObject? uObj, string? childPath, string? path) =>
        SetVfx(uIScene, GetRawImage(uObj, childPath), path);

    /// <summary>The material for the sprites of an atlas with its own texture; otherwise null.</summary>
    /// <param name="path">The atlas, or one of its sprites.</param>
    /// <param name="stype">Unused: the sprite table has the type.</param>
    public static Material? LoadSpriteMaterial(string path, string? stype)
    {
        var parts = path.Split('/');
        var picture = $"UI/Atlas/{parts[0]}/{parts[0]}";
        return parts.Length > 2 ? null : SpriteMaterial(AtlasShaders.ElementAtOrDefault(SpriteLoader.GetMaterialType(picture)), picture);
    }

    /// <param name="stype">Where the texture has its alpha: "m" in a second texture, "h" beside the colours, "v" below them.</param>
    public static Material? LoadAnimSpriteMaterial(string texturePath, string stype) =>
        SpriteMaterial(stype.ToLowerInvariant() switch { "m" => UISpriteMask, "h" => UISpriteHorizontal, "v" => UISpriteVerticall, _ => null },
            texturePath);

    private static Material? SpriteMaterial(string? shader, string picture)
    {
        if (shader is null || TextureLoader.SyncloadTexture(picture) is not { } texture) return null;
        if (MaterialManager.Instance.GetPlain(shader) is not { } material) return null;
        material.Set(ShaderPropId_MainTex, texture);
        if (shader == UISpriteMask)
            material.Set(ShaderPropId_MaskTex, TextureLoader.SyncloadTexture(picture + AlphaEnding));
        return material;
    }

    /// <summary>A new material that alternates a text between two colours.</summary>
    /// <param name="time">Seconds from one colour to the other.</param>
    public static Material GetUITextVertexColorChangeMat(float originalR, float originalG, float originalB, float fromR, float fromG, float fromB,
        float toR, float toG, float toB, float time)
    {
        var material = new Material(MaterialManager.Instance.GenerateShader(TextVertexColorChange)!);
        SetSwing(material, new Color(originalR, originalG, originalB), new Color(fromR, fromG, fromB), new Color(toR, toG, toB), time);
        return material;
    }

    /// <param name="c2">If empty, the text keeps the first colour.</param>
    public static void SetUITextVertexColorChangeMat(Material? mat, float time, string c1, string c2 = "")
    {
        if (mat == null) Log.Error("材质空"); // "No material"
        else SetSwing(mat, Color.White, PickColorValue(c1, ""), PickColorValue(string.IsNullOrEmpty(c2) ? c1 : c2, ""), time);
    }

    private static void SetSwing(Material material, Color own, Color from, Color to, float seconds)
    {
        material.Set(ShaderPropId_Color, own);
        material.Set("_ColorFrom", from);
        material.Set("_ColorTo", to);
        material.Set("_TotalTime", seconds);
    }

    /// <param name="vfx">Null means the effect of the previous call.</param>
    public static void SetVfxPSScale(VFXForUI? vfx, string? child, float startSpeed, float startSize, float gravityModifier)
    {
        const float Gravity = 9.81f;
        tempLocalVfx = vfx ?? tempLocalVfx;
        if (TargetComponent<ParticleSystem>(tempLocalVfx?.transform, child) is { } particles)
            (particles.StartSpeed, particles.StartSize, particles.Force) = (startSpeed, startSize, Vector3.Down * (Gravity * gravityModifier));
    }

    public static void AddUIEmotion(GameObject? go, int id)
    {
        if (go != null) go.GetOrAdd<UIEmotion>().emotionID = id;
    }
}
