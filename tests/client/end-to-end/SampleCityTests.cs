/*
 * Plays the client against the sample's servers and checks which figures appear in the city, on
 * other maps and inside panels. A test awaits StartServers first and then brings a character into
 * the world, often through ArriveInCity, since what follows needs a running server and a hero.
 * ComeAsAnother drops that connection and returns with a second character, so that the first is
 * left behind for the new one to see. Tests then tap panels, send messages, or read and change the
 * server's world with Ask and Tell. Until and Step let the client catch up before its state is
 * read from GameSceneManager.
 */
using Common;
using Mirad.Engine;
using Mirad.Maths;
using Mirad.Sample;
using Network.Messages;
using VeRazov;
using Xunit;
using ZuzOzidi;

namespace Mirad.Tests;

/// <summary>Who is seen in the sample's city and in its panels.</summary>
public sealed class SampleCityTests : EndToEndTest
{
    private const uint Trial = 1003;

    /// <summary>
    /// Read anew at each use, like Hero below, so a test that changes maps or logs in again gets
    /// the present scene and hero and not ones it caught earlier.
    /// </summary>
    private static GameSceneManager Scene => GameSceneManager.Instance;
    private static LocalPlayer Hero => Scene.localPlayer!;

    /// <summary>
    /// The type must match exactly, so an entity of a derived class is left out;
    /// All&lt;Character&gt;() would not return the players and monsters that derive from it. The
    /// result is a new list, which stays the same while entities come and go in the scene.
    /// </summary>
    private static List<T> All<T>() => [.. Scene.entities!.GetAll().Where(entity => entity.GetType() == typeof(T)).Cast<T>()];

    /// <summary>
    /// A missing character or one without a transform counts as undressed, so this can be polled
    /// with SingleOrDefault before anybody is there. SingleOrDefault itself still throws when there
    /// are two.
    /// </summary>
    private static bool IsDressed(Character? who) => who?.transform != null && who.transform.GetInChildren<SkinnedRenderer>() != null;

    /// <summary>
    /// Needs started servers. It ends when more than two townspeople stand in the scene, so tests
    /// may use Scene.npcs[0] afterwards without a further wait.
    /// </summary>
    private void ArriveInCity()
    {
        GameStart.Start();
        Create("Ilka");
        Until(() => Scene.npcs.Count > 2);
    }

    [Fact]
    public async Task The_new_character_is_shown_in_its_panel_and_stands_dressed_when_the_city_appears()
    {
        await using var servers = await StartServers();
        GameStart.Start();
        LogIn("Someone");
        Until("CreateRolePanel");
        Until(() => IsDressed(All<UIPatternPlayer>().SingleOrDefault()));
        // Index 0 is enough here, because SingleOrDefault in the wait above would have thrown on a
        // second figure.
        Assert.True(All<UIPatternPlayer>()[0].transform!.IsChildOf(Find<Transform>("CreateRolePanel", "Stand")));

        Find<InputField>("CreateRolePanel", "Box/Name").Value = "Ilka";
        Tap("CreateRolePanel", "Box/Create");
        Until(() => SinglePanelManger.Instance.GameLoadingPanel is { active: true });
        // Texts that come back empty are dropped; otherwise a label with nothing on it would match
        // a missing tip and the check would pass.
        var tips = Enumerable.Range(1, 3).Select(tip => TextManager.Instance.GetStringByName("LoadingTip_Txt" + tip)).Where(tip => tip.Length > 0);
        Assert.Contains(SinglePanelManger.Instance.GameLoadingPanel!.GetChildComponent<Text>("Loading/TextInfo")!.Value, tips);
        var hint = GuidePanel.StepStatue.none;
        // The first line ends the wait as soon as the loading panel is gone, so the guide is
        // looked at only while the panel covers the screen. When no GuidePanel exists, hint keeps
        // its former value, so a step that was set and then lost with its panel is still reported.
        Until(() =>
        {
            if (SinglePanelManger.Instance.GameLoadingPanel is not { active: true }) return true;
            hint = EngineObject.FindOfType<GuidePanel>()?.Step ?? hint;
            return false;
        });
        Assert.Equal(GuidePanel.StepStatue.none, hint);
        // There is no wait here on purpose of the check: the hero must be dressed in the same poll
        // in which the loading panel is found gone, or the player would see her appear bare.
        Assert.True(IsDressed(Hero));
        Assert.Empty(All<UIPatternPlayer>());
    }

