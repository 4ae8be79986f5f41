/*
 * Plays a minute at a fixed frame time and checks whether the quality drops from High. At 0.1
 * seconds a frame, ten frames a second, it does; at 0.05 it stays.
 */
using Common;
using Mirad.Engine;
using Xunit;

namespace Mirad.Tests;

public sealed class SlowDeviceTests : SampleWorldTest
{
    [Theory]
    [InlineData(0.1f, GameSettingManager.EGameQuality.Medium)]
    [InlineData(0.05f, GameSettingManager.EGameQuality.High)]
    public void A_low_frame_rate_lowers_the_quality_for_this_session(float frame, GameSettingManager.EGameQuality quality)
    {
        GameStart.Start();
        Step(60);
        Assert.Equal(GameSettingManager.EGameQuality.High, GameSettingManager.Instance.GameQuality);
        for (var passed = 0f; passed < 60; passed += frame)
        {
            Step(1, frame);
            OptimizeManager.Instance.Update(frame);
        }
        Assert.Equal(quality, GameSettingManager.Instance.GameQuality);
        // The lowered quality must not be stored, or the next start would begin with it.
        Assert.False(StoredSettings.Has("GameQuality"));
    }
}
