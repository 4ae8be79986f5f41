using Mirad.Maths;
using VeRazov;
using Xunit;
using static Mirad.Tests.MapText;

namespace Mirad.Tests;

/// <summary>What holds the world back: films at the way in and at the end, and dialogues.</summary>
public sealed class CutSceneTests : MapScreenTest
{
    private const string Pan = "camera\n0 place 0 5 0\n60 place 10 5 0\n";

    public CutSceneTests()
    {
        UniCinematic.CinematicManager.Create();
        FilmTest.Film("field", $"clip Intro\n{Pan}");
        Write("Scripts/ui/TaskPanel/TaskDialoguePanel.lua", """
            return { Enter = function(lines) said = lines.Count end, CheckFinish = function() return over == true end }
            """);
    }

    private static bool IsFilmed => !UniCinematic.CinematicManager.Instance.IsCinematicEnd();

    private static bool IsFree => Me.HasFlag(ECharacterFlag.Active) && !Scene.IsCombatWait;

    [Fact]
    public void A_map_greets_with_its_film_and_then_with_its_lines()
    {
        Kind(EMapAI.NormalMain, "CinematicBin,EnterCinematicName,EnterCinematicPlay,EnterCutsenceID", "field.byte,Intro,1 0,5 6");
        Fighter();
        Assert.Equal((true, false, null), (IsFilmed, IsFree, Global("said")));
        Pass(2.5);
        Assert.Equal((false, 2L), (IsFilmed, Global("said")));
        Script("over = true");
        Pass(0.3);
        Assert.True(IsFree);
    }

    [Fact]
    public void A_dialogue_stops_the_player_and_its_end_sets_off_what_waits_for_it()
    {
        Map("field", Barrier(7, 5, 15) + Sender(2, 18, 18, "ActiveMapObject", "7") + Element("DialogueTrigger", "Talk", 14, 10, """
            <m_cutSceneIDLIst type="List" valueType="System.Collections.Generic.List`1[System.Int32]">
            """ + Number("item", 5) + Number("item", 6) + "</m_cutSceneIDLIst>") + Element("AITrigger", "Rules", 0, 0, $"""
            <m_data type="List" valueType="System.Collections.Generic.List`1[MapElement.AITriggerData]">
              <item type="NonAton" valueType="MapElement.AITriggerData">
                <type type="Enum" valueType="MapElement.EAITriggerType" value="TalkEndActiveTrigger"/>{Word("active", "6")}{Word("param", "2")}
              </item>
            </m_data>
            """));
        Arrive().Speed = 300;
        Me.MoveTo(new Vector3(19, 0, 10), 0);
        Pass(4);
        Assert.Equal((2L, false), (Global("said"), Scene.navigator!.IsBlocked(5, 15, true)));
        Assert.InRange(Me.position.x, 12, 14.5f);
        Script("over = true");
        Pass(0.5);
        Assert.Equal((true, true), (IsFree, Scene.navigator.IsBlocked(5, 15, true)));
    }

    [Theory, InlineData(1, true), InlineData(0, false)]
    public void The_result_of_a_won_fight_follows_the_cheers(int won, bool settled)
    {
        FilmTest.Film("1_cinematic", $"clip Cheer\n{Pan}clip Sigh\n{Pan}");
        Table("CharacterSwitch", "ID,ModelScal,WinCinematic,TimeOutCinematic\n1,1,Cheer,Sigh");
        Kind(EMapAI.NormalMain);
        Script("FBInfo = { Settlement = function(kind) settled = kind end }");
        Arrive();
        Scene.CopyMapIsWin(won, (int)(won == 1 ? ECopySuccessType.MonsterNumDead : ECopySuccessType.TimeOut));
        Pass(1);
        Assert.Null(Global("settled"));
        Pass(8);
        Assert.Equal((settled, settled, true), (Global("settled") != null, Scene.IsPlayedEndCinematic, Me.HasFlag(ECharacterFlag.FaceToCamera)));
    }
}
