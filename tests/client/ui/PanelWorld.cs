/*
 * Runs the game's interface on a headless device over a temporary folder, so that a test can open
 * panels, tap widgets and see what was logged. The constructor fills the folder with art and
 * templates and then initializes the engine. Start adds the table of panels and creates the
 * UIManager, so a test that needs panels calls it before it looks for one. Dispose takes the
 * client down, and only then turns what is left in Errors into an exception.
 */
using Common;
using Mirad.Devices;
using Mirad.Engine;
using Mirad.Maths;
using Mirad.Sample;
using Mirad.Sample.Art;

namespace Mirad.Tests;

/// <summary>The game's interface on a headless device, with the sample's panels. Errors in the log fail the test unless it takes them out of
/// <see cref="Errors"/>.</summary>
public sealed class PanelWorld : IDisposable
{
    /// <summary>The sample's templates, wherever the tests run.</summary>
    public static readonly string Templates = Path.Combine(RepositoryFolder(), "sample", "panels");

    private static readonly (string Path, byte[] Bytes)[] s_art = [.. InterfaceArt.Resources()];

    private readonly string _folder = Directory.CreateTempSubdirectory("panels").FullName;

    public PanelWorld(params (string Name, string Template)[] panels)
    {
        Device = HeadlessDevice.Use();
        Game = new Game(new GameOptions { DataFolder = _folder + "/player", PackagedAssets = _folder + "/assets" });
        Log.MessageAnyThread += Listen;
        foreach (var (path, bytes) in s_art) Write("resources/" + path, bytes);
        Write("PrefabsInfo/UISprites.bin", InterfaceArt.SpriteTable());
        foreach (var file in Directory.EnumerateFiles(Templates, "*.ui.xml", SearchOption.AllDirectories))
            Write("resources/" + Path.GetRelativePath(Templates, file), File.ReadAllBytes(file));
        // Written after the sample's templates, so a test's panel replaces one of the sample that
        // has the same path.
        foreach (var (name, template) in panels) Write($"resources/{name}.ui.xml", System.Text.Encoding.UTF8.GetBytes(template));
        Root.Initialize();
        SpriteLoader.LoadSpriteInfos();
    }

    public Game Game { get; }
    public HeadlessDevice Device { get; }
    public List<string> Errors { get; } = [];

    /// <summary>Creates the interface. Without a table of panels, an empty one is used.</summary>
    public UIManager Start(Action<DataWriter>? panelTable = null)
    {
        var table = new DataWriter();
        // An empty table is eight integers of zero, one for each section. A caller with a table of
        // its own has to write all of its sections.
        if (panelTable != null) panelTable(table);
        else for (var section = 0; section < 8; section++) table.Write(0);
        Write("PrefabsInfo/UIPrefabPath.bin", table.ToArray());
        UIManager.Create();
        UIManager.Instance.LoadUIPrefabSpriteInfo();
        return UIManager.Instance;
    }

    public void Write(string path, byte[] bytes)
    {
        var file = Path.Combine(_folder, "assets", path);
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllBytes(file, bytes);
    }

    public void Step(int frames = 1, float seconds = 0.1f)
    {
        for (var i = 0; i < frames; i++) Game.Step(seconds);
    }

    /// <summary>Taps the centre of a widget.</summary>
    /// <param name="pause">Frames since the last tap. Those of a double tap follow each other at once.</param>
    public void Tap(Component widget, int pause = 4)
    {
        Step(pause);
        var camera = Canvas.Above(widget.Transform)!.ViewCamera!;
        Vector2 place = camera.WorldToScreen(widget.Transform.Position);
        // Both events are queued before a frame runs, and the two frames after them let the game
        // handle the press and what it causes.
        Device.Window.Push(new InputEvent(InputEventKind.FingerDown) { Position = place });
        Device.Window.Push(new InputEvent(InputEventKind.FingerUp) { Position = place });
        Step(2);
    }

    public void Dispose()
    {
        ClientState.End();
        Game.Dispose();
        ClientState.Reset();
        Log.MessageAnyThread -= Listen;
        Directory.Delete(_folder, true);
        // Thrown last, so that the listener and the folder are gone even when the test fails here.
        if (Errors.Count > 0) throw new InvalidOperationException("Errors were logged:\n" + string.Join("\n", Errors));
    }

    private void Listen(string text, string stack, LogType type)
    {
        if (type is LogType.Error or LogType.Exception) Errors.Add(text);
    }

    private static string RepositoryFolder()
    {
        var folder = AppContext.BaseDirectory;
        // Climbs from the folder of the binaries until the solution file is found. Above the root
        // GetDirectoryName returns null, which ends the search with the exception.
        while (!File.Exists(Path.Combine(folder, "Mirad.slnx")))
            folder = Path.GetDirectoryName(folder) ?? throw new DirectoryNotFoundException("The tests run outside of the repository.");
        return folder;
    }
}