    [Fact]
    public async Task A_door_shows_its_name_once()
    {
        await using var servers = await StartServers();
        ArriveInCity();
        // The ten steps give a second label the time to turn up. The check below counts labels
        // that are active and enabled, so a hidden copy does not disturb it.
        Step(10);
        Assert.Single(EngineObject.FindAllOfType<Text>(), text => text is { Value: "Amber Meadows", IsActiveAndEnabled: true });
    }

    /// <summary>Leaves a first player in the city, and comes back as another.</summary>
    private RemotePlayer ArriveAsSecond(Sample.Servers servers)
    {
        ArriveInCity();
        ComeAsAnother(servers);
        // The character left behind is what the new one sees as a remote player. This holds only
        // as long as the server keeps the lost one on the map, so tests that take long must
        // prolong that stay themselves.
        Until(() => Scene.remotePlayers.Count == 1);
        return (RemotePlayer)Scene.remotePlayers[0];
    }

    /// <summary>
    /// Expects exactly one player in the world, since Single throws otherwise, and a client that is
    /// connected. It cuts the line from the server's side, goes back to the login through the
    /// message box, and makes a character named Tamo under another account name. It returns once
    /// the main menu is open.
    /// </summary>
    private void ComeAsAnother(Sample.Servers servers)
    {
        // Somebody whose connection is lost stays on the map for a while.
        servers.Ask(world => world.Players.Single().Peer!).Close();
        // The server closes the line, so the client learns of it some frames later. The way to the
        // login is opened after the client has noticed.
        Until(() => !Network.Networker.Instance.isConnected);
        Scene.HeartBeater!.ShowGoLogin("");
        Tap(SinglePanelManger.Instance.messageBoxPanel!.Transform.Find("OkBtn")!);
        LogIn("Another");
        Until("CreateRolePanel");
        Find<InputField>("CreateRolePanel", "Box/Name").Value = "Tamo";
        Tap("CreateRolePanel", "Box/Create");
        Until("NewMainMenuPanel");
    }

    [Fact]
    public async Task Each_player_is_alone_in_the_trial()
    {
        await using var servers = await StartServers();
        ArriveInCity();
        EnterTrial();
        ComeAsAnother(servers);
        EnterTrial();
        // The server must still count both players on maps that the client runs. Without this the
        // empty list below would prove nothing, as the first player might simply have left.
        Assert.Equal(2, servers.Ask(world => world.Players.Count(player => player.Map.Plan.ClientRun)));
        Assert.Empty(Scene.remotePlayers);

        void EnterTrial()
        {
            Network.Networker.Instance.SendMessage(new U2GS_RequestEnterMap { m_mapDataID = Trial });
            // The map id alone is not enough, the arrival must be over too. The ten steps after it
            // leave time for a wrongly shown player to appear.
            Until(() => Scene.mapId == Trial && Scene.HasArrived);
            Step(10);
        }
    }

    [Fact]
    public async Task A_newcomer_arrives_beside_those_who_stand_there_already()
    {
        await using var servers = await StartServers();
        var first = ArriveAsSecond(servers);
        // At least 1.2 apart, so that the two do not stand inside each other, and at most 5, so
        // that they still count as beside each other. The next check makes sure that the search
        // for a free spot has not ended in a wall.
        Assert.InRange(Vector2.Distance(Hero.position2d, first.position2d), 1.2f, 5);
        Assert.False(Scene.navigator!.IsBlocked(Hero.position2d.x, Hero.position2d.y, true));
        Assert.Empty(ServerLog);
    }

