/*
 * Checks by name which sound clips are playing at set moments of a client-run fight: speeches, the
 * countdown to a duel, and the sounds of casts and buffs. The constructor supplies silent
 * one-second clips and a character row that points to some of them. Tests then let time pass with
 * Fight or Step and compare Heard with the expected names. Because a clip lasts one second,
 * Fight(1.5) after Fighter lets the entry speech run out before the test's own sounds start.
 */
using Mirad.Engine;
using Xunit;

namespace Mirad.Tests;

/// <summary>What the player says on entering a dungeon and at its end.</summary>
public sealed class BattleSpeechTests : FightTest
{
    private static readonly string[] s_lines = ["hello", "won", "lost", "boss", "speech/PVP_Count_03", "speech/PVP_Battle_START"];

    public BattleSpeechTests() : base(clientRun: true, s_lines.Select(line => ($"resources/Sounds/{line}.wav", Silence(seconds: 1))))
    {
        // Both victory entries name the same clip, so "won" is expected whichever of them is
        // played.
        Table("CharacterSwitch", "ID,EnterSound,VictorySound,FailedSound\n1,Sounds/hello,Sounds/won|Sounds/won,Sounds/lost");
        SFXManager.Create();
    }

    private static BattleManager Battle => BattleManager.Instance;

    /// <summary>
    /// Silence gives an empty string and two clips give two names with a blank between, so
    /// comparing with one name also proves that nothing else is playing.
    /// </summary>
    private static string Heard =>
        string.Join(' ', SFXSystem.Instance.Sources.Where(source => source != null && source.IsPlaying)
            .Select(source => Path.GetFileName(source.Clip!.Name)));

    internal static byte[] Silence(int seconds)
    {
        const int Rate = 8000;
        var file = new MemoryStream();
        using var writer = new BinaryWriter(file);
        writer.Write("RIFF"u8);
        // The RIFF size leaves out its own first 8 bytes: 4 for WAVE, 24 for the format chunk and
        // 8 for the data header make 36. One second gives 8036 in a file of 8044 bytes.
        writer.Write(36 + Rate * seconds);
        // In the words after this tag the low half comes first: 0x10001 is format 1 with 1
        // channel, 0x80001 is 1 byte per sample with 8 bits.
        writer.Write("WAVEfmt "u8);
        // Plain samples of one byte, in one channel.
        foreach (var word in (int[])[16, 0x10001, Rate, Rate, 0x80001]) writer.Write(word);
        writer.Write("data"u8);
        writer.Write(Rate * seconds);
        writer.Write(new byte[Rate * seconds]);
        return file.ToArray();
    }

    [Fact]
    public void The_player_speaks_once_when_the_dungeon_begins()
    {
        Fighter();
        Fight(0.3);
        Assert.Equal("hello", Heard);
        Fight(1.2);
        Battle.EnterMapSpeak(EnterMapSpeakType.Normal);
        Fight(0.3);
        Assert.Equal("", Heard);
    }

    [Theory]
    [InlineData(EnterMapSpeakType.CinemaEnd, EnterMapSpeakType.Normal, "")]
    [InlineData(EnterMapSpeakType.CinemaEnd, EnterMapSpeakType.CinemaEnd, "hello")]
    [InlineData(EnterMapSpeakType.DialogueEnd, EnterMapSpeakType.DialogueEnd, "")]
    public void The_first_words_wait_for_a_cinematic_and_are_dropped_for_a_dialogue(EnterMapSpeakType awaited, EnterMapSpeakType moment, string heard)
    {
        Fighter();
        Fight(1.5);
        Battle.SetSpeakType(awaited);
        Battle.EnterMapSpeak(moment);
        Fight(0.3);
        Assert.Equal(heard, Heard);
    }

