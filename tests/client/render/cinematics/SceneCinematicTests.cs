/*
 * Plays cinematics of the whole scene through the shared Cinematics object and checks how clips
 * follow, interrupt and end one another. Begin writes and loads a small text clip and Start sets
 * it going with callbacks that note its start and end; Run then advances it frame by frame. A clip
 * started over another pushes it aside, and the earlier one goes on after it, unless the new one
 * loops. Other tests check what commands do to camera, actors, players, sound and clock, and that
 * this is given back whichever way a clip ends.
 */
using Mirad.Engine;
using Mirad.Maths;
using UniCinematic;
using VeRazov;
using VisualEffect;
using Xunit;
using ZuzOzidi;

namespace Mirad.Tests;

public sealed class SceneCinematicTests : CinematicTest
{
    private const string Box = "actor Box model Prefabs/Stage/box";

    /// <summary>
    /// Start and end notes in the order they come; the tests compare the sequence, not just whether
    /// a callback was called.
    /// </summary>
    private readonly List<string> _heard = [];

    public SceneCinematicTests()
    {
        DatingActionManager.Create();
        SFXManager.Create();
        Fighter();
    }

    /// <summary>
    /// Looks only in the clip that is current. Tests that check an actor after its clip has ended
    /// or been pushed aside must therefore keep the transform beforehand.
    /// </summary>
    private static Transform Actor(string name = "Box") => Cinematics.currentCinematicClip!.Get(name)!.skin!.Transform;

    /// <summary>
    /// Init must come before start and has to find the clip in the loaded file. The delay is
    /// counted in frames, and the default of -1 begins without waiting.
    /// </summary>
    private void Start(string clip, int delay = -1, bool canSkip = true)
    {
        Assert.True(Cinematics.InitCinematic(clip, () => _heard.Add("start " + clip), () => _heard.Add("end " + clip), true));
        Cinematics.StartCinematic(delay, canSkip);
    }

    /// <summary>
    /// The text continues clip A, whose header is put in front, but it may go on to define clips B
    /// and C, which are then started by name.
    /// </summary>
    private void Begin(string text, int delay = -1, bool canSkip = true)
    {
        Assert.True(Cinematics.LoadCinematic(Cinematic("test", "clip A\n" + text)));
        Start("A", delay, canSkip);
    }

    // Pictures come a little late and early, as on every screen, and each shows the next frame.
    private static void Run(int frames)
    {
        // The steps alternate between 1.02 and 0.98 of a frame, so each pair makes exactly two
        // frames and the clip is never more than 0.02 of a frame ahead.
        for (var i = 0; i < frames; i++) Cinematics.UpdateCinematic(Frame * (i % 2 == 0 ? 1.02f : 0.98f));
    }

    /// <summary>
    /// A fade needs blending, so an opaque paint gets USE_ALPHA and queue 3000 for its duration and
    /// is put back to 2000 afterwards. Glass blends already and keeps 3010. Its own alpha of 0.5
    /// returns only with the end of the clip, since the fade leaves it at 1.
    /// </summary>
    [Theory]
    [InlineData("", 1, false, 2000, 3000)]
    [InlineData("keywords=\"USE_ALPHA\" queue=\"3010\" _Color=\"1 1 1 0.5\"", 0.5f, true, 3010, 3010)]   // glass
    public void A_plain_model_fades_in_and_is_as_before_for_its_next_user(string look, float usual, bool blends, int queue, int fadingQueue)
    {
        Write("resources/Materials/paint.mat.xml", $"""<Material shader="Carvane/NoLit/UnlitTexture" {look}/>""");
        Write("resources/Prefabs/Stage/crate.tree.xml", """<Node><c.MeshFilter/><c.MeshRenderer sharedMaterial="Materials/paint"/></Node>""");
        PackagedResources.Refresh();
        Begin("actor Box model Prefabs/Stage/crate\n0 fade 0 1 10\n30 place 0 0 0");
        // Six updates reach frame 5 of a fade over 10, so the alpha is near one half.
        Run(6);
        var paint = Actor().Get<Renderer>()!.Material!;
        Assert.InRange(paint.Color.a, 0.3f, 0.7f);
        Assert.Equal((true, fadingQueue), (paint.IsKeywordEnabled("USE_ALPHA"), paint.RenderQueue));
        Run(9);
        Assert.Equal((1f, blends, queue), Look());
        Cinematics.EndCinematic(true);
        Assert.Equal((usual, blends, queue), Look());

        (float, bool, int) Look() => (paint.Color.a, paint.IsKeywordEnabled("USE_ALPHA"), paint.RenderQueue);
    }