    [Fact]
    public async Task Who_logs_in_again_on_a_walk_is_seen_where_the_new_game_begins()
    {
        await using var servers = await StartServers();
        ArriveInCity();
        using var first = new Bystander(servers);
        UntilIsHere(first);
        Until(() => Scene.FindEntity(first.Code) != null);
        // Taken from the bystander's own record before the walk begins. The final check compares
        // it with a position in the client's scene, so both must be in the same unit.
        var start = new Vector2(first.Self!.m_x, first.Self.m_y);
        first.WalkTo(start + new Vector2(0, -8));
        // Three steps are short, so that the eight units of the walk are still under way when the
        // second login comes.
        Step(3);
        // The last line looks for first.Code after this login, so the test depends on both
        // bystanders being the same character to the server.
        using var second = new Bystander(servers);
        UntilIsHere(second);
        // If the client went on with the old walk, the figure would move away from the start
        // during these steps and miss the limit of 0.5.
        Step(30);
        Assert.InRange(Vector2.Distance(start, Scene.FindEntity(first.Code)!.position2d), 0, 0.5f);
    }

    [Fact]
    public async Task Who_logs_in_where_a_house_has_been_built_begins_at_the_start()
    {
        await using var servers = await StartServers();
        using var first = new Bystander(servers);
        UntilIsHere(first);
        // Puts the player where the house stands, cuts the line and dates the loss back to the
        // earliest possible time, so that the server need not wait before it lets the player go.
        servers.Tell(world =>
        {
            var player = world.Players.Single();
            (player.X, player.Z) = (117, 113);
            player.Peer!.Close();
            player.DisconnectedAt = double.MinValue;
        });
        // The second login must find nobody left in the world. Otherwise it would take over the
        // standing player and not begin from what was kept of them.
        Until(() => servers.Ask(world => world.Players.Count == 0));
        using var second = new Bystander(servers);
        UntilIsHere(second);
        Assert.InRange(Vector2.Distance(MapSource.Middle + new Vector2(0, -9), new(second.Self!.m_x, second.Self.m_y)), 0, 5);
    }

    /// <summary>
    /// Listen is called on each poll, for a bystander's Self is filled from what it hears. Tests
    /// read Self with an exclamation mark only after this has returned.
    /// </summary>
    private void UntilIsHere(Bystander one) => Until(() =>
    {
        one.Listen();
        return one.Self != null;
    });

    [Fact]
    public async Task Where_only_one_other_is_shown_a_real_player_comes_before_townsfolk_and_their_names()
    {
        await using var servers = await StartServers();
        var first = ArriveAsSecond(servers);
        // First some robot must be shown in full; otherwise the wait for none, two lines on, could
        // end at once without the setting having done anything.
        Until(() => All<RobotPlayer>().Exists(robot => robot.RenderSelfLOD == ModelLODLevel.Default));
        GameSettingManager.Instance.SetRealPlayerSettingNum(1);
        Until(() => All<RobotPlayer>().TrueForAll(robot => robot.RenderSelfLOD != ModelLODLevel.Default));
        // With room for one, the robots have all stepped back and the real player still has the
        // default model, so the one place went to them.
        Assert.Equal(ModelLODLevel.Default, first.RenderSelfLOD);

        // Somebody rests, and sets off again.
        var stroller = All<RobotPlayer>().Find(robot => !robot.IsInHideArea)!;
        stroller.EnableAction(false);
        stroller.EnableAction(true);
        // Switching the robot off and on again must not bring its name back past the limit.
        // Raising the limit to 10 then gives the same robot its name, which shows that the limit
        // was what held it back.
        Assert.False(HUDManager.Instance.HasHUD(stroller));
        GameSettingManager.Instance.SetRealPlayerSettingNum(10);
        Until(() => HUDManager.Instance.HasHUD(stroller));
    }

