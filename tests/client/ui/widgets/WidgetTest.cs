using Common;
using Mirad.Devices;
using Mirad.Engine;
using Mirad.Maths;
using Mirad.Sample;
using Xunit;

namespace Mirad.Tests;

/// <summary>
/// A test with one panel, simulated touches and scripts. In scripts, "panel" is the panel, "cs" the game,
/// at(path) a child, and say(...) reports a result.
/// </summary>
public abstract class WidgetTest : ClientTest
{
    protected const float Frame = 1 / 32f;

    private const string Models = "resources/Prefabs/";

    private const string Main = """
        local said = {}
        cs = LuaCallCS
        timer = { set_cur_ser_time = function() end }
        function say(...) said[#said + 1] = table.concat({ ... }, ":") end
        function heard() local all = table.concat(said, " "); said = {}; return all end
        function at(path) return panel.Transform:Find(path) end
        function part(path, kind) return cs.GetComponent(panel, path, kind) end
        local function gateway(name, ...)
          local module, member = name:match("(.-)%.(.*)")
          return _G[module][member](...)
        end
        return 1, function() return 1, gateway end
        """;

    // Most of the sample's files are not needed by a panel, and writing them would take longer than the test.
    private static readonly string[] s_unseen = ["GenerateData/", "PathGrid/", "Scripts/", "resources/Maps/", "resources/Sounds/", Models];
    private static readonly string[] s_seen = ["GenerateData/Text", "resources/Sounds/UI/", "resources/Prefabs/VFX/"];

    private readonly Dictionary<string, byte[]> _tables = [];
    private UIScene? _panel;
    private Vector2 _finger;

    protected WidgetTest()
    {
        foreach (var (path, bytes) in BuiltSample.Files.Files)
            if (!s_unseen.Any(path.StartsWith) || s_seen.Any(path.StartsWith)) Write(path, bytes);
        Write("Scripts/main.lua", Main);
        ConfigManager.UnLoad();
        ConfigManager.Open = file =>
            (_tables.GetValueOrDefault(file) ?? BuiltSample.Files.Files.GetValueOrDefault(file)) is { } bytes ? new MemoryStream(bytes) : null;
    }

    protected HeadlessDevice Device { get; } = HeadlessDevice.Use();

    protected UIScene Panel => _panel!;

    /// <summary>Opens a panel with these widgets.</summary>
    protected void Open(string widgets)
    {
        Write("resources/Test.ui.xml", $"""<Node a="fill">{widgets}</Node>""");
        PackagedResources.Refresh();
        Root.Initialize();
        SpriteLoader.LoadSpriteInfos();
        TextManager.Create();
        UIManager.Create();
        UIManager.Instance.LoadUIPrefabSpriteInfo();
        Frames(1);
        _panel = UIManager.Instance.OpenScene<UIScene>("Test");
        Assert.Empty(Errors);
        Run("panel = ...", Panel);
        Frames(2);
    }

    /// <summary>Creates the scene, which models need.</summary>
    protected void StartScene()
    {
        foreach (var (path, bytes) in BuiltSample.Files.Files.Where(file => file.Key.StartsWith(Models))) Write(path, bytes);
        PackagedResources.Refresh();
        PoolSettingManager.Create();
        GameObjectPoolManager.Create();
        GameObjectPoolManager.Instance.CreatePool("Scene");
        GameObjectPoolManager.Instance.CreatePool("VFX");
        OptimizeManager.Create();
        GameSceneManager.Create();
    }

    protected void Table(string name, string csv) => _tables[$"GenerateData/{name}.bin"] = TableFile.FromCsv(name + ".csv", csv);

    /// <param name="rows">Each a key, a comma and its text. They replace all the sample's texts.</param>
    protected void Texts(params string[] rows)
    {
        foreach (var file in Directory.GetFiles(Folder + "/assets/GenerateData", "Text*.bin", SearchOption.AllDirectories))
            File.WriteAllBytes(file, TextTable.FromCsv([("texts.csv", string.Join('\n', rows.Prepend("key,EN_US")))]).Single().Bytes);
    }

    protected RectTransform At(string path) => (RectTransform?)Panel.Transform.Find(path) ?? throw new ArgumentException($"There is no \"{path}\".");

    protected T Part<T>(string path) where T : class => At(path).Get<T>() ?? throw new ArgumentException($"\"{path}\" has no {typeof(T).Name}.");

    protected string TextAt(string path) => Part<Text>(path).Value;

    protected bool Shows(string path) => At(path).GameObject.ActiveInHierarchy;

    protected object? Run(string script, params object?[] arguments)
    {
        Write("Scripts/test.lua", "return { run = function(...) " + script + "\nend }");
        using var module = LuaScriptManager.GetInstance().RunIns("test.lua") ?? throw new InvalidDataException(string.Join("\n", Errors));
        return module.RawGetFunction("run")!.Call(arguments)?[0];
    }

    /// <summary>The reports of the scripts since the last call.</summary>
    protected string Heard() => (string)Run("return heard()")!;

    protected void Frames(int count) => Step(count, Frame);

    protected void Seconds(float seconds) => Frames((int)MathF.Round(seconds / Frame));

    /// <summary>The screen position of a point relative to a widget's centre.</summary>
    protected Vector2 OnScreen(string path, Vector2 point = default) =>
        Canvas.Above(At(path))!.ViewCamera!.WorldToScreen(At(path).TransformPoint(At(path).Rect.Center + point));

    /// <summary>For the rest of the test another finger lies on the corner of the screen.</summary>
    protected void RestThumb() => Device.Window.Push(new InputEvent(InputEventKind.FingerDown) { Position = new(5, 5), Finger = 9 });

    protected void Press(Vector2 point) => Touch(InputEventKind.FingerDown, point);

    protected void MoveTo(Vector2 point, int frames = 5)
    {
        var from = _finger;
        for (var i = 1; i <= frames; i++)
            Touch(InputEventKind.FingerMove, Vector2.Lerp(from, point, (float)i / frames));
    }

    protected void Lift() => Touch(InputEventKind.FingerUp, _finger);

    protected void Tap(string path, Vector2 point = default)
    {
        Press(OnScreen(path, point));
        Lift();
    }

    /// <summary>Presses the centre of a widget and drags without a release, so far in the canvas's units.</summary>
    protected void Pull(string path, float x, float y, int frames = 5)
    {
        Press(OnScreen(path));
        MoveTo(OnScreen(path, new(x, y)), frames);
    }

    protected void Swipe(string path, float x, float y, int frames = 5)
    {
        Pull(path, x, y, frames);
        Lift();
    }

    /// <summary>The mesh that a graphic was last drawn with.</summary>
    protected CanvasVertex[] MeshOf(string path)
    {
        var spy = At(path).GetOrAdd<MeshSpy>();
        Frames(1);
        return spy.Seen;
    }

    private void Touch(InputEventKind kind, Vector2 point)
    {
        Device.Window.Push(new InputEvent(kind) { Position = _finger = point });
        Frames(1);
    }

    private sealed class MeshSpy : MeshModifier
    {
        public CanvasVertex[] Seen { get; private set; } = [];

        public override void Modify(CanvasMesh mesh) => Seen = mesh.Vertices.ToArray();
    }
}