    [Fact]
    public void Camera_and_actor_reach_their_key_frames_in_equal_steps_and_the_camera_is_given_back()
    {
        var (place, view, mask) = (Eye.Transform.Position, Eye.FieldOfView, Eye.CullingMask);
        Begin($"camera\n0 place 0 5 0\n0 zoom 30\n10 place 10 5 0\n10 zoom 50\n{Box}\n9 place 0 0 20 turn 90 size 3", delay: 5);
        // These five updates use up the delay. The next five play frames 0 to 4, which puts the
        // camera at 4 of 10 and its view at 30 + 20 * 0.4 = 38.
        Run(5);
        Assert.Null(Cinematics.cinematicCamera);
        Run(5);
        Near(new(4, 5, 0), Eye.Transform.Position);
        Assert.Equal(38, Eye.FieldOfView, 0.01f);
        // An actor without an earlier key moves as if from a frame before the first. With its key
        // at 9 it has made five of ten steps at frame 4, hence half of 20, of 90 degrees and of
        // the growth from 1 to 3.
        Near(new(0, 0, 10), Actor().Position);
        Near(new(0, 45, 0), Actor().EulerAngles);
        Near(Vector3.One * 2, Actor().LocalScale);
        Assert.Equal(LayerUtils.Cinematic, Actor().GameObject.Layer);
        var box = Actor();

        // Frame 10 is the last and is shown in full; only the update after it ends the clip and
        // gives the camera back.
        Run(6);
        Near(new(10, 5, 0), Eye.Transform.Position);
        Assert.Equal(["start A"], _heard);
        Run(1);
        Assert.Equal(["start A", "end A"], _heard);
        Assert.Equal((place, view, mask), (Eye.Transform.Position, Eye.FieldOfView, Eye.CullingMask));
        Assert.Equal(LayerUtils.Hide, box.GameObject.Layer);
    }

    /// <summary>
    /// The shake lifts the camera from 5 to 6 and must be added on top of the path, not stored in
    /// it, or the height would not be 5 again. Play is used because Run advances only the cinematic
    /// and not the camera's shake.
    /// </summary>
    [Fact]
    public void A_shake_does_not_put_the_camera_off_its_way()
    {
        Begin("camera\n0 place 0 5 0\n90 place 9 5 0");
        Play(8);
        CameraManager.Instance.DoCameraShake(CameraShaker.Type.Vertical, new(new CurveKey(0, 1), new CurveKey(1, 1)), "", 0.3f, 1, 0);
        Play(2);
        Assert.Equal(6, Eye.Transform.Position.y, 0.01f);
        Play(8);
        Assert.Equal(5, Eye.Transform.Position.y, 0.01f);
    }

    /// <summary>
    /// Played out or not allowed to skip, the clip reaches frame 20, where the closing fade starts,
    /// and the looped sound goes on. A permitted skip ends it on the next update, silences the
    /// sound and never starts the fade. The grey picture and the spark must go in all three cases.
    /// </summary>
    [Theory]
    [InlineData(false, true, false, true)] // the closing fade may finish, and a script ends the sound
    [InlineData(true, true, true, false)]
    [InlineData(true, false, false, true)] // it does not allow the skip
    public void The_end_stops_what_commands_have_started(bool skip, bool canSkip, bool endsEarly, bool playsOut)
    {
        Write("resources/Sounds/drone.wav", BattleSpeechTests.Silence(seconds: 1));
        PackagedResources.Refresh();
        Begin($"{Box}\n0 sound Sounds/drone on\n0 slot-effect Prefabs/Stage/spark slot_hit\n0 screen 2 1 0 0 0 0 0 0\n20 screen 15 0 1 9 9 0 0 0",
            canSkip: canSkip);
        Run(2);
        var spark = VFXManager.Instance.Find(effect => effect.transform!.Parent == Actor().Find("slot_hit"))!;
        Assert.True(VisualEffectManager.Instance.IsEffectComponentEnabled((int)CVisualEffectType.GrayScale));
        Assert.True(SFXManager.Instance.IsLoopSound("Sounds/drone"));
        if (skip) Cinematics.SkipCinematic();
        Run(1);
        Assert.Equal(endsEarly, Cinematics.IsCinematicEnd());
        Run(20);
        Assert.Equal(["start A", "end A"], _heard);
        Assert.Equal((true, playsOut), (spark.IsFinished, SFXManager.Instance.IsLoopSound("Sounds/drone")));
        Assert.False(VisualEffectManager.Instance.IsEffectComponentEnabled((int)CVisualEffectType.GrayScale));
        Assert.Equal(playsOut, VisualEffectManager.Instance.IsEffectComponentEnabled((int)CVisualEffectType.Fade));
    }

