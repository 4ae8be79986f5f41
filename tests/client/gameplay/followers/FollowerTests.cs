/*
 * Checks when pets, shields, guards and relics exist, where they stand and whether they are seen,
 * without any fighting. The constructor writes a field map and a pet and a shield that share one
 * small model, then enters the field at (8, 8). A test names a follower on the player, lets time
 * pass with Play and reads the follower back. Naming and showing are separate steps: death, a
 * jump, the map, a setting or the level of detail can keep a named follower away until the
 * hindrance ends.
 */
using Mirad.Engine;
using Mirad.Maths;
using VeRazov;
using Xunit;
using ZuzOzidi;

namespace Mirad.Tests;

public sealed class FollowerTests : SceneTest
{
    private readonly LocalPlayer _player;

    public FollowerTests()
    {
        Table("Mapsetting", """
            ID,MapRes,MapAi,PathGrid,WayPoint,MapInfo_Loc,Show
            2001001,field,1,field_PathGrid.bytes,field_wayPoint.bytes,field_MapInfo.xml,1 1 1 1
            """);
        Write("resources/Prefabs/Thing.tree.xml", "<Node/>");
        PackagedResources.Refresh();
        // The height of 0.8 and the pet's scale of 50, which is a half, give the 0.4 at which its
        // name hangs.
        Table("Model", """
            ID,Name,Model,ModelLow,Height
            21,thing,Thing,Thing,0.8
            """);
        Table("PetBase", """
            ID,Model,BaseModel,BaseModelScale
            3,21,21,50
            """);
        Table("ShengdunShowNew", """
            ID,Model,BaseModel,SceneDeviation,MountDeviation
            4,21,21,1.5 2 90,0 1 0 90
            """);
        _player = Enter(Field, 8, 8);
    }

    /// <summary>
    /// CreateHolyShield just notes which shield it is; the object comes with the first battle value
    /// above 0, stays the same one when the value falls from 10 to 5, and goes at 0. SceneDeviation
    /// 1.5 2 gives the height of 1.5 and the radius of 2, and the changed x shows that it moves on
    /// its circle.
    /// </summary>
    [Fact]
    public void A_shield_circles_its_player_while_it_protects()
    {
        _player.CreateHolyShield(4);
        Assert.Null(_player.HolyShield);

        _player.SetBattleHolyShield(10);
        Play(2);
        var shield = _player.HolyShield!;
        var first = FromPlayer();
        Play(10);
        var later = FromPlayer();
        Assert.Equal((1.5f, 2f), (MathF.Round(later.y, 3), MathF.Round(new Vector2(later.x, later.z).Length, 3)));
        Assert.NotEqual(first.x, later.x, 0.1f);

        _player.SetBattleHolyShield(5);
        Assert.Same(shield, _player.HolyShield);
        _player.SetBattleHolyShield(0);
        Assert.Null(_player.HolyShield);

        Vector3 FromPlayer() => shield.transform!.Position - _player.position;
    }

    /// <summary>
    /// The player faces forward from (8, 8), so two behind it is (8, 6). UnloadFollowObject removes
    /// the pet but not the memory of its id, which ReCreatePet uses; an id of 0 removes it.
    /// </summary>
    [Fact]
    public void A_pet_stands_behind_its_player_and_comes_back_after_it_was_sent_away()
    {
        _player.SetDirection(Vector3.Forward);
        _player.CreatePet(3);
        // Its name is above it from the first picture on.
        Assert.Equal(0.4f, _player.Pet!.LogicBodyHeight);
        Play(2);
        Assert.Equal(new Vector2(8, 6), _player.Pet!.position2d);
        Assert.Equal((3, 0.5f), (_player.Pet.dataId, _player.Pet.BodyScale));
        _player.UnloadFollowObject();
        Assert.Null(_player.Pet);
        _player.ReCreatePet();
        Assert.Equal(3, _player.Pet!.dataId);
        _player.CreatePet(0);
        Assert.Null(_player.Pet);
    }

