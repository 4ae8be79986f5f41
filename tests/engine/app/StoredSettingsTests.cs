/*
 * Writes settings, ends or leaves the game, and starts another to see what has reached the disk.
 * Restart makes that second game, which the caller disposes: "player" is the folder that the
 * test's own game uses, and "other" is one without settings. Several tests first put a damaged
 * file, a lock or a folder in the way.
 */
using Mirad.Engine;
using Xunit;

namespace Mirad.Tests;

public sealed class StoredSettingsTests : GameTest
{
    private Game Restart(string folder) => new(new GameOptions { DataFolder = Path.Combine(Folder, folder) });

    [Fact]
    public void Settings_are_stored_in_the_players_folder()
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
    public void Settings_are_written_a_second_after_a_change()
    {
        Step();
        StoredSettings.SetText("name", "Ilka");
        // 1.1 seconds, just over the delay. Nothing here calls Save, so the file must have been
        // written by the running frames.
        Step(11);
        using (Restart("player")) // without disposing the old game
            Assert.Equal("Ilka", StoredSettings.GetText("name"));
    }

    [Fact]
    public void A_damaged_settings_file_is_renamed_and_the_settings_are_reset()
    {
        const string Content = """{ "volume": """;
        var path = Path.Combine(AppPaths.PersistentData, "settings.json");
        File.WriteAllText(path, Content);
        Assert.Equal(3, StoredSettings.GetInt("volume", 3));
        StoredSettings.SetInt("volume", 4);
        StoredSettings.Save();
        Assert.Equal(Content, File.ReadAllText(path + ".broken"));
    }

    [Theory, InlineData("settings.json"), InlineData("tokens.json")]
    public void Settings_that_another_program_holds_are_neither_lost_nor_replaced(string file)
    {
        var path = Path.Combine(AppPaths.PersistentData, file);
        File.WriteAllText(path, """{ "volume": 5 }""");
        using (new FileStream(path, FileMode.Open, FileAccess.ReadWrite, FileShare.None))
        {
            Assert.Equal(3, StoredSettings.GetInt("volume", 3));
            StoredSettings.SetInt("volume", 3);
            StoredSettings.SetInt("speed", 2);
            StoredSettings.Save();
        }
        // The file is free again, so the save at the end of the game can reach it.
        Game.Dispose();
        // The 5 in the file has outlasted the 3 that was set while it couldn't be read, and speed,
        // which the file lacked, has been added.
        using (Restart("player")) Assert.Equal((5, 2), (StoredSettings.GetInt("volume"), StoredSettings.GetInt("speed")));
    }

    [Fact]
    public void A_corrupt_settings_file_that_cannot_be_renamed_does_not_prevent_the_start()
    {
        var path = Path.Combine(AppPaths.PersistentData, "settings.json");
        File.WriteAllText(path, "{");
        // A folder of that name stands in the way of the renaming.
        Directory.CreateDirectory(path + ".broken");
        Assert.Equal(3, StoredSettings.GetInt("volume", 3));
    }

    [Fact]
    public void Settings_that_cannot_be_written_wait_for_a_later_save()
    {
        StoredSettings.SetInt("volume", 7);
        // A folder where the save wants to write makes it fail. It is empty, so Delete can remove
        // it before the game ends and saves again.
        var obstacle = Directory.CreateDirectory(Path.Combine(AppPaths.PersistentData, "settings.json.new"));
        StoredSettings.Save();
        ExpectError("The settings can't be saved");
        obstacle.Delete();
        Game.Dispose();
        using (Restart("player")) Assert.Equal(7, StoredSettings.GetInt("volume"));
    }

    [Fact]
    public void Settings_are_saved_although_something_else_fails_at_the_end_of_the_game()
    {
        StoredSettings.SetInt("volume", 7);
        App.Quitting += Fail;
        Game.Dispose();
        // Taken off before the next game, whose end would otherwise stumble too.
        App.Quitting -= Fail;
        ExpectError("stumbled");
        using (Restart("player")) Assert.Equal(7, StoredSettings.GetInt("volume"));

        static void Fail() => throw new InvalidOperationException("stumbled");
    }
}