    /// <summary>
    /// Clip B takes four updates: frames 0 to 2 and one for its end. Clip A stands still meanwhile.
    /// It had shown ten frames with the box at 10, so two more bring it to 12; a clip that ran on
    /// unseen would be further.
    /// </summary>
    [Fact]
    public void A_clip_that_is_pushed_aside_hides_and_goes_on_where_it_was()
    {
        Begin($"{Box}\n19 place 0 0 20\nclip B\ntrack Wait\n2 wait 0");
        Run(10);
        var box = Actor();
        Start("B");
        // Asked by name, a clip that is pushed aside counts as ended until it is current again.
        Assert.Equal((LayerUtils.Hide, true), (box.GameObject.Layer, Cinematics.IsCinematicEnd("A")));
        Run(4);
        Assert.Equal((LayerUtils.Cinematic, false), (box.GameObject.Layer, Cinematics.IsCinematicEnd("A")));
        Run(2);
        Near(new(0, 0, 12), box.Position);
    }

    /// <summary>
    /// The commands that show everyone again stand at frame 90 and are never reached. Forcing the
    /// end, leaving the map and loading another cinematic must each do it in their place.
    /// </summary>
    [Theory]
    [InlineData("end")]
    [InlineData("map left")]
    [InlineData("another file")]
    public void What_a_cinematic_has_hidden_is_seen_again_however_it_ends(string how)
    {
        Character[] crowd = [Scene.localPlayer!, Wolf(1, 6, 6)];
        var mask = Eye.CullingMask;
        Begin("track World\n1 hide on 0\n1 hide on 2\n1 world off\n1 scene-effects off\n1 screen 2 1 0 0 0 0 1 0\n90 hide off 0\n90 hide off 2");
        Run(3);
        Assert.All(crowd, who => Assert.Equal((LayerUtils.Hide, false), (who.Layer, who.HasFlag(ECharacterFlag.Active))));
        Assert.Equal(LayerUtils.Hide, Scene.SceneDynamicVFXEffects!.GameObject.Layer);
        if (how == "end") Cinematics.EndCinematic(true);
        else if (how == "map left") Cinematics.Dispose();
        else Cinematics.LoadCinematic(Cinematic("other", "clip A\ntrack Wait\n9 end off"));
        Assert.All(crowd, who => Assert.Equal((true, true), (who.HasFlag(ECharacterFlag.Render), who.HasFlag(ECharacterFlag.Active))));
        Assert.Equal((LayerUtils.OnTerrainObjs, mask), (Scene.SceneDynamicVFXEffects.GameObject.Layer, Eye.CullingMask));
    }

    /// <summary>
    /// Clip A hides the player and the effects without showing them again, so they stay hidden when
    /// it ends, whether it plays out or is skipped. Only the standstill from world off ends with
    /// the clip. They return with the commands at frame 9 of clip B, or on entering the next map.
    /// </summary>
    [Theory]
    [InlineData(false, "B")]
    [InlineData(true, "B")]
    [InlineData(false, "next map")]
    public void What_a_cinematic_hides_to_its_end_stays_hidden_until_a_later_one_or_the_next_map(bool skips, string shows)
    {
        Begin("track World\n1 hide on 0\n1 world off\n1 scene-effects off\n9 end off\nclip B\ntrack World\n9 hide off 0\n9 scene-effects on");
        if (skips) Cinematics.SkipCinematic();
        Run(12);
        Assert.Equal((true, LayerUtils.Hide, LayerUtils.Hide, true), Seen());
        if (shows == "B") Start("B");
        // Clip B is at frame 4 here, so its commands at 9 have not come yet and all must still be
        // hidden.
        Run(5);
        Assert.Equal((shows != "B", LayerUtils.Hide, LayerUtils.Hide, true), Seen());
        Run(7);
        if (shows != "B") Enter(Field, 2, 2);
        Assert.Equal((true, LayerUtils.LocalPlayer, LayerUtils.OnTerrainObjs, true), Seen());

        static (bool IsOver, int Player, int Effects, bool IsActive) Seen() => (Cinematics.IsCinematicEnd(), Scene.localPlayer!.Layer,
            Scene.SceneDynamicVFXEffects!.GameObject.Layer, Scene.localPlayer.HasFlag(ECharacterFlag.Active));
    }

