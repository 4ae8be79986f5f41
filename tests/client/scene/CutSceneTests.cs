/*
 * Drives a whole client scene through cinematics, dialogues, pauses, movies and guide steps, and
 * checks what holds the player, the fight, the screen and the camera, and for how long. A test
 * writes its cinematics, tables and map as text, enters the map with Fighter or Arrive, lets the
 * clock run with Pass and compares the state in between. The Lua side reports through globals:
 * said is the number of lines of the last dialogue, over ends it, and settled is the result of a
 * fight. The times given to Pass depend on the lengths of the clips, so changing a clip changes
 * what a test proves.
 */
using Common;
using Mirad.Engine;
using Mirad.Maths;
using Network.Messages;
using VeRazov;
using VisualEffect;
using Xunit;
using static Mirad.Tests.MapText;

namespace Mirad.Tests;

/// <summary>What holds the world back: cinematics at the way in and at the end, and dialogues.</summary>
public sealed class CutSceneTests : MapScreenTest
{
    /// <summary>
    /// The camera goes from x 0 to x 10 at height 5 by frame 60, and the tests count on the clip
    /// being over within 2.5 seconds. The height matters too: Flight keeps to 9, so the camera
    /// itself tells which of the two clips has it.
    /// </summary>
    private const string Pan = "camera\n0 place 0 5 0\n60 place 10 5 0\n";

    /// <summary>
    /// xUnit makes a new instance for each test, so these clips are there at the start of every
    /// one. A test that needs others writes the same file name again. Flight has bars besides its
    /// camera move, and Sky loops, so it does not end by itself.
    /// </summary>
    public CutSceneTests()
    {
        UniCinematic.CinematicManager.Create();
        CinematicTest.Cinematic("field", $"clip Intro\n{Pan}"
            + "clip Flight\ntrack Bars\n1 bars on 84\ncamera\n0 place 0 9 0\n60 place 10 9 0\n"
            + "clip Sky loops\ncamera\n9 zoom 30");
        // The panel's script is the tests' hand on a dialogue. Enter notes how many lines came and
        // sets over back to false, so a second dialogue needs its own "over = true". CheckFinish
        // reports the end only once a test has set that.
        Write("Scripts/ui/TaskPanel/TaskDialoguePanel.lua", """
            return { Enter = function(lines) said, over = lines.Count, false end, CheckFinish = function() return over == true end }
            """);
    }

    private static string Talk(float x, params int[] lines) => Element("DialogueTrigger", "Talk", x, 10, """
        <m_cutSceneIDLIst type="List" valueType="System.Collections.Generic.List`1[System.Int32]">
        """ + string.Concat(lines.Select(line => Number("item", line))) + "</m_cutSceneIDLIst>");

    /// <summary>
    /// Asks the manager only. The cheers and the cinematics of great skills run on the player and
    /// are asked for with Me.IsCinematicEnd.
    /// </summary>
    private static bool IsInCinematic => !UniCinematic.CinematicManager.Instance.IsCinematicEnd();

    /// <summary>
    /// Player and fight are held separately, so both have to be let go: a dialogue can clear the
    /// Active flag while a countdown keeps the combat wait, or the other way round.
    /// </summary>
    private static bool IsFree => Me.HasFlag(ECharacterFlag.Active) && !Scene.IsCombatWait;

    [Theory]
    [InlineData("")]
    [InlineData("Lost")]   // the cinematics have no such camera move
    public void A_map_greets_with_its_cinematic_and_then_with_its_lines(string move)
    {
        Kind(EMapAI.NormalMain, "CinematicBin,EnterCinematicName,EnterCinematicPlay,EnterCutsenceID,EnterCameraMove",
            $"field.byte,Intro,1 0,5 6,{move}");
        Fighter();
        if (move.Length > 0) ExpectError(move);
        // Right after entering, the cinematic runs and the lines have not begun; said is still
        // null because the panel's Enter has not been called.
        Assert.Equal((true, false, null), (IsInCinematic, IsFree, Global("said")));
        Pass(2.5);
        Assert.Equal((false, 2L), (IsInCinematic, Global("said")));
        Script("over = true");
        Pass(0.3);
        Assert.True(IsFree);
        // Clearing said makes a repetition visible: if the greeting were spoken again within the
        // next second, Enter would fill it anew.
        Script("said = nil");
        Pass(1);
        Assert.Null(Global("said"));
    }

    /// <summary>
    /// The count of 6 and the cinematic start together. After 3 seconds the cinematic is over but
    /// the combat wait remains; after 9 both are. The end of the cinematic must therefore not
    /// release what the count holds.
    /// </summary>
    [Fact]
    public void The_fight_waits_for_a_count_that_is_longer_than_the_cinematic()
    {
        Kind(EMapAI.NormalMain, "CinematicBin,EnterCinematicName,EnterCinematicPlay", "field.byte,Intro,1 0");
        Fighter();
        Manager.ShowStartCountDown(6);
        Pass(3);
        Assert.Equal((false, true), (IsInCinematic, Scene.IsCombatWait));
        Pass(6);
        Assert.True(IsFree);
    }

    /// <summary>
    /// The panel is inactive before the start, so the last check can only be met by the camera move
    /// itself. Flight turns its bars on at frame 1, which 0.2 seconds are enough to reach.
    /// </summary>
    [Fact]
    public void A_camera_move_has_its_bars_though_it_cannot_be_skipped()
    {
        Kind(EMapAI.NormalMain, "CinematicBin", "field.byte");
        Fighter();
        var panel = UIManager.Instance.FindUISceneByName("CinematicPanel")!;
        Assert.False(panel.active);
        Scene.TryStartCinematic("Flight", specCinematic: true);
        Pass(0.2);
        Assert.True(panel.active);
    }

    /// <summary>
    /// The trail must be gone while the cinematic is still running, which is why both are compared
    /// at the same moment: an empty list after its end would prove nothing.
    /// </summary>
    [Fact]
    public void The_trail_of_a_dash_fades_during_a_cinematic()
    {
        Kind(EMapAI.NormalMain, "CinematicBin", "field.byte");
        Fighter().CreatePhantom();
        Scene.TryStartCinematic("Flight");
        Pass(1);
        Assert.Equal((true, 0), (IsInCinematic, Scene.FindAll<CharacterSkinPhantom>().Count));
    }

