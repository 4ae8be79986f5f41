using Common;
using HUD.NHUD;
using Mirad.Devices;
using Mirad.Engine;
using Mirad.Maths;
using Mirad.Sample;
using VeRazov;
using Xunit;
using ZuzOzidi;

namespace Mirad.Tests;

/// <summary>A fight with the sample's panels, pictures and texts, and simulated touches.</summary>
public abstract class MapScreenTest : FightTest
{
    private static readonly string s_sample = Path.GetDirectoryName(PanelWorld.Templates)!;
    private static readonly string[] s_seen = [".ui.xml", ".sprite", "/UI/", "/png/", "/Materials/", "/Default/", "/GameConfig/", "PrefabsInfo/UI",
        "/Text.bin"];

    private readonly HeadlessDevice _device = HeadlessDevice.Use();

    protected MapScreenTest(bool clientRun = false, int width = 1920, int height = 1080)
        : base(clientRun, BuiltSample.Files.Files.Where(file => s_seen.Any(file.Key.Contains)).Select(file => (file.Key, file.Value)))
    {
        _device.Window.Resize(width, height);
        Step();
        // These tests depend on the levels at which skills are unlocked.
        Settings("globalSetup", "SkillXPMinLv,1\nSkillposition4,20");
        Settings("globalSetupText", "MapControl,105 1 6000 1; 999 1 6000 1; 27 0 6000 1");
        Kind(EMapAI.WildMap);
        LuaScriptManager.Destory();
        Write("Scripts/main.lua", File.ReadAllText(s_sample + "/../tests/client/ui/activities/world/main.lua"));
        Write("Scripts/ui/TaskPanel/TaskDialoguePanel.lua", "return {}");
        Script(File.ReadAllText(s_sample + "/scripts/game/MapPanels.lua"));
        LuaConfigManager.Destroy();
        LuaConfigManager.Create();
        LuaScriptManager.GetInstance().SetLuaServerTime(86400);
        TextManager.Create();
        SpriteLoader.LoadSpriteInfos();
        UIManager.Create();
        UIManager.Instance.LoadUIPrefabSpriteInfo();
        CameraManager.Create();
        HUDManager.Create();
        SinglePanelManger.Create();
        SinglePanelManger.Instance.CreateSinglePanels();
        Step();
    }

    protected static BattleUIManager Manager => BattleUIManager.Instance;
    protected static LocalPlayer Me => Scene.localPlayer!;

    /// <summary>The id of the test map.</summary>
    protected int MapId { get; set; } = Field;

    /// <summary>The floating texts in the middle of the screen.</summary>
    protected static string Floating => Line("UpFloatText");

    /// <summary>The texts of the speech bubbles.</summary>
    protected static string Bubbles => Line("PopDialogPanel");

    /// <summary>Adds rows to one of the sample's tables of settings.</summary>
    protected void Settings(string table, string rows)
    {
        var keys = rows.Split('\n').Select(Key).ToHashSet();
        Table(table, string.Join('\n', File.ReadLines($"{s_sample}/tables/{table}.csv").Where(row => !keys.Contains(Key(row))).Append(rows)));

        static string Key(string row) => row.Split(',')[0];
    }

    /// <summary>Sets the kind of the test map, with all buttons.</summary>
    protected void Kind(EMapAI kind, string columns = "ReviveID", string values = "", int variant = 0)
    {
        Rules("Name,MiniMap,CameraFov,player_max,MapAi1_Type," + columns, $"MapField,Textures/png/Maps/Field|0|0|65,45,50,{variant},{values}", kind,
            MapId);
        Table("MapAISetting", $"""
            Index,ID,AreaShow2,AreaShow15,Auto1,Auto2,ChangeLine
            {(int)kind}_{variant},{(int)kind},1,1,1 2 3,1,1
            """);
    }

