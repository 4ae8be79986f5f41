/*
 * Sets up a playable map with the sample's panels for the tests of activities, on top of
 * SceneTest. The constructor loads tables, scripts, texts and the UI managers; a test then calls
 * Enter to write the map's row and wait for the battle interface. From there it sends server
 * messages or taps widgets, moves time on with Pass and reads the result through At, Texts, Line
 * and Rows. These address widgets by a path that starts with the panel's name.
 */
using Common;
using Mirad.Devices;
using Mirad.Engine;
using Mirad.Maths;
using Mirad.Sample;
using Network.Messages;
using VeRazov;
using Xunit;
using Monster = VeRazov.Monster;

namespace Mirad.Tests;

/// <summary>A map of any kind with the sample's panels and texts. Tables, further texts and scripts are in the folder "world".</summary>
public abstract class ActivityTest : SceneTest
{
    protected const uint Blue = 11, Yellow = 12, Monsters = 2;

    private static readonly string s_sample = Path.GetDirectoryName(PanelWorld.Templates)!;
    private static readonly string s_world = Path.Combine(s_sample, "../tests/client/ui/activities/world");

    /// <summary>
    /// Built at first use and then shared by the tests, as converting the texts and filtering the
    /// sample takes work that does not depend on a test. The last entries are small stand-alone
    /// files: a dialogue script that returns an empty table and an effect that reuses "glitter".
    /// </summary>
    private static readonly Lazy<List<(string, byte[])>> s_files = new(() =>
    [
        .. BuiltSample.Files.Files.Where(file => IsOfTheInterface(file.Key)).Select(file => (file.Key, file.Value)),
        ("GenerateData/Text.bin", TextTable.FromCsv(new SourceFolder(s_sample, s_world).Layers("texts.csv")).First().Item2),
        ("Scripts/main.lua", File.ReadAllBytes(s_world + "/main.lua")),
        ("Scripts/features.lua", File.ReadAllBytes(s_world + "/features.lua")),
        ("Scripts/ui/TaskPanel/TaskDialoguePanel.lua", "return {}"u8.ToArray()),
        ("resources/Prefabs/VFX/UI/heli/petals.tree.xml", """<Use src="Prefabs/VFX/UI/glitter"/>"""u8.ToArray()),
    ]);

    /// <summary>
    /// A field initializer runs before the base constructor, so the headless device is in use
    /// before SceneTest sets anything up.
    /// </summary>
    private readonly HeadlessDevice _device = HeadlessDevice.Use();

    protected ActivityTest() : base(s_files.Value)
    {
        foreach (var file in Directory.EnumerateFiles(s_world + "/tables"))
            Table(Path.GetFileNameWithoutExtension(file), File.ReadAllText(file));
        LuaScriptManager.GetInstance().RunIns("features.lua");
        LuaConfigManager.Instance.Initialize();
        LuaScriptManager.GetInstance().SetLuaServerTime(Day);
        TextManager.Create();
        SpriteLoader.LoadSpriteInfos();
        // The instance has to exist before the next line can load into it; the same goes for the
        // single panels below.
        UIManager.Create();
        UIManager.Instance.LoadUIPrefabSpriteInfo();
        SinglePanelManger.Create();
        SinglePanelManger.Instance.CreateSinglePanels();
        Ways("field", ("StartPoint1", 2, 2), ("WayPoint1", 12, 2));
    }

    /// <summary>The server's clock starts at midnight.</summary>
    protected const int Day = 86400;

    protected static BattleUIManager Manager => BattleUIManager.Instance;
    protected static uint Now => (uint)BattleUIScene.GetServerTime();
    protected static LocalPlayer Me => Scene.localPlayer!;

    /// <summary>The names of the script functions that were called.</summary>
    protected static string Calls => ((string)LuaConfigManager.Instance.G_Table!["calls"]!).Trim();

    /// <summary>The floating texts and the notices.</summary>
    protected static string[] Notices => [.. Texts("UpFloatText"), .. Texts("PopTipsPanel")];

