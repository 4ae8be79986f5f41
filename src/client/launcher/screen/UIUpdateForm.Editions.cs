using Launcher;
using Mirad;
using Tamsik.Update.Platform;
using Tamsik.Update.Xml;
using Tamsik.UpdateForm.Center;

namespace Tamsik.UpdateForm.Form;

// Optional features of editions: a font, a background, and waiting for the network behind the host's own panel.
public sealed partial class UIUpdateForm
{
    private const string BackgroundPath = "Default/UI/Textures/DerOdodiRes/loading";

    /// <summary>In seconds.</summary>
    private const float NetCheckInterval = 0.5f, FirstNoNetDelay = 5f, NextNoNetDelay = 2f;

    private float secTimeRecord;
    private float noNetOfOutTime = FirstNoNetDelay;

    /// <summary>While it is set, <see cref="IOSUpdateToCheckNet"/> waits for the network.</summary>
    [NotData] public bool bStartCheckIOSNet { get; set; }

    public void CheckIsTH_THAndChangeFont() => ThaiFont.ApplyIfThai(GameObject);

    /// <summary>Shows the background that the version file names.</summary>
    public void ChangeIOSCloneBGImage()
    {
        var version = new LocalVersionXml();
        var path = LauncherUpdate.RuntimePlatform == MyRuntimePlatform.IOS ? InAppLocalXmlPath : LocalVersion.LocalVersionPath;
        if (version.parseLocalVersionXml(path) > 0)
            SetDerododiBG(version.DerOdodiVer);
        else
            Log.Error($"ChangeIOSCloneBGImage Error:{path} cannot be read");
    }

    /// <summary>Shows the background of the host's platform, if it has one.</summary>
    public void ChangeQRVNBGImage() => Safely.Run(() =>
    {
        if (BackgroundOf(PlatformToolPlugin.GetPlatformID()) is { } background) SetDerododiBG(background);
    });

    public void SetDerododiBG(int bgIndex)
    {
        // Keeps the default background if the other one is missing.
        if (PackagedResources.Load<Texture>(BackgroundPath + bgIndex) is not { } picture)
        {
            Log.Error($"The launcher's background {BackgroundPath}{bgIndex} is missing.");
            return;
        }
        var other = FindUI<RawImage>("otherBG")!;
        other.Picture = picture;
        other.GameObject.SetActive(true);
        Transform.Find("BG")!.GameObject.SetActive(false);
    }

    /// <param name="time">Seconds since the last call.</param>
    public void IOSUpdateToCheckNet(float time)
    {
        if (!bStartCheckIOSNet) return;
        if (!PlatformToolPlugin.IsOpenNoNetOcPanel() && noNetOfOutTime <= 0) IOSOpenNoNetMsgBox();
        if ((secTimeRecord += time) <= NetCheckInterval) return;
        IOSCheckNetWork(StartUpdate);
        if (!PlatformToolPlugin.IsOpenNoNetOcPanel()) noNetOfOutTime -= secTimeRecord;
        secTimeRecord = 0;
    }

    private static int? BackgroundOf(int platformId) => platformId switch
    {
        10922 => 4,
        10924 or 10959 => 5,
        10926 => 6,
        10923 => 9,
        10934 => 10,
        10941 => 11,
        _ => null,
    };

    private void IOSOpenNoNetMsgBox()
    {
        noNetOfOutTime = NextNoNetDelay;
        PlatformToolPlugin.OpenNoNetOcPanel(true);
        PlatformToolPlugin.sendPointer(LauncherPoint.NetworkChecked, 1, "检测网络失败！"); // "Network check failed"
    }

    private void IOSCheckNetWork(Action callback)
    {
        LauncherUpdate.UpdateNetworkReachability();
        if (!LauncherUpdate.IsNetworkEnable()) return;
        bStartCheckIOSNet = false;
        PlatformToolPlugin.OpenNoNetOcPanel(false);
        callback();
        PlatformToolPlugin.sendPointer(LauncherPoint.NetworkChecked, 0, "");
    }
}
