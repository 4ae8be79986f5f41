/*
 * Changes the music and the quality in the settings panel and checks that both are still there
 * after a restart. The panel is opened by a script, as the game's own scripts do it, so the game
 * has to have started before Open, and Find works only while the panel is open.
 */
using Mirad.Engine;
using Xunit;

namespace Mirad.Tests;

public sealed class SettingsPanelTests : SampleWorldTest
{
    [Fact]
    public void A_choice_takes_effect_at_once_and_survives_a_restart()
    {
        GameStart.Start();
        Step(60);
        Open();
        Find<Slider>("Music").Value = 0.25f;
        Find<Toggle>("Quality/Low").On = true;
        Assert.Equal((GameSettingManager.EGameQuality.Low, "Low"), (GameSettingManager.Instance.GameQuality, QualityLevel.Current.Name));

        Restart();
        GameStart.Start();
        Step(60);
        // Checked before the panel opens again, so the start itself has to apply the stored
        // quality.
        Assert.Equal((GameSettingManager.EGameQuality.Low, "Low"), (GameSettingManager.Instance.GameQuality, QualityLevel.Current.Name));
        Open();
        Assert.Equal(0.25f, Find<Slider>("Music").Value);
        Assert.True(Find<Toggle>("Quality/Low").On);
    }

    private static void Open() => LuaScriptManager.Instance!.RunIns("test.lua");

    private static T Find<T>(string path) where T : Component =>
        UIManager.Instance.FindUISceneByName("SettingsPanel")!.Transform.Find("Box/" + path)!.GameObject.Get<T>()!;

    /// <summary>
    /// Runs after the base constructor has written the sample's files and before the game starts.
    /// </summary>
    public SettingsPanelTests() => Write("Scripts/test.lua", "require('core.Panels').open('SettingsPanel') return {}");
}
