/*
 * Plays a game that lacks a map and a monster, and follows what happens when the player wants to
 * go there. Most tests enter the city through EnterCity, ask for the field by AskForField or
 * WalkThroughGate, answer the questions that come up and end with AwaitField or a check that the
 * player stayed. Trouble is made from outside: the pack on the content server is overwritten,
 * other servers are named, the session is cut or the host reports a full disk. The pack must be
 * whole again before a test can expect the map to arrive.
 */
using System.Net;
using System.Net.Sockets;
using System.Text;
using Common;
using Mirad.Engine;
using Mirad.Sample;
using Network;
using Network.Messages;
using Xunit;

namespace Mirad.Tests;

/// <summary>What lets a player into a map whose assets are still to be downloaded, and what doesn't.</summary>
public sealed class DownloadGateTests : DownloadTest
{
    /// <summary>
    /// The screen with the download offer, and the path in it that the names of the offer's buttons
    /// and texts are appended to.
    /// </summary>
    private const string Prompt = "DownloadUserConfirm", Offer = "ComUI_Dialog_03/bgBox/";

    private static bool IsAsked => SinglePanelManger.Instance.DownLoadConfirmPanel!.GameObject.ActiveSelf;

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public async Task A_small_map_is_downloaded_when_it_is_entered(bool throughGate)
    {
        await using var servers = await EnterCity();
        Assert.False(IsHere("Scenes/Field"));
        // The wish for a map that doesn't exist is refused, and forgotten.
        Networker.Instance.SendMessage(new U2GS_RequestEnterMap { m_mapDataID = 9 });
        // Gives the refusal time to come back before the real wish is sent.
        Step(5);
        if (throughGate) WalkThroughGate(servers);
        else AskForField();
        // EnterCity lets 20 MB pass without a question by default, so the download begins at once.
        Until(() => DownLoadAssetHelper.IsGameloadingDownloadAsset);
        AwaitField();
        // Who stands there is fetched when it is first seen.
        Until(() => IsHere(Wolf) && DownLoadAssetHelper.IsDownloadFinish());
        // The clip shows that the fetched model is in use and not merely on the disk.
        Until(() => Scene.monsters.Exists(monster => monster.animation?.HasClip("attack_1") == true));
        Assert.Empty(ServerLog);

        // Out here, who declines a download has to go somewhere else.
        foreach (var size in (ReadOnlySpan<int>)[3, 7])
        {
            // The shift turns megabytes into bytes: 3 becomes 3145728 and is shown as "3.0 MB".
            // The second size shows that the text is renewed.
            SinglePanelManger.Instance.DownLoadConfirmPanel!.ShowConfirm("", size << 20);
            Assert.Contains($"{size}.0 MB", Find<Text>(Prompt, Offer + "PanelSite/Content1").Value);
        }
        // Close leads to a second question. Sure there leaves the offer open, as the check in the
        // next round shows, and Cancel puts it away.
        foreach (var answer in (string[])["Sure", "Cancel"])
        {
            Assert.True(IsAsked);
            Tap(Prompt, Offer + "Close");
            Tap(Prompt, "SecondConfirmUI/bgBox/btnSite/" + answer);
        }
        Assert.False(IsAsked);
    }

    /// <summary>
    /// Both buttons accept. Sure also lets the other downloads run and remembers that wish, while
    /// Cancel fetches the map with the rest still paused. Declining is done by Close.
    /// </summary>
    [Theory]
    [InlineData("btnSite/Sure", true)]
    [InlineData("btnSite/Cancel", false)]
    public async Task A_large_map_is_offered_alone_or_with_all_other_downloads(string answer, bool wantsAll)
    {
        await using var servers = await EnterCity(unaskedMegabytes: 0);
        AskForField();
        Until(() => IsAsked);
        Assert.False(IsHere("Scenes/Field"));
        Tap(Prompt, Offer + answer);
        Until(() => IsHere("Scenes/Field"));
        Assert.Equal((wantsAll, wantsAll), (!Downloads.IsBaseResPaused(), DownLoadAssetHelper.EnablePrefsAutoDownload()));
        AwaitField();
    }