    [Fact]
    public void What_two_cinematics_hide_is_seen_after_both()
    {
        const string Hide = "track World\n1 hide on 0\n1 world off\n1 scene-effects off\n8 hide off 0\n8 scene-effects on\n9 end off\n";
        Begin($"{Hide}clip B\n{Hide}");
        Run(3);
        Start("B");
        // Ten frames of B and its end. B has shown everyone at its frame 8, but A then goes on
        // from frame 3 with its own hiding still in force, so they must be hidden again until A's
        // frame 8.
        Run(11);
        Assert.False(Cinematics.IsCinematicEnd("A"));
        Assert.Equal((false, false, LayerUtils.Hide), Seen());
        Run(9);
        Assert.Equal((true, true, LayerUtils.OnTerrainObjs), Seen());

        static (bool, bool, int) Seen()
        {
            var player = Scene.localPlayer!;
            return (player.HasFlag(ECharacterFlag.Render), player.HasFlag(ECharacterFlag.Active), Scene.SceneDynamicVFXEffects!.GameObject.Layer);
        }
    }

    /// <summary>
    /// A loop never ends by itself, so clips beneath it would wait for good. Starting it ends them
    /// instead, the latest first and before the loop's own start is reported. Clip A's world off is
    /// undone too, although its world on at frame 9 was never reached.
    /// </summary>
    [Fact]
    public void A_loop_ends_those_before_it_and_they_let_the_others_act()
    {
        var wolf = Wolf(1, 5, 5);
        Begin("track World\n1 world off\n9 world on\nclip B\ncamera\n9 zoom 20\nclip C loops\ncamera\n3 zoom 20");
        Run(3);
        Assert.False(wolf.HasFlag(ECharacterFlag.Active));
        Start("B");
        Start("C");
        Assert.Equal((true, "start A,start B,end B,end A,start C"), (wolf.HasFlag(ECharacterFlag.Active), string.Join(',', _heard)));
    }

    /// <summary>
    /// B ends on its fifth update and the loop goes on. The loop must take the camera back and
    /// still remember its place and mask from before the loop, not those B had left.
    /// </summary>
    [Fact]
    public void A_loop_takes_the_camera_again_after_a_clip_that_interrupted_it()
    {
        Cinematics.LoadCinematic(Cinematic("test", "clip A loops\ncamera\n0 place 30 9 30\n2 place 30 9 30\nclip B\ncamera\n3 place 5 5 5"));
        var (usual, mask) = (Eye.Transform.Position, Eye.CullingMask);
        Start("A");
        Run(4);
        Start("B");
        Run(9);
        Play(1);
        Assert.False(Cinematics.IsCinematicEnd("A"));
        Near(new(30, 9, 30), Eye.Transform.Position);
        Cinematics.EndCinematic(true);
        Assert.Equal((usual, mask), (Eye.Transform.Position, Eye.CullingMask));
    }

    /// <summary>
    /// The command that restores the clock stands at frame 50 and is not reached. The scale is read
    /// without a further update, so the interruption or the end must set it back itself.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]   // by another, after which it goes on
    public void A_cinematic_that_is_cut_short_leaves_no_slow_motion_behind(bool isInterrupted)
    {
        Begin("track Slow\n1 time 0.2 on on\n50 time 1 off off\nclip B\ntrack Slow\n50 time 1 off off");
        Run(3);
        Assert.Equal(0.2f, Clock.Scale);
        if (isInterrupted) Start("B");
        else Cinematics.EndCinematic(false);
        Assert.Equal(1, Clock.Scale);
    }

    /// <summary>
    /// A new clip is started from inside the end callback of the old one, so closing A must not
    /// wipe out B. A ends on the second update, B shows frames 0 to 3 on the next four, and the
    /// seventh ends it.
    /// </summary>
    [Fact]
    public void The_end_of_one_cinematic_can_start_the_next()
    {
        Cinematics.LoadCinematic(Cinematic("test", "clip A\ncamera\n0 zoom 30\nclip B\ncamera\n3 zoom 20"));
        var view = Eye.FieldOfView;
        Cinematics.InitCinematic("A", null, () => Start("B"), true);
        Cinematics.StartCinematic(-1, true);
        Run(6);
        Assert.Equal((20, false), (Eye.FieldOfView, Cinematics.IsCinematicEnd("B")));
        Run(1);
        Assert.Equal(["start B", "end B"], _heard);
        Assert.Equal((view, true), (Eye.FieldOfView, Cinematics.IsCinematicEnd()));
    }

