/*
 * Takes the player into maps and checks that the entry comes to its end and that the last map
 * leaves nothing behind. LoadScene starts GameLoadingState, which loads and then waits at
 * EnterMapResult for the server's answer before GameSceneState takes over. Enter goes through all
 * of this in one call; cases that depend on the order call LoadScene, Play and EnterMapResult
 * themselves. Scene and the state machine are shared, so what a map sets there can reach the next
 * one.
 */
using Common;
using Mirad.Engine;
using Mirad.Maths;
using Network.Messages;
using Xunit;

namespace Mirad.Tests;

public sealed class MapEntryTests : SceneTest
{
    [Fact]
    public void A_map_is_entered_when_the_server_has_answered()
    {
        LoadPlayer();
        Scene.LoadScene(Town, true, 3, 4);
        Assert.IsType<GameLoadingState>(StateMachine.Instance.CurrentState());
        // Sixty frames are enough to load the map. What still holds the player back is the missing
        // answer, as the step shows.
        Play(60);
        Assert.Equal(GameSceneManager.ELoadingStep.EnterMapResult, Scene.LoadingFlag);
        Scene.EnterMapResult(3, 4, 1);
        Play(2);
        Assert.IsType<GameSceneState>(StateMachine.Instance.CurrentState());
        Assert.Equal("town", Scenes.ActiveName);
        Assert.Equal(new Vector2(3, 4), Scene.localPlayer!.position2d);
    }

    [Fact]
    public void Only_the_entries_after_the_first_are_asked_for()
    {
        Enter(Town, 3, 4);
        Assert.Empty(Requests<U2GS_EnterMap>());
        Enter(Field, 5, 6);
        Assert.Single(Requests<U2GS_EnterMap>());
        Assert.Equal("field", Scenes.ActiveName);
        Enter(Town, 3, 4);
        Assert.Equal("town", Scenes.ActiveName);
    }

    [Fact]
    public void The_server_hears_once_of_a_download_that_ended_before_the_player_came()
    {
        DownLoadAssetHelper.DefaultDownloadCallBackFunction("", true, new MapFileData());
        // The download is over, but there is no player yet. The report has to wait for the entry,
        // and of the two updates after it only one may send it.
        DownLoadAssetHelper.Update(0.1f);
        Enter(Town, 3, 4);
        Requests<U2GS_EnterMap>();
        DownLoadAssetHelper.Update(0.1f);
        DownLoadAssetHelper.Update(0.1f);
        Assert.Equal(100u, Assert.Single(Requests<U2GS_DownloadProgress>()).m_progress);
    }

    [Theory]
    [InlineData(60)]
    [InlineData(2)]    // The answer comes before the map is loaded.
    public void Nobody_arrives_inside_of_a_wall(int framesBefore)
    {
        Ground("town", ["....####", "....####", "........", "........"]);
        Ways("town", ("WayPoint1", 0.7f, 0.7f), ("StartPoint1", 1.2f, 0.7f));
        var player = LoadPlayer();
        // The place asked for lies on the # cells, and the answer below repeats it. The player is
        // then put at StartPoint1, although WayPoint1 comes first in the list.
        Scene.LoadScene(Town, true, 3.2f, 1.7f);
        Play(framesBefore);
        Scene.EnterMapResult(3.2f, 1.7f, 1);
        Play(60);
        Assert.IsType<GameSceneState>(StateMachine.Instance.CurrentState());
        Assert.Equal(new Vector2(1.2f, 0.7f), player.position2d);
    }

    [Fact]
    public void A_map_whose_start_fails_in_part_has_its_script_all_the_same()
    {
        Scripts("");
        Write("Scripts/gamestate/BattleSceneState.lua", "return { init = note 'begun' }");
        // The signal outlives this case, so the handler is taken off right after the entry;
        // otherwise it would throw in later ones too.
        GameSig.Scene.slot_EnterScene += Fail;
        Enter(Field, 3, 4);
        GameSig.Scene.slot_EnterScene -= Fail;
        Assert.Equal("begun", Noted);
        ExpectError("It failed.");

        static void Fail(int map) => throw new InvalidOperationException("It failed.");
    }