    /// <summary>Enters the test map and waits for its panels and their transitions.</summary>
    protected LocalPlayer Arrive(int level = 5)
    {
        var player = LoadPlayer();
        (player.Name, player.Level) = ("Ilka", level);
        Fighter(10, 10, MapId);
        for (var frames = 0; frames < 60 && !Manager.isInitFinished(); frames++) Pass(0.1);
        Assert.True(Manager.isInitFinished());
        CameraManager.Instance.EnableCameraControl(false);
        var eye = HUDSys.MainCamera!.Transform;
        (eye.Position, eye.Rotation) = (new Vector3(10, 6, 0), Quaternion.Euler(30, 0, 0));
        Pass(1.1);
        return player;
    }

    protected virtual void Pass(double seconds)
    {
        for (var i = (int)Math.Round(seconds * 10); i > 0; i--)
        {
            Fight(0.1);
            // Ten steps of exactly 0.1 add up to slightly less than a second.
            UIManager.Instance.Update(0.1001f);
            HUDManager.Instance.HandleHudChangedCharacters();
            HUDSys.Refrash(0.1f);
        }
    }

    protected void UseSampleScripts(params string[] files)
    {
        foreach (var file in files) Write("Scripts/" + file, File.ReadAllText($"{s_sample}/scripts/{file}"));
    }

    protected void Script(string text)
    {
        Write("Scripts/once.lua", text + "\nreturn {}");
        LuaScriptManager.GetInstance().RunIns("once.lua");
    }

    /// <summary>Records the requested steps of the guide in the scripts' "guides".</summary>
    protected void ListenToGuides()
    {
        Script("guides = ''\nGuideTask = { OnShowGuide = function(step) guides = guides .. math.tointeger(step) .. ';' end }");
        CSGuideManager.Create();
        CSGuideManager.Instance.RigistCallBack();
    }

    protected static object? Global(string name) => LuaConfigManager.Instance.G_Table![name];

    protected static string Say(string key, params object[] values) => string.Format(TextManager.Instance.GetStringByName(key), values);

    protected static bool IsOpen(string panel) => UIManager.Instance.FindUISceneByName(panel) != null;

    /// <param name="path">Begins with the name of the panel.</param>
    protected static Transform At(string path)
    {
        var steps = path.Split('/', 2);
        var widget = UIManager.Instance.FindUISceneByName(steps[0])?.Transform;
        if (steps.Length > 1) widget = widget?.Find(steps[1]);
        Assert.True(widget != null, $"There is no {path}.");
        return widget;
    }

    protected static bool Shows(string path) => At(path).GameObject.ActiveInHierarchy;

    protected static float Fill(string path) => MathF.Round(At(path).Get<Image>()!.FillAmount, 2);

    /// <summary>The visible graphics below a widget.</summary>
    protected static List<T> Seen<T>(string path) where T : Graphic =>
        [.. At(path).GetAllInChildren<T>().Where(graphic => graphic.IsActiveAndEnabled && graphic.Tint.a > 0 && graphic is not Text { Value: "" })];

    /// <summary>The visible texts below a widget, in the order of the template.</summary>
    protected static string Line(string path) => IsOpen(path.Split('/')[0]) ? string.Join(" | ", Seen<Text>(path).Select(text => text.Value)) : "";

    protected static Vector2 OnScreen(Transform widget) =>
        Canvas.Above(widget)!.ViewCamera!.WorldToScreen(widget.TransformPoint(((RectTransform)widget).Rect.Center));

    protected void Finger(InputEventKind kind, Vector2 place, double wait = 0.1, int finger = 0)
    {
        _device.Window.Push(new InputEvent(kind) { Position = place, Finger = finger });
        Pass(wait);
    }

    /// <summary>Also waits for the transitions that this starts.</summary>
    protected void Tap(string path, double wait = 0.5) => Tap(OnScreen(At(path)), wait);

    protected void Tap(Vector2 place, double wait = 0.5)
    {
        Finger(InputEventKind.FingerDown, place, 0);
        Finger(InputEventKind.FingerUp, place, wait);
    }

    public override void Dispose()
    {
        // The game keeps this panel until the process ends.
        if (IsOpen("UpFloatText")) EngineObject.Destroy(At("UpFloatText").GameObject);
        Step();
        base.Dispose();
    }
}