    /// <summary>
    /// The "&amp;&amp;" binds first: a path below "PrefabsInfo/UI" is enough by itself, while one
    /// below "resources/" also needs one of the endings or folders listed.
    /// </summary>
    private static bool IsOfTheInterface(string path) =>
        path.StartsWith("PrefabsInfo/UI") || path.StartsWith("resources/")
        && (path.EndsWith(".ui.xml") || path.EndsWith(".sprite") || path.Contains("/UI/")
            || path.Contains("/itemicon/") || path.Contains("/Materials/") || path.Contains("/PlaceHolder/") || path.Contains("/Default/"));

    /// <summary>Enters a map, as a player of the blue camp.</summary>
    /// <param name="columns">Of the map's row, each as "name=value".</param>
    protected void Enter(EMapAI kind, params string[] columns)
    {
        // Each name and value gets a leading comma, so they can be appended to the header and the
        // row as they are; without columns both strings are empty. A column without "=" throws,
        // and what follows a second "=" is dropped.
        var names = string.Concat(columns.Select(column => "," + column.Split('=')[0]));
        var values = string.Concat(columns.Select(column => "," + column.Split('=')[1]));
        Table("Mapsetting", $"""
            ID,Name,Type,MapRes,MapAi,PathGrid,WayPoint,MapInfo_Loc{names}
            {Field},MapTrial,1,field,{(int)kind},field_PathGrid.bytes,field_wayPoint.bytes,field_MapInfo.xml{values}
            """);
        var player = LoadPlayer();
        player.Name = "Ilka";
        player.Level = 5;
        player.MaxHP = 1000;
        player.SetBattleHP(1000, HPUpdateType.Normal);
        player.SetBaseProp(CharacterBaseAttribute.Camp, Blue);
        Enter(Field, 2, 2);
        // Gives the interface up to 60 frames to initialize and goes on as soon as it has, so that
        // a map that never gets ready fails here and not in a later assertion.
        for (var frames = 0; frames < 60 && !Manager.isInitFinished(); frames++) Play(1);
        Assert.True(Manager.isInitFinished());
    }

    /// <summary>Advances the game.</summary>
    protected void Pass(double seconds)
    {
        // Works in steps of a tenth of a second: 0.3 gives three steps, and 0.05 or less gives
        // none.
        for (var i = (int)Math.Round(seconds * 10); i > 0; i--)
        {
            GameTime.CurTime += 0.1f;
            // The small surplus makes ten steps add up to 1.001 seconds, so that a delay of one
            // second has surely run out in spite of the rounding of floats.
            UIManager.Instance.Update(0.1f + 1e-4f);
            Play(1);
            ZuzOzidi.VFXManager.Instance.Update(GameTime.CurTime);
        }
    }

    /// <summary>
    /// Runs a piece of Lua in the running game, mostly to set globals that the world's scripts
    /// read, such as "coins = 300". The file is overwritten by each call, but the globals stay.
    /// </summary>
    protected void Script(string text)
    {
        Write("Scripts/change.lua", text + "\nreturn {}");
        LuaScriptManager.GetInstance().RunIns("change.lua");
    }

    protected static ulong PlayerCode(int id) => CharacterUtils.GenerateCode(id, ObjectType.Player);

    protected RemotePlayer Stranger(int id, string name, uint camp, ulong health = 1000)
    {
        var look = new LookInfoPlayer
        {
            m_id = PlayerCode(id), m_career = 1, m_name = name, m_x = 4, m_y = 4, m_hp = health, m_maxhp = 1000, m_group = (byte)camp,
            m_battleValue = 777,
            m_vehicle_state = 1,
        };
        // The player comes into being the way the server would announce it, so the entity can be
        // looked up only after the message has been handled. It is null if the client did not
        // create it.
        Receive(new GS2U_PlayerList { m_info_list = [look] });
        Pass(0.2);
        return (RemotePlayer)Scene.FindEntity(look.m_id)!;
    }

