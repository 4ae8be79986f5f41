/*
 * Tests how settings are derived: the limits on shown players, the class of a device, the marks
 * exchanged with the server, and the order of versions. The tests with settings call Create first,
 * because they work on the shared Instance.
 */
using Common;
using Xunit;
using static Mirad.GameSettingManager;

namespace Mirad.Tests;

public sealed class SettingsTests : ClientTest
{
    /// <summary>
    /// The player's wish holds up to the limit of device and quality: on the weak device with
    /// quality 2, 4 stay 4 and 9 become 6.
    /// </summary>
    [Theory]
    [InlineData(true, -1, 10, 4)]
    [InlineData(true, 5, 4, 4)]
    [InlineData(false, 2, 6, 4)]
    [InlineData(false, 2, 6, 6, 9)]
    public void The_device_and_the_quality_limit_what_is_shown(bool strong, int quality, int carriers, int players, int wanted = 4)
    {
        Root.m_feature[Root.SupportFeatureHighPerformanceIndex] = strong;
        GameSettingManager.Create();
        var settings = GameSettingManager.Instance;
        settings.SetRealPlayerSettingNum(wanted);
        settings.SetGameQuality(quality);
        Assert.Equal((carriers, players), (settings.MaxCarrierSettingNum, settings.MaxRealRemotePlayerNum));
    }

    /// <summary>
    /// Memory has to reach 1229 megabytes, and then the chip decides. An unknown chip counts as
    /// strong, and the Adreno 530 is weak only with the xiaomi flag.
    /// </summary>
    [Theory]
    [InlineData(1228, "Mali-G72 MP3", false, false)]
    [InlineData(1229, "Mali-G72 MP3", false, true)]
    [InlineData(4096, "Mali-T760", false, false)]
    [InlineData(4096, "Adreno (TM) 530", false, true)]
    [InlineData(4096, "Adreno (TM) 530", true, false)]
    [InlineData(4096, "Adreno (TM) 512", true, true)]
    [InlineData(4096, "A desktop's card", false, true)]
    public void Memory_and_graphics_chip_decide_whether_a_device_is_strong(int megabytes, string chip, bool xiaomi, bool strong) =>
        Assert.Equal(strong, DeviceClass.IsHighPerformance(megabytes, chip, () => xiaomi));

    /// <summary>
    /// Hiding the flowers gives the same mask as hiding nothing, so that choice isn't sent.
    /// </summary>
    [Theory]
    [InlineData(EHideSetting.Nothing, 2)]
    [InlineData(EHideSetting.HUDVIP | EHideSetting.ChatVIP | EHideSetting.HideNotice, 12)]
    [InlineData(EHideSetting.HideFlowers, 2)]
    public void The_server_receives_the_visible_marks(EHideSetting hidden, uint mask) => Assert.Equal(mask, ShowInfoMask(hidden));

    /// <summary>
    /// The same value works in opposite ways: 0 sets HideHUDVIP and leaves the other two unset, and
    /// 1 does the reverse.
    /// </summary>
    [Theory]
    [InlineData(0, false, false, true)]
    [InlineData(1, true, true, false)]
    public void The_server_sends_what_to_show_and_the_settings_keep_what_to_hide(int values, bool chat, bool notice, bool hud)
    {
        GameSettingManager.Create();
        var settings = GameSettingManager.Instance;
        settings.SetServerSetting(values, values, values);
        Assert.Equal((hud, chat, notice), (settings.HideHUDVIP, settings.HideChatVIP, settings.HideNotice));
    }

    /// <summary>
    /// Parts are compared as numbers, so 10 is above 9. A missing part counts as 0, and an empty
    /// version is below 1.
    /// </summary>
    [Theory]
    [InlineData("1.10.0", "1.9.0", 1)]
    [InlineData("10", "9", 1)]
    [InlineData("1.2", "1.2.0", 0)]
    [InlineData("", "1", -1)]
    public void Versions_are_compared_number_by_number(string a, string b, int order) => Assert.Equal(order, Versions.Compare(a, b));
}
