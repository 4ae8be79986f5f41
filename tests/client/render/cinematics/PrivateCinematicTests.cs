/*
 * Drives cinematics that belong to one character: skill clips, boss entrances and deaths, and
 * clips a script plays on a model. Some tests build a PrivateCinematic by hand and take it through
 * load, init, start and update in that order; others let skills, births and deaths start it
 * through config tables. They check the camera, layers, fight pause and callbacks both during the
 * clip and after it, since the end has to give back what the clip took. Entrances are cached
 * statically by monster id, so the cache is emptied after each test.
 */
using Mirad.Engine;
using Mirad.Maths;
using Network.Messages;
using UniCinematic;
using VeRazov;
using VisualEffect;
using Xunit;

namespace Mirad.Tests;

public sealed class PrivateCinematicTests : CinematicTest
{
    /// <summary>
    /// Writes the tables for monster 31 with its entrance and death clips. Extra columns go in more
    /// and their cells in values; both must begin with a comma and hold the same number of entries,
    /// or the row no longer fits its header.
    /// </summary>
    private void Bosses(string born = "", string dead = "", string more = "", string values = "")
    {
        Table("Model", "ID,Model\n1,Stage/box");
        Table("MonsterBase", $"""
            ID,Name,Type,MonsterType,Model,ModelScal,Camp,DieEffect,AttrBase,BornCinematicsPath,DeadCinematicsPath{more}
            31,boss,0 0,4,1,1,2,999,1 1000,{born},{dead}{values}
            """);
        // CoinFlaseDrop is 3 here, and the loot test counts three dropped items.
        Table("DungeonBaseNew", $"ID,MoneyPara,CoinFlaseDrop\n{Field},1 500,3");
        Table("Item", "ID,Name\n1001,Gold");
        Table("ExpDistribution", "ID,StandardMoney\n0,1\n1,1");
    }

    /// <summary>
    /// The key is 0 1 4 as seen from the host. He stands at 10 0 10 turned by 90, so his forward is
    /// +x and the camera lands at 14 1 10; his size of 3 must not stretch the 4 to 12. An orbit of
    /// 90 turns the offset on to -z, giving 10 1 6. Unbound, the key is taken as world coordinates.
    /// </summary>
    [Theory]
    [InlineData(true, 0, 14, 1, 10)]
    [InlineData(true, 90, 10, 1, 6)]
    [InlineData(false, 0, 0, 1, 4)]
    public void The_camera_counts_from_its_host_whatever_its_size(bool bound, int orbit, float x, float y, float z)
    {
        Fighter();
        var wolf = Wolf(1, 10, 10);
        (wolf.transform!.Position, wolf.transform.EulerAngles, wolf.transform.LocalScale) = (new(10, 0, 10), new(0, 90, 0), Vector3.One * 3);
        var cinematic = new PrivateCinematic(wolf);
        cinematic.LoadCinematic(Cinematic("own",
            $"clip A loops\nactor Me self\n0 orbit {orbit}\n0 time 0.5 off on\n0 world off\ncamera\n2 place 0 1 4"));
        cinematic.InitCinematic("A", null, null, bound);
        cinematic.StartCinematic(-1, true);
        cinematic.UpdateCinematic(3);
        Near(new(x, y, z), Eye.Transform.Position);
        // World off stops the local player but not the host, who has to go on acting in his own
        // clip.
        Assert.Equal((0.5f, true, false), (Clock.Scale, wolf.HasFlag(ECharacterFlag.Active), Scene.localPlayer!.HasFlag(ECharacterFlag.Active)));

        // The clip is marked as looping, yet a private one is over once its last key has passed.
        // Its end must also undo the clock scale, the inactivity and the host's layer.
        cinematic.UpdateCinematic(4);
        Assert.Equal((true, 1f, true), (cinematic.IsCinematicEnd(), Clock.Scale, Scene.localPlayer.HasFlag(ECharacterFlag.Active)));
        Assert.Equal(LayerUtils.RemotePlayer, wolf.Layer);
    }