    /// <summary>
    /// The boss's clip ends about one second after it starts, so the result's speech runs from then
    /// until about second two. The check at 1.6 seconds hears it, and the one at 3.1 proves that it
    /// isn't repeated.
    /// </summary>
    [Theory]
    [InlineData(true, false, "won")]
    [InlineData(false, false, "lost")]
    [InlineData(true, true, "")]
    public void The_last_words_wait_for_those_of_the_boss(bool won, bool cutOff, string heard)
    {
        Fighter();
        Fight(1.5);
        var boss = SFXManager.Instance.Play2DSound("Sounds/boss")!;
        Battle.SetBossSpeak(boss);
        Fight(0.3);
        Battle.GameOverSpeak(won);
        Fight(0.3);
        Assert.Equal("boss", Heard);
        if (cutOff) EngineObject.Destroy(boss.GameObject);
        Fight(1);
        Assert.Equal(heard, Heard);
        Fight(1.5);
        Assert.Equal("", Heard);
    }

    [Theory]
    [InlineData(3, "PVP_Count_03")]
    [InlineData(0, "PVP_Battle_START")]
    [InlineData(6, "")]
    [InlineData(-1, "")]
    public void The_last_five_seconds_before_a_duel_are_counted_aloud(int seconds, string heard)
    {
        Battle.PlayBattleCountSound(seconds);
        Step(3);
        Assert.Equal(heard, Heard);
    }

    /// <summary>
    /// In the second row the entry with 0 is passed over and the first with 100 wins over the later
    /// one. In the third the number stands first, and the entry with 0 is played.
    /// </summary>
    [Theory]
    [InlineData("VfxsSounds", "Sounds/boss|0|1", "boss")]
    [InlineData("MoodSound", "\"{Sounds/lost,0}|{Sounds/won,100}|{Sounds/boss,100}\"", "won")]
    [InlineData("BeAtkSound", "\"{9,Sounds/lost}|{0,Sounds/won}\"", "won")]
    public void A_cast_is_heard_until_it_is_ended(string column, string sounds, string heard)
    {
        Table("SkillActionnew", $"ID,SkillType,Animations,DurationTimes,{column}\n1001,1,\"attack,1,1\",1,{sounds}");
        var player = Fighter();
        Wolf(1, 4, 2);
        Fight(1.5);
        player.UseSkill(Slash, null, 0);
        Fight(0.6);
        Assert.Equal(heard, Heard);
        player.FinishSkill();
        Assert.Equal("", Heard);
    }

    [Fact]
    public void The_end_of_a_cast_does_not_stop_the_sound_that_has_its_source_now()
    {
        Table("SkillActionnew", "ID,SkillType,Animations,DurationTimes,VfxsSounds\n1001,1,\"attack,1,3\",3,Sounds/boss|0|1");
        var player = Fighter();
        Fight(1.5);
        player.UseSkill(Slash, null, 0);
        Fight(1.5);
        Assert.Equal("", Heard);
        // Looped, because a one-second clip would be over by the last check even if the cast's end
        // had not stopped it.
        SFXManager.Instance.Play3DSound("Sounds/won", player.position, loop: true);
        Assert.NotNull(player.CurrentSkill);
        Fight(3);
        Assert.Equal((null, "won"), (player.CurrentSkill, Heard));
    }

    [Fact]
    public void A_cast_plays_the_sound_of_its_missile_when_asked()
    {
        Table("SkillActionnew", "ID,SkillType,Animations,MissileSound\n1001,1,\"attack,1,1\",Sounds/boss|0|1");
        var player = Fighter();
        Fight(1.5);
        player.UseSkill(Slash, null, 0);
        Fight(0.2);
        player.CurrentSkill!.PlayMissileSfx();
        Fight(0.2);
        Assert.Equal("boss", Heard);
    }

    [Fact]
    public void A_buff_is_heard_until_its_sounds_are_stopped()
    {
        Table("BuffBase", "ID,BuffType,TimePara,BuffSound\n1,0 0 0,9000 9000 1 1,\"Sounds/boss|0|1,Sounds/won|0|1\"");
        var player = Fighter();
        Fight(1.5);
        BuffManager.Instance.AddLocalBuff(player.code, player.code, 1);
        Fight(0.2);
        // The names are sorted because the order of the sources doesn't matter here.
        Assert.Equal(["boss", "won"], Heard.Split(' ').Order());
        player.BuffList[0].StopSFX();
        Assert.Equal("", Heard);
    }
}
