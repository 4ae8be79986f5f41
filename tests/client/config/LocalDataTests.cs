/*
 * Checks the records that GameDataManager keeps on disk for each character: challenges, voices and
 * roulette logs. They are kept in rings of numbered files, so a new record overwrites the oldest
 * once a ring is full. Open picks the character and loads its data, and opening it again with a
 * new manager shows what really reached the disk.
 */
using Mirad.Engine;
using Xunit;

namespace Mirad.Tests;

public sealed class LocalDataTests : ClientTest
{
    /// <summary>
    /// The character must be stored before InitLocalData, which takes the folder from it.
    /// </summary>
    private static GameDataManager Open(string character)
    {
        StoredSettings.SetText("CurSelectPlayer", character);
        var data = new GameDataManager();
        data.InitLocalData();
        return data;
    }

    /// <summary>
    /// Of 73 challenges, 23 to 72 remain, the oldest first.
    /// </summary>
    [Theory]
    [InlineData(0, 0)]
    [InlineData(3, 3)]
    [InlineData(73, 50)]
    public void The_last_fifty_challenges_are_kept_for_each_character(int written, int kept)
    {
        var data = Open("7");
        for (var i = 0; i < written; i++) data.WriteChallengeData($"fight {i}");
        var expected = Enumerable.Range(written - kept, kept).Select(i => $"fight {i}");
        Assert.Equal(expected, data.ReadChallengeDatas());
        Assert.Empty(Open("8").ReadChallengeDatas());
        Assert.Equal(expected, Open("7").ReadChallengeDatas());
    }

    [Fact]
    public void A_folder_that_cannot_be_created_does_not_mix_up_the_characters()
    {
        var data = Open("7");
        data.WriteChallengeData("of 7");
        // A plain file now has the name that the folder of character 8 needs, so InitLocalData
        // fails until it is deleted.
        var obstacle = GameDataManager.ChallengeDataRootPath + "8";
        File.WriteAllText(obstacle, "");
        StoredSettings.SetText("CurSelectPlayer", "8");
        data.InitLocalData();
        ExpectError(obstacle);
        File.Delete(obstacle);
        data.InitLocalData();
        // This must land with character 8, although the same manager served character 7 before and
        // failed once in between.
        data.WriteChallengeData("of 8");
        Assert.Equal(["of 7"], Open("7").ReadChallengeDatas());
        Assert.Equal(["of 8"], Open("8").ReadChallengeDatas());
    }

    [Fact]
    public void A_crash_does_not_mix_up_the_records()
    {
        var data = Open("7");
        // Nothing is closed or saved after these writes, so "d" can only follow them if each write
        // by itself leaves the ring readable.
        foreach (var name in (string[])["a", "b", "c"]) data.WriteChallengeData(name);
        // The process has crashed and starts again.
        using (new Game(new GameOptions { DataFolder = Path.GetDirectoryName(AppPaths.PersistentData)! }))
        {
            Open("7").WriteChallengeData("d");
            Assert.Equal(["a", "b", "c", "d"], Open("7").ReadChallengeDatas());
        }
    }

    [Theory, InlineData(60, 50), InlineData(20, 20)]
    public void A_damaged_record_costs_only_itself(int written, int kept)
    {
        var data = Open("7");
        for (var i = 0; i < written; i++) data.WriteChallengeData($"fight {i}");
        // Slot 15 holds fight 15 in both cases: of 60 fights, only 50 to 59 have wrapped round,
        // into slots 0 to 9.
        File.WriteAllBytes(GameDataManager.ChallengeDataRootPath + "7/Challenge_15.data", [200]);
        List<string> left = [.. Enumerable.Range(written - kept, kept).Where(i => i != 15).Select(i => $"fight {i}")];
        Assert.Equal(left, data.ReadChallengeDatas());
        data.WriteChallengeData("new");
        // In a full ring the oldest makes room.
        Assert.Equal([.. kept == 50 ? left[1..] : left, "new"], data.ReadChallengeDatas());
    }

    [Fact]
    public void Voices_have_a_ring_for_each_channel_that_has_voices()
    {
        var data = Open("7");
        data.WriteVoiceData(ChatChannels.Channel_Team, [1, 2, 3]);
        data.WriteVoiceData(ChatChannels.Channel_System, [4]);
        // The system channel has no ring, so the write before was dropped and the index is -1.
        Assert.Equal(-1, data.GetVoiceIndex(ChatChannels.Channel_System));
        Assert.Equal([1, 2, 3], Open("7").ReadVoiceData(ChatChannels.Channel_Team, Open("7").GetVoiceIndex(ChatChannels.Channel_Team)));
        Assert.EndsWith("/Data/Voice/7/Channel_Team_0.data", data.GetVoiceDataPath(ChatChannels.Channel_Team, 0));
    }

    [Fact]
    public void A_roulette_log_shows_the_newest_first()
    {
        var data = Open("7");
        for (var i = 0; i < 55; i++) data.WriteRotarySelfData($"line {i}", 3, true);
        Assert.Equal(Enumerable.Range(0, 50).Select(i => $"line {54 - i}"), data.GetRotaryData(3, true));
        Assert.Empty(data.GetRotaryData(3, false));
    }
}