    /// <summary>
    /// The second Enter comes while the first Intro is still running. The map then starts its own
    /// Intro, and the lines wait for that one: null directly after entering, 2 once three seconds
    /// have passed.
    /// </summary>
    [Fact]
    public void A_map_entered_out_of_a_cinematic_keeps_its_lines_until_its_own_is_over()
    {
        Kind(EMapAI.NormalMain, "CinematicBin,EnterCinematicName,EnterCinematicPlay,EnterCutsenceID", "field.byte,Intro,1 0,5 6");
        Fighter();
        Enter(Field, 2, 2);
        Assert.Equal((true, null), (IsInCinematic, Global("said")));
        Pass(3);
        Assert.Equal((false, 2L), (IsInCinematic, Global("said")));
    }

    /// <summary>
    /// Three holds are set by hand before leaving: the player's by Dialogue, the fight's by a
    /// script through SetCombatWait, and by Aim. The log names the holders grouped by what they
    /// hold, and afterwards none of them may reach into the next map.
    /// </summary>
    [Fact]
    public void The_log_tells_what_held_a_player_who_leaves()
    {
        Arrive();
        Scene.StopLoaclCharacterAction(Holder.Dialogue, false);
        Scene.SetCombatWait(true);
        Scene.FightHold.Set(Holder.Aim, true);
        var lines = new List<string>();
        // Listening covers just the change of map, so the line found was written by leaving and
        // not by the setup.
        Log.Message += Listen;
        Enter(Field, 2, 2);
        Log.Message -= Listen;
        Assert.Contains($"Left the map {Field}. Held: Fight: Script, Aim; Player: Dialogue.", lines);
        Assert.True(IsFree);

        void Listen(string text, string stack, LogType type) => lines.Add(text);
    }

    [Fact]
    public void A_dialogue_stops_the_player_and_its_end_sets_off_what_waits_for_it()
    {
        Map("field", Barrier(7, 5, 15) + Sender(2, 18, 18, "ActiveMapObject", "7") + Talk(14, 5, 6) + Rule("TalkEndActiveTrigger", "6", "2")
            // It would fill the queue of messages during the dialogue.
            + Element("ContinuousTrigger", "Wind", 14, 10, Number("m_intervalTime", 0.01f) + Word("m_inMessageId", "EnterXOXArea"), "6,4,6"));
        Arrive().Speed = 300;
        // The walk aims at x 19, beyond the talk at x 14. Stopping between 12 and 14.5 shows that
        // the dialogue broke it off on the way.
        Me.MoveTo(new Vector3(19, 0, 10), 0);
        Pass(12);
        Assert.Equal((2L, false), (Global("said"), Scene.navigator!.IsBlocked(5, 15, true)));
        Assert.InRange(Me.position.x, 12, 14.5f);
        Script("over = true");
        Pass(0.5);
        Assert.Equal((true, true), (IsFree, Scene.navigator.IsBlocked(5, 15, true)));
    }

    /// <summary>
    /// The blow's action stops or slows the clock from frame 2 and would set it right only at frame
    /// 20. A dialogue that starts in between has to run at normal speed, and the clock must stay at
    /// 1 when the fight goes on after it.
    /// </summary>
    [Theory]
    [InlineData("freeze\n2 FrameFreeze 1\n20 FrameFreeze 0", 0)]
    [InlineData("2 TimeScale 0.25\n20 TimeScale 1", 0.25f)]
    public void Time_runs_on_in_a_dialogue_that_a_blow_sets_off(string warp, float scale)
    {
        Action(2001, warp + "\n25 Hit\narea Circle 4");
        Arrive();
        Wolf(1, 12, 10).UseSkill(Bite, null, 0);
        // Waits in small steps until the warp has begun, at most half a second, so that the
        // dialogue starts inside it.
        for (var i = 0; i < 5 && Clock.Scale == 1; i++) Pass(0.1);
        Assert.Equal(scale, Clock.Scale);
        Scene.DoWaitDialogue([5, 6]);
        Pass(1);
        Assert.Equal((1, 2L), (Clock.Scale, Global("said")));
        Script("over = true");
        Pass(2);
        Assert.Equal((true, 1), (IsFree, Clock.Scale));
    }

    /// <summary>
    /// A successful CheckCanClick uses up the click, so asking twice in a row gives true, then
    /// false. Half a second later it is true again although FrameFreeze is on, so the wait between
    /// clicks must not be measured on the frozen clock.
    /// </summary>
    [Fact]
    public void Buttons_can_be_pressed_again_also_while_time_stands_still()
    {
        Pass(0.5);
        GameTime.FrameFreeze = 1;
        Assert.Equal((true, false), (UIManager.Instance.CheckCanClick(), UIManager.Instance.CheckCanClick()));
        Pass(0.5);
        Assert.True(UIManager.Instance.CheckCanClick());
    }

    [Fact]
    public void Of_two_dialogues_at_one_place_the_second_follows_the_end_of_the_first()
    {
        // Each stands in two boxes that overlap.
        Map("field", Barrier(7, 5, 15) + Sender(2, 18, 18, "ActiveMapObject", "7") + Talk(14, 5, 6) + Talk(14, 5, 6) + Talk(14, 7, 8, 9)
            + Talk(14, 7, 8, 9) + Rule("TalkEndActiveTrigger", "6", "2"));
        Arrive().SetPosition(new Vector3(14, 0, 10), true);
        Pass(0.5);
        Assert.Equal((2L, false), (Global("said"), Scene.navigator!.IsBlocked(5, 15, true)));
        Script("over = true");
        Pass(0.5);
        Assert.Equal(3L, Global("said"));
        Script("over = true");
        Pass(0.5);
        Assert.Equal((true, true), (IsFree, Scene.navigator.IsBlocked(5, 15, true)));
    }

