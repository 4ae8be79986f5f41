/*
 * Shows one picture with its text and hands both to the platform when a share button is pressed.
 * The picture is chosen by hero item, by the day or by name, and each way ends in
 * SetShareHeroData, which stores what Share later sends. The close button and the Escape key both
 * go through Close, which tells the Lua callback.
 */
namespace Mirad;

/// <summary>Shows a prepared picture, of a hero or of the day, and offers to share it.</summary>
public sealed class SharePanel : UIScene
{
    private const uint KorvathItem = 103003012, DozIzuItem = 103002016;
    private const int FirstDailyPicture = 3, LastDailyPicture = 4;

    [Child("shareImg")] private readonly RawImage shareImg = null!;
    [Child("closeBtn")] private readonly Button closeBtn = null!;
    [Child("wbShareBtn")] private readonly Button wbShareBtn = null!;
    [Child("wxShareBtn")] private readonly Button wxShareBtn = null!;

    private LuaFunction? closeCB;

    /// <summary>
    /// The order matters, because Share passes the values to the platform as 0 and 1.
    /// </summary>
    public enum EShareType { WB_SHARE, WX_SHARE }

    /// <summary>The file name without its folder.</summary>
    [NotData] public string shareJpgName { get; private set; } = "";

    [NotData] public string shareJpgContent { get; private set; } = "";

    /// <summary>
    /// Without a slash LastIndexOf gives -1, so the slice starts at 0 and keeps the whole name;
    /// "a/b3" gives "b3".
    /// </summary>
    public static string DealPicName(string picPath) => picPath[(picPath.LastIndexOf('/') + 1)..];

    /// <param name="heroItemId">If it has no picture, that of the day is used.</param>
    /// <param name="callback">Called when the player closes the panel.</param>
    public void showSharePic(uint heroItemId, LuaFunction? callback)
    {
        closeCB = callback;
        var key = heroItemId switch { KorvathItem => "SharePic_Korvath", DozIzuItem => "SharePic_DozIzu", _ => null };
        // Needs a first row with a first number. Null or an empty list doesn't match, which leads
        // to the picture of the day.
        if (LuaCallCS.GetGlobalSetupTextParam2(key) is [[var number, ..], ..])
            Show(LuaCallCS.GetGlobalSetupTextParam(key), number);
        else
            SetShareDailyDate();
    }

    /// <summary>
    /// Draws 3 or 4; the + 1 lets the last picture be drawn too. A 3 ends the picture's path and
    /// selects the text FenXiang_text3.
    /// </summary>
    public void SetShareDailyDate() =>
        Show(LuaCallCS.GetGlobalSetupTextParam("SharePic_RiChang", "FX_0"), Dice.Range(FirstDailyPicture, LastDailyPicture + 1));

    public void SetShareHeroData(string picName, string content)
    {
        (shareJpgName, shareJpgContent) = (DealPicName(picName), content);
        if (picName.Length > 0) TextureLoader.SetTexture(shareImg, picName);
    }

    public override bool OnESCKeyDown()
    {
        Close();
        return true;
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        closeBtn.Clicked.Add(Close);
        wbShareBtn.Clicked.Add(() => Share(EShareType.WB_SHARE));
        wxShareBtn.Clicked.Add(() => Share(EShareType.WX_SHARE));
    }

    private void Show(string pictures, int number) => SetShareHeroData(pictures + number, LuaCallCS.String0("FenXiang_text" + number));

    private void Share(EShareType type)
    {
        Log.Info($"share data:{shareJpgName}:{shareJpgContent}");
        PlatformInterface.ToShare((int)type, shareJpgName, shareJpgContent);
    }

    private void Close()
    {
        // A panel that is already closed must not call back again.
        if (UIManager.Instance.FindUISceneByName(nameof(SharePanel)) == null) return;
        UIManager.Instance.CloseScene(this);
        // The field is cleared before the call, so a callback that shows the panel again can store
        // a new function. The old one is disposed even if the call throws.
        using var closed = closeCB;
        closeCB = null;
        closed?.Tell();
    }
}
