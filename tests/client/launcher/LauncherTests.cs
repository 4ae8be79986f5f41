using Common;
using Mirad.Engine;
using Mirad.Sample;
using Xunit;

namespace Mirad.Tests;

/// <summary>The launcher's screen, as a player sees it.</summary>
public sealed class LauncherTests : SampleWorldTest
{
    [Theory]
    [InlineData("NoBtn", false)]  // plays what is there
    [InlineData("OkBtn", true)]   // tries again, and there is the server
    public async Task Without_a_server_the_player_may_play_or_try_again(string answer, bool isUpdated)
    {
        var content = Directory.CreateDirectory(Folder + "/content").FullName;
        var server = await Sample.ContentServer.StartAsync(content, "127.0.0.1", 0, () => "[]");
        var address = server.Address;
        await server.DisposeAsync();
        Write("CDNSever.info", address + "/ResourceVersion.xml");
        Launcher.Launcher.Open();
        Until(() => GameObject.Find("MessageBoxPanel") != null);
        var box = GameObject.Find("MessageBoxPanel")!;
        Assert.NotEqual("", box.Transform.Find("Label")!.GameObject.Get<Text>()!.Value);

        SampleWorld.BuildUpdate(BuiltSample.Sources, new(101, ContentServer: address)).WriteTo(content);
        await using var again = await Sample.ContentServer.StartAsync(content, "127.0.0.1", new Uri(address).Port, () => "[]");
        box.Transform.Find(answer)!.GameObject.Get<Button>()!.Clicked.Invoke();
        Until(() => GameObject.Find("[ClientProxy]") != null);
        Assert.Equal(isUpdated ? "101" : "100", GameLocalVersion.Instance.resVersion);
        Assert.Null(GameObject.Find("CanvasUpdateForm"));
    }

    private void Until(Func<bool> done)
    {
        for (var frame = 0; frame < 3000; frame++)
        {
            Step(1, 0.002f); // Slowly, or the screen would take a busy machine for a download that has stopped.
            if (done()) return;
            Thread.Sleep(10); // The update runs on a thread of its own.
        }
        Assert.Fail("It never came to this.");
    }
}