    /// <summary>
    /// The host is moved by 5 along x between two updates. A bound camera has to move by the same
    /// 5, while after the hand-back at frame 1 it no longer belongs to the clip and moves by 0.
    /// </summary>
    [Theory]
    [InlineData("", 5)]
    [InlineData("1 hand-back 1 1", 0)]
    public void The_camera_goes_with_its_host_between_the_clips_frames_until_it_is_handed_back(string command, float metres)
    {
        Fighter();
        var wolf = Wolf(1, 10, 10);
        var cinematic = new PrivateCinematic(wolf);
        cinematic.LoadCinematic(Cinematic("own", $"clip A\ncamera\n0 place 0 1 4\n{command}\n60 zoom 30"));
        cinematic.InitCinematic("A", null, null, true);
        cinematic.StartCinematic(-1, true);
        cinematic.UpdateCinematic(3);
        var place = Eye.Transform.Position;
        wolf.transform!.Position += new Vector3(5, 0, 0);
        cinematic.UpdateCinematic();
        Near(place + new Vector3(metres, 0, 0), Eye.Transform.Position);
    }

    /// <summary>
    /// The first number of hand-back picks the way: 0 returns at once, as does a clip without the
    /// command, 1 glides back and so is away at the end but home later, and 2 leaves the camera
    /// where it is. The field of view returns in all four cases, even when the position does not.
    /// </summary>
    [Theory]
    [InlineData("", true, true)]
    [InlineData("9 hand-back 0 0", true, true)]
    [InlineData("9 hand-back 1 1", false, true)]
    [InlineData("9 hand-back 2 1", false, false)]
    public void The_camera_comes_back_from_a_private_cinematic_at_once_or_slowly_or_stays(string command, bool isBackAtOnce, bool isBackLater)
    {
        Cinematic("own", $"clip A\ncamera\n0 place 0 1 4\n8 place 0 1 4\n{command}\n10 zoom 30");
        // The skill row ties the player's action to the file written above, which lets
        // PlayCinematic on the player find clip A without a PrivateCinematic built here.
        Table("SkillActionnew", "ID,SkillType,Animations,DurationTimes,CinematicPath\n1001,1,\"attack,1,1\",1,Cinematics/own.byte");
        var player = Fighter();
        Fight(3);
        var (usual, lens) = (Eye.Transform.Position, Eye.FieldOfView);
        Assert.True(player.PlayCinematic("A", null, null, true));
        Fight(0.2);
        Assert.False(IsBack());
        while (!player.IsCinematicEnd()) Fight(0.1);
        Assert.Equal(isBackAtOnce, IsBack());
        Fight(3);
        Assert.Equal((isBackLater, lens), (IsBack(), Eye.FieldOfView));

        bool IsBack() => Vector3.Distance(usual, Eye.Transform.Position) < 0.1f;
    }

    [Fact]
    public void Who_has_posed_in_a_cinematic_stands_as_usual_afterwards()
    {
        // The model has both an idle and a bow clip, so the test can tell the pose of the
        // cinematic from the usual one.
        Write("resources/Prefabs/Stage/box.tree.xml", """
            <Animation><Clip name="idle"><K v="scale" k="0:1 1:1"/></Clip><Clip name="bow"><K v="scale" k="0:1 1:1"/></Clip></Animation>
            """);
        PackagedResources.Refresh();
        Table("Model", "ID,Model,ModelLow\n1,Stage/box,Stage/box");
        Fighter();
        var wolf = Wolf(1, 10, 10);
        Fight(1);
        var cinematic = new PrivateCinematic(wolf);
        cinematic.LoadCinematic(Cinematic("own", "clip A\nactor Me self\n0 play bow Loop\n2 freeze on\n9 end off"));
        cinematic.InitCinematic("A", null, null, false);
        cinematic.StartCinematic(-1, true);
        cinematic.UpdateCinematic(4);
        Assert.True(wolf.IsPlaying("bow"));
        cinematic.UpdateCinematic(12);
        Fight(0.5);
        // The clip froze the animation at frame 2. Checking only for idle would miss a character
        // that plays idle but stands still, hence the speed of 1.
        Assert.Equal((true, 1f), (wolf.IsPlaying("idle"), wolf.animation!.animationState!.Speed));
    }

