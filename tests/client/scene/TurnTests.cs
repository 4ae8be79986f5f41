/*
 * Lets two events that take control from the player fall together, and checks that they come in
 * turn, do not overlap and leave the player free. Pairs picks the cases. The theory starts both
 * through Begin, or through Travel when one belongs to the loading of a map, and Watch then
 * advances the game in tenths of a second. Each look asks IsSeen and fills _seen and _together,
 * which the theory compares with what it wanted, while Missing names what still binds the player.
 * The constructor has to lay out tables, clips, scripts and map before Arrive brings the player
 * in.
 */
using Mirad.Engine;
using Mirad.Sample;
using Network.Messages;
using UniCinematic;
using VeRazov;
using Xunit;
using static Mirad.Tests.MapText;

namespace Mirad.Tests;

/// <summary>What takes the game out of the player's hands comes in turn, whichever two of them fall together, and leaves the player free.</summary>
public sealed class TurnTests : MapScreenTest
{
    private const int Boss = 32;
    private const uint Storm = 1002;
    /// <summary>
    /// Serves as both coordinates, in the request to load and in the answer that enters, so that
    /// the two name the same spot.
    /// </summary>
    private const float Place = 4;
    /// <summary>
    /// Counted in looks of Watch, a tenth of a second each, so a line or a step stays up for about
    /// 0.8 seconds.
    /// </summary>
    private const int Patience = 8;

    /// <summary>
    /// The order of the members matters. The sum of two numbers chooses who runs the fight:
    /// Dialogue and Story give 0 + 1, which is odd, so the client runs it at 0 seconds and the
    /// server at 0.5, while an even sum turns that round. Story and ScriptStory must also keep the
    /// names of their clips, because IsSeen compares them as text.
    /// </summary>
    public enum Event { Dialogue, Story, ScriptStory, Entrance, GreatSkill, GuideStep, Victory, Defeat, Walk, LostConnection, ChangeOfMap }

    // What the player has watched or read, and what of it lay over something else.
    private readonly HashSet<Event> _seen = [];
    /// <summary>
    /// Holds joined names such as Dialogue+GuideStep, so that a failed comparison tells which two
    /// met.
    /// </summary>
    private readonly HashSet<string> _together = [];
    private int _patience = Patience;
    /// <summary>
    /// Arrive writes both into the row of the map. Travel sets them beforehand, so that the next
    /// load finds the way or the story.
    /// </summary>
    private bool _hasWay, _hasStory;

    public TurnTests()
    {
        CinematicManager.Create();
        Write("resources/Prefabs/Somebody.tree.xml", "<Node/>");
        PackagedResources.Refresh();
        Table("Model", "ID,Model\n1,Somebody");
        Table("MonsterBase", $"""
            ID,Name,Type,MonsterType,Model,ModelScal,SpeedRadius,Speed,Camp,WatchRadius,DieEffect,AttrBase,BornCinematicsPath
            31,wolf,0 0,1,1,1,300,300,2,8,999,1 1000; 3 100; 86 300,
            {Boss},boss,0 0,4,1,1,300,300,2,8,999,1 1000; 3 100; 86 300,Enter
            """);
        // Clip names tie the tables together: Enter stands in the row of the boss, Cheer and Sigh
        // in the row of CharacterSwitch, and the storm file belongs to the skill whose
        // CinematicPath names it.
        CinematicTest.Cinematic("field", Clip("Story") + Clip("ScriptStory") + Clip("Enter"));
        CinematicTest.Cinematic("storm", Clip("attack"));
        CinematicTest.Cinematic("1_cinematic", Clip("Cheer") + Clip("Sigh"));
        Table("CharacterSwitch", "ID,ModelScal,WinCinematic,TimeOutCinematic\n1,1,Cheer,Sigh");
        Skills($"""
            {Slash},1001,0 0 1,2 0 0 3,0 500 0 1 0,0 3,1 10000 0,10000,1,1,,
            {Storm},1002,0 0 2,2 0 0 3,0 500 0 1 0,0 8,1 10000 0,10000,1,1,,
            """);
        Action(1002, "8 Hit\narea Circle 4 ahead 0");
        Table("SkillActionnew", """
            ID,SkillType,Animations,DurationTimes,FaceToTarget,CanMove,CinematicPath
            1001,1,"attack,1,1",1,1,0,
            1002,1,"attack,1,1",1,1,0,Cinematics/storm.byte
            """);
        Table("Guide", "ID,last_ID,guidetype,finish_type,bust\n1,1,1,1,1");
        Write("PrefabsInfo/GuideItem.bin",
            GuideTargetFile.FromCsv("targets.csv", "step,panel,widget,to\n1,UseSkillPanel,Panel/Panel/Normal/Button_SkillBase"));
        // The dialogue is finished when the global over is true. Watch sets it when patience runs
        // out, and Enter takes it back, or the next dialogue would be over at once.
        Write("Scripts/ui/TaskPanel/TaskDialoguePanel.lua", """
            return { Enter = function() over = false end, CheckFinish = function() return over end }
            """);
        // The answer to a lost connection leads to the login, so its state and its scene have to
        // exist, however bare.
        Write("Scripts/gamestate/LoginState.lua", "return { init = function() UIManager.Instance:ShowBeHideScene() return 0 end }");
        Write($"resources/Scenes/{ClientProxy.LoginScene}.scene.xml", "<Scene/>");
        // The global settled records that the settlement was called, which the theory expects
        // after a victory and not after a defeat.
        Script("""
            GuideTask = { OnShowGuide = function() return true end }
            FBInfo = { Settlement = function() settled = true end }
            """);
        // The m_id of 2 is the number that Begin hands to ActiveCinema.
        Map("field", Element("CinematicTrigger", "Story", 2, 18, Number("m_id", 2) + Word("m_cinematicName", "Story")));
        Ways("field", ("StartPoint1", 2, 2), ("WayPoint1", 19, 19));
        CSGuideManager.Create();
        CSGuideManager.Instance.RigistCallBack();
    }