    /// <summary>
    /// An end that is not forced leaves a loop running. Forcing it reports the end, while leaving
    /// the map stops it without calling back; the camera's mask returns either way.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_loop_goes_on_until_it_is_forced_or_its_map_is_left_and_then_gives_the_camera_back(bool forced)
    {
        var mask = Eye.CullingMask;
        Cinematics.LoadCinematic(Cinematic("test", "clip A loops\ncamera\n3 zoom 20"));
        Start("A");
        Run(20);
        Cinematics.EndCinematic(false);
        Assert.False(Cinematics.IsCinematicEnd());
        if (forced) Cinematics.EndCinematic(true);
        else Cinematics.Dispose();
        Assert.Equal((true, mask, forced), (Cinematics.IsCinematicEnd(), Eye.CullingMask, _heard.Contains("end A")));
    }

    /// <summary>
    /// The player is brought to the Wolf actor at 7 0 9 and turned with it, towards +x. The box
    /// goes there as well because it is carried, in spite of its own key at 1 1 1. Wolf is also
    /// told to carry itself, which must have no effect.
    /// </summary>
    [Fact]
    public void Commands_reach_the_scene()
    {
        var (player, wolf) = (Scene.localPlayer!, Wolf(1, 5, 5));
        Begin($"""
            actor Wolf Monster 31
            0 place 7 0 9 turn 90
            1 hide on 2
            1 world off
            1 player-here on
            1 carry Box slot_none 0
            1 carry Wolf slot_none 0
            1 wait 3
            2 hide off 2
            9 end off
            {Box}
            0 place 1 1 1
            """);
        // Frame 1 comes with the second update and its wait of 3 covers the next three. The
        // command at frame 2 that shows the monsters therefore runs only on the sixth.
        Run(5);
        Assert.Equal((LayerUtils.Hide, false), (wolf.Layer, wolf.HasFlag(ECharacterFlag.Active)));
        Near(new(7, 0.05f, 9), player.position);
        Near(Vector3.Right, player.transform!.Forward);
        Near(new(7, 0, 9), Actor().Position);
        Run(1);
        Assert.NotEqual(LayerUtils.Hide, wolf.Layer);
    }

    /// <summary>
    /// The settings hide the wolf before the clip does. The clip's hide off may lift only its own
    /// hiding, so the wolf stays unseen.
    /// </summary>
    [Fact]
    public void Only_those_come_back_whom_the_cinematic_has_hidden()
    {
        var wolf = Wolf(1, 5, 5);
        GameSettingManager.Instance.HideNormalMonster = true;
        Begin("track Crowd\n1 hide on 2\n3 hide off 2");
        Run(9);
        Assert.Equal((true, LayerUtils.Hide), (Cinematics.IsCinematicEnd(), wolf.Layer));
    }

    /// <summary>
    /// The box moves by 1 each frame. A start time of 2.5 puts it at 60, which is 24 frames for
    /// each unit of time; the target rate of 60 set here must not change that. Fifteen more frames
    /// give 75.
    /// </summary>
    [Fact]
    public void A_cinematic_can_be_entered_in_the_middle()
    {
        Cinematic("test", $"clip A\n{Box}\n119 place 0 0 120");
        GameConfigManager.Instance.m_targetFPS = 60;
        LuaCallCS.PlayCinematicLoadCheck("test", "A", null, time: 2.5f);
        Near(new(0, 0, 60), Actor().Position);
        Run(15);
        Near(new(0, 0, 75), Actor().Position);
    }

    /// <summary>
    /// Starting the same clip again replaces the script's callback, so first is never noted, but
    /// the game's own start and end are each reported once. The callback again then starts the clip
    /// from within its end, which must work and leads to third after the second run.
    /// </summary>
    [Fact]
    public void Of_two_scripts_that_begin_a_cinematic_the_later_hears_of_its_end_and_the_game_does_too()
    {
        Begin("track Wait\n9 end off");
        Scripts("""
            again = function() note 'second' () LuaCallCS.PlayCinematic('A', note 'third') end
            play = function() LuaCallCS.PlayCinematic('A', note 'first') LuaCallCS.PlayCinematic('A', again) end
            """);
        ((LuaFunction)LuaConfigManager.Instance.G_Table!["play"]!).Call();
        Run(15);
        Assert.Equal(("second", "start A,end A"), (Noted, string.Join(',', _heard)));
        Run(15);
        Assert.Equal("second third", Noted);
    }