    /// <summary>
    /// The player hangs on a model that exists only for the clip. He must be taken off it before it
    /// goes, or he would be destroyed along with his parent.
    /// </summary>
    [Fact]
    public void Who_is_carried_in_his_own_cinematic_outlives_the_one_who_carries_him()
    {
        var player = Fighter();
        var place = player.position;
        var cinematic = new PrivateCinematic(player);
        cinematic.LoadCinematic(Cinematic("own", """
            clip A
            actor Eagle model Prefabs/Stage/box
            1 carry Me slot_hit 0
            4 place 0 9 0
            actor Me self
            4 show on
            """));
        cinematic.InitCinematic("A", null, null, false);
        cinematic.StartCinematic(-1, true);
        cinematic.UpdateCinematic(3);
        Assert.Equal("slot_hit", player.gameObject!.Transform.Parent!.Name);
        cinematic.UpdateCinematic(9);
        // Two more frames pass before the check, so that a loss of the player which shows only a
        // frame later is noticed too.
        Play(2);
        Assert.True(cinematic.IsCinematicEnd() && player.gameObject != null && player.gameObject.ActiveInHierarchy);
        Near(place, player.position);
        var clothes = new GameObject("Clothes");
        // Changing the clothing after the clip must put a capsule collider on the new object,
        // because areas notice the player by it.
        player.characterSkin!.DoModelSwitch(player.characterSkin.Get(EquipmentType.Clothing)!, clothes.Transform);
        Assert.True(clothes.Get<CapsuleCollider>() != null, "No area notices the player.");
    }

    [Fact]
    public void A_script_lets_a_model_play_its_own_cinematic_from_this_frame_on_and_hears_of_the_end()
    {
        Scripts("");
        Fighter();
        Cinematic("own", "clip A\ncamera\n0 place 0 1 4\n9 place 0 1 4");
        var model = Scene.CreateUIPatternPlayer(new() { m_dataId = 1 })!;
        Fight(0.3);
        // In these scripts note 'end' returns a function that adds the word to Noted when called,
        // so it can be handed over as the callback.
        Write("Scripts/play.lua", """
            return { play = function(model, clip) LuaCallCS.PlayPrivateCinematic(model, 'own.byte', clip, note 'end') end }
            """);
        using var script = LuaScriptManager.GetInstance().RunIns("play.lua")!;
        script.RawGetFunction("play")!.Call(model, "A");
        // No frame has run since the call, so the camera must already be at its first key when the
        // script call returns.
        Near(new(0, 1, 4), Eye.Transform.Position);
        Assert.Equal("", Noted);
        Fight(1);
        Assert.Equal("end", Noted);
        // A clip that does not exist, and further down a model that is already destroyed, must
        // call back at once. A script that waits for the end would otherwise wait for good.
        script.RawGetFunction("play")!.Call(model, "Lost");
        Assert.Equal("end end", Noted);
        Scene.DestoryObject(model);
        Fight(0.3);
        script.RawGetFunction("play")!.Call(model, "A");
        Assert.Equal("end end end", Noted);
    }

    /// <summary>
    /// Loot waits only while a death clip plays. Fall with no other boss alive pauses the battle
    /// and holds the drop back; with a second boss alive, or with the clip Lost that no file has,
    /// the three items lie there at once. After Fight(2) all cases must agree.
    /// </summary>
    [Theory]
    [InlineData("Fall", false, true)]
    [InlineData("Fall", true, false)] // another lives on, so that this death ends nothing
    [InlineData("Lost", false, false)]
    public void A_boss_drops_its_loot_after_its_cinematic_and_also_without_one(string cinematic, bool hasCompany, bool isInCinematic)
    {
        Bosses(dead: cinematic);
        // The monster row gives only the name of the clip. The file that holds it is
        // box_cinematic, and the boss's model is Stage/box.
        Cinematic("box_cinematic", "clip Fall\ncamera\n8 place 0 1 4");
        var player = Fighter();
        var boss = Wolf(1, 10, 10);
        if (hasCompany) Wolf(2, 12, 12);
        boss.HandleDeadMsg(new GS2U_Dead { m_killerCode = player.code });
        Assert.Equal((isInCinematic, isInCinematic), (BattleManager.Instance.Pause, Scene.dropItems.Count == 0));
        Fight(2);
        Assert.Equal((false, 3), (BattleManager.Instance.Pause, Scene.dropItems.Count));
    }

