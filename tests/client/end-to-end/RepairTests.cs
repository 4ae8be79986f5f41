/*
 * Follows a packaged installation through the repair of its files and the later transition, which
 * copies files that are still only in the package into the data folder. Pack builds the package
 * after the servers have started and before the launcher opens. The launcher then brings the game
 * up, and Answer presses the buttons of the message boxes that the repair shows. ScriptedHost
 * supplies the free disk space and counts the requests to restart the app.
 */
using Common;
using Mirad.Engine;
using Mirad.Sample;
using Tamsik.Update.Manager;
using Xunit;

namespace Mirad.Tests;

/// <summary>An installed package whose files the player has repaired.</summary>
public sealed class RepairTests : EndToEndTest
{
    /// <summary>
    /// Table belongs to the built sample and is compared with its bytes; Late is added by Pack.
    /// </summary>
    private const string Table = "GenerateData/Mapsetting.bin", Late = "Late/file.bin";

    private readonly ScriptedHost _host = new();

    /// <summary>
    /// Each row names an obstacle, the button that the resulting box must have, and whether the
    /// repair is still requested afterwards.
    /// </summary>
    [Theory]
    [InlineData("nothing", "SURE", false)]
    [InlineData("a full disk", "BranchAuto1409", true)]                    // repairs again at the next start
    [InlineData("a file that cannot be written", "BranchAuto1410", false)] // plays as it is
    public async Task A_repair_brings_the_files_back_and_counts_as_done_only_with_all_of_them(string obstacle, string answer, bool isAskedAgain)
    {
        await using var servers = await StartServers();
        Pack();
        Launcher.Launcher.Open();
        Until(() => GameObject.Find("[ClientProxy]") != null);
        Until("LoginPanel");
        File.WriteAllText(ResourcesUtils.InDataFolder(Table), "damaged");
        RepairAssetHelper.ShowFixAssetsMessage(true);
        // The repair asks twice, and only after both answers does the host get the request to
        // restart.
        Answer("BranchAuto1409");
        Answer("BranchAuto1412");
        Until(() => _host.CallsOf("restarAPP").Length == 1);

        Restart();
        Launcher.Launcher.Open();
        Until(() => !UpdateManager.Instance.Running() && UpdateManager.Instance.CurrentFlow is not null);
        Assert.Equal(BuiltSample.Files[Table], File.ReadAllBytes(ResourcesUtils.InDataFolder(Table)));
        // Clears the mark and removes one file, so that the transition has work left when it meets
        // the obstacle.
        RepairAssetHelper.ResetTransitionDone();
        File.Delete(ResourcesUtils.InDataFolder(Late));
        if (obstacle == "a full disk") _host.Answers["GetFreeDiskspaceMByte"] = 1.0;
        else if (obstacle != "nothing") Directory.CreateDirectory(ResourcesUtils.InDataFolder(Late));

        Answer(answer);
        var isDone = obstacle == "nothing";
        Assert.Equal((isDone, isDone), (File.Exists(ResourcesUtils.InDataFolder(Late)), RepairAssetHelper.HasTransitionDone));
        // The count of 2 is the restart from the repair above and one more after the answer,
        // whatever the obstacle.
        Assert.Equal((isAskedAgain, 2), (RepairAssetHelper.IsRepairRequested, _host.CallsOf("restarAPP").Length));
        // Only the row with the folder in the way goes on: its write failure is logged three
        // times.
        if (!Directory.Exists(ResourcesUtils.InDataFolder(Late))) return;
        Assert.Equal(3, Errors.Count(error => error.Contains("写入数据异常")));
        Errors.Clear();
    }

    [Fact]
    public async Task What_the_launcher_left_in_the_package_is_moved_while_the_game_runs()
    {
        await using var servers = await StartServers();
        Pack();
        Launcher.Launcher.Open();
        Until(() => GameObject.Find("[ClientProxy]") != null);
        Until("LoginPanel");
        RepairAssetHelper.ResetTransitionDone();
        File.Delete(ResourcesUtils.InDataFolder(Late));
        RepairAssetHelper.Init();
        RepairAssetHelper.BeginTransitionAndDownloadAssets();
        Until(() => RepairAssetHelper.HasTransitionDone);
        Assert.Equal("late", File.ReadAllText(ResourcesUtils.InDataFolder(Late)));
        // The record begins with a 64-bit size, which has to cover at least the four bytes of the
        // moved file.
        Assert.InRange(BitConverter.ToInt64(File.ReadAllBytes(ResourcesManager.TransitionSizeRecordFilePath)), "late".Length, long.MaxValue);
    }

    public override void Dispose()
    {
        _host.Dispose();
        base.Dispose();
    }

    /// <summary>
    /// Adds Late, then zips the packaged assets without those whose path starts with "resources".
    /// ToDictionary reads every file before the zip is written.
    /// </summary>
    private void Pack()
    {
        Write(Late, "late");
        var assets = AppPaths.PackagedAssets;
        var files = Directory.GetFiles(assets, "*", SearchOption.AllDirectories)
            .ToDictionary(file => Path.GetRelativePath(assets, file), File.ReadAllBytes);
        File.WriteAllBytes(PathUtils.DATA_PATH, FileSet.Zip(files.Where(file => !file.Key.StartsWith("resources"))));
    }

    /// <summary>
    /// IsCreated is asked first, so no label is looked up before the box manager exists.
    /// </summary>
    private void Answer(string key)
    {
        Until(() => SinglePanelManger.IsCreated && BoxLabel(key) != null);
        Tap(BoxLabel(key)!.Transform);
    }
}