    /// <summary>
    /// The call cannot play anything, yet it must call back at once, or the script would wait for
    /// ever. The error naming the file is expected.
    /// </summary>
    [Fact]
    public void A_script_hears_of_the_end_of_a_cinematic_whose_file_is_missing()
    {
        Scripts("play = function() LuaCallCS.PlayCinematicLoadCheck('Lost', 'A', note 'end') end");
        ((LuaFunction)LuaConfigManager.Instance.G_Table!["play"]!).Call();
        Assert.Equal("end", Noted);
        ExpectError("Lost");
    }

    /// <summary>
    /// Two lost bytes damage only clip C, so A and B are still read. In the second file the track
    /// count of B is filled with 255, which reads as -1; reading stops there, and C is lost too
    /// although its own bytes are whole.
    /// </summary>
    [Fact]
    public void A_file_that_is_cut_off_keeps_its_whole_clips_and_another_format_has_none()
    {
        const string Text = "clip A\nclip B\ncamera\nclip C\ncamera\n0 zoom 30";
        Assert.Equal(["A", "B"], CinematicHelper.LoadCinematicData(Cinematic("cut", Text, bytesLost: 2))!.Select(clip => clip.clipName));
        var odd = Cinematic("odd", Text);
        var file = File.ReadAllBytes(odd);
        // The name of each clip is followed by the number of its tracks.
        file.AsSpan(file.AsSpan().IndexOf("B\0"u8) + CinematicDef.DefaultWriteStringLength, sizeof(int)).Fill(255);
        File.WriteAllBytes(odd, file);
        Assert.Equal(["A"], CinematicHelper.LoadCinematicData(odd)!.Select(clip => clip.clipName));
        var other = Cinematic("other", Text);
        var bytes = File.ReadAllBytes(other);
        bytes[8] = (byte)'2';
        File.WriteAllBytes(other, bytes);
        Assert.False(Cinematics.LoadCinematic(other));
        // The second try must fail like the first: a file that was refused must not count as
        // already loaded.
        Assert.False(Cinematics.LoadCinematic(other));
    }

    [Fact]
    public void A_lens_and_an_effect_on_the_camera_last_as_long_as_the_cinematic()
    {
        var usual = (Eye.Orthographic, Eye.Near, Eye.Far, Eye.FieldOfView, Eye.Transform.ChildCount);
        Begin("camera\n0 lens on 2 50 7 0 30\n0 camera-effect Prefabs/Stage/spark\n5 place 3 3 3");
        Run(2);
        Assert.Equal((true, 2f, 50f, 7f), (Eye.Orthographic, Eye.Near, Eye.Far, Eye.OrthographicSize));
        // The effect is added as the last child of the camera, so its index is the number of
        // children there were before.
        Assert.Equal(LayerUtils.Cinematic, Eye.Transform.Child(usual.ChildCount).GameObject.Layer);
        Run(6);
        Play(3);
        Assert.Equal(usual, (Eye.Orthographic, Eye.Near, Eye.Far, Eye.FieldOfView, Eye.Transform.ChildCount));
    }

    /// <summary>
    /// The next cinematic uses the same model but has no show command. It must therefore switch the
    /// model on itself and not inherit the state the first one left.
    /// </summary>
    [Fact]
    public void An_actor_that_a_cinematic_has_switched_off_is_seen_in_the_next()
    {
        Begin($"{Box}\n0 show off\n2 place 1 1 1");
        Run(2);
        Assert.False(Actor().GameObject.ActiveSelf);
        Run(3);
        Assert.True(Cinematics.LoadCinematic(Cinematic("next", $"clip A\n{Box}\n9 place 1 1 1")));
        Start("A");
        Run(2);
        Assert.True(Actor().GameObject.ActiveInHierarchy);
    }

