/*
 * Holds the parts of one career icon and passes changes on to its copy in the opposite slot.
 * SetContent has to run first on both objects, because it finds the child parts that the other
 * methods change. RotateSelf then links the copy through selfClone, and OnBoth applies a change to
 * this icon and next to the copy.
 */
using GameUI;

namespace Mirad;

/// <summary>The icon of a career on the ring. All methods except <see cref="SetContent"/> also change its copy on the opposite side.</summary>
public sealed class CareerInfo
{
    private const string Heads = "Textures/png/itemicon/";
    private const int NoHead = 60074;

    public GameObject icon = null!;
    public RawImage careerIcon = null!;
    public GameObject lockImageObject = null!;
    public Image selectImage = null!;
    public Text lockText = null!;

    /// <summary>Marks the player's current career.</summary>
    public GameObject activeObj = null!;

    public UITweenScale tweensc = null!;

    /// <summary>If true, tapping the icon rotates the ring to it.</summary>
    public bool clickRotate;

    public bool isOpen;
    /// <summary>
    /// Stays null on the copy itself, which ends the recursion in OnBoth after the second icon.
    /// </summary>
    public CareerInfo? selfClone;

    public void SetContent(GameObject obj)
    {
        icon = obj;
        careerIcon = Child("RawImage").Get<RawImage>()!;
        selectImage = Child("Select").Get<Image>()!;
        lockText = Child("Text").Get<Text>()!;
        (lockImageObject, activeObj) = (Child("Lock"), Child("Active"));
        lockText.Value = "";
        activeObj.SetActive(false);
        // The growth settings are copied here from RotateSelf's static fields, so a later
        // SetRotateData does not reach existing icons. The tween stays off until Small2Big.
        tweensc = obj.Add<UITweenScale>();
        (tweensc.animationCurve, tweensc.from, tweensc.to, tweensc.duration) = (RotateSelf.curve, RotateSelf.sizeFrom, RotateSelf.sizeTo,
            RotateSelf.duration);
        tweensc.Enabled = false;
    }

    public void ShowLockImage(bool show) => OnBoth(one => one.lockImageObject.SetActive(show));

    public void SetTexture(Texture? texture) => OnBoth(one => (one.careerIcon.Picture, one.careerIcon.Enabled) = (texture, true));

    public void SetTexture(int career)
    {
        // Takes the first row of at least two numbers that starts with the career; the second
        // number names the picture. A row [1002, 7] loads "Textures/png/itemicon/7". A missing row
        // or a 0 leaves the picture as it was.
        if (globalSetupTextData.Get("ProDefaultHead")?.Param2?.Find(pair => pair is [var id, _, ..] && id == career) is [_, not 0 and var head, ..])
            LoadHead(head);
    }

    /// <summary>Hides the picture, for a locked career.</summary>
    public void SetDefaulTexture()
    {
        LoadHead(NoHead);
        OnBoth(one => one.careerIcon.Enabled = false);
    }

    public void SetRedPoint(bool isRed) => OnBoth(one => LuaCallCS.SetRedPoint(one.icon, isRed));

    public void SetRotateAble(bool enable) => OnBoth(one => one.clickRotate = enable);

    public void SetOpen(bool enable) => OnBoth(one => one.isOpen = enable);

    public void RefreshCareerActive(bool show) => OnBoth(one => one.activeObj.SetActive(show));

    public void Select() => OnBoth(one => SpriteLoader.SetSprite(one.selectImage, "UniversalTextures/BS_touxiang2"));

    public void UnSelect() => OnBoth(one =>
    {
        // Undoes the size that the growth left on the icon. The scale of the slot is separate and
        // stays.
        one.icon.Transform.LocalScale = Vector3.One;
        SpriteLoader.SetSprite(one.selectImage, "UniversalTextures/BS_touxiang1");
    });

    public void Small2Big() => OnBoth(one =>
    {
        one.tweensc.Enabled = true;
        one.tweensc.ResetToBeginning();
    });

    /// <summary>
    /// Loads the picture for this icon only, then gives the copy the same picture and visibility.
    /// </summary>
    private void LoadHead(int head)
    {
        TextureLoader.SetTexture(careerIcon, Heads + head);
        if (selfClone is not null)
            (selfClone.careerIcon.Picture, selfClone.careerIcon.Enabled) = (careerIcon.Picture, careerIcon.Enabled);
    }

    private GameObject Child(string name) => icon.Transform.At(name).GameObject;

    private void OnBoth(Action<CareerInfo> change)
    {
        if (icon != null) change(this);
        selfClone?.OnBoth(change);
    }
}
