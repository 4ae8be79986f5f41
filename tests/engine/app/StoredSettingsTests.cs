using Mirad.Engine;
using Xunit;

namespace Mirad.Tests;

public sealed class StoredSettingsTests : GameTest
{
    private Game Restart(string folder) => new(new GameOptions { DataFolder = Path.Combine(Folder, folder) });

    [Fact]
    public void Settings_live_on_in_the_players_own_folder()
    {
        StoredSettings.SetInt("volume", 7);
        StoredSettings.SetFloat("speed", 1.5f);
        StoredSettings.SetText("name", "Ælf 龙");
        Game.Dispose();

        using (Restart("other"))
            Assert.Equal((9, 0f, false), (StoredSettings.GetInt("volume", 9), StoredSettings.GetFloat("speed"), StoredSettings.Has("name")));
        using (Restart("player"))
            Assert.Equal((7, 1.5f, "Ælf 龙"), (StoredSettings.GetInt("volume"), StoredSettings.GetFloat("speed"), StoredSettings.GetText("name")));
    }

    [Fact]
    public void What_was_set_a_second_ago_outlives_a_crash()
    {
        Step();
        StoredSettings.SetText("name", "Ilka");
        Step(11);
        using (Restart("player")) // without an end of the game before
            Assert.Equal("Ilka", StoredSettings.GetText("name"));
    }

    [Fact]
    public void A_broken_file_is_put_aside_and_the_game_goes_on()
    {
        File.WriteAllText(Path.Combine(AppPaths.PersistentData, "settings.json"), "{ \"volume\": ");
        Assert.Equal(3, StoredSettings.GetInt("volume", 3));
        StoredSettings.SetInt("volume", 4);
        StoredSettings.Save();
        Assert.True(File.Exists(Path.Combine(AppPaths.PersistentData, "settings.json.broken")));
    }
}