    /// <summary>
    /// Follows one fight from the greeting to the result and compares the order of all that takes
    /// the screen. The talk of the map, the boss's entrance, its last words, its death, the story's
    /// cinematic and the cheers each have to wait for the one before.
    /// </summary>
    [Fact]
    public void A_boss_greets_and_dies_with_words_and_cinematics_before_the_result()
    {
        IsClientRun = true;
        Write("resources/Prefabs/Stage/box.tree.xml", "<Node/>");
        PackagedResources.Refresh();
        Table("Model", "ID,Model,ModelLow\n1,Stage/box,Stage/box");
        Table("MonsterBase", """
            ID,Name,Type,MonsterType,Model,ModelScal,Camp,DieEffect,AttrBase,BornCinematicsPath,DeadCinematicsPath
            31,boss,0 0,4,1,1,2,999,1 1000,Enter,Fall
            """);
        Table("DieEffect", "ID,DeadVFXDelay\n999,3");
        // This replaces the constructor's clips of "field" by the boss's entrance and the story.
        // Its death comes from the file of its model, the cheers from the file of character 1.
        CinematicTest.Cinematic("field", $"clip Enter\n{Pan}clip Intro\n{Pan}");
        CinematicTest.Cinematic("box_cinematic", $"clip Fall\n{Pan}");
        CinematicTest.Cinematic("1_cinematic", $"clip Cheer\n{Pan}");
        Table("CharacterSwitch", "ID,ModelScal,WinCinematic\n1,1,Cheer");
        // Trigger 1 names the boss's stub 101 in its in-arguments and the story 2 in its
        // out-arguments. ActiveTrigger(1) below brings the boss, and the expected order has the
        // story's Intro only after the boss's Fall.
        Map("field", Element("Trigger", "Wave", 18, 18, Number("m_id", 1) + Word("m_inMessageId", "ActiveMapObject") + Texts("m_inArgs", "101")
                + Word("m_outMessageId", "ActiveMapObject") + Texts("m_outArgs", "2"))
            + Element("MonsterStub", "Boss", 15, 15, Number("m_id", 101) + Number("m_dataId", 31))
            + Element("CinematicTrigger", "Story", 2, 18, Number("m_id", 2) + Word("m_cinematicName", "Intro")));
        Kind(EMapAI.NormalMain, "CinematicBin,EnterCutsenceID,Success", $"field.byte,5 6,{(int)ECopySuccessType.BossDead}");
        // The result reaches the scripts by a call of Settlement. Storing its argument lets a test
        // see both that the call came and what it said.
        Script("FBInfo = { Settlement = function(kind) settled = kind end }");
        var seen = new List<string>();
        Fighter(10, 10);
        VeRazov.Monster.PreloadCinematics(MonsterBaseData.Get(31)!);
        Scene.ActiveTrigger(1);
        Watch(1);
        Script("over = true");
        Watch(4);
        var boss = (Monster)Assert.Single(Scene.monsters);
        // The words are due at 30 health, and setting the health to 0 passes that mark.
        // TriggerDead follows in the same moment, so death and words compete, and the words have
        // to win: "talk" stands before "Fall".
        var lastWords = new MapElement.AITriggerData { type = MapElement.EAITriggerType.WithHpCutScene, active = "30", param = "5|6" };
        boss.InitAITrigger([new MapElement.AITrigger { m_characterID = 101, m_data = [lastWords] }]);
        boss.SetBattleHP(0, HPUpdateType.Normal);
        CombatUtils.TriggerDead(boss, Me);
        Watch(8);
        Script("over = true");
        Watch(15);
        Assert.Equal("talk panels Enter panels talk Fall Intro panels Cheer result", string.Join(' ', seen));

        // Looks every 0.1 seconds and notes a state only when it differs from the last, so the
        // list holds the order and not the durations. Something shorter than one step may be
        // missed.
        void Watch(double seconds)
        {
            for (; seconds > 0; seconds -= 0.1)
            {
                Pass(0.1);
                // Asks the shared manager first, then the monster's two private cinematics. The
                // second key, 31 * 65537 = 2031647, is 31 * 65536 + 31, the number of the kind in
                // both halves.
                var clip = UniCinematic.CinematicManager.Instance.currentCinematicClip?.clipName ?? ClipOf(31) ?? ClipOf(31 * 65537);
                // The order of the cases decides when several are true: settled stays set, so the
                // result comes first, and a talk counts only when its panel is both open and
                // visible. "no picture" stands for an Intro that runs while the camera is below
                // its height of 5; it is not in the expected order, so it fails the test. Without
                // a clip, the player's own cinematic counts as Cheer.
                var now = Global("settled") != null ? "result"
                    : IsOpen("TaskDialoguePanel") && Shows("TaskDialoguePanel") ? "talk"
                    // As soon as it begins, the story's cinematic has the camera.
                    : clip == "Intro" && HUD.NHUD.HUDSys.MainCamera!.Transform.Position.y < 5 ? "no picture"
                    : clip ?? (Me.IsCinematicEnd() ? "panels" : "Cheer");
                if (seen.LastOrDefault() != now) seen.Add(now);
            }
        }

        // The cinematics of a kind of monster: its entrance, and its death.
        static string? ClipOf(int key) => UniCinematic.PrivateCinematic.GetPrivateCinematic(key)?.currentCinematicClip?.clipName;
    }

    /// <summary>
    /// Each case is a row of deeds, half a second apart, done while a dialogue is open. The panel
    /// must return once the last one who cleared the screen gives it back, but not while another
    /// still holds it, nor when the dialogue is over or something has switched the panel off. The
    /// "parked" trait must not change that.
    /// </summary>
    [Theory]
    [InlineData("HideTopScene(20) ShowBeHideScene()", true)]
    [InlineData("HideAllUIScene(nil,'') ShowBeHideScene()", true)]
    [InlineData("HideTopScene(20) guide ShowBeHideScene()", false)]
    [InlineData("HideTopScene(20) guide ShowBeHideScene() guided", true)]
    [InlineData("HideTopScene(20) over ShowBeHideScene()", false)]
    [InlineData("FindUISceneByName('TaskDialoguePanel'):SetActive(false) HideTopScene(20) ShowBeHideScene()", false)]
    [InlineData("count", true)]
    [InlineData("count HideTopScene(20) ShowBeHideScene()", true)]
    [InlineData("skill", false)]
    [InlineData("skill skilled", true)]
    [InlineData("skill won", true)]   // the cheers wait for the dialogue
    [InlineData("HideTopScene(20) ShowBeHideScene()", true, "parked")]
    [InlineData("HideTopScene(20) over ShowBeHideScene()", false, "parked")]
    [InlineData("FindUISceneByName('TaskDialoguePanel'):SetActive(false) HideTopScene(20) ShowBeHideScene()", false, "parked")]
    public void A_dialogue_gets_its_panel_back_after_the_screen_was_cleared(string deeds, bool isShown, string traits = "")
    {
        // The table of panels has to be written and loaded again before the map is entered, so
        // that the dialogue's panel has the traits of this case.
        Write("PrefabsInfo/UIPrefabPath.bin",
            Sample.PanelTable.FromCsv("panels.csv", $"panel,template,traits,with\nTaskDialoguePanel,,{traits},"));
        UIManager.Instance.LoadUIPrefabSpriteInfo();
        Kind(EMapAI.WildMap, "ShowCountVFX", "UI/Fx_UI_jjc_daojishi");
        Arrive();
        Scene.DoWaitDialogue([5, 6]);
        Pass(0.5);
        // Deeds are split at spaces, so a Lua call among them must not contain any, as in
        // HideAllUIScene(nil,''). A word without a branch of its own is run as a method of
        // UIManager.Instance.
        foreach (var deed in deeds.Split(' '))
        {
            if (deed == "guide") UIManager.Instance.ClearScreen(Holder.Guide, 102, true);
            else if (deed == "guided") UIManager.Instance.GiveScreenBack(Holder.Guide);
            else if (deed == "count") Manager.ShowStartCountDown(3);
            else if (deed == "skill") UIManager.Instance.ClearScreen(Holder.GreatSkill, 20);
            else if (deed == "skilled") UIManager.Instance.GiveScreenBack(Holder.GreatSkill);
            else if (deed == "won") UIManager.Instance.HandScreenOver(Holder.GreatSkill, Holder.GameEnd);
            else Script(deed == "over" ? "over = true" : "UIManager.Instance:" + deed);
            Pass(0.5);
        }
        Assert.Equal(isShown, UIManager.Instance.FindUISceneByName("TaskDialoguePanel")!.IsActiveAndEnabled);
    }

