/*
 * Shows battery, connection strength and a server clock, redrawing only when something changes.
 * The first frame loads the sprites and texts, then forces one full refresh, since the arrays are
 * empty until then. After that, each frame polls PlatformToGame and compares the reading with the
 * last one drawn, while a countdown decides when the clock text is rebuilt.
 */
using System.Globalization;
using Common;

namespace Mirad;

/// <summary>Battery, network and time of day.</summary>
public sealed class SysInfoPanel : UIScene
{
    private const float DefaultIntervalTime = 60;
    private const int NoConnection = -1;

    [Child("Power")] private readonly Image Power = null!;
    [Child("Wifi")] private readonly Image Wifi = null!;
    [Child("Text")] private readonly Text text = null!;
    [Child("Time")] private readonly Text time = null!;

    private readonly Sprite?[] TY_Power = new Sprite?[4];
    private readonly Sprite?[] TY_Signa = new Sprite?[3];
    private readonly Sprite?[] TY_Wifi = new Sprite?[3];
    private readonly string[] TextStr = new string[3];

    // The displayed values.
    private int netType, netPower, powerValue;

    /// <summary>
    /// Seconds until the clock text is rebuilt; zero or less means in the next update.
    /// </summary>
    private float curTime;

    /// <summary>The offset from UTC in hours.</summary>
    private static int Timezone => (int)(LuaScriptManager.GetInstance().Seclocal / 3600);

    /// <summary>Updates the clock's text in the next frame.</summary>
    public void UpdateNow() => curTime = 0;

    public void UpdatePowerNetInfo(bool force)
    {
        var now = (PlatformToGame.NetType, PlatformToGame.NetValue, PlatformToGame.Power);
        // The fields start at zero, so a first reading of all zeros would look unchanged and leave
        // the icons unset without force.
        if (now == (netType, netPower, powerValue) && !force) return;
        (netType, netPower, powerValue) = now;
        SetIcon(Power, TY_Power[powerValue switch { < 5 => 0, < 30 => 1, < 80 => 2, _ => 3 }]);
        // Strength 1 picks the first picture, 2 and 3 the second, and any other value, including
        // 0, the third.
        var step = netPower switch { 1 => 0, 2 or 3 => 1, _ => 2 };
        // Any type but 0 and 1 falls back to the first signal picture and text, whatever the
        // strength.
        var known = netType is 0 or 1;
        text.Value = TextStr[known ? step : 0];
        SetIcon(Wifi, netType == 1 ? TY_Wifi[step] : TY_Signa[known ? step : 0]);
    }

    public void UpdateClientTime()
    {
        curTime -= Clock.Delta;
        if (curTime > 0) return;
        // The format writes the sign itself: 8 gives UTC+8, -5 gives UTC-5 and 0 gives UTC0.
        time.Value = string.Create(CultureInfo.InvariantCulture, $"UTC{Timezone:+0;-0;0} {GetSysTimeStr()}");
        // The next update is at the next full minute of the server's clock.
        curTime = DefaultIntervalTime - LuaScriptManager.GetInstance().SecOfDay() % DefaultIntervalTime;
    }

    /// <summary>
    /// The date is irrelevant, as only hours and minutes are printed: 3661 seconds give 01:01.
    /// </summary>
    public string GetSysTimeStr() =>
        ConvertStringToDateTime(LuaScriptManager.GetInstance().SecOfDay() * TimeSpan.TicksPerSecond).ToString("HH:mm", CultureInfo.InvariantCulture);

    public static DateTime ConvertStringToDateTime(long ticks) => DateTime.UnixEpoch.AddTicks(ticks);

    protected override void OnCreated()
    {
        base.OnCreated();
        IsShownAgain = true;
    }

    protected override void OnFirstFrame()
    {
        base.OnFirstFrame();
        // Loaded in reverse, so that index 0, used for a charge below 5, holds picture 4.
        for (var i = 0; i < TY_Power.Length; i++) TY_Power[i] = KivoUtils.LoadSprite($"Atlas03/03_TV_Power{4 - i}");
        for (var i = 0; i < TextStr.Length; i++)
        {
            TY_Signa[i] = KivoUtils.LoadSprite($"Atlas03/03_TV_signal{i + 1}");
            TY_Wifi[i] = KivoUtils.LoadSprite($"Atlas03/03_TV_Wifi{i + 1}");
            TextStr[i] = TextManager.Instance.GetStringByName($"WIFI{i + 1}");
        }
        if (PlatformToGame.getConnectedType() == NoConnection) PlatformToGame.openWifiSettingActivity();
        UpdatePowerNetInfo(true);
        UpdateClientTime();
        if (!IsAsChild) LetFingersThrough();
    }

    protected override void OnFrame()
    {
        UpdateClientTime();
        UpdatePowerNetInfo(false);
    }

    private static void SetIcon(Image icon, Sprite? sprite)
    {
        icon.Sprite = sprite;
        // Resizes the icon to the sprite just set, so it must come after the assignment.
        icon.SetNativeSize();
    }
}
