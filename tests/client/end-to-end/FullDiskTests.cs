using Mirad.Sample;
using Network.Messages;
using Xunit;

namespace Mirad.Tests;

/// <summary>The sample's servers while characters can't be saved.</summary>
public sealed class FullDiskTests : EndToEndTest
{
    [Fact]
    public async Task Regular_saves_continue_after_one_that_failed()
    {
        MessageFactory.Initialize();
        await using var servers = await Serve(new());
        using var player = new Bystander(servers);
        Until(() =>
        {
            player.Listen();
            return player.Self != null;
        });
        File.Delete(Folder + "/characters.json");
        var obstacle = Directory.CreateDirectory(Folder + "/characters.json.new");
        servers.Advance(61);
        Assert.Contains("Access", Assert.Single(ServerLog));
        obstacle.Delete();
        servers.Advance(61);
        Assert.True(File.Exists(Folder + "/characters.json"));
    }

    [Fact]
    public void What_is_due_happens_beside_a_failure_in_every_tick()
    {
        using var loop = new Loop(ServerLog.Add, isPaced: true);
        loop.Tick += _ => throw new IOException("The disk is full.");
        var happened = false;
        loop.After(1, () => happened = true);
        loop.Advance(2);
        Assert.True(happened);
        Assert.Contains("The disk is full.", Assert.Single(ServerLog));
    }
}