    [Fact]
    public void The_way_into_a_map_is_walked_at_every_visit()
    {
        Table("Mapsetting", $"""
            ID,MapRes,MapAi,PathGrid,WayPoint,MapInfo_Loc,WaypointID
            {Field},field,1,field_PathGrid.bytes,field_wayPoint.bytes,field_MapInfo.xml,1
            """);
        Ways("field", ("WayPoint0", 5, 6), ("WayPoint1", 9, 6));
        for (var visit = 0; visit < 2; visit++)
        {
            // The second visit is to the same map. The player has to start at x 5 again and walk
            // to WayPoint1 at x 9, so the first walk must not count as done.
            Scene.ForceLoadSceneAssets();
            var player = Enter(Field, 5, 6);
            Play(30);
            Assert.InRange(player.position2d.x, 8.5f, 9.5f);
        }
    }

    [Theory]
    [InlineData(false, true)]
    [InlineData(true, false)]
    public void A_rule_for_the_player_ends_with_its_map(bool leaves, bool listens)
    {
        var player = Enter(Town, 3, 4);
        var rules = new GameObject("Rules").Add<MapElement.AITrigger>();
        // This kind of rule fills StandUpAction. The case that stays on the map shows that it was
        // set, without which its absence after the change would prove nothing.
        rules.m_data.Add(new() { type = MapElement.EAITriggerType.StandUpTalk, param = "1" });
        Scene.LoadLocalPlayerTrigger(rules);
        if (leaves) Enter(Field, 5, 6);
        Assert.Equal(listens, player.StandUpAction != null);
    }

    [Fact]
    public void The_scenery_of_an_open_panel_does_not_follow_the_player_to_the_next_map()
    {
        Enter(Town, 3, 4);
        Scene.SwitchDragonSceneLevel();
        Assert.True(Scene.SceneDragonRoot!.GameObject.ActiveSelf);
        Enter(Field, 5, 6);
        Assert.False(Scene.SceneDragonRoot.GameObject.ActiveSelf);
    }

    [Fact]
    public void Two_maps_with_the_same_scenery_have_ways_of_their_own()
    {
        // Both maps use the scenery "field" but have different path grids. Keeping the grid
        // because the scenery is unchanged would give one map the ways of the other.
        Table("Mapsetting", $"""
            ID,MapRes,MapAi,PathGrid,WayPoint,MapInfo_Loc,OnClient
            {Town},field,999,field_PathGrid.bytes,field_wayPoint.bytes,field_MapInfo.xml,0
            {Field},field,1,town_PathGrid.bytes,field_wayPoint.bytes,field_MapInfo.xml,0
            """);
        Ground("town", [.. Enumerable.Repeat(new string('.', 20) + new string('#', 20), 40)]);
        // The order covers coming back to the same map and changing in both directions. The entry
        // at (3, 4) is in the free left half of the grid, and (15, 5) in the blocked right half.
        foreach (var (map, isBlocked) in (ReadOnlySpan<(int, bool)>)[(Field, true), (Field, true), (Town, false), (Field, true)])
        {
            Enter(map, 3, 4);
            Assert.Equal(isBlocked, Scene.navigator!.IsBlocked(15, 5, true));
        }
        // The player logs in again.
        Scene.ForgetMap();
        Enter(Field, 3, 4);
        Assert.True(Scene.navigator!.IsBlocked(15, 5, true));
    }

    [Fact]
    public void The_air_of_other_scenery_goes_with_it()
    {
        Enter(Town, 3, 4);
        var eye = CameraManager.Instance.mainCamera!;
        var own = (eye.Far, eye.Background);
        Scene.SwitchDragonSceneLevel();
        Assert.NotEqual(own, (eye.Far, eye.Background));
        Scene.SwitchDefaultSceneLevel();
        Assert.Equal(own, (eye.Far, eye.Background));
    }

    [Theory]
    [InlineData(false, true)]
    [InlineData(true, false)]
    public void The_slow_last_blow_settles_only_its_own_map(bool leaves, bool settles)
    {
        // The blow is struck on Town. The 60 frames let it run out, and if the player has left by
        // then, its end must not settle Field.
        Scene.CameraScaleEffect(Enter(Town, 3, 4), "1,1,0.5,1,0,0");
        if (leaves) Enter(Field, 5, 6);
        Play(60);
        Assert.Equal(settles, Scene.IsSettling);
    }

    /// <summary>
    /// The player has 80,000. Against 79,000 the difference is too small to matter, against 50,000
    /// it gives 1 / 1.0012, and a zero in either column leaves the factor at 1.
    /// </summary>
    [Theory]
    [InlineData(50_000, 500, 1 / 1.0012f)]
    [InlineData(79_000, 500, 1)]
    [InlineData(0, 500, 1)]   // a dungeon that expects nothing
    [InlineData(50_000, 0, 1)]
    public void Monsters_are_fitted_to_the_strength_of_the_player(int expected, int ignored, float factor) =>
        Assert.Equal(factor, GameSceneManager.Suppression([[0, ignored, 1], [100_000, 1000, 2]], 80_000, expected, 1, 1), 1e-5f);