    /// <summary>
    /// Followers named during death are remembered without being made, and OnRevive makes them. The
    /// shield needs its battle value as well, which is also given while the player is dead.
    /// </summary>
    [Fact]
    public void Who_lies_dead_gets_new_followers_when_it_rises()
    {
        _player.SpecDead = true;
        _player.HandleDeadMsg(new Network.Messages.GS2U_Dead());
        Play(2);
        _player.CreatePet(3);
        _player.CreateHolyShield(4);
        _player.SetBattleHolyShield(10);
        Assert.Equal((null, null), (_player.Pet, _player.HolyShield));
        _player.OnRevive();
        Assert.Equal((3, 4), (_player.Pet?.dataId, _player.HolyShield?.dataId));
    }

    /// <summary>
    /// The second figure of Show is 0 for the town, and that keeps the guard out. CreateGuard is
    /// called once, before both maps, so its return in the field proves that the town did not make
    /// the player forget it.
    /// </summary>
    [Fact]
    public void A_guard_stays_away_from_a_map_that_shows_none()
    {
        Table("GuardBaseNew", "ID,Model,BaseModel\n5,21,21");
        Table("Mapsetting", $"""
            ID,MapRes,MapAi,PathGrid,WayPoint,MapInfo_Loc,Show
            {Field},field,1,field_PathGrid.bytes,field_wayPoint.bytes,field_MapInfo.xml,1 1 1 1
            {Town},town,1,town_PathGrid.bytes,town_wayPoint.bytes,town_MapInfo.xml,1 0 1 1
            """);
        ConfigManager.UnLoad();
        _player.CreateGuard(5);
        foreach (var (map, isShown) in (ReadOnlySpan<(int, bool)>)[(Town, false), (Field, true)])
        {
            Enter(map, 8, 8);
            // The check follows the player's own info, as it would come on entering a map.
            _player.SyncLocalPlayerInfo(new() { m_id = _player.code, m_dataId = 1 });
            Assert.Equal(isShown, _player.HasGuard);
        }
    }

    /// <summary>
    /// The pet comes from m_petID in the robot's first data and must carry Render at once, before
    /// any time has passed.
    /// </summary>
    [Fact]
    public void The_pet_of_a_robot_is_seen_with_it()
    {
        Table("Character_Ambit", "Index,ID,SpeedWalk\n1_0,1,200");
        var robot = Scene.LoadEntity<RobotPlayer>(new CharacterUtils.PlayerInitInfo
        {
            m_id = CharacterUtils.GenerateCode(9, ObjectType.Player), m_dataId = 1, m_petID = 3,
        })!;
        Assert.True(robot.Pet!.HasFlag(ECharacterFlag.Render));
    }

    /// <summary>
    /// Both followers are called in mid-jump. The pet exists there but lacks Render until the
    /// player has landed, while the shield has it from the start.
    /// </summary>
    [Fact]
    public void A_pet_called_during_a_jump_is_seen_after_the_landing_and_a_shield_at_once()
    {
        _player.JumpTo(new Vector3(4, 0, 8));
        Play(2);
        _player.CreatePet(3);
        _player.CreateHolyShield(4);
        _player.SetBattleHolyShield(10);
        Assert.Equal((false, true), IsSeen());
        Play(30);
        Assert.Equal((true, true), IsSeen());

        (bool, bool) IsSeen() => (_player.Pet!.HasFlag(ECharacterFlag.Render), _player.HolyShield!.HasFlag(ECharacterFlag.Render));
    }

    /// <summary>
    /// The jump takes the relic away in all three rounds, and the landing brings it back unless the
    /// setting hides it. The third round proves that a landing with the setting on does not lose
    /// the relic for later ones.
    /// </summary>
    [Fact]
    public void A_relic_that_takes_no_turns_is_back_after_a_jump_unless_the_user_hides_it()
    {
        Table("HallowsBaseNew", "ID,Model,BaseModel\n1,21,21");
        _player.InitRelic([1], false);
        foreach (var hides in (bool[])[false, true, false])
        {
            GameSettingManager.Instance.HideSelfRelic = hides;
            _player.JumpTo(new Vector3(4, 0, 8));
            Play(2);
            Assert.Null(_player.Relics!.Shown);
            Play(30);
            Assert.Equal(hides ? null : 1, _player.Relics.Shown?.dataId);
        }
    }