    /// <summary>
    /// The pause keeps the asked-for lines waiting, so the change of map meets a dialogue that has
    /// not begun. It must neither speak on the new map nor leave the player held there.
    /// </summary>
    [Fact]
    public void A_dialogue_that_waits_for_a_cinematic_is_dropped_with_its_map()
    {
        Arrive();
        BattleManager.Instance.Pause = true;
        Scene.DoWaitDialogue([5, 6]);
        Enter(Field, 2, 2);
        Pass(1);
        Assert.Equal((null, true), (Global("said"), IsFree));
    }

    /// <summary>
    /// With task 0 and no lines there is nothing to say. Stepping in must not hold the player, who
    /// would wait for an end that never comes, and the trigger is gone afterwards.
    /// </summary>
    [Fact]
    public void A_trigger_of_a_task_that_has_no_lines_stops_nobody()
    {
        Map("field", Element("DialogueTrigger", "Talk", 14, 10, Number("m_taskID", 0)));
        Arrive().SetPosition(new Vector3(14, 0, 10), true);
        Pass(0.5);
        Assert.Equal((null, true), (Global("said"), IsFree));
        Assert.False(EngineObject.FindAllOfType<MapElement.DialogueTrigger>().Any());
    }

    /// <summary>
    /// A victory is settled after the cheers, and also if the clip is missing or none is named. A
    /// lost fight is not settled here even after nine seconds and does not count as having played
    /// its end cinematic. In all four cases the player ends up facing the camera.
    /// </summary>
    [Theory]
    [InlineData(1, "Cheer", true)]
    [InlineData(1, "Lost", true)]   // the cinematics have no such clip
    [InlineData(1, "", true)]
    [InlineData(0, "Cheer", false)]
    public void The_result_of_a_won_fight_follows_the_cheers(int won, string cheers, bool settled)
    {
        CinematicTest.Cinematic("1_cinematic", $"clip Cheer\n{Pan}clip Sigh\n{Pan}");
        Table("CharacterSwitch", $"ID,ModelScal,WinCinematic,TimeOutCinematic\n1,1,{cheers},Sigh");
        Kind(EMapAI.NormalMain);
        Script("FBInfo = { Settlement = function(kind) settled = kind end }");
        Arrive();
        Scene.CopyMapIsWin(won, (int)(won == 1 ? ECopySuccessType.MonsterNumDead : ECopySuccessType.TimeOut));
        Pass(1);
        // One second after the end is too early for a result in every case, with or without a
        // clip.
        Assert.Null(Global("settled"));
        Pass(8);
        Assert.Equal((settled, settled, true), (Global("settled") != null, Scene.IsPlayedEndCinematic, Me.HasFlag(ECharacterFlag.FaceToCamera)));
    }

    /// <summary>
    /// After the cheers the player is held and the panels are hidden by their layer. A script may
    /// undo this in two ways: by giving back screen and fight itself, or by playing a cinematic,
    /// whose end gives back both. The walk to x 14 proves that the player can really move.
    /// </summary>
    [Theory]
    [InlineData("UIManager.Instance:ShowBeHideScene() GameSceneManager.Instance:SetCombatWait(false)")]
    [InlineData("GameSceneManager.Instance:TryStartCinematic('Flight')")]
    public void After_a_victory_a_script_lets_the_player_stay_for_the_chest(string script)
    {
        CinematicTest.Cinematic("1_cinematic", $"clip Cheer\n{Pan}");
        Table("CharacterSwitch", "ID,ModelScal,WinCinematic\n1,1,Cheer");
        Kind(EMapAI.NormalMain, "CinematicBin", "field.byte");
        Arrive().Speed = 300;
        Scene.CopyMapIsWin(1, (int)ECopySuccessType.MonsterNumDead);
        Pass(9);
        Assert.Equal((false, true), (IsFree, At("UseSkillPanel").GameObject.Layer == LayerUtils.Hide));
        Script(script);
        Pass(2.5);
        Assert.Equal((true, false), (IsFree, At("UseSkillPanel").GameObject.Layer == LayerUtils.Hide));
        Me.MoveTo(new Vector3(14, 0, 10), 0);
        Pass(3);
        Assert.Equal(14, Me.position.x, 0.5f);
    }

