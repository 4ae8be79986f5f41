/*
 * Plays cinematics in the running sample game and checks what they show, when they wait and what
 * they leave behind. The legend is started from the menu; other clips are written as text in the
 * test and go through Play, which converts, loads and starts them. Tests move time on with Step,
 * often 0.1 seconds a frame, so the counts of steps are tied to the times in the clips. After the
 * end the state of CinematicManager and CinematicPanel shows whether all was cleaned up.
 */
using Common;
using Mirad.Engine;
using Mirad.Sample;
using UniCinematic;
using Xunit;

namespace Mirad.Tests;

public sealed class SampleCinematicTests : EndToEndTest
{
    private static CinematicManager Cinematics => CinematicManager.Instance;

    /// <summary>
    /// A text that is hidden does not count, even when it still holds the words.
    /// </summary>
    private static bool Reads(string path, string words) =>
        Find<Text>("CinematicPanel", path) is { IsActiveAndEnabled: true } text && text.Value.Contains(words);

    /// <summary>
    /// The cases differ only in how the legend ends; the checks after the branch hold for all of
    /// them.
    /// </summary>
    [Theory]
    [InlineData("")]
    [InlineData("button")]
    [InlineData("back key")]
    public async Task The_legend_waits_for_its_dialogue_and_ends_by_itself_or_is_skipped(string skip)
    {
        await using var servers = await StartServers();
        GameStart.Start();
        Create("Ilka");
        Tap("NewMainMenuPanel", "Menu/Legend");
        Step(40, 0.1f);
        Assert.True(Reads("Dialogue/Panel_Mine/Text_Name", "Old Wen"));
        Assert.True(Find<RawImage>("CinematicPanel", "Dialogue/Panel_Mine/LeftHeadImage").IsActiveAndEnabled);
        // Four seconds have passed, but the clip is held at this frame while the dialogue is open.
        Assert.Equal(91, Cinematics.currentCinematicClip!.cinematicsFrameTime);
        if (skip == "button") Tap("CinematicPanel", "ButtonSkip");
        else if (skip == "back key") Assert.True(UIManager.Instance.OnEscKeyDown());
        else
        {
            // Changes the shape of the screen in the middle of a dialogue: the portrait must be
            // half as wide as the new canvas, to within one unit.
            Device.Window.Resize(1920, 1200);
            Step(35, 0.1f);
            Assert.True(Reads("Dialogue/Panel_Others/Text_Content", "I have seen it"));
            var head = Find<RawImage>("CinematicPanel", "Dialogue/Panel_Others/RightHeadImage");
            Assert.Equal(Canvas.Above(head.Transform)!.RectTransform.Rect.Width / 2, head.RectTransform.SizeDelta.x, 1f);
            Device.Window.Resize(1280, 720);
            Step(70, 0.1f);
            Assert.True(Reads("BossUI/Title", "Old Ashmane"));
            Step(25, 0.1f);
        }
        Step(2);
        Assert.True(Cinematics.IsCinematicEnd());
        Assert.False(UIManager.Instance.FindUISceneByName("CinematicPanel")!.active);
        Assert.Equal(0, Cinematics.cinematicRoots!.Transform.ChildCount);
        // The hero can be walked again, so the cinematic has given the controls back.
        Walk(0, -8);
    }

    [Fact]
    public async Task The_total_of_a_skill_with_a_cinematic_counts_up_to_its_own_hits()
    {
        await using var servers = await StartServers();
        GameStart.Start();
        Create("Ilka");
        Tap("NewMainMenuPanel", "Menu/Trial");
        Until("CinemaDamagePanel");
        var (panels, player) = (BattleUIManager.Instance, GameSceneManager.Instance.localPlayer!);
        var total = Find<Text>("CinemaDamagePanel", "DamageShow/context");
        Step(30);
        panels.ShowSpecSkillUI(player, 7, SkillShowType.XPSkill);
        panels.SkillHit(player, 7, 1000);
        // Skill 8 is not the one being shown, so its 300 must not be counted.
        panels.SkillHit(player, 8, 300);
        Step(1, 0.1f);
        // After 0.1 seconds the display has reached 200 of 1000, a fifth of the way. With the 300
        // of the other skill it would be further.
        Assert.InRange(int.Parse(total.Value), 200, 201);
        panels.SkillCure(player, 7, 500);
        Step(6, 0.1f);
        // The healing of 500 is added to the 1000, and the longer wait lets the display reach the
        // sum.
        Assert.Equal(("1500", true), (total.Value, total.IsActiveAndEnabled));
        panels.HideSpecSkillUI();
        // A hit after the display was hidden must not bring it back.
        panels.SkillHit(player, 7, 1000);
        Assert.False(total.IsActiveAndEnabled);
    }

    [Fact]
    public async Task A_narration_holds_its_cinematic_until_the_last_letter_has_stood_for_a_while()
    {
        await using var servers = await StartServers();
        GameStart.Start();
        Create("Ilka");
        // The leading numbers are the frames of the clip: the narration starts at 3 and the end
        // stands at 6.
        Play("clip A\ntrack Words\n1 dialogue 101 9 off off\n3 aside MonAshmane 0 90 900 1 30 2 2\n6 end off");
        Step(22, 0.1f);
        Assert.Equal((true, false), (Reads("Aside/Text", "Old Ashmane"), Find<Image>("CinematicPanel", "Dialogue").IsActiveAndEnabled));
        // After 2.2 seconds the clip would be long over if the narration did not hold it here.
        Assert.Equal(4, Cinematics.currentCinematicClip!.cinematicsFrameTime);
        Step(25, 0.1f);
        Assert.True(Cinematics.IsCinematicEnd());
    }