    [Fact]
    public async Task Eight_friends_are_seen_among_the_townsfolk()
    {
        await using var servers = await StartServers();
        ArriveInCity();
        servers.Tell(world =>
        {
            // The hero's own look is sent eight times under the numbers 5000 to 5007, so the
            // client sees eight strangers while the server's world still holds one player.
            for (uint friend = 0; friend < 8; friend++)
            {
                var look = world.Players.Single().Look();
                look.m_id = Sample.Codes.Player(5000 + friend);
                world.Players.Single().Peer!.Send(new GS2U_PlayerList { m_info_list = [look] });
            }
        });
        Until(() => Scene.remotePlayers.Count == 8);
        // The bodies get a hundred steps to load. After that nobody may be missing one, although
        // the townsfolk compete for the same places.
        Step(100);
        Assert.All(Scene.remotePlayers, friend => Assert.True(IsDressed(friend)));
    }

    [Fact]
    public async Task A_player_who_revives_is_seen_by_the_others_again_with_the_lantern()
    {
        await using var servers = await StartServers();
        ArriveInCity();
        var player = servers.Ask(world => world.Players.Single());
        // Set before the newcomer arrives, so that the lantern is part of the first look they get
        // of this player.
        player.Hero.Relic = 1;
        ComeAsAnother(servers);
        Until(IsSeen);
        // The message goes out alone and the server's own record is not touched here; the client
        // must take the body away on the strength of it. The revival then has to bring back the
        // player together with the relic.
        servers.Tell(_ => player.Map.Send(new GS2U_Dead { m_deadActorCode = player.Code }));
        Until(() => Scene.remotePlayers.Count == 0);
        servers.Tell(_ => player.Map.SendRevival(player, 0));
        Until(IsSeen);
        Assert.Empty(ServerLog);

        // The pattern asks for exactly one remote player who shows relic 1. An empty list, a
        // second player or a missing lantern gives false and lets the wait go on.
        static bool IsSeen() => Scene.remotePlayers is [RemotePlayer { Relics.Shown.dataId: 1 }];
    }

    [Fact]
    public async Task A_player_who_comes_into_view_while_walking_is_seen_to_walk()
    {
        await using var servers = await StartServers();
        var other = ArriveAsSecond(servers);
        // The owner of this figure has lost the connection and would be taken off the map after a
        // while. A loss dated to the far end of time keeps the figure there for the whole test.
        servers.Tell(world => world.Players.Single(player => player.Code == other.code).DisconnectedAt = double.MaxValue);
        Until(() => other.IsPlaying("idle_city"));
        other.UserModelLOD = ModelLODLevel.Hide;
        // Positions travel as whole numbers, a hundred to the unit, so the walk of 5 units is sent
        // as a difference of 500 in x.
        var (from, to) = (other.position2d * 100, (other.position2d + new Vector2(5, 0)) * 100);
        servers.Tell(world => world.Players.Single(player => player.Code == other.code).Map.Send(new GS2U_MoveInfo
        {
            m_id = other.code,
            m_posInfos = [new PosInfo { m_x = (int)from.x, m_y = (int)from.y }, new PosInfo { m_x = (int)to.x, m_y = (int)to.y }],
        }));
        // Waits for 50 of the 500, half a unit, so the walk has begun but most of it is left when
        // the model is shown again. The figure must then run at once and come to rest at the end.
        Until(() => other.position2d.x * 100 > from.x + 50);
        other.UserModelLOD = ModelLODLevel.Default;
        Until(() => other.IsPlaying("run_city"));
        Until(() => other.IsPlaying("idle_city"));
        Assert.Empty(ServerLog);
    }

