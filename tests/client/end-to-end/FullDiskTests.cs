/*
 * Checks that the servers keep running while saving fails, and make up for it later. No game is
 * started: a Bystander connects by itself, and time passes for the servers through Advance. The
 * second test shows the same tolerance in the Loop alone, where a failing tick must not hold up
 * timed work.
 */
using Mirad.Sample;
using Network.Messages;
using Xunit;

namespace Mirad.Tests;

/// <summary>The sample's servers while characters can't be saved.</summary>
public sealed class FullDiskTests : EndToEndTest
{
    [Fact]
    public async Task Players_come_and_go_and_are_saved_later()
    {
        MessageFactory.Initialize();
        // A directory occupies the name of the file that is written on saving, so every attempt
        // fails with an access error.
        var obstacle = Directory.CreateDirectory(Folder + "/characters.json.new");
        await using var servers = await Serve(new());
        using (var player = new Bystander(servers))
        {
            Until(() =>
            {
                player.Listen();
                return player.Self != null;
            });
        }
        Until(() => servers.Ask(world => world.Players.Single().Peer == null));
        // The player has to leave the world although the character could not be saved.
        servers.Advance(91);
        Assert.Empty(servers.Ask(world => world.Players));
        Assert.NotEmpty(ServerLog);
        Assert.All(ServerLog, failure => Assert.Contains("Access", failure));
        obstacle.Delete();
        servers.Advance(61);
        Assert.True(File.Exists(Folder + "/characters.json"));
        // With everything saved, a further 61 seconds must not write the file again.
        File.Delete(Folder + "/characters.json");
        servers.Advance(61);
        Assert.False(File.Exists(Folder + "/characters.json"));
    }

    [Fact]
    public void What_is_due_happens_beside_a_failure_in_every_tick()
    {
        using var loop = new Loop(ServerLog.Add, isPaced: true);
        loop.Tick += _ => throw new IOException("The disk is full.");
        var happened = false;
        // Due after 1 and thus within the advance of 2, in which the tick handler throws.
        loop.After(1, () => happened = true);
        loop.Advance(2);
        Assert.True(happened);
        Assert.Contains("The disk is full.", Assert.Single(ServerLog));
    }
}