    private static string Clip(string name) => $"clip {name}\ncamera\n0 place 0 5 0\n20 place 10 5 0\n";

    /// <summary>
    /// Each two begin together, and half a second apart in either order; once where the client runs the fight, and once where the server does.
    /// </summary>
    public static IEnumerable<TheoryDataRow<Event, Event, double, bool>> Pairs() =>
        from first in Enum.GetValues<Event>()
        from second in Enum.GetValues<Event>()
        from after in (double[])[0, 0.5]
        where after > 0 || first <= second || IsOnTheWay(first, second)
        // What may begin while a map loads. At first it has no cinematics.
        let other = first == Event.ChangeOfMap ? second : first
        where !IsOnTheWay(first, second) || other is Event.Dialogue or Event.GuideStep or Event.LostConnection
            || other == Event.ScriptStory && after > 0 || (first, second, after) == (Event.Story, Event.Walk, 0)
        // Without a connection nobody changes the map.
        where first != Event.LostConnection || second != Event.ChangeOfMap
        // Nobody can cast while watching or reading.
        where second != Event.GreatSkill || first is not (Event.Dialogue or Event.Story or Event.ScriptStory or Event.Entrance)
        // Who has only just drawn back its arm, or come in, is stopped or removed.
        where after > 0 || first != Event.GreatSkill || second is not (Event.Dialogue or Event.Story or Event.Victory or Event.Defeat)
        where after > 0 || first != Event.Entrance || second != Event.Defeat
        select new TheoryDataRow<Event, Event, double, bool>(first, second, after, ((int)first + (int)second) % 2 == 0 == after > 0);

    /// <summary>
    /// These pairs go through Travel, because a walk starts with an arrival and a change of map
    /// needs the other event in the middle of its loading. A change that comes second after
    /// something else is handled by Begin, which leaves the map.
    /// </summary>
    private static bool IsOnTheWay(Event first, Event second) => first == Event.ChangeOfMap || second == Event.Walk;

    private static bool EndsFight(Event what) => what is Event.Victory or Event.Defeat;

