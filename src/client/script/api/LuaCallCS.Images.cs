/*
 * Changes pictures, colours and sizes of UI images that are addressed by an object and an optional
 * child path. Ready sprites and textures are applied by the two Show methods, which first take the
 * image out of PendingPictures. Paths go to SpriteLoader, to UIScene or to the panel around the
 * image instead. Item icons by any route end in SetRawImageIconByRawImage, which needs a UIScene
 * to do the loading.
 */
using Common;

namespace Mirad;

/// <summary>Images of panels: sprites and textures by object or path, colours, sizes and icons.</summary>
public static partial class LuaCallCS
{
    private const string SkillIcons = "Textures/png/skill/", UnknownSkillIcon = "1001";

    /// <summary>
    /// Finds the target, switches its object on or off, then returns the component. The switch
    /// happens even if the object has no such component, so null does not mean that nothing
    /// changed.
    /// </summary>
    private static T? Shown<T>(EngineObject? obj, string? childPath, bool active) where T : Component
    {
        var target = Target(obj, childPath);
        if (target == null) return null;
        SwitchSelf(target.GameObject, active);
        return target.GameObject.Get<T>();
    }

    /// <summary>
    /// Not a pure getter: with the default arguments it also activates the object. Pass active as
    /// false to have it deactivated; there is no value that leaves the state alone.
    /// </summary>
    public static Image? GetImage(EngineObject? obj, string? childPath = "", bool active = true) => Shown<Image>(obj, childPath, active);

    // A missing sprite would appear as a plain white rectangle.
    private static void Show(Image? image, Sprite? sprite, bool nativeSize = false)
    {
        if (image == null) return;
        // The entry is removed before the sprite is assigned, so the image is no longer listed as
        // waiting for a picture once it has been given one directly.
        PendingPictures.Remove(image);
        image.Sprite = sprite;
        // A null sprite hides the image by disabling the component, and the next real sprite
        // enables it again. The game object's own active state is not touched.
        image.Enabled = sprite is not null;
        if (nativeSize) image.SetNativeSize();
    }

    private static void Show(RawImage? image, Texture? picture)
    {
        if (image == null) return;
        PendingPictures.Remove(image);
        // The image has to leave the texture array before it gets a picture of its own. Unlike the
        // sprite variant, this one does not disable the image when the picture is null.
        TextureArrayManager.Leave(image);
        image.Picture = picture;
    }

    public static void SetImageSprite(EngineObject? obj, Sprite? sprite, bool setNativeSize = false) =>
        Show(TargetComponent<Image>(obj), sprite, setNativeSize);
    public static void SetImageSprite(EngineObject? obj, string childPath, Sprite? sprite) => Show(TargetComponent<Image>(obj, childPath), sprite);
    /// <summary>
    /// Goes through SpriteLoader rather than Show, because only a path is known here and the sprite
    /// has yet to be found.
    /// </summary>
    public static void SetImageSprite(EngineObject? obj, string childPath, string spritePath) =>
        SpriteLoader.SetSprite(TargetComponent<Image>(obj, childPath), spritePath);

    public static void SetImageSpritePath(EngineObject? obj, string sprite, bool setNativeSize = false)
    {
        var image = TargetComponent<Image>(obj);
        if (image == null) return;
        SpriteLoader.SetSprite(image, sprite);
        if (setNativeSize) image.SetNativeSize();
    }

    public static void SetImageSpriteWithNativeSize(EngineObject? obj, string childPath, string spritePath)
    {
        // GetImage activates the object as a side effect, so the object becomes visible even if
        // the sprite cannot be created. In that case the image keeps its earlier sprite and size.
        var image = GetImage(obj, childPath);
        if (image != null && SpriteLoader.CreateSprite(spritePath, false) is { } sprite) Show(image, sprite, true);
    }

    /// <summary>
    /// Unlike the variant with a path, this one leaves the object's active state as it is. A null
    /// sprite disables the image.
    /// </summary>
    public static void SetImageSpriteWithNativeSize(EngineObject? obj, string childPath, Sprite? sprite) =>
        Show(TargetComponent<Image>(obj, childPath), sprite, true);

    public static Sprite? GetImageSprite(EngineObject? obj)
    {
        var image = TargetComponent<Image>(obj);
        return image == null ? null : image.Sprite;
    }

