namespace Mirad.Engine;

/// <summary>
/// Runs the frame loop. Only one game exists at a time; a new one starts with an empty world. <see cref="Step"/> shows the
/// order of a frame.
/// </summary>
public sealed class Game : IDisposable
{
    private static int s_mainThread = Environment.CurrentManagedThreadId;

    public Game(GameOptions? options = null)
    {
        options ??= new();
        s_mainThread = Environment.CurrentManagedThreadId;
        AppPaths.Use(options.DataFolder);
        if (options.PackagedAssets != null) AppPaths.PackagedAssets = Path.GetFullPath(options.PackagedAssets);
        Log.Reset();
        StoredSettings.Reset();
        PackagedResources.Reset();
        Bundle.CloseAll();
        Scenes.Reset();
        Clock.Restart();
        App.Restart();
        QualityLevel.Reset();
        Input.Reset();
        Gestures.Reset();
        World.Current.MarkAllDestroyed();
        World.Current = new();
        Current = this;
    }

    public static Game? Current { get; private set; }

    internal static bool IsMainThread => Environment.CurrentManagedThreadId == s_mainThread;

    /// <summary>Runs one frame with this delta time.</summary>
    public void Step(float seconds = 1f / 60f)
    {
        var world = World.Current;
        Clock.Advance(seconds);
        Log.DeliverQueued();
        Guard(AssetQueue.RunCompletions);
        Guard(Scenes.RunLoads);
        Guard(Input.Take);

        world.RunFirstFrames();
        while (Clock.TryFixedStep())
        {
            world.FixedSteps.Run();
            world.Triggers.Step();
        }
        Guard(EventSystem.Run);
        Guard(Gestures.Raise);
        world.Frames.Run();
        world.Tasks.Run(endOfFrame: false);
        world.Animated.Run();
        world.LateFrames.Run();
        world.RunDestroys();
        world.RunFirstPoses();

        Guard(Sounds.Frame);
        Guard(StoredSettings.Frame);
        Guard(App.RaiseBeforeRender);
        Guard(static () => World.Current.Canvases.Frame());
        Guard(Drawing.Frame);
        world.Tasks.Run(endOfFrame: true);
    }

    // An exception in one part of the frame is logged, and the other parts still run.
    private static void Guard(Action part)
    {
        try
        {
            part();
        }
        catch (Exception e)
        {
            Log.Exception(e);
        }
    }

    /// <summary>Runs frames at <see cref="App.TargetFrameRate"/> until the game quits.</summary>
    public void Run()
    {
        var last = System.Diagnostics.Stopwatch.GetTimestamp();
        while (!App.IsQuitting)
        {
            var rate = App.TargetFrameRate;
            var rest = rate > 0 ? 1.0 / rate - System.Diagnostics.Stopwatch.GetElapsedTime(last).TotalSeconds : 0.0;
            if (rest > 0.0) Thread.Sleep(TimeSpan.FromSeconds(rest));
            var now = System.Diagnostics.Stopwatch.GetTimestamp();
            Step((float)System.Diagnostics.Stopwatch.GetElapsedTime(last, now).TotalSeconds);
            if (Hardware.Present) Hardware.Current.Window.Present();
            last = now;
        }
    }

    /// <summary>Runs the quit hooks and saves the settings.</summary>
    public void Dispose()
    {
        if (Current != this) return;
        World.Current.RunQuit();
        App.RaiseQuitting();
        StoredSettings.Save();
        Current = null;
    }
}
