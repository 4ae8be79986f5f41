/*
 * Asks the player whether to download everything, only what is needed now, or nothing. ShowConfirm
 * supplies the size, and enabling the panel brings back the first of its two boxes. Accepting
 * hands control to DownLoadAssetHelper and hides the panel. Declining does the same in a city or
 * at login; elsewhere it swaps in the second box, which leads back to the offer or requests entry
 * to the RorIdez city map.
 */
namespace Mirad;

/// <summary>Asks before something large is downloaded: everything, or only what is needed now.</summary>
public sealed class DownLoadConfirmPanel : UIScene
{
    private const string Offer = "ComUI_Dialog_03/bgBox/", SecondQuestion = "SecondConfirmUI/bgBox/";
    private const float Megabyte = 1 << 20, MinShown = 0.1f;

    private static readonly (string Child, string Key)[] Labels =
    [
        (Offer + "Auto/Text", "DownloadString003"),
        (Offer + "title", "DownloadString007"),
        (Offer + "btnSite/Cancel/Text", "DownloadString009"),
        (Offer + "btnSite/Sure/Text", "DownloadString010"),
        (SecondQuestion + "PanelSite/Content", "DownloadString024"),
        (SecondQuestion + "btnSite/Sure/Text", "DownloadString025"),
        (SecondQuestion + "btnSite/Cancel/Text", "DownloadString026"),
    ];

    [Child("ComUI_Dialog_03")] private readonly GameObject _offer = null!;
    [Child("SecondConfirmUI")] private readonly GameObject _secondQuestion = null!;
    [Child(Offer + "PanelSite/Content1")] private readonly Text _size = null!;
    [Child(Offer + "Auto")] private readonly Toggle toggleAuto = null!;
    [Child(Offer + "btnSite/Sure")] private readonly Button _everything = null!;
    [Child(Offer + "btnSite/Cancel")] private readonly Button _onlyNeeded = null!;
    [Child(Offer + "Close")] private readonly Button _decline = null!;
    [Child(SecondQuestion + "btnSite/Sure")] private readonly Button _backToOffer = null!;
    [Child(SecondQuestion + "btnSite/Cancel")] private readonly Button _toCity = null!;

    private long _shownSize;

    /// <param name="assetName">The kind of the missing assets; not shown by this panel.</param>
    /// <param name="assetSize">In bytes.</param>
    public void ShowConfirm(string assetName, long assetSize)
    {
        if (!GameObject.ActiveSelf) SetActive(true);
        // The text is rebuilt only when the size differs from the last one shown, so repeated
        // calls with one size leave it alone.
        if (assetSize == _shownSize) return;
        _shownSize = assetSize;
        // Megabyte is a float, so fractions survive: 52,428,800 bytes give 50. A tiny size such as
        // 10,000 bytes is raised to 0.1, so that the player doesn't read a size near zero.
        _size.Value = LuaCallCS.String1("DownloadString011", Math.Max(MinShown, assetSize / Megabyte));
    }

    public void ResetPanel() => AskAgain(false);

    public void hideUI() => SetActive(false);

    /// <summary>The back key declines the offer, or returns to it.</summary>
    public override bool OnESCKeyDown()
    {
        if (_secondQuestion.ActiveSelf) ResetPanel();
        else OnDownloadCancelClick();
        return true;
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        foreach (var (child, key) in Labels)
            LuaCallCS.SetText(this, child, LuaCallCS.String0(key));
        toggleAuto.Changed.Add(ToggleClick);
        _everything.Clicked.Add(OnDownloadAutoClick);
        _onlyNeeded.Clicked.Add(OnDownloadHighPriorityClick);
        _decline.Clicked.Add(OnDownloadCancelClick);
        _backToOffer.Clicked.Add(OnBackDownloadPanelClick);
        _toCity.Clicked.Add(OnGoToRorIdezCityClick);
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        // The panel may have been hidden while the second question was open. Without this it would
        // come back with that question instead of the offer.
        ResetPanel();
    }

    private static void ToggleClick(bool isOn) => DownLoadAssetHelper.EnableAutoDownloadAsset = false;

    private void OnDownloadAutoClick() => Answer(DownLoadAssetHelper.DownLoadConfirmAuto);

    private void OnDownloadHighPriorityClick() => Answer(DownLoadAssetHelper.DownLoadConfirmHighPriority);

    private void OnBackDownloadPanelClick() => ResetPanel();

    /// <summary>
    /// Runs the choice before hiding the panel, so a choice that throws leaves the panel open.
    /// </summary>
    private void Answer(Action answer)
    {
        answer();
        hideUI();
    }

    /// <summary>
    /// Both boxes are switched from one value, so exactly one of them is active afterwards.
    /// </summary>
    private void AskAgain(bool isAsking)
    {
        _offer.SetActive(!isAsking);
        _secondQuestion.SetActive(isAsking);
    }

    // In a city the player can simply stay. On any other map the panel must offer a way to go on.
    private void OnDownloadCancelClick()
    {
        if (GameSceneManager.Instance.IsAnyCity || DownLoadAssetHelper.IsLoginState)
            Answer(DownLoadAssetHelper.DownLoadConfirmCancel);
        else
            AskAgain(true);
    }

    private void OnGoToRorIdezCityClick()
    {
        // Set before Answer, so that the request to enter the map is already in place when
        // DownLoadConfirmCancel runs.
        DownLoadAssetHelper.CancelCallBack = () => NetSender.Instance.SendRequestEnterMap(DownLoadAssetHelper.RorIdezCityMapID, 0);
        Answer(DownLoadAssetHelper.DownLoadConfirmCancel);
    }
}