    /// <summary>
    /// Both bosses share one cached cinematic, which has a single host at a time. The first to be
    /// born becomes host and the second has to wait for its turn, hidden or not, until the first
    /// has entered.
    /// </summary>
    [Fact]
    public void Bosses_of_a_kind_enter_one_after_the_other()
    {
        Bosses(born: "Enter");
        Fighter();
        var shared = new PrivateCinematic();
        shared.LoadCinematic(Cinematic("map", "clip Enter\ncamera\n20 place 0 1 4"));
        PrivateCinematic.CachePrivateCinematic(31, shared);
        var (first, second) = (Wolf(1, 10, 10), Wolf(2, 12, 12));
        var entered = new List<Character>();
        first.BirthEnd += () => entered.Add(first);
        second.BirthEnd += () => entered.Add(second);
        Assert.Equal((true, LayerUtils.Hide, first), (Scene.IsCombatWait, first.Layer, shared.host));
        // The limit of 100 frames makes a missing entrance fail the test instead of hanging it.
        for (var i = 0; i < 100 && entered.Count == 0; i++) Play(1);

        // The cinematics outlive the one who played them.
        first.Uninitialize();
        Play(100);
        Assert.Equal([first, second], entered);
        Assert.Equal((false, false), (Scene.IsCombatWait, BattleManager.Instance.Pause));
        Assert.NotEqual(LayerUtils.Hide, second.Layer);
    }

    /// <summary>
    /// The entrance comes from the cinematic cached for monster 31, while the bite comes from the
    /// boss's own skill: ActiveSkills holds 2001, and action row 2001 points to bite.byte with its
    /// clip attack. Using the shared one for the entrance must not keep his own from being loaded.
    /// </summary>
    [Fact]
    public void A_boss_has_its_own_cinematics_after_its_entrance()
    {
        Bosses(born: "Enter", more: ",IsCinematics,ActiveSkills", values: ",1,2001");
        Skills("1001,1001,0 0 1,2 0 0 3,0 500 0 1 0,0 3,1 10000 0\n2001,2001,0 0 2,2 0 0 1,0 2000 0 1 1000,0 2,1 10000 0");
        Cinematic("bite", "clip attack\ncamera\n9 zoom 30");
        Table("SkillActionnew", "ID,SkillType,Animations,DurationTimes,CinematicPath\n2001,1,\"attack,1,1\",1,Cinematics/bite.byte");
        Fighter();
        var shared = new PrivateCinematic();
        shared.LoadCinematic(Cinematic("map", "clip Enter\ncamera\n20 place 0 1 4"));
        PrivateCinematic.CachePrivateCinematic(31, shared);
        var boss = Wolf(1, 10, 10);
        Assert.False(boss.IsCinematicEnd());
        Fight(2);
        Assert.True(boss.IsCinematicEnd());
        Assert.True(boss.PlayCinematic("attack", null, null, true));
    }

    /// <summary>
    /// The skill's clip has 20 frames and the story 60. When the story starts, the hold of the
    /// great skill must give way to that of the cinematic, so that the earlier end of the skill
    /// does not release the fight while the story still runs.
    /// </summary>
    [Fact]
    public void A_story_that_begins_during_a_great_skill_holds_the_fight_to_its_own_end()
    {
        Cinematic("slash", "clip attack\ncamera\n20 zoom 30");
        Table("SkillActionnew", "ID,SkillType,Animations,DurationTimes,CinematicPath\n1001,1,\"attack,1,1\",1,Cinematics/slash.byte");
        var player = Fighter();
        Cinematics.LoadCinematic(Cinematic("story", "clip Story\ncamera\n60 zoom 30"));
        player.UseSkill(Slash, [Wolf(1, 3, 2).code], 0);
        Fight(0.3);
        Assert.True(Scene.FightHold.IsHeldBy(Holder.GreatSkill));
        Assert.True(Scene.TryStartCinematic("Story"));
        Fight(1);
        Assert.Equal(("Cinematic", "Cinematic"), ($"{Scene.FightHold}", $"{UIManager.Instance.ScreenHold}"));
        Fight(2);
        Assert.Equal((false, false), (Scene.FightHold.IsHeld, UIManager.Instance.ScreenHold.IsHeld));
    }