    /// <summary>
    /// Ids 41 and 42 from the wedding row stand for the couple, so the actors are the real players,
    /// who are moved about and must return. While the bride is carried her simple shadow is off,
    /// and only the end brings it back, along with her place and parent.
    /// </summary>
    [Theory]
    [InlineData("")]
    [InlineData("4 carry She slot_none 0")]
    public void A_couple_plays_itself_and_is_given_back_to_the_scene(string carries)
    {
        Table("globalSetupText", "Index,Param,Param2\nCinematicWedding,\"test,A\",41; 42");
        var (groom, bride) = (Scene.localPlayer!, Stranger(9, 5, 5));
        bride.SetBaseProp(CharacterBaseAttribute.Sex, 1u);
        LuaCallCS.SetWeddingInfo(bride.code, "Ilka", 2);
        var players = bride.gameObject!.Transform.Parent;
        bride.TryEnableSimpleShadow(true);

        Begin($"actor He Npc 41\n3 place 7 0 7\n{carries}\nactor She Npc 42\n3 place 8 0 7\n5 show on\n6 end off");
        Run(4);
        Near(new(7, 0, 7), groom.position);
        Near(new(8, 0, 7), bride.position);
        Run(2);
        Assert.Equal(carries == "", bride.characterSkin!.ShadowSimple!.Enabled);
        Run(2);
        Assert.Equal((true, false, false), (Cinematics.IsCinematicEnd(), groom.IsCinematicCharacter, bride.IsCinematicCharacter));
        Assert.Equal((new Vector2(5, 5), players, true),
            (bride.position2d, bride.gameObject.Transform.Parent, bride.characterSkin.ShadowSimple.Enabled));
    }

    /// <summary>
    /// The bride is removed in the middle of a clip that has moved her and made her three times as
    /// large. The player who comes next must keep his own place, size and layer while the clip goes
    /// on and after it is forced to end.
    /// </summary>
    [Fact]
    public void A_partner_who_leaves_during_the_cinematic_hands_nothing_on_to_the_next_player()
    {
        Table("globalSetupText", "Index,Param,Param2\nCinematicWedding,\"test,A\",41; 42");
        var bride = Stranger(9, 5, 5);
        bride.SetBaseProp(CharacterBaseAttribute.Sex, 1u);
        LuaCallCS.SetWeddingInfo(bride.code, "Ilka", 2);
        Begin("actor She Npc 42\n3 place 8 0 7 size 3\n20 place 9 0 9 size 3");
        Run(4);
        Scene.PostRemove(bride.code);
        Fight(0.2);
        var next = Stranger(10, 3, 4);
        var place = next.position;
        Run(3);
        Cinematics.EndCinematic(true);
        Assert.Equal((place, false, 1f, LayerUtils.RemotePlayer),
            (next.position, next.IsCinematicCharacter, next.transform!.WorldScale.x, next.transform.GameObject.Layer));
    }

    [Fact]
    public void A_trigger_that_a_cinematic_fires_has_its_effect_in_that_frame()
    {
        Rules("TimeLimit", "300", map: Town);
        Map("field", MapText.Sender(2, 18, 18, "ActiveMapObject", "7") + MapText.Barrier(7, 5, 15));
        // The loaded configuration is dropped so that entering the map reads the sender and
        // barrier just written.
        ConfigManager.UnLoad();
        Enter(Town, 2, 2);
        Begin("track Gate\n1 trigger 2\n9 end off");
        // Frame 0 fires nothing and cell 5 15 is free. The next update is frame 1, and the barrier
        // must block the cell by the time that update returns, without another game frame.
        Run(1);
        Assert.False(Scene.navigator!.IsBlocked(5, 15, true));
        Run(1);
        Assert.True(Scene.navigator.IsBlocked(5, 15, true));
    }

    [Theory]
    [InlineData(1006, 3, 2)]
    [InlineData(1008, 0, 1)] // no career that the row knows
    [InlineData(1006, 3, 2, "Stage/box", "Stage/box")] // wings with a slot of the same name
    [InlineData(1006, 3, 2, "Stage/spark", "Stage/box")] // which the hero doesn't have
    public void Wings_sit_where_their_row_says_for_the_career(
        int career, float height, float size, string hero = "Stage/box", string wings = "Stage/spark")
    {
        Table("Model", $"ID,Model\n{career},{hero}\n13,{wings}");
        Table("Npc", $"ID,modelid\n5,{career}");
        // The first three numbers of a row are the position and the last three the size. Career
        // 1006 uses the third column, giving height 3 and size 2; 1008 finds none and keeps height
        // 0 and size 1.
        Table("WingBaseNew", "ID,Model,TranformInfo1,TranformInfo3\n1,13,0 9 0 0 0 0 9 9 9,0 3 0 0 0 0 2 2 2");
        Begin("actor Wings WingBase 1\n0 show on\nactor Hero Npc 5\n0 carry Wings slot_hit 6\n9 end off");
        Run(3);
        // A hero without the slot carries the wings on his own root. Wings that have a slot_hit
        // themselves must still hang on the hero's.
        var place = hero == "Stage/box" ? "slot_hit" : Actor("Hero").Name;
        Assert.Equal((place, height, size), (Actor("Wings").Parent!.Name, Actor("Wings").LocalPosition.y, Actor("Wings").LocalScale.x));
        Run(9);
        Play(2);
        Assert.True(Cinematics.IsCinematicEnd());
    }

