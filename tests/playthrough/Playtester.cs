/*
 * Plays the real game in a real window, for tests that act as a player would. Frame is the one
 * place where time passes: it steps the game and then the servers by the same amount, and Watch
 * and Await call it until a time or a condition is reached. Touch, Hold and Type push SDL events,
 * which take effect as later frames run. See and Touch find labels by searching the engine's
 * visible texts. Errors logged meanwhile are collected from whatever thread reports them, and
 * HasNoComplaints fails on them.
 */
using System.Diagnostics;
using System.Runtime.InteropServices;
using Mirad.Devices;
using Mirad.Engine;
using Mirad.Maths;
using Mirad.Sample;
using SDL;
using Xunit;
using static SDL.SDL3;

// The engine's world is one for the whole process.
[assembly: Xunit.v3.Parallelization(Mode = Xunit.Sdk.ParallelMode.None)]

namespace Mirad.Tests;

/// <summary>
/// Somebody who plays the game in its window: reads what stands there, and uses mouse and keys. Time is the machine's, but a slow machine
/// plays in slow motion, and the servers with it.
/// </summary>
public sealed unsafe class Playtester : IDisposable
{
    /// <summary>
    /// Seconds of played time, not of the clock: a frame adds at most 0.1, so a slow machine gets
    /// longer.
    /// </summary>
    private const float Patience = 60;
    private static readonly string Pictures = Path.Combine(RepositoryFolder(), "artifacts", "playthrough");

    private readonly RealDevice _device;
    private readonly Game _game;
    private readonly Servers _servers;
    private readonly List<string> _complaints = [];
    private long _lastFrame = Stopwatch.GetTimestamp();
    private double _time;

    /// <param name="world">Its servers are paced.</param>
    public Playtester(string playerFolder, SampleGame world, int width = 1280, int height = 720)
    {
        _servers = world.Servers;
        _device = RealDevice.TryOpen("Mirad", width, height, out var problem) ?? throw new InvalidOperationException(problem);
        Hardware.Current = _device;
        // Listening starts before the game is made, so that errors during its start are collected
        // too.
        Log.MessageAnyThread += Listen;
        LogFile.ErrorAnyThread += Listen;
        _game = new(new GameOptions { DataFolder = playerFolder, PackagedAssets = world.Assets });
        Directory.CreateDirectory(Pictures);
    }

    public static string RepositoryFolder()
    {
        // Climbs from the test's output folder to the first one that holds Mirad.slnx; without one
        // the climb ends in an exception at the root.
        var folder = AppContext.BaseDirectory;
        while (!File.Exists(Path.Combine(folder, "Mirad.slnx"))) folder = Path.GetDirectoryName(folder)!;
        return folder;
    }

    private void Listen(string text, string stack, LogType type)
    {
        if (type is not (LogType.Error or LogType.Exception)) return;
        // Messages may arrive on any thread, hence the lock. An exception keeps its stack, an
        // error only its text.
        lock (_complaints) _complaints.Add(type == LogType.Exception ? $"{text}\n{stack}" : text);
    }

    private void Listen(string error)
    {
        lock (_complaints) _complaints.Add(error);
    }

    public void Frame()
    {
        var now = Stopwatch.GetTimestamp();
        // A frame that took 0.5 s counts as 0.1 s, so nothing leaps ahead after a stall, and the
        // lower bound keeps the step above zero.
        var passed = Math.Clamp((float)Stopwatch.GetElapsedTime(_lastFrame, now).TotalSeconds, 0.001f, 0.1f);
        _lastFrame = now;
        _time += passed;
        _game.Step(passed);
        _servers.Advance(passed);
    }

    public void Watch(float seconds)
    {
        var end = _time + seconds;
        while (_time < end) Frame();
    }

    /// <summary>Plays on until something has happened.</summary>
    public void Await(string what, Func<bool> happened, float patience = Patience)
    {
        var end = _time + patience;
        while (!happened())
        {
            if (_time > end)
            {
                // The picture is taken before failing, so that "given up.png" shows where the game
                // stood.
                Photograph("given up");
                var texts = string.Join(" | ", VisibleTexts().Select(text => text.Value));
                Assert.Fail($"Waited in vain for this: {what}. On the screen: {texts}\n{Complaints()}");
            }
            Frame();
        }
    }

    /// <summary>What lies under the loading screen is not seen yet.</summary>
    public void See(string text) =>
        Await($"\"{text}\" on the screen", () => Find(text) != null && EngineObject.FindOfType<GameLoadingPanel>() == null);

    public void SeeNoMore(string text) => Await($"the end of \"{text}\"", () => Find(text) == null);

    public void Touch(string text)
    {
        See(text);
        Watch(0.3f); // Panels swing into place.
        // Looked up again, because the text may have moved during the wait.
        Touch(PlaceOf(Find(text)!));
    }

