/*
 * Checks that the servants of the guild camp speak the line from the table when the odds are full
 * and stay silent when they are zero, by collecting the speech bubbles over twenty seconds.
 */
using Mirad.Engine;
using VeRazov;
using Xunit;

namespace Mirad.Tests;

public sealed class ServantTalkTests : MapScreenTest
{
    [Theory]
    [InlineData(10000, true)]
    [InlineData(0, false)]
    public void Servants_say_their_lines_as_often_as_the_table_tells(int odds, bool talks)
    {
        var shows = Enumerable.Range(1, 5).Select(show => $"Shaokao_tudi_event{show}_ani,1 {odds}\nShaokao_tudi_event{show}_bubble,7");
        Settings("globalSetupText", string.Join('\n', shows.Append("Shaokao_tudi_modle,31 60107 60108\nShaokao_tudi_born,1")));
        Table("Cutsence", "ID,MessageString\n7,NpcKeeperSays");
        Table("Model", "ID,Model,Weaponr\n1,Servant\n60107,,Skewer");
        foreach (var model in (string[])["Servant", "Characters/Weapons/Skewer"])
            Write($"resources/Prefabs/{model}.tree.xml", "<Node/>");
        PackagedResources.Refresh();
        Map("field", BonfireTests.Place(0, 10, 10) + BonfireTests.Place(1, 9, 11));
        Kind(EMapAI.GuildCamp);
        Arrive();
        // One place of birth still gives three servants.
        Assert.Equal(3, Scene.FindAll<GuildActor>().Count);

        // A set, because the same bubble is seen in several seconds; empty pieces are dropped, so
        // silence adds nothing.
        var heard = new HashSet<string>();
        for (var second = 0; second < 20; second++, Pass(1))
            heard.UnionWith(Bubbles.Split(" | ", StringSplitOptions.RemoveEmptyEntries));
        Assert.Equal(talks ? [Say("NpcKeeperSays")] : [], heard);
    }
}