    [Theory]
    [InlineData("Scenes/Field", 99, true)]  // belongs to the map
    [InlineData(Wolf, 2, true)]             // needed from the player's level on
    [InlineData(Wolf, 3, false)]
    public async Task The_gate_also_asks_for_what_belongs_to_the_map_or_to_the_level(string mainAsset, int level, bool needsWolf)
    {
        // The cases vary the level and the code of the main asset; the wolf's code comes last.
        // EnterCity sets the player's level to 2, so an entry for level 2 applies and one for
        // level 3 doesn't. With the field as main asset even level 99 is no hindrance.
        uint[] infos = [1, 0, (uint)level, CodeOf(mainAsset), 1, CodeOf(Wolf)];
        Write("DownloadInfos.bin", [.. infos.SelectMany(BitConverter.GetBytes)]);
        await using var servers = await EnterCity();
        AskForField();
        Until(() => DownLoadAssetHelper.IsGameloadingDownloadAsset);
        Assert.Equal(needsWolf, Downloads.GetPriorityResList(DataLevel.High)!.Any(file => file.AssetCode == CodeOf(Wolf)));

        static uint CodeOf(string asset) => AssetBundles.CodeOfBundle(AssetBundles.PathOf(asset));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task Declining_a_download_keeps_the_player_in_the_city(bool byBackKey)
    {
        // With nothing allowed unasked, even the sample's small map brings up the offer.
        await using var servers = await EnterCity(unaskedMegabytes: 0);
        AskForField();
        Until(() => IsAsked);
        if (byBackKey) GoBack();
        else Tap(Prompt, Offer + "Close");
        // Leaves time for a download or a change of map that should not happen.
        Step(30);
        Assert.Equal((City, false, 0L), (Scene.mapId, IsAsked, Downloads.GetTotalDownloadedSize()));
        // The server had already moved him.
        Assert.Equal((uint)City, servers.Ask(server => server.Players.Single().Map.Plan.Id));
    }

    [Fact]
    public async Task Changing_the_map_cancels_the_unanswered_download_offer()
    {
        await using var servers = await EnterCity(unaskedMegabytes: 0);
        AskForField();
        Until(() => IsAsked);
        Networker.Instance.SendMessage(new U2GS_RequestEnterMap { m_mapDataID = City });
        // Both waits are needed: the state is still GameSceneState when the wish is sent, so
        // waiting for that alone would end before the map has changed.
        Until(() => StateMachine.Instance.CurrentState() is GameLoadingState);
        Until(() => StateMachine.Instance.CurrentState() is GameSceneState);
        Step(30);
        Assert.Equal((City, false, 0L), (Scene.mapId, IsAsked, Downloads.GetTotalDownloadedSize()));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public async Task Who_loses_the_session_on_the_way_stays_at_the_login_when_the_map_has_arrived(bool throughGate)
    {
        await using var servers = await EnterCity();
        var pack = File.ReadAllBytes(Pack);
        // Zeros of the same length keep the download from succeeding, so it is still under way
        // when the session is cut.
        File.WriteAllBytes(Pack, new byte[pack.Length]);
        if (throughGate) WalkThroughGate(servers);
        else AskForField();
        Until(() => DownLoadAssetHelper.IsGameloadingDownloadAsset);
        Networker.Instance.Disconnect(false);
        Scene.HeartBeater!.BackToLogin();
        Until("LoginPanel");
        File.WriteAllBytes(Pack, pack);
        Until(() => IsHere("Scenes/Field"));
        // The map has arrived while the login is open. These steps would show a leftover wish to
        // enter it, before the player logs in properly.
        Step(30);
        LogInAgain();
        AwaitField();
    }

    [Theory]
    [InlineData("the session is restored")]
    [InlineData("the session is lost")]
    [InlineData("the player declines")]
    [InlineData("the disk is full")]
    public async Task Who_does_not_get_the_first_map_at_once_gets_there_later(string reason)
    {
        // Declining needs a question, so that case allows no megabytes unasked. The other cases
        // have to start downloading by themselves.
        var isAsked = reason == "the player declines";
        await using var servers = await EnterCity(unaskedMegabytes: isAsked ? 0 : 20);
        var pack = File.ReadAllBytes(Pack);
        AskForField();
        Agree();
        AwaitField();
        // EnterCity raised the level in the client's script table; here the server's hero gets it
        // as well, before the new login.
        servers.Tell(world => world.Players.Single().Hero.Level = 2);
        Restart();
        // Leaving a map full of monsters brings some managers back.
        Singletons.DestroyAll();
        // With the game closed, the map is taken away again and the pack spoiled. The server still
        // has the player in the field, so the next login leads straight to a map that is missing.
        File.Delete(ResourcesUtils.InDataFolder(AssetBundles.PathOf("Scenes/Field")));
        File.WriteAllBytes(Pack, new byte[pack.Length]);
        Launcher.Launcher.Open();
        Until(() => GameObject.Find("[ClientProxy]") != null && Downloads.IsInitialized());
        LogInAgain();
        Until(() => isAsked ? IsAsked : DownLoadAssetHelper.IsGameloadingDownloadAsset);
        switch (reason)
        {
            // The server closes the connection and the heartbeat is made to run out, so the client
            // reconnects by itself. The retry box is left open here and answered once the pack is
            // whole.
            case "the session is restored":
                servers.Tell(world => world.Players.Single().Peer!.Close());
                Scene.HeartBeater!.SetHeartBeatOutTime();
                Until(() => !Scene.HeartBeater.IsConnecting());
                Until(() => BoxLabel("retry") != null);
                break;
            case "the session is lost":
                Networker.Instance.Disconnect(false);
                Scene.HeartBeater!.BackToLogin();
                break;
            case "the player declines":
                Tap(Prompt, Offer + "Close");
                break;
            case "the disk is full":
                DownLoadAssetHelper.SetDiskInsufficient();
                Until(() => BoxLabel("QuitClear") != null);
                Tap(BoxLabel("QuitClear")!.Transform);
                break;
        }
        if (reason != "the session is restored") Until("LoginPanel");
        // Has to come before the retry or the new login, which would otherwise meet the zeros
        // again.
        File.WriteAllBytes(Pack, pack);
        if (reason == "the session is restored") Tap(BoxLabel("retry")!.Transform);
        else LogInAgain();
        Agree();
        AwaitField();

        // Takes the map alone, in the case where there is a question; elsewhere it does nothing.
        void Agree()
        {
            if (!isAsked) return;
            Until(() => IsAsked);
            Tap(Prompt, Offer + "btnSite/Cancel");
        }
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public async Task A_map_that_was_deleted_or_damaged_can_be_repaired(bool isDeleted)
    {
        await using var servers = await EnterCity();
        // Everything is fetched first, so that the missing or damaged map is a fault and not an
        // outstanding download.
        DownLoadAssetHelper.ResumeAll();
        Until(DownLoadAssetHelper.IsDownloadFinish);
        var file = ResourcesUtils.InDataFolder(AssetBundles.PathOf("Scenes/Field"));
        var whole = File.ReadAllBytes(file);
        if (isDeleted) File.Delete(file);
        else File.WriteAllBytes(file, new byte[whole.Length]);
        servers.Tell(world => world.Players.Single().Hero.Level = 2);
        AskForField();
        // Two questions follow each other, and the second appears after the first has been
        // answered.
        foreach (var answer in (string[])["BranchAuto1409", "BranchAuto1412"])
        {
            Until(() => BoxLabel(answer) != null);
            Tap(BoxLabel(answer)!.Transform);
        }
        Errors.Clear(); // About the damage.
        // The first of the two starts only repairs.
        for (var start = 1; start <= 2; start++)
        {
            // The host keeps counting, so the first restart is awaited as one call and the second
            // as two.
            Until(() => Host.CallsOf("restarAPP").Length == start);
            Restart();
            Singletons.DestroyAll();
            Launcher.Launcher.Open();
            Until(() => GameObject.Find("[ClientProxy]") != null);
            // The second start is an ordinary one without a question, and the login follows it.
            if (start == 2) break;
            Until(() => SinglePanelManger.IsCreated && BoxLabel("SURE") != null);
            Tap(BoxLabel("SURE")!.Transform);
        }
        LogInAgain();
        AwaitField();
        Assert.Equal(whole, File.ReadAllBytes(file));
    }

    /// <param name="failures">The fifth offers a restart, which the back key declines.</param>
    /// <param name="before">A question that is open when the download fails. One that comes afterwards waits, too.</param>
    [Theory]
    [InlineData(1, "")]
    [InlineData(1, "leave")]
    [InlineData(1, "repair")]
    [InlineData(5, "")]
    public async Task A_download_that_keeps_failing_waits_for_another_try(int failures, string before)
    {
        await using var servers = await EnterCity();
        var pack = File.ReadAllBytes(Pack);
        File.WriteAllBytes(Pack, new byte[pack.Length]);
        AskForField();
        // Either question is open before the download has failed, and the failure box must still
        // get its turn.
        if (before == "leave") GoBack();
        if (before == "repair") RepairAssetHelper.ShowFixAssetsMessage(true);
        // With one failure the loop ends with the retry box still open. With five it never breaks:
        // four retries are tapped, and the fifth failure brings the offer of a restart, awaited
        // below.
        for (var failure = 1; failure < 5; failure++)
        {
            Until(() => DownLoadAssetHelper.IsHighPriorityDownloadSceneAssets);
            var start = Clock.Time;
            Until(() => BoxLabel("DownloadFailTip") != null);
            // No server has the map intact, so there is nothing to wait for.
            Assert.InRange(Clock.Time - start, 0, 5);
            // Asked while the failure box is showing, so it has to wait behind it.
            RepairAssetHelper.ShowFixAssetsMessage(true);
            if (failure == failures) break;
            Tap(BoxLabel("retry")!.Transform);
        }
        Assert.False(IsHere("Scenes/Field"));

        if (failures == 5) Until(() => BoxLabel("DownloadString022") != null);
        // Made whole before the answer, since either answer starts the next try.
        File.WriteAllBytes(Pack, pack);
        if (failures == 5) GoBack();
        else Tap(BoxLabel("retry")!.Transform);
        AwaitField();
        // The questions that were waiting must not turn up in the new map.
        Assert.Null(UIManager.Instance.Questions.Shown);
    }

    [Fact]
    public async Task A_monster_that_cannot_be_fetched_keeps_nobody_from_a_map()
    {
        await using var servers = await EnterCity();
        var pack = File.ReadAllBytes(Pack);
        // One flipped bit in the wolf's first byte spoils this file and leaves the rest of the
        // pack as it was.
        pack[Downloads.BackDownloadFileList.Single(file => file.ReletePath == AssetBundles.PathOf(Wolf)).DataBegin] ^= 1;
        File.WriteAllBytes(Pack, pack);
        // Puts the wolf in demand, so that its download is tried before the map is asked for.
        Assert.False(DownLoadAssetHelper.IsAssetsExistOrDownloadImmediate(ResourcesUtils.GetAssetFullPath(Wolf, ".prefab"), out _));
        // Goes on when data has come in or the downloader is resting, so the bad file has had its
        // chance to get in the way.
        Until(() => BackDownload.IsResting || RangedTransfer.MutiDownloadedSize > 0);
        Step(20);
        AskForField();
        AwaitField();
    }

    [Fact]
    public async Task A_damaged_file_is_fetched_less_and_less_often_and_the_others_first()
    {
        await using var servers = await EnterCity();
        var wolf = Downloads.BackDownloadFileList.Single(file => file.ReletePath == AssetBundles.PathOf(Wolf));
        // The size of the other files is taken now, as it is needed below to tell their share of
        // the traffic from the wolf's.
        var (pack, others) = (File.ReadAllBytes(Pack), Downloads.BackDownloadFileList.Where(file => file != wolf).Sum(file => file.FileSize));
        pack[wolf.DataBegin] ^= 1;
        File.WriteAllBytes(Pack, pack);
        DownLoadAssetHelper.ResumeAll();
        Step(600);
        Assert.Equal((true, false), (IsHere("Scenes/Field"), IsHere(Wolf)));
        // What was loaded beyond the other files, divided by the wolf's size, gives the number of
        // its tries. If the wolf came four times, the result is 4. The lower bound shows that it
        // is tried again, the upper one that the pauses hold it back.
        Assert.InRange((RangedTransfer.MutiDownloadedSize - others) / wolf.FileSize, 3, 15);

        // Flipping the same bit again restores the byte. The wolf then arrives without anyone
        // asking for it.
        pack[wolf.DataBegin] ^= 1;
        File.WriteAllBytes(Pack, pack);
        Until(() => IsHere(Wolf));
    }

    [Fact]
    public async Task Files_that_fail_together_are_fetched_from_the_next_server()
    {
        await using var servers = await EnterCity();
        using var other = new ContentServer(File.ReadAllBytes(Pack));
        const string Refusing = "http://127.0.0.1:9";
        (RangedTransfer.DefaultCdn, RangedTransfer.BackupCdn) = (servers.ContentAddress, [Refusing, other.Url.TrimEnd('/')]);
        var start = Clock.Time;
        DownLoadAssetHelper.ResumeAll();
        Until(DownLoadAssetHelper.IsDownloadFinish);
        // The bound covers all files together, so the refusals may not add up to a long wait.
        Assert.InRange(Clock.Time - start, 0, 15);
    }

    [Fact]
    public async Task After_a_stalled_download_the_next_server_is_asked()
    {
        await using var servers = await EnterCity();
        // Port 0 lets the system choose a free one. The listener takes connections but nobody
        // reads or answers them, so the download stalls instead of being refused.
        using var silent = new TcpListener(IPAddress.Loopback, 0);
        silent.Start();
        using var other = new ContentServer(File.ReadAllBytes(Pack));
        (RangedTransfer.DefaultCdn, RangedTransfer.BackupCdn) = (servers.ContentAddress, [$"http://{silent.LocalEndpoint}", other.Url.TrimEnd('/')]);
        AskForField();
        // The stall ends in a question, and the retry has to reach a server that answers.
        Until(() => BoxLabel("retry") != null);
        Tap(BoxLabel("retry")!.Transform);
        AwaitField();
    }

    [Fact]
    public async Task An_asset_request_calls_back_once_and_the_download_progress_survives_a_restart()
    {
        await using var servers = await EnterCity();
        var whole = Downloads.GetTotalBaseResSize();
        var heard = 0;
        Assert.False(DownLoadAssetHelper.IsAssetsExistOrDownloadImmediate(ResourcesUtils.GetAssetFullPath(Wolf, ".prefab"), out var entry));
        // The call returned false, so the wolf is missing and its entry can tell when it has come.
        entry.m_downloadCallBack += () => heard++;
        Until(() => heard > 0);
        // A second call would come within these steps.
        Step(5);
        Assert.Equal(1, heard);
        Assert.IsType<GameObject>(ResourcesManager.sharedInstance.SyncLoadAsset(Wolf, ".prefab"));
        var progress = DownLoadAssetHelper.GetDownloadAssetProgress();
        // The wolf is here and the field isn't, so the progress lies strictly between nothing and
        // everything.
        Assert.InRange(progress, 0.001f, 0.999f);

        Restart();
        Launcher.Launcher.Open();
        Until(() => GameObject.Find("[ClientProxy]") != null && Downloads.IsInitialized());
        // After the restart the field alone is outstanding, yet the total still includes the wolf.
        // Otherwise the progress would jump.
        Assert.Equal(AssetBundles.PathOf("Scenes/Field"), Assert.Single(Downloads.BackDownloadFileList).ReletePath);
        Assert.Equal((whole, progress), (Downloads.GetTotalBaseResSize(), DownLoadAssetHelper.GetDownloadAssetProgress()));
        DownLoadAssetHelper.ResumeAll();
        Until(DownLoadAssetHelper.IsDownloadFinish);
    }

    [Fact]
    public async Task The_progress_panel_pauses_resumes_and_reports_the_end_once()
    {
        const string Switches = "Top/BaseResProgress/ValueBG/StopPlay/";
        await using var servers = await EnterCity();
        Downloads.OpenBaseUI();
        var panel = (DownloadUIPanel)UIManager.Instance.FindUISceneByName("DownloadAssetsPanel")!;
        var ends = 0;
        Assert.False(DownLoadAssetHelper.IsAssetsExistOrDownloadImmediate(ResourcesUtils.GetAssetFullPath(Wolf, ".prefab"), out _));
        // The wolf must be in the urgent list before the panel for it is opened.
        Until(() => Downloads.GetPriorityResList(DataLevel.High)!.Count > 0);
        Downloads.OpenHighLevelUI(() => ends++);
        panel.HideBaseProgress(false);
        Until(() => ends > 0);
        Assert.True(IsHere(Wolf));
        Assert.False(Shows("CurSceneProgress"));

        // The rest waits for the player's word, and a second touch comes too soon.
        Assert.Equal((true, false), (Shows(Switches + "Play"), IsHere("Scenes/Field")));
        // Invoked directly and not tapped, so no step passes between the two clicks. The second,
        // on Stop, is ignored and the download goes on.
        Find<Button>("DownloadAssetsPanel", Switches + "Play").Clicked.Invoke();
        Find<Button>("DownloadAssetsPanel", Switches + "Stop").Clicked.Invoke();
        Assert.Equal((true, false), (Shows(Switches + "Stop"), Downloads.IsBaseResPaused()));
        Until(() => !Shows("Top"));
        // The count is still 1 after the rest has arrived, so the callback belongs to the urgent
        // download.
        Assert.Equal((1, true), (ends, IsHere("Scenes/Field")));

        bool Shows(string path) => panel.Transform.Find(path)!.GameObject.ActiveInHierarchy;
    }

    [Fact]
    public async Task A_cancelled_urgent_download_joins_the_background_queue()
    {
        await using var servers = await EnterCity();
        var wanted = Downloads.BackDownloadFileList[0];
        BackDownload.AddDataToPool(wanted, DataLevel.High);
        DownLoadAssetHelper.ClearHighDownloadData();
        // The urgent list is empty, but the whole isn't finished: the file has gone back to the
        // others and is still to be fetched.
        Assert.Equal((true, false), (Downloads.IsHighPriorityDownloadFinish(), DownLoadAssetHelper.IsDownloadFinish()));
        DownLoadAssetHelper.ResumeAll();
        Until(DownLoadAssetHelper.IsDownloadFinish);
        Assert.True(wanted.Downloaded);
    }

    [Fact]
    public async Task Scripts_pause_the_download_and_let_it_go_on_and_the_wish_is_kept()
    {
        await using var servers = await EnterCity();
        LuaCallCS.PauseDownloadAssets();
        Step(10);
        // Pausing keeps the list of files and stores the wish not to download by itself; resuming
        // turns that wish round again.
        Assert.Equal((true, true, false), (LuaCallCS.IsDownloadPaused(), LuaCallCS.HasDownloadFileData(),
            DownLoadAssetHelper.EnablePrefsAutoDownload()));
        Assert.Equal(0, LuaCallCS.GetDownloadedSize());

        LuaCallCS.ResumeDownloadAssets();
        Until(() => !LuaCallCS.HasDownloadFileData());
        Assert.Equal((true, true), (IsHere("Scenes/Field"), DownLoadAssetHelper.EnablePrefsAutoDownload()));
        Assert.Equal(LuaCallCS.GetTotalBaseResSize(), LuaCallCS.GetDownloadedSize());
    }

    /// <param name="rounds">On a disk that was full before, the player may also try again without having made room.</param>
    [Theory]
    [InlineData(false, 1)]
    [InlineData(true, 2)]
    public async Task A_full_disk_closes_the_gate_until_the_player_has_made_room(bool wasFull, int rounds)
    {
        await using var servers = await EnterCity();
        Host.Answers["GetFreeDiskspaceMByte"] = 0.0;
        // Makes the game take up the host's new answer.
        ResourcesManager.sharedInstance.RefreshFreeDiskSize();
        if (wasFull) DownLoadAssetHelper.SetDiskInsufficient();
        AskForField();
        // In the first of two rounds the disk is still full, so asking again brings the same box.
        // Room is made in the last round, before the field is asked for.
        for (var round = 1; round <= rounds; round++)
        {
            Until(() => BoxLabel("QuitClear") != null);
            Assert.Equal((City, true), (Scene.mapId, Downloads.IsPaused()));
            Tap(BoxLabel("QuitClear")!.Transform);
            // The server had let the player go; he has to be back in the city there before he can
            // ask again.
            Until(() => servers.Ask(server => server.Players.Single().Map.Plan.Id) == City);
            Until("NewMainMenuPanel");
            if (round == rounds) Host.Answers["GetFreeDiskspaceMByte"] = 1000.0;
            AskForField();
        }
        AwaitField();
        Until(() => IsHere(Wolf));
    }

    /// <param name="asset">The bundle whose code the record claims.</param>
    [Theory]
    [InlineData("Scripts/main.lua", Wolf)]            // a script
    [InlineData("ResourceVersion.xml", Wolf)]         // says where everything comes from
    [InlineData("GenerateData/Mapsetting.bin", Wolf)] // another file than the catalogue has under this code
    public async Task The_list_cannot_have_the_game_replace_files_under_the_code_of_a_bundle(string path, string asset)
    {
        var (package, content) = Edition.Value;
        var (record, bytes) = MapFile.Write([new(path, "forged"u8.ToArray())]);
        var (map, pack) = (Encoding.ASCII.GetString(record), content["files_100.pack"]);
        // A record begins with eight numbers of ten digits, which is why the rest starts at 80.
        // The forged bytes go behind the pack, so the first two numbers grow by its length, and
        // the last becomes the bundle's code.
        var numbers = Enumerable.Range(0, 8).Select(i => long.Parse(map.AsSpan(i * 10, 10))).ToArray();
        (numbers[0], numbers[1], numbers[7]) = (numbers[0] + pack.Length, numbers[1] + pack.Length,
            AssetBundles.CodeOfBundle(AssetBundles.PathOf(asset)));
        // The first of two records for a file is the one that the game takes.
        byte[] list = [.. Encoding.ASCII.GetBytes(string.Concat(numbers.Select(number => $"{number:D10}")) + map[80..]), .. package["LocalMap.map"]];

        var reasons = new List<string>();
        // Listening has to begin before EnterCity, because the list is read while the game starts.
        Log.Message += Hear;
        await using var servers = await EnterCity(forged: (list, [.. pack, .. bytes]));
        Log.Message -= Hear;
        // One warning that begins with the path says that the record was left out.
        Assert.Single(reasons);
        Assert.DoesNotContain(Downloads.BackDownloadFileList, file => file.ReletePath == path);
        DownLoadAssetHelper.ResumeAll();
        // The rest of the list still works: the downloads finish and the real bundle arrives.
        Until(DownLoadAssetHelper.IsDownloadFinish);
        Assert.NotEqual("forged", File.ReadAllText(ResourcesUtils.InDataFolder(path)));
        Assert.True(IsHere(asset));

        void Hear(string text, string stack, LogType type)
        {
            if (type == LogType.Warning && text.StartsWith(path)) reasons.Add(text);
        }
    }

    /// <summary>
    /// Presses and releases the back key, then lets two steps pass for the game to react.
    /// </summary>
    private void GoBack()
    {
        Device.Window.Push(new InputEvent(InputEventKind.KeyDown) { Key = KeyCode.Escape });
        Device.Window.Push(new InputEvent(InputEventKind.KeyUp) { Key = KeyCode.Escape });
        Step(2);
    }

    /// <summary>
    /// Puts the player on the map's first gate in the server's world and then has the client use
    /// it. Ask waits for a result, so the move is done before the message goes out; the "is var"
    /// parts merely name the values.
    /// </summary>
    private static void WalkThroughGate(Servers servers)
    {
        servers.Ask(server => server.Players.Single() is var player && player.Map.Plan.Gates[0] is var gate ? (player.X, player.Z) = (gate.X, gate.Z)
            : default);
        NetSender.Instance.SendUseTeleporter(Codes.Teleporter(1));
    }
}
