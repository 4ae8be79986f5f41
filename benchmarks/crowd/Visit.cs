using System.Diagnostics;
using Mirad.Devices;
using Mirad.Engine;
using Mirad.Sample;
using Network.Messages;

namespace Mirad.Benchmarks;

/// <summary>The complete game in the sample world, with a scripted login.</summary>
internal sealed class Visit : IDisposable
{
    public const uint Field = 1002;
    public const float FrameSeconds = 1f / 30;

    private readonly string _folder = Directory.CreateTempSubdirectory("mirad-visit").FullName;
    private readonly IHardware _device;
    private readonly SampleGame _world;

    public Visit(IHardware device)
    {
        Log.MessageAnyThread += Complain;
        _world = SampleGame.StartAsync("sample", _folder, new()).GetAwaiter().GetResult();
        Hardware.Current = _device = device; // Creating the world has set a headless one.
        Game = new Game(new GameOptions { DataFolder = _folder + "/player", PackagedAssets = _world.Assets });
    }

    public Game Game { get; }
    public Servers Servers => _world.Servers;

    /// <summary>Null if there is no screen; prints the reason.</summary>
    public static RealDevice? OpenWindow(string name)
    {
        var device = RealDevice.TryOpen(name, 1280, 720, out var problem) ?? RealDevice.TryOpen(name, 1280, 720, out problem, hidden: true);
        if (device == null) Console.WriteLine($"{name + ", on the screen",-24}{problem}");
        return device;
    }

    public void Step()
    {
        Game.Step(FrameSeconds);
        _device.Window.Present();
    }

    public void Photograph(string file)
    {
        Game.Step(FrameSeconds);
        File.WriteAllBytes(file, Painter.Read(null).EncodePng());
    }

    /// <summary>Returns in the first frame that shows the city.</summary>
    public void EnterCity()
    {
        GameStart.Start();
        Child("LoginPanel", "Box/Account").Get<InputField>()!.Value = "onlooker";
        Press(Child("LoginPanel", "Box/Enter"));
        Press(Child("GameServerPanel", "Box/Rows").Child(0));
        Until(() => Child("CreateRolePanel", "Box/Name").Get<InputField>()!.Value.Length > 0);
        Press(Child("CreateRolePanel", "Box/Create"));
        SitThroughLoading();
    }

    /// <summary>Returns in the first frame that shows the map.</summary>
    public void Enter(uint map)
    {
        Network.Networker.Instance.SendMessage(new U2GS_RequestEnterMap { m_mapDataID = map });
        SitThroughLoading();
    }

    /// <summary>Waits until the server has sent all nearby objects.</summary>
    public Player Settle()
    {
        Until(() => Servers.Ask(world => !world.Players.Single().IsEntering));
        return Servers.Ask(world => world.Players.Single());
    }

    private void SitThroughLoading()
    {
        Until(IsLoading);
        Until(() => !IsLoading());

        static bool IsLoading() => SinglePanelManger.Instance.GameLoadingPanel is { active: true };
    }

    private Transform Child(string panel, string path)
    {
        Until(() => UIManager.IsCreated && LuaCallCS.UIIsOpenByName(panel));
        return UIManager.Instance.FindUISceneByName(panel)!.Transform.Find(path)!;
    }

    private static void Press(Transform button) => button.Get<Button>()!.Clicked.Invoke();

    public void Until(Func<bool> done)
    {
        var start = Stopwatch.GetTimestamp();
        do
        {
            if (Stopwatch.GetElapsedTime(start).TotalSeconds > 60)
                throw new TimeoutException("The way into the world has changed.");
            Step();
            // The servers run in real time. If the game's clock was far ahead, the login would time out.
            Thread.Sleep(5);
        }
        while (!done());
    }

    // Errors are printed, because they make a measurement worthless.
    private static void Complain(string text, string stack, LogType type)
    {
        if (type is LogType.Error or LogType.Exception) Console.Error.WriteLine($"{text}\n{stack}");
    }

    public void Dispose()
    {
        Log.MessageAnyThread -= Complain;
        Game.Dispose();
        _world.DisposeAsync().AsTask().Wait();
        Directory.Delete(_folder, true);
    }
}
