using System.Text.RegularExpressions;
using Mirad;

namespace Common;

/// <summary>Classifies devices as strong or weak, which decides frame rates, screen effects and the size of crowds.</summary>
public static class DeviceClass
{
    private const string Setting = "HighPerformance";
    private const int WeakMemoryMegabytes = 1228;
    private const string PhoneChips = @"\bAdreno|\bMali|\bPowerVR";
    private const string StrongEverywhere =
        @"|\bAdreno.*[5-9][1-9][2-9]|\bAdreno.*[6-9][0-9][0-9]|\bMali.*MP12|\bMali-G71.*MP[1-2][0-2]|\bMali-G[7-9][2-9]";
    private const string Strong = @"\bAdreno.*[5-9][3-9][0-9]" + StrongEverywhere;
    private const string StrongOnXiaomi = @"\bAdreno.*[5-9][4-9][0-9]" + StrongEverywhere;

    /// <summary>True if this device counts as strong. A stored setting overrides the detection.</summary>
    public static bool IsHighPerformance() =>
        StoredSettings.Has(Setting) ? StoredSettings.GetInt(Setting, 1) != 0 : IsHighPerformance(Device.Memory, Device.GraphicsName, IsXiaomiPhone);

    /// <summary>The patterns only match the graphics chips of phones, so a desktop's chip counts as strong.</summary>
    public static bool IsHighPerformance(int megabytes, string graphicsName, Func<bool> isXiaomiPhone)
    {
        if (megabytes <= WeakMemoryMegabytes) return false;
        return !Regex.IsMatch(graphicsName, PhoneChips) || Regex.IsMatch(graphicsName, isXiaomiPhone() ? StrongOnXiaomi : Strong);
    }

    private static bool IsXiaomiPhone()
    {
        var answer = false;
        Safely.Run(() => answer = PlatformToGame.IsXiaomiPhone());
        return answer;
    }
}