    /// <summary>
    /// Banner and Ribbon are the same model, and both it and the hero have a slot_hit. At frame 0
    /// the banner is not yet in place, so the ribbon goes to the hero's slot. By frame 6, or when
    /// the banner stays where it is, the ribbon can hang on the banner's slot_tip.
    /// </summary>
    [Theory]
    [InlineData(0, "slot_hit", false)]
    [InlineData(6, "slot_tip", true)]   // which has its place by then
    [InlineData(0, "slot_tip", true, "slot_none")]   // which stays where it is, as the hero has no such slot
    public void Who_is_hung_on_the_hero_carries_another_only_once_it_has_its_place(int frame, string slot, bool carries, string place = "slot_hit")
    {
        Write("resources/Prefabs/Stage/banner.tree.xml", "<Node><Node name=\"slot_hit\"/><Node name=\"slot_tip\"/></Node>");
        PackagedResources.Refresh();
        Table("Model", "ID,Model\n1006,Stage/box\n13,Stage/banner");
        Table("Npc", "ID,modelid\n5,1006");
        Table("WingBaseNew", "ID,Model\n1,13");
        Begin($"""
            actor Banner WingBase 1
            0 show on
            actor Ribbon WingBase 1
            0 show on
            actor Hero Npc 5
            0 carry Banner {place} 0
            {frame} carry Ribbon {slot} 0
            19 end off
            """);
        Run(9);
        Assert.Equal((slot, carries), (Actor("Ribbon").Parent!.Name, Actor("Ribbon").IsChildOf(Actor("Banner"))));
    }

    [Theory]
    [InlineData(0, true)]
    [InlineData(1, false)]
    public void A_cinematic_can_hand_the_camera_back_before_its_end(int way, bool cuts)
    {
        // The camera first gets time to settle behind the player, so that its usual place is a
        // fixed point to compare with.
        Play(20);
        var usual = Eye.Transform.Position;
        // The Wait track keeps the clip going to frame 200, so the camera's return comes from the
        // command at frame 2 and not from the end.
        Begin($"camera\n0 place 30 9 30\n2 hand-back {way} 1\ntrack Wait\n200 end off");
        Run(3);
        Play(1);
        Assert.Equal(cuts, Vector3.Distance(usual, Eye.Transform.Position) < 0.1f);
        Play(20);
        Near(usual, Eye.Transform.Position);
    }

    /// <summary>
    /// B hands the camera back while A is pushed aside, and A then takes it again for its remaining
    /// frames. The hand-back within B must not make A's end believe that the camera is home
    /// already.
    /// </summary>
    [Fact]
    public void The_camera_returns_from_a_cinematic_within_which_another_had_handed_it_back()
    {
        Play(20);
        var usual = Eye.Transform.Position;
        Begin("camera\n0 place 30 9 30\n20 place 30 9 30\nclip B\ncamera\n0 place 5 5 5\n2 hand-back 0 0");
        Run(3);
        Start("B");
        Run(40);
        Assert.True(Cinematics.IsCinematicEnd());
        Play(20);
        Near(usual, Eye.Transform.Position);
    }

    [Fact]
    public void The_camera_move_into_a_map_shows_the_player()
    {
        // The last key at 900 keeps the descent running when Enter returns, so the mask is checked
        // during the camera move.
        Cinematic("town", "clip Descend\ncamera\n0 place 2 30 2\n900 place 2 5 2");
        Rules("CinematicBin,EnterCameraMove,EnterCinematicPlay", "town.byte,Descend,-1 -1", map: Town);
        ConfigManager.UnLoad();
        var player = Enter(Town, 2, 2);
        Assert.False(Cinematics.IsCinematicEnd("Descend"));
        // The shift comes before the and, so this tests the one bit of the player's layer in the
        // camera's mask.
        Assert.NotEqual(0, Eye.CullingMask & 1 << player.Layer);
    }
}