    /// <summary>
    /// The wait ends once everything wanted has been seen and the screen is free, or after 25
    /// seconds. The sets are compared in full, so an event that nobody wanted fails the test as
    /// much as a missing one.
    /// </summary>
    [Theory, MemberData(nameof(Pairs))]
    public void Two_that_fall_together_are_seen_in_turn_and_leave_the_player_free(Event first, Event second, double after, bool clientRun)
    {
        IsClientRun = clientRun;
        // A step of the guide holds the world on the guide's own map, where no fight has a result.
        if ((first == Event.GuideStep || second == Event.GuideStep) && first != Event.Walk && !EndsFight(first) && !EndsFight(second))
            MapId = GameSceneManager.GuideMapId;
        if (IsOnTheWay(first, second))
        {
            Travel(first == Event.ChangeOfMap ? second : first, after, walks: second == Event.Walk);
        }
        else
        {
            Begin(first);
            // With after at 0 this runs no step, so both begin before the game moves on.
            Watch(after);
            Begin(second);
        }
        // A change of map that comes second ends what ran before it, so nothing has to be seen and
        // only the player's freedom counts.
        HashSet<Event> wanted = second == Event.ChangeOfMap ? [] : [first, second];
        wanted.Remove(Event.ChangeOfMap);
        // A fight ends once.
        if (EndsFight(first) && EndsFight(second)) wanted = [first];
        for (var tenths = 0; tenths < 250 && !(_seen.IsSupersetOf(wanted) && Scene.IsScreenFree); tenths++) Watch(0.1);
        var hasEnded = second != Event.ChangeOfMap && (EndsFight(first) || EndsFight(second));
        if (hasEnded) Assert.Equal(_seen.Contains(Event.Victory), Global("settled") != null);
        var isLost = wanted.Contains(Event.LostConnection);
        // After a fight the player is free only on the next map, so the test leaves before it asks
        // what is missing.
        if (hasEnded && !isLost) Leave();
        // It waits for the answer, which leads away.
        var isHeld = isLost && (hasEnded || wanted.Remove(Event.GuideStep) | _seen.Remove(Event.GuideStep));
        // The single bar in isHeld makes both removals run, so beside a lost connection a guide
        // step counts in neither set, whether it was shown or not. The removals must therefore
        // come before the sets are joined here.
        Assert.Equal((string.Join(' ', wanted.Order()), "", ""),
            (string.Join(' ', _seen.Order()), string.Join(' ', _together), isHeld ? "" : Missing()));
        if (isLost) AnswerTheQuestion();
    }

    /// <summary>
    /// Uses Pass and not Watch, because a watching player would finish the step by itself.
    /// </summary>
    [Fact]
    public void A_step_waits_for_the_end_of_a_great_skill()
    {
        Begin(Event.GuideStep);
        Pass(0.5);
        Begin(Event.GreatSkill);
        Pass(0.5);
        Assert.Equal((true, false), (IsSeen(Event.GreatSkill), IsSeen(Event.GuideStep)));
        Pass(3);
        Assert.Equal((false, true), (IsSeen(Event.GreatSkill), IsSeen(Event.GuideStep)));
    }

    /// <summary>
    /// The first call also brings the player in. Walk has no case below, since the arrival with way
    /// points starts it.
    /// </summary>
    private void Begin(Event what)
    {
        if (Scene.localPlayer == null) Arrive(walks: what == Event.Walk);
        switch (what)
        {
            case Event.Dialogue: Scene.DoWaitDialogue([5, 6]); break;
            case Event.Story: Scene.ActiveCinema(2); break;
            case Event.ScriptStory: LuaCallCS.PlayCinematic("ScriptStory", null); break;
            case Event.Entrance:
                Scene.LoadMonster(new() { m_id = MonsterCode(9), m_dataId = Boss, m_x = 16, m_z = 16, m_camp = 2, m_hp = 1000, m_maxHP = 1000 });
                break;
            case Event.GreatSkill: Me.UseSkill(Storm, Wolf(1, 12, 10)); break;
            case Event.GuideStep: CSGuideManager.Instance.ShowGuide(1); break;
            case Event.Victory: Scene.CopyMapIsWin(1, (int)ECopySuccessType.MonsterNumDead); break;
            case Event.Defeat: Scene.CopyMapIsWin(0, (int)ECopySuccessType.TimeOut); break;
            case Event.LostConnection: Scene.HeartBeater!.ShowGoLogin("lost"); break;
            case Event.ChangeOfMap:
                // Leave advances with Pass and records nothing, and the clearing drops what was
                // seen before the change.
                Leave();
                _seen.Clear();
                break;
        }
    }

    // Something begins while the next map loads.
    private void Travel(Event meanwhile, double after, bool walks)
    {
        (_hasWay, _hasStory) = (walks, meanwhile == Event.Story);
        // Nobody walks yet, but the row written here already holds the way and the story for the
        // load that follows.
        Arrive(walks: false);
        // Takes away earlier requests, or the loop below could end before the new map asks to be
        // entered.
        Requests<U2GS_EnterMap>();
        Scene.LoadScene(MapId, false, Place, Place);
        Watch(after);
        // The story is started by the row of the map, so Begin is left out for it.
        if (meanwhile != Event.Story) Begin(meanwhile);
        for (var tenths = 0; tenths < 150 && Requests<U2GS_EnterMap>().Count == 0; tenths++) Watch(0.1);
        Scene.EnterMapResult(Place, Place, 1);
        for (var tenths = 0; tenths < 100 && !Manager.isInitFinished(); tenths++) Watch(0.1);
    }

    private void AnswerTheQuestion()
    {
        var box = SinglePanelManger.Instance.messageBoxPanel!;
        Assert.True(box.IsOpening());
        Tap(OnScreen(box.Transform.Find("OkBtn")!), 0.2);
        Assert.False(box.IsOpening());
        Pass(2);
        // Neither a hold nor a stopped clock may outlast the way to the login.
        Assert.Equal(("", 1), (Holds.Describe(), Clock.Scale));
    }