    [Fact]
    public async Task Wings_from_the_panel_and_a_mount_come_by_way_of_the_server()
    {
        await using var servers = await StartServers();
        ArriveInCity();
        Tap("NewMainMenuPanel", "Menu/Hero");
        Until("HeroPanel");
        Tap("HeroPanel", "Box/Wings");
        // The wings must reach both the hero in the city and her double in the panel, which shows
        // that one answer from the server serves the two.
        Until(() => Hero.IsInFlyState() && All<UIPatternPlayer>().Single().IsEquipWithWing());
        Tap("HeroPanel", "Box/Close");
        Until(() => All<UIPatternPlayer>().Count == 0);

        // Measured with the wings already on, so the later comparison is about the mount alone.
        var onFoot = Hero.Speed;
        Network.Networker.Instance.SendMessage(new U2GS_MountChangeStatus { m_mountStatus = 1 });
        Until(() => Hero.IsOnMount() && Hero.IsPlaying("idle_mount"));
        Assert.True(Hero.Speed > onFoot);

        Network.Networker.Instance.SendMessage(new U2GS_RequestEnterMap { m_mapDataID = 1002 });
        Until(() => Scene.mapId == 1002 && Scene.monsters.Count > 0 && Hero.IsInFlyState());
        // The change of map takes the mount away and the speed falls back to exactly the former
        // value, while the wait above has seen that the wings stay.
        Assert.Equal((false, onFoot), (Hero.IsOnMount(), Hero.Speed));
        // The effects in front of a body come between the two.
        Assert.Equal(RenderQuequeConfig.RemotePlayer, Queue(EquipmentType.Clothing));
        Assert.Equal(RenderQuequeConfig.SceneTranparent, Queue(EquipmentType.Wing));
        Assert.Empty(ServerLog);

        // Reads the first material of the first slot for this piece of equipment; a missing
        // renderer or material throws and fails the test.
        int Queue(EquipmentType type) => Hero.GetMateiralRender(type)!.CurMaterials![0]!.RenderQueue;
    }

    [Fact]
    public async Task After_another_login_the_hero_walks_with_her_legs()
    {
        await using var servers = await StartServers();
        ArriveInCity();
        // The panel is opened until the double is dressed and then closed, so that a second body
        // of the hero has existed before the logout. The new login must not animate what is left
        // of that one.
        Tap("NewMainMenuPanel", "Menu/Hero");
        Until(() => IsDressed(All<UIPatternPlayer>().SingleOrDefault()));
        Tap("HeroPanel", "Box/Close");
        Tap("NewMainMenuPanel", "Menu/Logout");
        LogInAgain();
        Until("NewMainMenuPanel");
        Network.Networker.Instance.SendMessage(new U2GS_RequestEnterMap { m_mapDataID = 1002 });
        Until(() => Scene.mapId == 1002 && SinglePanelManger.Instance.GameLoadingPanel is not { active: true });
        Step(20);
        // The bone is looked up below the hero that stands on the new map, since the bodies from
        // before the login are of no use here.
        var leg = KivoUtils.SearchHierarchy(Hero.transform!, "leg_L")!;
        var stood = leg.LocalRotation;
        Assert.True(Hero.SetMoveTarget(Hero.position2d + new Vector2(0, 4), null));
        Step(5);
        Assert.NotEqual(stood, leg.LocalRotation);
    }

    /// <summary>
    /// A renderer without a material gives null, which the comparison with true turns into a no.
    /// The query is lazy, so each time it is walked through it searches the scene again.
    /// </summary>
    private static IEnumerable<MeshRenderer> Scenery() =>
        EngineObject.FindAllOfType<MeshRenderer>().Where(thing => thing.SharedMaterial?.Shader.Name.Contains("TerrainObject") == true);