    [Fact]
    public async Task A_line_that_waits_for_a_tap_can_be_tapped_after_a_script_has_cleared_the_screen()
    {
        await using var servers = await StartServers();
        GameStart.Start();
        Create("Ilka");
        Play("clip A\ntrack Words\n1 dialogue 1 -1 on on\n3 end off");
        Step(5);
        // Hides and restores the screens while the line waits. The dialogue has to come back both
        // visible and able to take the tap, or the clip would never reach its end.
        UIManager.Instance.HideTopScene(20);
        UIManager.Instance.ShowBeHideScene();
        Assert.True(Reads("Dialogue/Panel_Mine/Text_Name", "Old Wen"));
        Tap("CinematicPanel", "Dialogue");
        Step(5);
        Assert.True(Cinematics.IsCinematicEnd());
        Assert.False(UIManager.Instance.FindUISceneByName("CinematicPanel")!.active);
    }

    [Fact]
    public async Task Actors_fade_put_their_weapons_away_and_are_read_once_the_bubbles_have_their_camera()
    {
        await using var servers = await StartServers();
        GameStart.Start();
        Create("Ilka");
        // Two actors get shadows, and the Wings are hung on the player's own figure. Bubble panel,
        // fade and putting the weapon away all wait for frame 15, so the state can be checked
        // before and after it.
        Play("""
            clip A
            camera
            0 place 103 2 97 facing 102 1.3 103.2
            actor Wen Npc 2001
            0 place 102.6 0 103.2
            0 say Hello "" 5
            0 sound Sounds/UI/shengli on
            15 panel PopDialogPanel on
            15 fade 1 0.25 5
            90 end off
            actor Wings WingBase 1
            0 show on
            actor Me self
            0 place 103.6 0 103.2
            0 carry Wings slot_wing 6
            15 equipment 1 off
            """);
        Step(3);
        // The actors are fetched only after a few frames, when the clip has loaded them.
        var (wen, me) = (Cinematics.currentCinematicClip!.Get("Wen")!.pattern!, Cinematics.currentCinematicClip.Get("Me")!.pattern!);
        // The game has more frames than a cinematic, and shadows are drawn anew in each.
        for (var frame = 0; frame < 4; frame++)
        {
            Step(1, 1 / 60f);
            var drawn = EngineObject.FindAllOfType<KD_ShadowManagerMesh>().Single(mesh => mesh.GameObject.Layer == LayerUtils.Cinematic);
            Assert.Equal(2, drawn.numShadows);
        }
        var words = EngineObject.FindAllOfType<Text>().Single(text => text.Value == "Hello");
        var weapon = me.characterSkin!.TryGet(EquipmentType.Weapon)!.equip!.GameObject;
        // Before frame 15 the bubble has its words but its camera is off, and the weapon is still
        // in view.
        Assert.Equal((false, true), (words.Canvas!.ViewCamera!.IsActiveAndEnabled, IsInCinematic(weapon)));
        Step(6);
        var (canvas, camera) = (words.Canvas, words.Canvas.ViewCamera);
        Assert.Equal((true, false), (camera.IsActiveAndEnabled && words.IsActiveAndEnabled && canvas.GameObject.Layer == LayerUtils.UI,
            IsInCinematic(weapon)));
        Assert.Equal("slot_wing", Cinematics.currentCinematicClip.Get("Wings")!.skin!.Transform.Parent!.Name);
        var skin = wen.transform!.GameObject.GetInChildren<SkinnedRenderer>()!.SharedMaterial!;
        // Besides the alpha the queue must change, since a faded figure is drawn with the
        // transparent things.
        Assert.Equal((0.25f, RenderQuequeConfig.SceneTranparent), (skin.Color.a, skin.RenderQueue));
        Assert.True(SFXManager.Instance.IsPlaySoundByPrefix("shengli"));

        // Skipping has to stop the sound too, which the clip itself never switches off.
        Cinematics.SkipCinematic();
        Step(2);
        Assert.Equal((false, ""), (SFXManager.Instance.IsPlaySoundByPrefix("shengli"), words.Value));

        // True only for a thing that is both active and on the cinematic layer, so hiding it or
        // moving it to another layer makes it false.
        static bool IsInCinematic(GameObject thing) => thing.ActiveInHierarchy && thing.Layer == LayerUtils.Cinematic;
    }

    [Fact]
    public async Task A_model_moves_and_is_solid_in_the_second_cinematic_as_in_the_first()
    {
        await using var servers = await StartServers();
        GameStart.Start();
        Create("Ilka");
        // The first round fades the wolf to 0.5. If the material or the model were reused as it
        // was left, the second round would not begin with an alpha of 1 and the idle animation.
        for (var time = 0; time < 2; time++)
        {
            Play("""
                clip A
                actor Wolf model Prefabs/Monsters/Wolf
                0 place 103 0 100
                30 fade 0.5 0.5 1
                40 end off
                """);
            Step(3);
            var wolf = Cinematics.currentCinematicClip!.Get("Wolf")!.skin!;
            Assert.Equal((true, 1f), (wolf.Get<ClipPlayer>()!.IsPlaying("idle"), wolf.GetInChildren<SkinnedRenderer>()!.SharedMaterial!.Color.a));
            Step(30);
            Assert.True(Cinematics.IsCinematicEnd());
        }
    }

    /// <summary>
    /// Turns the text into a cinematic file, loads it and plays the clip named A, so each text must
    /// define a clip of that name. Every call overwrites the same file.
    /// </summary>
    private static void Play(string cinematic)
    {
        var file = Path.Combine(PathUtils.STREAMINGASSETS_PATH, "test.byte");
        File.WriteAllBytes(file, CinematicFile.FromText("test", cinematic));
        Assert.True(Cinematics.LoadCinematic(file));
        LuaCallCS.PlayCinematic("A", null);
    }
}