    /// <summary>
    /// When the fight is decided during the great skill's cinematic, the end of that cinematic must
    /// not give back panels and fight: they stay held until a script releases them.
    /// </summary>
    [Fact]
    public void A_great_skill_that_strikes_the_last_blow_leaves_panels_and_fight_to_the_scripts()
    {
        IsClientRun = true;
        Kind(EMapAI.NormalMain);
        CinematicTest.Cinematic("slash", "clip attack\ncamera\n20 zoom 30");
        Table("SkillActionnew", "ID,SkillType,Animations,DurationTimes,CinematicPath\n1001,1,\"attack,1,1\",1,Cinematics/slash.byte");
        Arrive().UseSkill(Slash, [Wolf(1, 11, 10).code], 0);
        Pass(0.3);
        Assert.False(Me.IsCinematicEnd());
        // Set in mid-cinematic, so that the skill ends in a fight that is already decided.
        BattleManager.Instance.RequestServer = true;
        Pass(1.5);
        Assert.Equal((true, false, LayerUtils.Hide), (Me.IsCinematicEnd(), IsFree, At("UseSkillPanel").GameObject.Layer));
        Script("UIManager.Instance:ShowBeHideScene() GameSceneManager.Instance:SetCombatWait(false)");
        Assert.Equal((true, false, LayerUtils.UI), (IsFree, UIManager.Instance.ScreenHold.IsHeld, At("UseSkillPanel").GameObject.Layer));

        // Another one on the won map leaves them nothing.
        Pass(2);
        // The skill has no target this time. Its hold must end with its own cinematic and not be
        // taken for the end of the fight a second time.
        Me.UseSkill(Slash, null, 0);
        Pass(0.3);
        Assert.False(Me.IsCinematicEnd());
        Pass(1.5);
        Assert.Equal((true, true, LayerUtils.UI), (Me.IsCinematicEnd(), IsFree, At("UseSkillPanel").GameObject.Layer));
    }

    /// <summary>
    /// A script takes fight and screen and then starts a cinematic. The screen comes back at its
    /// end in all cases. The fight stays held after LuaCallCS.PlayCinematic, but is released after
    /// TryStartCinematic.
    /// </summary>
    [Theory]
    [InlineData("LuaCallCS.PlayCinematic('Flight', nil)", true)]
    [InlineData("LuaCallCS.PlayCinematic('Flight', nil, 0, true, nil)", true)]
    [InlineData("GameSceneManager.Instance:TryStartCinematic('Flight')", false)]
    public void A_cinematic_gives_back_what_a_script_has_taken_before_it(string play, bool holdsFight)
    {
        Kind(EMapAI.NormalMain, "CinematicBin", "field.byte");
        Arrive();
        Scene.LoadCinematic();
        Script("GameSceneManager.Instance:SetCombatWait(true) UIManager.Instance:HideTopScene(20) " + play);
        Pass(0.5);
        Assert.Equal((true, true), (IsInCinematic, UIManager.Instance.ScreenHold.IsHeld));
        Pass(2);
        Assert.Equal((holdsFight, false), (Scene.IsCombatWait, UIManager.Instance.ScreenHold.IsHeld));
    }

    /// <summary>
    /// Leaving for the city in mid-cheer must not lose the result: Settlement still has to be
    /// called, with 1 for the victory, although the map has changed.
    /// </summary>
    [Fact]
    public void Who_is_taken_to_the_city_among_the_cheers_gets_the_result_of_the_map_that_was_won()
    {
        CinematicTest.Cinematic("1_cinematic", $"clip Cheer\n{Pan}");
        Table("CharacterSwitch", "ID,ModelScal,WinCinematic\n1,1,Cheer");
        Table("Mapsetting", $"""
            ID,Type,MapRes,MapAi,PathGrid,WayPoint,MapInfo_Loc
            {Field},1,field,1,field_PathGrid.bytes,field_wayPoint.bytes,field_MapInfo.xml
            {Town},0,town,999,town_PathGrid.bytes,town_wayPoint.bytes,town_MapInfo.xml
            """);
        Script("FBInfo = { Settlement = function(kind) settled = kind end }");
        Arrive();
        Scene.CopyMapIsWin(1, (int)ECopySuccessType.MonsterNumDead);
        // The cheers begin some time after the victory, so this waits for them, at most 8 seconds.
        // The check below makes sure that they have begun and that nothing is settled yet.
        for (var i = 0; i < 80 && Me.IsCinematicEnd(); i++) Pass(0.1);
        Assert.Equal((false, null), (Me.IsCinematicEnd(), Global("settled")));
        Enter(Town, 6, 6);
        Pass(1);
        // Converted because a number from Lua may arrive as an integer or as a floating-point
        // value.
        Assert.Equal(1d, Convert.ToDouble(Global("settled")));
    }

    /// <summary>
    /// The flight is seen by the camera's height of 9. With "Intro,1", which lacks the second
    /// number, nothing flies. The count runs beside the flight: 2.5 seconds later only the count of
    /// 5 still holds the fight.
    /// </summary>
    [Theory]
    [InlineData("Intro,1 0", true, 0)]   // on top of the cinematic
    [InlineData("Intro,1 0", true, 2)]   // counted before the flight is over
    [InlineData("Intro,0 99", true, 5)]  // the cinematic belongs to another task
    [InlineData("Intro,1", false, 0)]
    public void The_camera_flies_in_over_the_players_and_the_fight_waits_for_the_count(string cinematic, bool flies, int count)
    {
        Kind(EMapAI.NormalMain, "CinematicBin,EnterCameraMove,EnterCinematicName,EnterCinematicPlay", $"field.byte,Flight,{cinematic}");
        Fighter();
        var eye = CameraManager.Instance.mainCamera!;
        Pass(0.5);
        Assert.Equal((flies, flies), (IsInCinematic, eye.Transform.Position.y == 9));
        // Other players may be covered by the flight, but the local one stays in the camera's
        // mask. UpdateCutScene is false even while it flies, so the flight does not count as a cut
        // scene.
        Assert.Equal((true, false), ((eye.CullingMask & LayerUtils.LocalPlayer_Mask) != 0, Scene.UpdateCutScene(0)));
        Manager.ShowStartCountDown(count);
        Pass(2.5);
        Assert.Equal((false, count > 2, true), (IsInCinematic, Scene.IsCombatWait, CameraManager.Instance.cameraControl!.Enabled));
        Pass(3.5);
        Assert.True(IsFree);
        Assert.True(Shows("InputControlPanel"));
    }