    [Theory, InlineData(1002), InlineData(1003)]
    public async Task What_is_faded_on_the_way_into_a_map_comes_back(uint from)
    {
        await using var servers = await StartServers();
        ArriveInCity();
        Network.Networker.Instance.SendMessage(new U2GS_RequestEnterMap { m_mapDataID = from });
        Until(() => Scene.mapId == from && SinglePanelManger.Instance.GameLoadingPanel is not { active: true });
        // In the city one stands behind the well here.
        Hero.SetPosition(new Vector3(100, 0, 104), true);
        Step(5);
        Network.Networker.Instance.SendMessage(new U2GS_RequestEnterMap { m_mapDataID = 1001 });
        Until(() => Scene.mapId == 1001 && SinglePanelManger.Instance.GameLoadingPanel is not { active: true });
        // Sixty steps give whatever was faded the time to come back. A thing still on the Hide
        // layer was forgotten during the change of map.
        Step(60);
        Assert.DoesNotContain(Scenery(), thing => thing.GameObject.Layer == LayerUtils.Hide);
    }

    [Theory, InlineData(1001), InlineData(1002)]
    public async Task Whatever_stands_between_the_camera_and_the_hero_fades(uint map)
    {
        await using var servers = await StartServers();
        ArriveInCity();
        // Arrival has already put the hero on 1001, so the request is sent for the other map
        // alone.
        if (map != Scene.mapId) Network.Networker.Instance.SendMessage(new U2GS_RequestEnterMap { m_mapDataID = map });
        Until(() => Scene.mapId == map && SinglePanelManger.Instance.GameLoadingPanel is not { active: true });
        Step(20);
        // The camera's offset from the hero is taken once and added to each tested spot, so the
        // hero need not walk there. This relies on the camera keeping the same offset all over the
        // map.
        var eye = CameraManager.Instance.mainCamera!.Transform.Position - Hero.position;
        var hiders = Scene.TriggerObjects.OfType<MapElement.SceneObjectHider>().ToList();
        // The rays below can hit only what has a collider, so the scenery is given its exact
        // shape. The ground is left out, as it would be hit without hiding anybody.
        foreach (var thing in Scenery().Where(thing => thing.Name != "Ground")) thing.GameObject.Add<MeshCollider>();

        var hits = new List<RayHit>();
        var hidden = new List<string>();
        // The grid runs from 55 to 142.5 in steps of 2.5, which makes 36 values in each direction
        // and up to 1296 spots. Blocked ones are skipped, as nobody can stand there.
        for (var x = 55f; x < 145; x += 2.5f)
        {
            for (var z = 55f; z < 145; z += 2.5f)
            {
                if (Scene.navigator!.IsBlocked(x, z, true)) continue;
                var feet = new Vector3(x, 0, z).GetTerrainPosition();
                // Collects the names of what would fade for somebody on this spot. Nothing really
                // fades during the search; the names are used to look past those things.
                var faded = hiders.Where(hider => hider.IsInTrigger(feet, out _)).SelectMany(hider => hider.m_objectList).ToHashSet();
                // A lantern's post hides nobody.
                if (Array.TrueForAll([-0.4f, 0, 0.4f], aside => IsCovered(feet + new Vector3(aside, 1.2f, 0), feet + eye, faded)))
                    hidden.Add($"{x - 100} {z - 100}: {hits[0].Collider.Name}");
            }
        }
        // All bad spots are gathered and reported together, one to a line, with the name of
        // something that a ray struck there.
        Assert.True(hidden.Count == 0, string.Join('\n', hidden));

        // The ray goes from the camera to the chest and ends there, so things behind the hero do
        // not count. CastAll fills the shared hits list again for each ray, which is why the
        // report above reads the last one.
        bool IsCovered(Vector3 chest, Vector3 camera, HashSet<string> faded)
        {
            Physics.CastAll(new Ray(camera, chest - camera), (chest - camera).Length, -1, hits);
            return hits.Exists(hit => hit.Collider is MeshCollider && !IsFaded(hit.Collider.Transform, faded));
        }

        // A thing counts as faded if it or something above it in the hierarchy is named, because a
        // hider may list a whole house while the ray strikes one wall. The climb ends with false
        // at the top.
        static bool IsFaded(Transform? thing, HashSet<string> faded) =>
            thing != null && (faded.Contains(thing.Name) || IsFaded(thing.Parent, faded));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)] // as a dialogue does
    public async Task The_players_double_practises_until_its_panel_closes_or_is_hidden(bool isHidden)
    {
        await using var servers = await StartServers();
        ArriveInCity();
        Tap("NewMainMenuPanel", "Menu/Hero");
        Until(() => All<CreateMonster>().Count > 0);
        var first = All<CreateMonster>();
        Assert.False(Scene.npcs[0].HasFlag(ECharacterFlag.Render));
        Until(() => first.Exists(monster => monster.IsEntityState((uint)EntityState.BeAttacked)));
        // All monsters of the first group are killed at once. The next wait then wants exactly
        // two, neither of them from that group, so a corpse that lingers does not pass for a
        // newcomer.
        foreach (var monster in first) CombatUtils.TriggerDead(monster, All<CreatePlayer>()[0]);
        Until(() => All<CreateMonster>() is [_, _] group && !group.Intersect(first).Any());

        if (isHidden) UIManager.Instance.HideTopScene(UISceneChain.UnDefine);
        else Tap("HeroPanel", "Box/Close");
        Until(() => All<CreateMonster>().Count + All<CreatePlayer>().Count == 0);
        Assert.True(Hero.HasFlag(ECharacterFlag.Render) && Scene.npcs[0].HasFlag(ECharacterFlag.Render));

        // Brings back what was hidden in the one case. The panel must open again in both, with a
        // double whose object is really active.
        UIManager.Instance.ShowBeHideScene();
        Tap("NewMainMenuPanel", "Menu/Hero");
        Until(() => All<CreateMonster>().Count > 0 && All<UIPatternPlayer>() is [{ transform: { GameObject.ActiveInHierarchy: true } }]);
        Assert.Empty(ServerLog);
    }

    [Theory]
    [InlineData(null, 1002)]
    [InlineData(33, 2003)]
    public async Task A_skill_is_shown_again_and_again_in_a_picture(int? dragon, uint skill)
    {
        await using var servers = await StartServers();
        ArriveInCity();
        Scene.SwitchDragonSceneLevel();
        var picture = dragon is { } model ? Scene.TestDragonSkill(model, 200, 100, skill) : Scene.TestPatternSkill(200, 100, skill);
        // The picture's figure is a CreatePlayer or, for a dragon, a UIPatternDragon.
        // Assert.Single over both kinds also fails if a second caster was made.
        var (caster, camera) = (Assert.Single(All<CreatePlayer>().Concat<Character>(All<UIPatternDragon>())),
            GameObject.Find("skill/Camera")!.Get<Camera>()!);
        Assert.Same(picture, camera.Target);
        // The skill is asked for once above, so seeing it begin and end twice shows that the
        // picture repeats it by itself.
        for (var round = 0; round < 2; round++)
        {
            Until(() => caster.CurrentSkill?.SkillID == skill);
            Until(() => caster.CurrentSkill == null);
        }
        const uint Other = 2001;
        // Asks for another skill without closing the picture first; the same caster must change
        // over to it.
        _ = dragon is { } kept ? Scene.TestDragonSkill(kept, 200, 100, Other) : Scene.TestPatternSkill(200, 100, Other);
        Until(() => caster.CurrentSkill?.SkillID == Other);
        Scene.ClosePriviewWindow();
        // A repetition that was still waiting would start within these steps and show up in the
        // check below.
        Step(60);
        Assert.Equal((false, null, 0), (camera.Enabled, caster.CurrentSkill, All<CreateMonster>().Count));
        Assert.Empty(ServerLog);
    }

    [Fact]
    public async Task Townsfolk_stroll_from_place_to_place_past_the_statue_and_go_while_they_are_switched_off()
    {
        await using var servers = await StartServers();
        ArriveInCity();
        Until(() => All<RobotPlayer>().Count == 7 && IsDressed(All<GeneralPlayer>().SingleOrDefault()));
        // Where each robot stood at first, so that the wait below can tell a finished stroll from
        // somebody who never left.
        var starts = All<RobotPlayer>().ToDictionary(robot => robot, robot => robot.position2d);
        var walkers = new HashSet<RobotPlayer>();
        // The dice decide who goes, and where.
        Until(() =>
        {
            // Remembers whoever has been seen moving in any poll. The wait ends when one of them
            // stands still, more than 1 from where they began and within 0.6 of a known place, so
            // a pause on the way is not enough.
            walkers.UnionWith(starts.Keys.Where(robot => robot.IsMoveState()));
            return walkers.Any(walker => !walker.IsMoveState() && Vector2.Distance(starts[walker], walker.position2d) > 1
                && AutoRobotManager.Instance.placeInfos.Values.Any(place => walker.GetDistance2d(place) < 0.6f));
        });

        // Riders far away change their models, and must not lose their places over it.
        Step(200);
        Assert.All(All<RobotPlayer>(), robot => Assert.InRange(Vector2.Distance(robot.position2d, Sample.MapSource.Middle), 0, 50));

        // Medium quality must clear the robots away, and going back to High must bring the same
        // number, seven, again.
        GameSettingManager.Instance.SetGameQuality((int)GameSettingManager.EGameQuality.Medium);
        Step(100);
        Assert.Empty(All<RobotPlayer>());
        GameSettingManager.Instance.SetGameQuality((int)GameSettingManager.EGameQuality.High);
        Until(() => All<RobotPlayer>().Count == 7);
    }

    [Fact]
    public async Task A_photo_leaves_out_who_is_not_wanted_and_a_phantom_fades()
    {
        await using var servers = await StartServers();
        GameStart.Start();
        Create("Ilka");
        // The setting is made before the others have appeared, which is why ArriveInCity is not
        // used here. Somebody who comes into view later must be left out as well.
        Scene.InitPhotoSetting();
        Scene.PhotoSetting(GameSceneManager.OtherPlayersIndex, false);
        var (look, peer) = servers.Ask(world => (world.Players.Single().Look(), world.Players.Single().Peer!));
        // With another code the client takes the hero's own look for that of a different player.
        look.m_id = Sample.Codes.Player(5000);
        Until(() => Scene.npcs.Count > 2);
        servers.Tell(_ => peer.Send(new GS2U_PlayerList { m_info_list = [look] }));
        Until(() => Scene.remotePlayers.Count == 1);
        Step(20);
        // The two settings are independent: the other player is out of the picture while the
        // townspeople are still in it, until their own setting is switched off below.
        Assert.Equal((false, true), (Scene.remotePlayers[0].HasFlag(ECharacterFlag.Render), Scene.npcs[0].HasFlag(ECharacterFlag.Render)));
        Scene.PhotoSetting(GameSceneManager.NpcsIndex, false);
        Assert.DoesNotContain(Scene.npcs, npc => npc.HasFlag(ECharacterFlag.Render));

        Scene.ResetPhotoSetting();
        Assert.All(Scene.npcs.Concat(Scene.remotePlayers),
            other => Assert.True(other.HasFlag(ECharacterFlag.Render) && other.HasFlag(ECharacterFlag.Active)));

        Hero.CreatePhantom();
        Step();
        // The phantom must have a material of its own; if it shared the hero's, fading it would
        // fade her too.
        Assert.True(GameObject.Find("Phantom")!.GetInChildren<SkinnedRenderer>()!.SharedMaterial
            != Hero.transform!.GetInChildren<SkinnedRenderer>()!.SharedMaterial);
        // Three steps more than the longest fade, after which no object of that name may be left.
        Step(GameConfigManager.Instance.MaxFadeFrame + 3);
        Assert.True(GameObject.Find("Phantom") == null);
    }
}
