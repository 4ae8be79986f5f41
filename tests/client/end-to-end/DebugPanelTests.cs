/*
 * Covers two tools for testers: the debug panel, which is opened and leafed through by taps, and
 * PrintPHProperty, which writes a character's values to a text file. The first needs a game
 * started up to the login; the second gets its values from a small Lua script written by the test.
 */
using Mirad.Engine;
using Xunit;

namespace Mirad.Tests;

public sealed class DebugPanelTests : EndToEndTest
{
    [Fact]
    public async Task A_tester_finds_the_frame_rate_and_can_run_every_page()
    {
        await using var servers = await StartServers();
        GameStart.Start();
        Until("LoginPanel");
        Until(() => DebugPanel.Instance != null);
        var panel = DebugPanel.Instance!.Transform;
        // Before Create(true) the panel has no buttons to offer, so the frame rate has to come
        // from ShowSimpleInfo.
        Assert.Empty(panel.GameObject.GetAllInChildren<Button>(false));
        DebugPanel.ShowSimpleInfo();
        Step(12);
        Assert.Matches(@"^FPS: \d+\.\d内存信息", panel.Find("Info")!.Get<Text>()!.Value);

        // As a dialogue and the loading of a map do.
        UIManager.Instance.ClearScreen(Holder.Dialogue, 20);
        Assert.True(DebugPanel.Instance.active);
        UIManager.Instance.EnableAllSceneCanvas(false);
        UIManager.Instance.EnableAllSceneCanvas(true);
        Assert.True(DebugPanel.Instance.active);
        UIManager.Instance.GiveScreenBack(Holder.Dialogue);

        DebugPanel.Create(true);
        Tap(panel.Find("Open")!);
        Tap(panel.Find("Root/Left")!);
        (string Page, string Result)[] pages =
        [
            ("DeviceInfo", "processorCount"), ("BaseFunctionsInfo", "设置父对象 3000：耗时"),
            ("FunctionsInfo", "调用脚本 1000 次：耗时"),
            ("TarselMemoryAllocInfo", "1048576 Bytes"), ("BundleLoadInfo", "加载0个Bundle成功"), ("AudioClipInfo", "_mono\n耗时："),
            ("HoldsInfo", "Fight: Aim\nTime: Cast 0.5"), ("DeviceInfo", "FPS:"),
        ];
        // Both holds are set beforehand to give the HoldsInfo page something to list: "Fight: Aim"
        // and "Time: Cast 0.5".
        GameSceneManager.Instance.FightHold.Set(Holder.Aim, true);
        GameSpeed.Set(Holder.Cast, 0.5f);
        // Do fills the Content of its own page and Right turns to the next. DeviceInfo stands at
        // both ends of the list because the pages form a ring.
        foreach (var (page, result) in pages)
        {
            Tap(panel.Find($"Root/{page}/Do")!);
            Assert.Contains(result, panel.Find($"Root/{page}/Content")!.Get<Text>()!.Value);
            Tap(panel.Find("Root/Right")!);
        }
    }

    [Fact]
    public void Each_dump_of_properties_adds_a_line()
    {
        Write("GenerateData/Text.bin", new byte[4]);
        // The answers can be found again in the expected line: level 7, then 30 for id 3, 1620 for
        // id 162 and 3240 for id 324. Id 4 raises an error instead.
        Write("Scripts/manager/PlayerInfo.lua", """
            return {
              getLevel = function() return 7 end,
              getBattleValue = function() end,
              getBattleProp = function(id)
                if id == 4 then error "no such property" end
                if id % 162 == 0 or id == 3 then return id * 10 end
              end,
            }
            """);
        var dump = new PrintPHProperty(42, "Ilka");

        dump.GetProperty();
        dump.TaskID = 5;
        dump.WriteInFile();

        // The error for id 4 is reported, yet both lines are written. They differ in the TaskID, 0
        // before it was set and 5 after.
        ExpectError("no such property");
        Assert.Equal("0,42,Ilka,7,0,30,1620,3240,\n5,42,Ilka,7,0,30,1620,3240,\n", File.ReadAllText(AppPaths.PersistentData + "/PropertyInfo.txt"));
    }
}