    protected Monster Beast(int id, int kind, float x = 6, float z = 6, uint camp = Monsters, ulong health = 1000)
    {
        // The message has only two coordinates, so its m_y carries the z of the scene.
        var look = new LookInfoMonster
        {
            m_id = CharacterUtils.GenerateCode(id, ObjectType.Monster), m_dataID = (uint)kind, m_x = x, m_y = z, m_hp = health, m_maxhp = 1000,
            m_group = (byte)camp,
        };
        Receive(new GS2U_MonsterList { m_info_list = [look] });
        Pass(0.2);
        return (Monster)Scene.FindEntity(look.m_id)!;
    }

    protected void Kill(Character character)
    {
        // Health falls to zero before the death is announced, and the assertion makes sure that
        // the client took both in.
        Receive(new GS2U_ObjectHP { m_code = character.code, m_value = 0 });
        Receive(new GS2U_Dead { m_deadActorCode = character.code });
        Pass(0.3);
        Assert.True(character.IsDead());
    }

    /// <summary>An element of the map file.</summary>
    protected static string Element(string type, int id, float x, float z, string fields = "") => $"""
        <Object type="Object" name="{type}{id}">
          <component type="Transform" valueType="Place" value="{x},0,{z},0,0,0,1"/>
          <component type="BoxCollider" valueType="Box" value="True,0,0,0,1,4,1"/>
          <component type="Component" valueType="MapElement.{type}"><m_id type="Atom" valueType="System.Int32" value="{id}"/>{fields}</component>
        </Object>
        """;

    /// <summary>
    /// Null if no such panel is open, in spite of the "!"; At and Texts check for that.
    /// </summary>
    protected static T Panel<T>(string name) where T : UIScene => UIManager.Instance.FindUISceneByName<T>(name)!;

    /// <param name="path">Begins with the name of the panel.</param>
    protected static Transform At(string path)
    {
        // Splits at the first slash only: "BarragePanel/VFX" is the widget "VFX" in
        // "BarragePanel", and a name alone is the panel itself.
        var steps = path.Split('/', 2);
        var panel = Panel<UIScene>(steps[0]);
        Assert.True(panel != null, $"{steps[0]} is not open.");
        return steps.Length == 1 ? panel.Transform : panel.Transform.At(steps[1]);
    }

    /// <summary>
    /// Fails if the panel is not open. Texts, in contrast, returns an empty array then.
    /// </summary>
    protected static bool Shows(string path) => At(path).GameObject.ActiveInHierarchy;

    /// <summary>The visible texts below a widget, in the order of the template.</summary>
    protected static string[] Texts(string path) =>
        Panel<UIScene>(path.Split('/')[0]) == null ? [] : [.. At(path).GetAllInChildren<Text>()
            .Where(text => text.IsActiveAndEnabled && text.Value != "").Select(text => text.Value)];

    protected static string Line(string path) => string.Join(" | ", Texts(path));

    /// <summary>
    /// Hidden children are left out, so an index counts the shown rows and not the places in the
    /// template.
    /// </summary>
    protected static List<Transform> Rows(string path) =>
        [.. Enumerable.Range(0, At(path).ChildCount).Select(At(path).Child).Where(row => row.IsShown())];

    protected void Tap(string path, double wait = 0.5) => Tap(At(path), wait);

    /// <summary>Taps a widget and waits for the transitions that this starts.</summary>
    protected void Tap(Transform widget, double wait = 0.5)
    {
        Step();
        // Aims at the middle of the rectangle and not at the widget's position, which depends on
        // its pivot and may lie on an edge.
        Vector2 place = Canvas.Above(widget)!.ViewCamera!.WorldToScreen(widget.TransformPoint(((RectTransform)widget).Rect.Center));
        _device.Window.Push(new InputEvent(InputEventKind.FingerDown) { Position = place });
        _device.Window.Push(new InputEvent(InputEventKind.FingerUp) { Position = place });
        Pass(wait);
    }
}