    /// <summary>
    /// The next fight starts on the same level, so pose and camera are not renewed by a new map.
    /// Whatever the script did to the camera before, it must follow the player again at the end,
    /// and the marks of the victory must be gone.
    /// </summary>
    [Theory]
    [InlineData("")]
    [InlineData("LuaCallCS.StopCameraControl()")]   // as a panel with the result may
    [InlineData("LuaCallCS.EnableCameraMove(-1, true)")]
    [InlineData("LuaCallCS.EnableCameraMove(-1, false)")]
    public void After_the_cheers_the_player_steps_out_of_its_pose_into_the_next_fight_on_the_same_level(string script)
    {
        CinematicTest.Cinematic("1_cinematic", $"clip Cheer\n{Pan}clip Back\n{Pan}");
        Table("CharacterSwitch", "ID,ModelScal,WinCinematic,WinRevertCinematic\n1,1,Cheer,Back");
        Kind(EMapAI.NormalMain);
        Arrive();
        CameraManager.Instance.EnableCameraControl(true);
        Scene.CopyMapIsWin(1, (int)ECopySuccessType.BossDead);
        Pass(8);
        Scene.GameOver(1);
        Pass(3);
        Scene.LoadScene(Field, false, 4, 4);
        Script(script);
        // Reading the requests empties the list, so this discards the earlier ones. The next two
        // checks then show that the new request is held back while the pose is undone, and is sent
        // just once.
        Requests<U2GS_EnterMap>();
        Pass(1.5);
        Assert.Empty(Requests<U2GS_EnterMap>());
        Pass(10);
        Assert.Single(Requests<U2GS_EnterMap>());
        // The server's answer is given by hand; the request alone does not bring the player in.
        Scene.EnterMapResult(4, 4, 1);
        Pass(3);
        Assert.Equal((true, false, false), (IsFree, Scene.IsPlayedEndCinematic, Me.HasFlag(ECharacterFlag.FaceToCamera)));
        Assert.Equal((true, Me.transform), (CameraManager.Instance.cameraControl!.Enabled, CameraManager.Instance.GetCameraTargetTransfrom()));
    }

    /// <summary>
    /// The walk into the map holds the input as well, and the cinematic comes on top of it. After
    /// both, the input is free and the player stands at the end of the walk, at about x 12.
    /// </summary>
    [Fact]
    public void A_scripts_cinematic_interrupts_the_walk_into_the_map()
    {
        Kind(EMapAI.NormalMain, "CinematicBin,WaypointID", "field.byte,1");
        Fighter();
        Pass(0.5);
        LuaCallCS.PlayCinematic("Flight", null);
        Assert.Equal((true, true), (IsInCinematic, Me.InputHold.IsHeld));
        Pass(8);
        Assert.Equal((false, true, false), (IsInCinematic, IsFree, Me.InputHold.IsHeld));
        Assert.InRange(Me.position.x, 11, 13);
    }

    /// <summary>
    /// Taking a photo breaks the walk off for good. The player is then put at (18, 18), and a walk
    /// that was merely interrupted would lead it away towards (12, 2) after the cinematic.
    /// </summary>
    [Fact]
    public void A_walk_into_the_map_that_was_broken_off_is_over()
    {
        Ways("field", ("StartPoint1", 2, 2), ("WayPoint1", 6, 2), ("WayPoint2", 9, 2), ("WayPoint3", 12, 2));
        Kind(EMapAI.NormalMain, "CinematicBin,WaypointID", "field.byte,3");
        Fighter();
        Pass(0.5);
        Scene.InitPhotoSetting();
        Pass(1);
        Scene.ResetPhotoSetting();
        Pass(1);
        Me.SetPosition(new Vector3(18, 0, 18), true);
        Assert.True(Scene.TryStartCinematic("Flight"));
        Pass(7);
        Assert.Equal((new Vector2(18, 18), true), (Me.position2d, IsFree));
    }

    /// <summary>
    /// Intro runs for 0.5 seconds before the script's clip takes over. After Flight its rest still
    /// has to play, so the player is not free yet. Sky loops and Intro is the same clip, so there
    /// the map's cinematic ends at once. With both names the player is free while a cut scene still
    /// runs.
    /// </summary>
    [Theory]
    [InlineData("Flight", false, false)]
    [InlineData("Sky", true, true)]   // it would never give way to the first one again
    [InlineData("Intro", true, true)]   // the same begins anew
    [InlineData("Flight Intro", true, false)]
    public void A_scripts_cinematic_interrupts_the_maps_or_ends_it(string names, bool endsMaps, bool endsAll)
    {
        Kind(EMapAI.NormalMain, "CinematicBin", "field.byte");
        Arrive();
        Scene.TryStartCinematic("Intro");
        Pass(0.5);
        foreach (var name in names.Split(' ')) LuaCallCS.PlayCinematic(name, null);
        Pass(2.5);
        Assert.Equal((endsMaps, endsAll), (IsFree, !Scene.UpdateCutScene(0)));
        Pass(2);
        Assert.True(IsFree);
    }

    /// <summary>
    /// A clip that is broken off comes back after the one that interrupted it, and screen and
    /// player are released only after the last. A clip of another file replaces the others instead,
    /// so that nothing is left after the 1.8 seconds.
    /// </summary>
    [Theory]
    [InlineData("Intro Flight", true)]
    [InlineData("Intro Flight Intro", true)]   // which began anew
    [InlineData("Intro Flight other:Intro", false)]   // of another file
    public void After_the_last_of_several_cinematics_the_buttons_come_back_and_the_player_is_free(string names, bool isInterrupted)
    {
        CinematicTest.Cinematic("other", $"clip Intro\n{Pan}");
        Kind(EMapAI.NormalMain, "CinematicBin", "field.byte");
        Arrive();
        foreach (var name in names.Split(' '))
        {
            // A name with a file goes through the loading check. Otherwise the scene is asked
            // first, and what it refuses is played the way a script does it; while a cinematic
            // runs, the scene is not given the name at all.
            if (name.Split(':') is [var file, var clip]) LuaCallCS.PlayCinematicLoadCheck(file, clip, null);
            else if (!Scene.TryStartCinematic(IsInCinematic ? "" : name)) LuaCallCS.PlayCinematic(name, null);
            Pass(0.5);
        }
        Pass(1.8);
        Assert.Equal((isInterrupted, isInterrupted), (IsInCinematic, UIManager.Instance.ScreenHold.IsHeld));
        Pass(2);
        Assert.Equal((false, false, true), (IsInCinematic, UIManager.Instance.ScreenHold.IsHeld, IsFree));
    }

    /// <summary>
    /// Grey puts up bars and a grey screen. Flight is written anew without bars, so bars seen
    /// during it could only be left over from Grey. The skip button belongs to both and stays.
    /// </summary>
    [Fact]
    public void An_interrupted_cinematic_leaves_the_screen_and_has_it_again_afterwards()
    {
        CinematicTest.Cinematic("field", $"clip Grey\ntrack Look\n1 bars on 84\n1 screen 2 1 0 0 0 0 0 0\n150 end off\nclip Flight\n{Pan}");
        Kind(EMapAI.NormalMain, "CinematicBin", "field.byte");
        Arrive(60);
        Scene.TryStartCinematic("Grey");
        Pass(0.5);
        Assert.Equal((true, true, true), Look());
        LuaCallCS.PlayCinematic("Flight", null);
        Pass(0.5);
        Assert.Equal((false, false, true), Look());
        Pass(2);
        Assert.Equal((true, true, true), Look());

        static (bool Bars, bool IsGrey, bool Skip) Look() => (Shows("CinematicPanel/Margin"),
            VisualEffect.VisualEffectManager.Instance.IsEffectComponentEnabled((int)VisualEffect.CVisualEffectType.GrayScale),
            Shows("CinematicPanel/ButtonSkip"));
    }