    /// <summary>
    /// During the clip the player is on the cinematic layer, his target is highlighted and a
    /// monster that is no target is hidden. The fight is paused meanwhile, yet the hit must still
    /// cost the target health.
    /// </summary>
    [Fact]
    public void A_great_skill_hides_the_others_holds_the_fight_and_still_hits()
    {
        Cinematic("slash", "clip attack\nactor Me self\n0 hide off 3\ncamera\n0 place 0 2 5\n20 zoom 30");
        Table("SkillActionnew",
            "ID,SkillType,Animations,DurationTimes,FaceToTarget,CanMove,CinematicPath\n1001,1,\"attack,1,1\",1,1,0,Cinematics/slash.byte");
        var player = Fighter();
        var (near, far, hidden) = (Wolf(1, 3, 2), Wolf(2, 15, 15), Wolf(3, 3, 3));
        // This wolf is hidden by the settings before the skill and is also one of its targets. The
        // skill's end may lift only its own hiding, so the wolf appears only after the settings
        // release it.
        hidden.Hide(Holder.Settings, true);
        player.UseSkill(Slash, [near.code, hidden.code], 0);
        Fight(0.2);
        Play(3);
        Assert.Equal((LayerUtils.Cinematic, LayerUtils.HightLightPlayer, LayerUtils.Hide), (player.Layer, near.Layer, far.Layer));
        Assert.True(BattleManager.Instance.Pause);
        for (var i = 0; i < 100 && !player.IsCinematicEnd(); i++) Fight(0.1);
        Assert.Equal((LayerUtils.LocalPlayer, LayerUtils.RemotePlayer, LayerUtils.RemotePlayer), (player.Layer, near.Layer, far.Layer));
        Assert.Equal((false, true), (BattleManager.Instance.Pause, near.BattleHp < near.MaxHP));
        Assert.Equal(LayerUtils.Hide, hidden.Layer);
        hidden.Hide(Holder.Settings, false);
        Assert.Equal(LayerUtils.RemotePlayer, hidden.Layer);
    }

    /// <summary>
    /// Prepares skill action 1001 with the given timeline and a cinematic whose last camera key is
    /// at frames. Choosing the two apart lets either the highlight or the cinematic last longer.
    /// </summary>
    private LocalPlayer GreatSkill(string timeline, int frames)
    {
        Cinematic("slash", $"clip attack\nactor Me self\n0 hide off 3\ncamera\n0 place 0 2 5\n{frames} zoom 30");
        Action(1001, timeline + "\narea Circle 4");
        Table("SkillActionnew",
            "ID,SkillType,Animations,DurationTimes,FaceToTarget,CanMove,CinematicPath\n1001,1,\"attack,1,1\",1,1,0,Cinematics/slash.byte");
        var player = Fighter();
        CameraManager.Instance.SetCameraTarget(player, true);
        return player;
    }

    /// <summary>
    /// The shift comes before the and, so the layer's own bit is tested: for layer 8 a mask of 256
    /// gives 1. One camera that draws the layer is enough, whichever it is.
    /// </summary>
    private static bool IsSeen(Character who) => Camera.All.ToArray().Any(camera => (camera.CullingMask >> who.Layer & 1) != 0);