    public void Touch(Vector2 place)
    {
        Press(place);
        Watch(0.1f);
        Release(place);
        Watch(0.2f); // A tap that follows sooner would count as the second one of a double tap.
    }

    /// <summary>Drags the mouse and holds it there until something has happened.</summary>
    public void Hold(Vector2 from, Vector2 to, string what, Func<bool> happened)
    {
        Press(from);
        Watch(0.1f);
        Move(to);
        Await(what, happened);
        Release(to);
        Watch(0.1f);
    }

    public void Type(string text)
    {
        foreach (var letter in text)
        {
            // The event holds only a pointer to the text, so the memory is freed after the frame
            // that handles the event.
            var typed = Marshal.StringToCoTaskMemUTF8(letter.ToString());
            var happened = new SDL_Event { text = new() { type = SDL_EventType.SDL_EVENT_TEXT_INPUT, text = (byte*)typed } };
            SDL_PushEvent(&happened);
            Frame();
            Marshal.FreeCoTaskMem(typed);
        }
    }

    /// <summary>Keeps a picture of the last frame, and fails when there is next to nothing to see.</summary>
    /// <param name="expected">Colours that must be seen at these places, in pixels with y up.</param>
    public void Photograph(string name, params (int X, int Y, Color32 Colour)[] expected)
    {
        var picture = Painter.Read(null);
        File.WriteAllBytes(Path.Combine(Pictures, name + ".png"), picture.EncodePng());
        var colours = new HashSet<Color32>();
        // Samples every eighth pixel each way, 160 x 90 points at 1280 x 720. More than 200
        // different colours must be among them, which a blank or plain screen fails.
        for (var x = 0; x < picture.Width; x += 8)
        {
            for (var y = 0; y < picture.Height; y += 8) colours.Add(picture.GetPixel(x, y));
        }
        Assert.True(colours.Count > 200, $"The picture \"{name}\" has only {colours.Count} colours.");
        foreach (var (x, y, colour) in expected)
        {
            var seen = picture.GetPixel(x, y);
            // The largest difference of the three channels counts, alpha is ignored, and 15 still
            // passes.
            var off = Math.Max(Math.Max(Math.Abs(seen.r - colour.r), Math.Abs(seen.g - colour.g)), Math.Abs(seen.b - colour.b));
            Assert.True(off < 16, $"In the picture \"{name}\" {x}, {y} is {seen} and not {colour}.");
        }
    }

    public void HasNoComplaints() => Assert.True(_complaints.Count == 0, Complaints());

    private string Complaints()
    {
        lock (_complaints) return string.Join('\n', _complaints.Distinct());
    }

    private static Text? Find(string text) => VisibleTexts().FirstOrDefault(label => label.Value.Contains(text));

    /// <summary>
    /// A text counts as visible when it is active and not empty, its canvas and camera are active,
    /// the camera draws its layer, and its middle lies on the screen. For layer 5 the mask is
    /// shifted right by 5 and its lowest bit tested.
    /// </summary>
    private static IEnumerable<Text> VisibleTexts() => EngineObject.FindAllOfType<Text>().Where(text =>
        text.IsActiveAndEnabled && text.Value.Length > 0
        && text.Canvas is { IsActiveAndEnabled: true, ViewCamera: { IsActiveAndEnabled: true } camera }
        && (camera.CullingMask >> text.GameObject.Layer & 1) != 0 && new Rect(0, 0, Screen.Width, Screen.Height).Contains(PlaceOf(text)));

    private static Vector2 PlaceOf(Text text)
    {
        var corners = new Vector3[4];
        ((RectTransform)text.Transform).GetWorldCorners(corners);
        var place = text.Canvas!.ViewCamera!.WorldToScreen((corners[0] + corners[2]) / 2);
        return new(place.x, place.y);
    }

    private static void Press(Vector2 place)
    {
        Move(place);
        Button(place, SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN);
    }

    private static void Release(Vector2 place) => Button(place, SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP);

    /// <summary>
    /// Places have y up, while SDL counts it from the top: at a height of 720 a place with y 162 is
    /// sent as 558.
    /// </summary>
    private static void Button(Vector2 place, SDL_EventType type)
    {
        var happened = new SDL_Event
        {
            button = new()
            {
                type = type, button = 1, down = type == SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN, x = place.x,
                y = Screen.Height - place.y
            },
        };
        SDL_PushEvent(&happened);
    }

    private static void Move(Vector2 place)
    {
        var happened = new SDL_Event { motion = new() { type = SDL_EventType.SDL_EVENT_MOUSE_MOTION, x = place.x, y = Screen.Height - place.y } };
        SDL_PushEvent(&happened);
    }

    public void Dispose()
    {
        // The game ends first, while its errors are still heard and its device is still open.
        _game.Dispose();
        Log.MessageAnyThread -= Listen;
        LogFile.ErrorAnyThread -= Listen;
        _device.Dispose();
    }
}