    /// <summary>
    /// In the first half a bite is under way when the movie starts: health stays at 1000 until the
    /// movie is over and drops afterwards. In the second half a dialogue and a cinematic are asked
    /// for during the movie. After 4 seconds the cinematic still runs, so it began only after the
    /// movie, and the line follows it.
    /// </summary>
    [Fact]
    public void The_world_and_cinematics_wait_for_the_end_of_a_movie()
    {
        IsClientRun = true;
        LoadDice();
        Kind(EMapAI.NormalMain, "CinematicBin", "field.byte");
        Arrive();
        var wolf = Wolf(1, 11, 10);
        wolf.SetBattleProp(CharacterBattleAttribute.HitValue, 100L);
        wolf.UseSkill(Bite, [Me.code], 0);
        Movie.Play(TestMovie.Of(seconds: 3, Color.Red), canSkip: false);
        Pass(2.5);
        Assert.Equal((true, 1000), (Movie.IsPlaying, Me.BattleHp));
        Pass(1.5);
        Assert.Equal((false, true), (Movie.IsPlaying, Me.BattleHp < 1000));

        Movie.Play(TestMovie.Of(seconds: 3, Color.Red), canSkip: false);
        Scene.DoWaitDialogue([5]);
        Scene.TryStartCinematic("Flight");
        Pass(4);
        Assert.Equal((false, true, null), (Movie.IsPlaying, IsInCinematic, Global("said")));
        Pass(2);
        Assert.Equal((false, 1L), (IsInCinematic, Global("said")));
    }

    /// <summary>
    /// A pause falls between the warning and the blow. Afterwards there must be time enough to step
    /// aside. The case without a step shows that the blow does land, so a full health in the others
    /// comes from the step.
    /// </summary>
    [Theory]
    [InlineData("dialogue", true)]
    [InlineData("dialogue", false)]
    [InlineData("cinematic", true)]
    public void An_announced_blow_leaves_the_player_its_time_after_a_pause(string pause, bool stepsAside)
    {
        IsClientRun = true;
        LoadDice();
        Kind(EMapAI.NormalMain, "CinematicBin", "field.byte");
        Table("SkillBase", $"ID,SkillAction,SkillType,Target,CDPara,SkillEffect,DamageArray,WaringTime\n"
            + $"{Bite},2001,0 0 2,2 0 0 9,0 0 0 1 0,1 10000 0,10000,900");
        Action(2001, "28 Hit\narea Circle 4");
        Arrive().Speed = 1000;
        var wolf = Wolf(1, 12, 10);
        wolf.SetBattleProp(CharacterBattleAttribute.HitValue, 100L);
        wolf.UseSkill(Bite, [Me.code], 0);
        Pass(0.3);
        if (pause == "dialogue") Scene.DoWaitDialogue([5]);
        else Scene.TryStartCinematic("Flight");
        Pass(1.5);
        Assert.False(IsFree);
        Script("over = true");
        // The pause may end a little later than asked, so the step waits until the player can
        // move, at most one second.
        for (var i = 0; i < 10 && !IsFree; i++) Pass(0.1);
        if (stepsAside) Me.SetMoveTarget(new Vector2(2, 10), null);
        Pass(1.5);
        Assert.Equal(stepsAside, Me.BattleHp == 1000);
    }

    /// <summary>
    /// The dialogue comes before the permission to collect, while the permission waits for the end
    /// of a cast, or during the collecting. In each case nothing is reported under the dialogue,
    /// and two seconds after it there is one successful end.
    /// </summary>
    [Theory, InlineData("allowed in it"), InlineData("waits for a cast"), InlineData("under way")]
    public void Collecting_waits_for_the_end_of_a_dialogue(string when)
    {
        Write("resources/Prefabs/Herb.tree.xml", "<Node/>");
        PackagedResources.Refresh();
        Table("Model", "ID,Model,ModelLow\n21,Herb,Herb");
        Table("Collection", "ID,Model,Scale,Col_Range,Col_Time,Col_Maxnum\n5,21,10000,2,1000,1");
        Arrive();
        var herb = CharacterUtils.GenerateCode(1, ObjectType.Collection);
        Scene.LoadCollection(new(new LookInfoCollection { m_id = herb, m_dataID = 5, m_x = 11, m_y = 10 }));
        Pass(0.5);
        if (when == "waits for a cast") Me.UseSkill(Slash, null, 0);
        Pass(0.2);
        if (when == "allowed in it") Scene.DoWaitDialogue([5]);
        Receive(new GS2U_CollectStart { m_playerID = Me.code, m_collectionID = herb });
        Pass(0.3);
        if (when == "waits for a cast") Scene.DoWaitDialogue([5]);
        if (when == "under way") Scene.PlayDialogue([5], null);
        Pass(2);
        Assert.Empty(Requests<U2GS_CollectStop>());
        Script("over = true");
        Pass(2);
        Assert.True(Assert.Single(Requests<U2GS_CollectStop>()).m_isSucceed);
        Assert.False(Me.AI!.Operation);
    }

    /// <summary>
    /// Without a dialogue the wolf still lies after 1.2 seconds and is up after 2. The three
    /// seconds of talk must not count, or it would be on its feet at the first check.
    /// </summary>
    [Theory, InlineData(false), InlineData(true)]
    public void Who_is_knocked_down_lies_as_long_after_a_dialogue(bool talks)
    {
        Arrive();
        var wolf = Wolf(1, 14, 10);
        wolf.SetHardControl(EHardControlType.LieDown, true);
        Pass(0.5);
        if (talks)
        {
            Scene.PlayDialogue([5], null);
            Pass(3);
            Script("over = true");
            Pass(0.1);
        }
        Pass(0.7);
        Assert.True(wolf.HasHardControl());
        Pass(0.8);
        Assert.False(wolf.HasHardControl());
    }

