using System.Diagnostics;
using Mirad.Devices;
using Mirad.Engine;
using Mirad.Sample;

namespace Mirad.Benchmarks;

/// <summary>The crowd in the whole game: real characters with names, bars and numbers in the sample's field, announced by its server.</summary>
static class FieldBenchmark
{
    const uint Field = 1002;
    const int WarmUp = 150, Frames = 300;
    const float FrameSeconds = 1f / 30;

    public static void Run(string? picture)
    {
        using var device = RealDevice.TryOpen("field", 1280, 720, out var problem) ?? RealDevice.TryOpen("field", 1280, 720, out problem, hidden: true);
        if (device == null)
        {
            Console.WriteLine($"field, on the screen    {problem}");
            return;
        }
        Hardware.Current = device;
        var folder = Directory.CreateTempSubdirectory("mirad-field").FullName;
        var world = SampleGame.StartAsync("sample", folder, new()).GetAwaiter().GetResult();
        using (var game = new Game(new GameOptions { DataFolder = folder + "/player", PackagedAssets = world.Assets }))
        {
            Enter(game, world.Servers, Field);
            Measure(game, device, world.Servers);
            if (picture != null)
            {
                game.Step(FrameSeconds);
                File.WriteAllBytes(picture, Painter.Read(null).EncodePng());
            }
        }
        world.DisposeAsync().AsTask().Wait();
        Directory.Delete(folder, true);
    }

    static void Measure(Game game, IHardware device, Servers servers)
    {
        var crowd = servers.Ask(world => new Bystanders(world.Players.Single()));
        var (start, allocated) = (0L, 0L);
        for (var frame = 0; frame < WarmUp + Frames; frame++)
        {
            if (frame == WarmUp) (start, allocated) = (Stopwatch.GetTimestamp(), GC.GetAllocatedBytesForCurrentThread());
            servers.Tell(_ => crowd.Act(frame));
            game.Step(FrameSeconds);
            device.Window.Present();
        }
        var time = Stopwatch.GetElapsedTime(start).TotalMilliseconds / Frames;
        var garbage = (GC.GetAllocatedBytesForCurrentThread() - allocated) / Frames;
        Console.WriteLine($"field, on the screen    {time,8:0.00} ms a frame, {1000 / time:0} frames a second, {device.Renderer.DrawCalls} draws, "
            + $"{garbage} bytes of garbage with the messages");
    }

    /// <summary>Makes a character and takes it to a map of the sample.</summary>
    public static void Enter(Game game, Servers servers, uint map)
    {
        GameStart.Start();
        Child("LoginPanel", "Box/Account").Get<InputField>()!.Value = "onlooker";
        Press(Child("LoginPanel", "Box/Enter"));
        Press(Child("GameServerPanel", "Box/Rows").Child(0));
        Until(() => Child("CreateRolePanel", "Box/Name").Get<InputField>()!.Value.Length > 0);
        Press(Child("CreateRolePanel", "Box/Create"));
        Child("NewMainMenuPanel", "Menu");
        Network.Networker.Instance.SendMessage(new Network.Messages.U2GS_RequestEnterMap { m_mapDataID = map });
        Until(() => servers.Ask(world => world.Players.Single() is { IsEntering: false } player && player.Map.Plan.Id == map));

        Transform Child(string panel, string path)
        {
            Until(() => UIManager.IsCreated && LuaCallCS.UIIsOpenByName(panel));
            return UIManager.Instance.FindUISceneByName(panel)!.Transform.Find(path)!;
        }

        void Press(Transform button) => button.Get<Button>()!.Clicked.Invoke();

        void Until(Func<bool> done)
        {
            var start = Stopwatch.GetTimestamp();
            do
            {
                if (Stopwatch.GetElapsedTime(start).TotalSeconds > 60) throw new TimeoutException("The way into the field has changed.");
                game.Step(FrameSeconds);
                Thread.Sleep(5); // The servers answer on their own time.
            }
            while (!done());
        }
    }
}