    public static void ImageSetNativeSize(EngineObject? obj)
    {
        var image = TargetComponent<Image>(obj);
        if (image != null) image.SetNativeSize();
    }

    public static void SetImageAlpha(EngineObject? obj, float alpha)
    {
        var image = TargetComponent<Image>(obj);
        // Red, green and blue are copied from the current colour and only alpha changes. Values
        // outside 0 to 1 are clamped, so 1.5 becomes 1 and -0.2 becomes 0.
        if (image != null) image.Color = new Color(image.Color.r, image.Color.g, image.Color.b, Numbers.Clamp01(alpha));
    }

    /// <summary>Sets the colour of any graphic of the child, including texts.</summary>
    public static void SetImageColor(EngineObject? obj, string childPath, Color color) => ApplyColor(TargetComponent<Graphic>(obj, childPath), color);
    /// <summary>
    /// Works on an Image only, whereas the overload that takes a Color accepts any Graphic. A text
    /// at this path is therefore not recoloured by this one.
    /// </summary>
    public static void SetImageColor(EngineObject? obj, string childPath, float r, float g, float b, float a) =>
        ApplyColor(TargetComponent<Image>(obj, childPath), new Color(r, g, b, a));
    /// <summary>
    /// The text is converted by StringToColor and then passed to the Color overload, so this
    /// reaches texts and other graphics as well.
    /// </summary>
    public static void SetImageColorBy16(EngineObject? obj, string childPath, string color) => SetImageColor(obj, childPath, StringToColor(color));

    /// <param name="type">0 simple, 1 sliced, 2 tiled, 3 filled.</param>
    public static void SetImageType(Image? img, int type)
    {
        // The number is cast without a check, so the caller has to keep to the four values listed
        // above.
        if (img != null) img.Kind = (ImageKind)type;
    }

    public static void SetImageFileAmount(EngineObject? obj, float value)
    {
        var image = TargetComponent<Image>(obj);
        if (image != null) image.FillAmount = value;
    }

    public static void SetImageGrey(Image? image) => KivoUtils.SetGraphicGrey(image);
    public static void SetImageNormal(Image? image) => KivoUtils.SetGraphicNormal(image);
    public static void SetRawImageNormal(RawImage? image) => KivoUtils.SetGraphicNormal(image);

    public static void SetButtonImage(EngineObject? obj, Sprite? sprite)
    {
        var image = TargetComponent<Image>(obj);
        if (image != null) image.Sprite = sprite;
    }

    /// <summary>
    /// The empty child path selects the object itself.
    /// </summary>
    public static void SetRawImageTexture(EngineObject? obj, Texture? texture) => SetRawImageTexture(obj, "", texture);

    public static void SetRawImageTexture(EngineObject? obj, string childPath, Texture? texture) =>
        Show(TargetComponent<RawImage>(obj, childPath), texture);

    public static void SetRawImageTexture(EngineObject? obj, string childPath, string texturePath)
    {
        // GetRawImage supplies the image and UIScene does the loading; without an image the path
        // is not requested at all.
        if (GetRawImage(obj, childPath) is { } image) UIScene.ShowTexture(image, texturePath);
    }

    public static void RawImageSetNativeSize(EngineObject? obj)
    {
        var image = TargetComponent<RawImage>(obj);
        if (image != null) image.SetNativeSize();
    }

    public static ExRoundnessImage? GetExRoundnessImage(EngineObject? obj, string? childPath = "", bool active = true) =>
        Shown<ExRoundnessImage>(obj, childPath, active);

    public static void SetExRoundnessImage(EngineObject? obj, string? childPath, string spritePath)
    {
        // The loading is done by the UIScene that belongs to obj, not by SpriteLoader. If there is
        // no such scene, the image stays unchanged and nothing is logged.
        if (TargetComponent<ExRoundnessImage>(obj, childPath) is { } image)
            GetComponentUiScene(obj)?.SetImageSprite(image, spritePath, false, true);
    }

    public static ExRoundnessRawImage? GetExRoundnessRawImage(EngineObject? obj, string? childPath = "", bool active = true) =>
        Shown<ExRoundnessRawImage>(obj, childPath, active);