    /// <summary>
    /// The skill doubles the body, highlights the player and blurs the picture. The pause takes all
    /// this back at once, although the skill cannot be interrupted and remains the current one.
    /// </summary>
    [Theory, InlineData("dialogue"), InlineData("cinematic")]
    public void A_skill_that_cannot_be_interrupted_does_not_change_the_picture_of_a_pause(string pause)
    {
        IsClientRun = true;
        Kind(EMapAI.NormalMain, "CinematicBin", "field.byte");
        Table("SkillBase", $"ID,SkillAction,SkillType,Target,CDPara,SkillEffect,CanBreak\n{Slash},1001,0 0 2,2 0 0 9,0 0 0 1 0,1 10000 0,0");
        Action(1001, "3 BodyScale 2\n3 PostProcess 5 0.5 0.5 0 1 10\n3 PostProcess 15 0 0 0 0 1 9 9 1\narea Circle 4");
        Arrive();
        CameraManager.Instance.SetCameraTarget(Me, true);
        // The effects need a camera of their own here; without it the blur could not be asked for.
        VisualEffectManager.Instance.Init(new GameObject("Eye").Add<Camera>());
        Scene.SceneModelLod = SceneModelL0D.LOD0;
        Me.UseSkill(Slash, null, 0);
        Pass(0.4);
        Assert.Equal((LayerUtils.HightLightPlayer, 2, true), Look());
        if (pause == "dialogue") Scene.DoWaitDialogue([5]);
        else Scene.TryStartCinematic("Flight");
        Pass(0.5);
        Assert.Equal((LayerUtils.LocalPlayer, 1, false), Look());
        Assert.NotNull(Me.CurrentSkill);

        static (int, float, bool) Look() =>
            (Me.Layer, Me.BodyScale, VisualEffectManager.Instance.IsEffectComponentEnabled((int)CVisualEffectType.RadiaBlur));
    }

    /// <summary>
    /// The way leads from z 5 to 14. A monster that the server moves has to reach the end, as the
    /// server knows nothing of the dialogue; one that the client runs drops the rest of its way and
    /// stays near z 7.
    /// </summary>
    [Theory, InlineData(false, 14), InlineData(true, 7)]
    public void The_servers_monsters_walk_on_after_a_dialogue(bool clientRun, float endsAt)
    {
        IsClientRun = clientRun;
        Kind(EMapAI.WildMap);
        Arrive();
        var wolf = Wolf(1, 5, 5);
        wolf.MoveTo([new(5, 5), new(5, 14)], 0);
        Pass(0.5);
        Scene.DoWaitDialogue([5]);
        Pass(1);
        Script("over = true");
        Pass(5);
        Assert.Equal(endsAt, wolf.position.z, 1f);
    }

    /// <summary>
    /// A cinematic changes the state of the characters it stops, and death must outlast that.
    /// </summary>
    [Fact]
    public void The_dead_stay_down_during_a_cinematic()
    {
        Kind(EMapAI.NormalMain, "CinematicBin", "field.byte");
        Arrive();
        Me.HandleDeadMsg(new Network.Messages.GS2U_Dead());
        Pass(0.5);
        Scene.TryStartCinematic("Flight");
        Pass(0.5);
        Assert.True(IsInCinematic && Me.IsEntityState((uint)EntityState.Dead));
    }

    /// <summary>
    /// The player stands on the exit from the start. The message ExitScene has to lead to the city
    /// named in globalSetup, with a single request to enter a map.
    /// </summary>
    [Fact]
    public void The_way_out_of_the_guide_map_leads_to_the_city()
    {
        Table("Mapsetting", $"""
            ID,MapRes,MapAi,PathGrid,WayPoint,MapInfo_Loc,OnClient
            {GameSceneManager.GuideMapId},field,1,field_PathGrid.bytes,field_wayPoint.bytes,field_MapInfo.xml,1
            {Town},town,999,town_PathGrid.bytes,town_wayPoint.bytes,town_MapInfo.xml,0
            """);
        Table("globalSetup", $"Index,Param\nCity,{Town}");
        Map("field", Sender(1, 15, 15, "ExitScene"));
        Fighter(map: GameSceneManager.GuideMapId).SetPosition(new Vector3(15, 0, 15), true);
        Pass(7);
        Assert.Equal((Town, 1), (Scene.mapId, Requests<U2GS_EnterMap>().Count));
    }

    /// <summary>
    /// A step that demands a press of a button elsewhere makes the dialogue wait, so said stays
    /// null. A step of kind 4, or one that points into the dialogue's own panel, must let it begin,
    /// as the two would otherwise wait for each other. The step itself is still on in all cases.
    /// </summary>
    [Theory]
    [InlineData(1, null)] // press this button
    [InlineData(4, 2L)]   // walk about, and nothing tells when the player has done so
    [InlineData(1, 2L, "TaskDialoguePanel,Box")] // which explains the dialogue
    public void A_dialogue_waits_for_a_step_of_the_guide_that_lets_the_player_do_nothing_else(int kind, long? said,
        string widget = "UseSkillPanel,Panel")
    {
        Table("Guide", $"ID,last_ID,guidetype,finish_type,bust\n1,1,1,{kind},1");
        Write("PrefabsInfo/GuideItem.bin", Mirad.Sample.GuideTargetFile.FromCsv("targets.csv", $"step,panel,widget,to\n1,{widget},"));
        // The scripts have to agree to a step before it is shown, so this answers yes.
        Script("GuideTask = { OnShowGuide = function() return true end }");
        CSGuideManager.Create();
        CSGuideManager.Instance.RigistCallBack();
        Arrive();
        CSGuideManager.Instance.ShowGuide(1);
        Pass(0.5);
        Scene.DoWaitDialogue([5, 6]);
        Pass(0.5);
        Assert.Equal((true, said), (CSGuideManager.Instance.OnGuide, (long?)Global("said")));
    }

    /// <summary>
    /// CreateTalk takes its lines from a text divided by bars: "5|6|7" are three. They are kept
    /// during the pause, not lost, and begin within 0.3 seconds after it.
    /// </summary>
    [Fact]
    public void A_dialogue_waits_for_the_end_of_a_pause()
    {
        Arrive();
        BattleManager.Instance.Pause = true;
        Scene.CreateTalk(new() { param = "5|6|7" });
        Pass(1);
        Assert.Null(Global("said"));
        BattleManager.Instance.Pause = false;
        Pass(0.3);
        Assert.Equal(3L, Global("said"));
    }
}