    /// <summary>
    /// A relic named while its player is hidden is kept but not shown, and the next sync at the
    /// default level shows the last one named. In the third case that is 0, so relic 1 from before
    /// must not come back.
    /// </summary>
    [Theory]
    [InlineData(0, 2, 2)]
    [InlineData(1, 2, 2)]
    [InlineData(1, 0, null)]
    public void Another_player_who_was_hidden_when_a_relic_was_named_is_seen_with_it(uint before, uint named, int? shown)
    {
        Table("HallowsBaseNew", "ID,Model,BaseModel\n1,21,21\n2,21,21");
        var other = Scene.LoadEntity<RemotePlayer>(new CharacterUtils.PlayerInitInfo
        {
            m_id = CharacterUtils.GenerateCode(9, ObjectType.Player), m_dataId = 1,
        })!;
        other.InitRelic([1, 2], false);
        Show(ModelLODLevel.Default);
        other.UpdateCurRelic(before);
        Show(ModelLODLevel.Hide);
        other.UpdateCurRelic(named);
        Assert.Null(other.Relics!.Shown);
        Show(ModelLODLevel.Default);
        Assert.Equal(shown, other.Relics.Shown?.dataId);

        void Show(ModelLODLevel level)
        {
            // The level is set before the sync, which then brings the followers in line with it.
            other.RenderSelfLOD = level;
            other.SyncFollowObject();
        }
    }

    /// <summary>
    /// The effect belongs to the leaving: none may be there after the relic has appeared and stood
    /// for a while, and exactly one when it is hidden. ChangeShow is quoted because its value holds
    /// a comma.
    /// </summary>
    [Fact]
    public void A_relic_leaves_the_city_s_scene_with_its_effect()
    {
        Write("resources/Prefabs/VFX/farewell.tree.xml", "<Node/>");
        PackagedResources.Refresh();
        Table("HallowsBaseNew", "ID,Model,BaseModel,ChangeShow\n1,21,21,\"slot_hit,farewell\"");
        Table("Mapsetting", $"""
            ID,MapRes,MapAi,PathGrid,WayPoint,MapInfo_Loc,Show
            {Town},town,{(int)EMapAI.MainCity},town_PathGrid.bytes,town_wayPoint.bytes,town_MapInfo.xml,1 1 1 1
            """);
        ConfigManager.UnLoad();
        Enter(Town, 8, 8);
        _player.InitRelic([1], false);
        Play(5);
        Assert.Empty(Effects("farewell"));
        _player.SetHideRelic();
        Assert.Single(Effects("farewell"));
    }

    /// <summary>
    /// Ids may come from Lua as numbers, as text or as 1.0, and the first in the list is shown. An
    /// empty list takes the relic away. One entry that cannot be read spoils the whole list, so
    /// relic 1 from before stays, although the 2 ahead of it was good.
    /// </summary>
    [Theory]
    [InlineData("{ 2, 1 }", 2)]
    [InlineData("{ '2', 1.0 }", 2)]
    [InlineData("{}", null)]
    [InlineData("{ 2, 'lamp' }", 1)]   // changes nothing, and says so
    public void A_script_names_the_relics(string ids, int? shown)
    {
        Table("HallowsBaseNew", "ID,Model,BaseModel\n1,21,21\n2,21,21");
        Scripts($"Wardrobe = {{ show = function(player) player:InitRelicForLua({ids}) end }}");
        _player.InitRelic([1], false);
        LuaConfigManager.Instance.GetCfg("Wardrobe")!.Get<LuaFunction>("show")!.Call(_player);
        if (ids.Contains("lamp")) ExpectError("Parse failure ! Content:lamp");
        Play(5);
        Assert.Equal(shown, _player.Relics!.Shown?.dataId);
    }
}