    private void Arrive(bool walks)
    {
        // Keeps the way that Travel has asked for, although Travel arrives with walks at false.
        _hasWay |= walks;
        Kind(EMapAI.NormalMain, "CinematicBin,WaypointID,EnterCinematicName,EnterCinematicPlay",
            $"field.byte,{(_hasWay ? 1 : 0)},{(_hasStory ? "Story,2 0" : ",")}");
        Arrive();
        CameraManager.Instance.EnableCameraControl(true);
        // The first walk was over before the panels were there.
        if (walks) Enter(MapId, 1, 1);
        VeRazov.Monster.PreloadCinematics(MonsterBaseData.Get(Boss)!);
        Learn(Me, Slash, Storm);
        Manager.InitSkill();
        Pass(0.5);
        // One look right after the arrival, so that a walk that starts here is recorded.
        Watch(0.1);
    }

    // The way out of a won fight begins with the end of the pose.
    private void Leave()
    {
        Requests<U2GS_EnterMap>();
        Scene.LoadScene(MapId, false, Place, Place);
        // Running out of time raises no error here; the checks of the caller have to show it.
        for (var tenths = 0; tenths < 150 && Requests<U2GS_EnterMap>().Count == 0; tenths++) Pass(0.1);
        Scene.EnterMapResult(Place, Place, 1);
        for (var tenths = 0; tenths < 100 && !(Manager.isInitFinished() && Scene.IsScreenFree); tenths++) Pass(0.1);
        Pass(0.5);
    }

    // A player who looks at a line or a step for some moments, and then taps.
    private void Watch(double seconds)
    {
        for (; seconds > 0; seconds -= 0.1)
        {
            Pass(0.1);
            List<Event> now = [.. Enum.GetValues<Event>().Where(IsSeen)];
            // Stands before the removal, so that a walk and a lost connection count as seen, yet
            // not as an overlap when something else is on the screen.
            _seen.UnionWith(now);
            now.RemoveAll(what => what is Event.Walk or Event.LostConnection);
            if (now.Count > 1) _together.Add(string.Join('+', now));
            // Counts looks in a row. From 8 it reaches 0 at the eighth, and each further look taps
            // again until one finds neither a dialogue nor a step.
            _patience = now.Contains(Event.Dialogue) || now.Contains(Event.GuideStep) ? _patience - 1 : Patience;
            if (_patience > 0) continue;
            LuaConfigManager.Instance.G_Table!.LocalLuaTable!["over"] = true;
            if (now.Contains(Event.GuideStep)) CSGuideManager.Instance.FinishCur();
        }
    }

    /// <summary>
    /// A pose counts only while the fight is being settled, the pose is not over and no great skill
    /// runs. An end other than Win counts as Defeat. ChangeOfMap is never seen, which is why the
    /// theory takes it out of the wanted set.
    /// </summary>
    private static bool IsSeen(Event what) => what switch
    {
        Event.Dialogue => IsOpen("TaskDialoguePanel") && Shows("TaskDialoguePanel") && UIManager.Instance.GetCameraUI(UIManager.LayerUI_1)!.Enabled,
        Event.Story or Event.ScriptStory => CinematicManager.Instance.currentCinematicClip?.clipName == what.ToString(),
        Event.Entrance => BattleManager.Instance.IsInMonsterBossBirthEffect,
        Event.GreatSkill => Me.HasFlag(ECharacterFlag.ReforceAnim),
        Event.GuideStep => CSGuideManager.Instance.panel is { Step: GuidePanel.StepStatue.show } panel && panel.GameObject.Layer != LayerUtils.Hide,
        Event.Victory or Event.Defeat => Scene.IsSettling && !Me.IsCinematicEnd() && !Me.HasFlag(ECharacterFlag.ReforceAnim)
            && Scene.GameEndType == GameSceneManager.EGameEndType.Win == (what == Event.Victory),
        Event.Walk => Me.IsMoveState(),
        Event.LostConnection => SinglePanelManger.Instance.messageBoxPanel!.IsOpening(),
        _ => false,
    };

    // What a player who is free has.
    private static string Missing() => Holds.Describe() + (Scene.IsScreenFree ? "" : " screen") + (Me.HasFlag(ECharacterFlag.Active) ? "" : " legs")
        + (Clock.Scale == 1 ? "" : " time") + (Shows("InputControlPanel") ? "" : " pad")
        + (IsOpen("UseSkillPanel") && At("UseSkillPanel").GameObject.Layer == LayerUtils.UI ? "" : " buttons");
}