    [Fact]
    public void A_map_that_came_too_late_keeps_nobody_out()
    {
        Enter(Town, 2, 2);
        StateMachine.Instance.ChangeState(new LateTraveller());
        StateMachine.Instance.ChangeState(new GameSceneState());
        // The loading asked for by LateTraveller never got its state. It must not leave a mark
        // that makes the next Enter believe a map is still on its way.
        ExpectError("GameLoadingState was not started");
        Enter(Field, 3, 4);
        Assert.Equal("field", Scenes.ActiveName);
    }

    private sealed class LateTraveller : gxGameState
    {
        /// <summary>
        /// Release runs while the machine is changing to another state, so this asks for a loading
        /// state in the middle of that change.
        /// </summary>
        public override void Release() => Scene.LoadScene(Field);
        public override void Update(float dt) { }
    }

    [Fact]
    public void A_step_that_fails_keeps_nobody_out()
    {
        // No such class exists, so this part of the map can't be built. The failure is recorded in
        // Errors and the entry still goes on to its end.
        Map("town", "<component type=\"Component\" valueType=\"MapElement.Nonsense\"/>");
        Enter(Town, 3, 4);
        Assert.Contains(Errors, error => error.Contains("MapElement.Nonsense"));
        Errors.Clear();
    }

    [Fact]
    public void A_line_that_is_lost_on_the_way_sends_nobody_back_to_the_old_place()
    {
        var player = Enter(Town, 3, 4);
        Scene.LoadScene(Field, false, 5, 6);
        Play(10);
        // The line is lost ten frames into the loading, before the answer. Connecting again must
        // not bring back (3, 4), the place on Town.
        Scene.HeartBeater!.SetHeartBeatOutTime();
        Play(60);
        Scene.EnterMapResult(5, 6, 1);
        Play(10);
        Assert.Equal(new Vector2(5, 6), player.position2d);
    }

    [Fact]
    public void Without_an_answer_the_connection_counts_as_lost()
    {
        LoadPlayer();
        Scene.LoadScene(Town, true, 3, 4);
        Play(60);
        // A sign of life is not the answer to the entry. The connection still holds 150 frames
        // later, but after 220 it counts as lost and is made anew.
        Receive(new GS2U_KeepAlive());
        Play(150);
        Assert.False(Scene.HeartBeater!.IsConnecting());
        Play(70);
        Assert.True(Scene.HeartBeater.IsConnecting());
    }

    [Fact]
    public void A_fight_that_runs_by_itself_ends_with_its_map()
    {
        var player = Enter(Field, 2, 2);
        player.SetAIControl(true);
        Assert.True(player.AI!.Run);
        // The player and its AI go along to the next map, so the fight has to be stopped by the
        // change itself.
        Enter(Town, 2, 2);
        Assert.False(player.AI.Run);
    }

    [Theory, InlineData("en", "English"), InlineData("fr", "Plain")]
    public void A_language_may_have_a_level_of_its_own(string language, string sign)
    {
        Write("resources/Scenes/field.scene.xml", """<Scene><Node name="Plain"/></Scene>""");
        Write("resources/Scenes/Language/en/output/field.scene.xml", """<Scene><Node name="English"/></Scene>""");
        Write("resources/Scenes/Language/en/output/Copys/guaji.scene.xml", """<Scene><Node name="Yard"/></Scene>""");
        PackagedResources.Refresh();
        var resources = ResourcesManager.sharedInstance;
        // The resource manager is shared by the cases, so its settings are put back even if the
        // entry throws.
        var usual = (resources.LoadMode, resources.SelectedAssetsVersion);
        (resources.LoadMode, resources.SelectedAssetsVersion) = (GameLoadMode.RESOURCESLOAD, language);
        try
        {
            Enter(Field, 2, 2);
        }
        finally
        {
            (resources.LoadMode, resources.SelectedAssetsVersion) = usual;
        }
        // For "en" the level from the language folder takes the place of the usual one but keeps
        // the name "field". For "fr" there is none, so the usual level is used and no yard
        // appears.
        Assert.True(GameObject.Find(sign) != null);
        Assert.Equal("field", Scenes.ActiveName);
        Assert.Equal(language == "en", Root.ProgramRoot!.Find("[OnHookScene]/Yard") != null);
    }
}