    /// <summary>
    /// The cinematic ends at frame 8 but the highlight only at 25. In between the skill still runs,
    /// and both the player and the wolf must be visible with the usual lens; the exact layer and
    /// mask are compared only after the highlight is over.
    /// </summary>
    [Fact]
    public void Everybody_is_seen_again_after_a_great_skill_whose_highlight_outlasts_its_cinematic()
    {
        var player = GreatSkill("3 PostProcess 15 0 0 0 0 0.8 0.1 5 1\n25 PostProcess ends 15", frames: 8);
        var wolf = Wolf(1, 12, 12);
        var (lens, mask) = (Eye.FieldOfView, Eye.CullingMask);
        player.UseSkill(Slash, null, 0);
        while (player.IsCinematicEnd()) Play(1);
        while (!player.IsCinematicEnd())
        {
            Fight(0.1);
            Assert.True(IsSeen(player));
        }
        Assert.Equal((true, true, lens, true), (IsSeen(player), IsSeen(wolf), Eye.FieldOfView, player.CurrentSkill != null));
        Fight(2);
        Assert.Equal((LayerUtils.LocalPlayer, mask, lens), (player.Layer, Eye.CullingMask, Eye.FieldOfView));
    }

    /// <summary>
    /// The boss has one point of health, so the hit at frame 8 starts his death clip while the
    /// skill's highlight is on and its end at frame 12 is still to come. Neither that end nor the
    /// longer skill cinematic may touch the lens of 20 or bring players back into the mask.
    /// </summary>
    [Fact]
    public void The_last_blow_does_not_change_the_picture_of_a_boss_that_falls()
    {
        Bosses(dead: "Fall");
        Cinematic("box_cinematic", "clip Fall\ncamera\n0 zoom 20\n60 zoom 20");
        var player = GreatSkill("3 PostProcess 15 0 0 0 0 0.8 0.1 5 1\n8 Hit\n12 PostProcess ends 15", frames: 60);
        var boss = Wolf(1, 3, 2);
        boss.SetBattleHP(1, HPUpdateType.Normal);
        player.UseSkill(Slash, [boss.code], 0);
        while (boss.IsCinematicEnd()) Fight(0.1);
        Assert.False(VisualEffectManager.Instance.IsEffectComponentEnabled((int)CVisualEffectType.Fade));
        for (; !boss.IsCinematicEnd(); Fight(0.1)) Assert.Equal((20, 0), (Eye.FieldOfView, Eye.CullingMask & LayerUtils.Players_Mask));
    }

    /// <summary>
    /// The host stands at 10 0 10 facing +x, so an effect at 0 1 4 appears at 14 1 10. The slot
    /// effect names slot_none and is placed at the host himself.
    /// </summary>
    [Fact]
    public void Effects_of_a_private_cinematic_stand_before_its_host_or_on_it()
    {
        Fighter();
        var wolf = Wolf(1, 10, 10);
        (wolf.transform!.Position, wolf.transform.EulerAngles) = (new(10, 0, 10), new(0, 90, 0));
        var cinematic = new PrivateCinematic(wolf);
        cinematic.LoadCinematic(Cinematic("own", """
            clip A
            actor Me self
            0 effect Prefabs/Stage/spark  0 1 4  0 0 0  1 1 1  Cinematic
            0 slot-effect Prefabs/Stage/box slot_none
            0 targets-layer 3 HightLightPlayer
            0 show off
            9 end off
            """));
        cinematic.InitCinematic("A", null, null, true);
        cinematic.StartCinematic(-1, true);
        cinematic.UpdateCinematic(1);
        Near(new(14, 1, 10), Assert.Single(Effects("spark")));
        Near(new(10, 0, 10), Assert.Single(Effects("box")));
        Assert.Equal((LayerUtils.HightLightPlayer, false), (Scene.localPlayer!.transform!.GameObject.Layer, wolf.transform.GameObject.ActiveSelf));

        // The end is forced long before frame 9, so it must itself remove the effect, put the
        // target's layer back and switch the host on again.
        cinematic.EndCinematic(true);
        Assert.Empty(Effects("spark"));
        Assert.Equal((LayerUtils.LocalPlayer, true), (Scene.localPlayer.transform.GameObject.Layer, wolf.transform.GameObject.ActiveSelf));
    }

    public override void Dispose()
    {
        // The cache is static and outlives a test; without this an entrance cached for monster 31
        // would be found by the next one.
        PrivateCinematic.UnloadPrivateCinematic();
        base.Dispose();
    }
}