    /// <summary>
    /// The component found here is passed on as the object, so the general method looks for a
    /// RawImage starting from it and applies the texture through Show.
    /// </summary>
    public static void SetExRoundnessRawImageTexture(EngineObject? obj, string? childPath, Texture? texture) =>
        SetRawImageTexture(TargetComponent<ExRoundnessRawImage>(obj, childPath), texture);

    public static void SetExRoundnessRawImageTexture(EngineObject? obj, string? childPath, string texturePath)
    {
        if (TargetComponent<ExRoundnessRawImage>(obj, childPath) is { } image)
            GetComponentUiScene(obj)?.SetRawImageTexture(image, texturePath, false, true);
    }

    /// <param name="skillType">1 for a skill, 2 for a skill correction.</param>
    public static void SetSkillIcon(int skillType, int skill, EngineObject? obj, string childPath = "")
    {
        // UnknownSkillIcon is handed to both lookups as the fallback. When a lookup returns it,
        // the full path becomes "Textures/png/skill/1001".
        var icon = skillType switch
        {
            1 => GetSkillSkillIcon(skill, UnknownSkillIcon),
            2 => GetSkillCorrSkillIcon(skill, UnknownSkillIcon),
            _ => "",
        };
        SetRawImageTexture(obj, childPath, SkillIcons + icon);
    }

    public static void SetItemIcon(RawImage? image, int itemID) => SetRawImageIconByRawImage(image, itemID);
    public static void SetItemIcon(EngineObject? obj, string path, int itemId) => SetItemIcon(TargetComponent<RawImage>(obj, path), itemId);

    public static void SetRawImageIconByObject(EngineObject? rawObject, int cfgid, UIScene? uIScene = null)
    {
        // A missing image is logged with the item id here, while SetRawImageIconByRawImage returns
        // silently for null. Callers that want the error have to enter through this method.
        if (TargetComponent<RawImage>(rawObject) is { } image) SetRawImageIconByRawImage(image, cfgid, uIScene);
        else Log.Error($"加载ICON的RawImage 为空cfgid:{cfgid}"); // "No RawImage for the icon"
    }

    /// <summary>Shows an item's icon. The surrounding panel loads and releases it.</summary>
    public static void SetRawImageIconByRawImage(RawImage? rawImage, int cfgid, UIScene? uIScene = null)
    {
        if (rawImage == null) return;
        // A panel given by the caller takes precedence; otherwise the nearest one is searched
        // among the image's parents. An image not yet attached to a panel therefore needs the
        // argument, or the icon is not set and an error is logged.
        var panel = uIScene != null ? uIScene : rawImage.GameObject.GetInParent<UIScene>(true);
        if (panel != null) panel.SetTextureToArray(rawImage, cfgid);
        else Log.Error($"加载ICON的UIScene 为空cfgid:{cfgid},rawimage name:{rawImage.Name}"); // "No UIScene for the icon"
    }

    /// <summary>The ring on which the careers rotate.</summary>
    public static RotateSelf? CreateRotateCircle(Transform? parent)
    {
        // The pattern also covers a failed creation: null, or an object without a RectTransform,
        // ends the method with null.
        if (CreatePrefabObj("CareerIconCircle", null, parent) is not RectTransform ring) return null;
        ring.AnchoredPosition = Vector2.Zero;
        return Required<RotateSelf>(ring.Find("Circle"));
    }

    /// <summary>The badge for a living or dead player.</summary>
    public static GameObject? AddLivesPrefab(Transform? parent, bool isAlive, short sex)
    {
        var mark = UIManager.Instance.SyncLoadUIPrefab("lifeItem");
        if (mark == null) return null;
        // Attach first, then reset position and scale: both are relative to the parent, so values
        // set earlier could be altered by the move.
        mark.Transform.SetParent(parent);
        mark.Transform.LocalPosition = Vector3.Zero;
        mark.Transform.LocalScale = Vector3.One;
        // Sex 0 has its own pair of pictures and every other value shares the second pair. For
        // example, sex 2 and dead falls through to the last case, "XLKF_NSW".
        var sprite = (sex, isAlive) switch { (0, true) => "XLKF_MHZ", (0, false) => "XLKF_MSW", (_, true) => "XLKF_WHZ", _ => "XLKF_NSW" };
        SpriteLoader.SetSprite(mark.Get<Image>(), "UI/Atlas/UniversalTextures/" + sprite);
        return mark;
    }
}
