using Common;
using Mirad.Engine;
using Mirad.Maths;
using Mirad.Sample;
using Network;
using Network.Messages;
using VeRazov;
using ZuzOzidi;

namespace Mirad.Tests;

/// <summary>A game with maps that the test writes: tables, ground, ways and scripts. The test is also its server.</summary>
public abstract class SceneTest : ClientTest
{
    protected const int Town = 2000001, Field = 2001001;

    private readonly Dictionary<string, byte[]> _tables = [];

    /// <param name="files">Have to be there before the game first looks at its assets.</param>
    protected SceneTest(IEnumerable<(string Path, byte[] Bytes)>? files = null)
    {
        foreach (var (path, bytes) in files ?? []) Write(path, bytes);
        ConfigManager.Open = file => _tables.TryGetValue(file, out var bytes) ? new MemoryStream(bytes) : null;
        Table("Mapsetting", """
            ID,MapRes,MapAi,PathGrid,WayPoint,MapInfo_Loc,OnClient
            2000001,town,999,town_PathGrid.bytes,town_wayPoint.bytes,town_MapInfo.xml,0
            2001001,field,1,field_PathGrid.bytes,field_wayPoint.bytes,field_MapInfo.xml,0
            """);
        foreach (var level in (ReadOnlySpan<string>)["Null", "town", "field", "guaji", "tianshen"])
            Write($"resources/Scenes/{level}.scene.xml", "<Scene/>");
        Write("resources/Prefabs/PlaceHolder/PlaceHolder_Character.tree.xml", "<Node name=\"Body\"/>");
        Write("Scripts/gamestate/MainCityState.lua", "return {}");
        Write("Scripts/gamestate/BattleSceneState.lua", "return {}");
        string[] open = [.. Enumerable.Repeat(new string('.', 40), 40)];
        foreach (var level in (ReadOnlySpan<string>)["town", "field"]) Map(level, "");
        Ground("town", open);
        Ground("field", open);
        Root.Initialize();
        var floor = new GameObject("Floor") { Layer = LayerUtils.TerrainMesh }.Add<BoxCollider>();
        (floor.Center, floor.Size) = (new Vector3(0, -1, 0), new Vector3(200, 2, 200));
        EngineObject.KeepAcrossLoads(floor.GameObject);
        LuaScriptManager.GetInstance();
        ResourcesManager.sharedInstance.Release();
        Connect();
        PoolSettingManager.Create();
        GameObjectPoolManager.Create();
        GameObjectPoolManager.Instance.CreatePool("Scene");
        OptimizeManager.Create();
        // The test answers no heartbeat. On a busy machine it may last so long that one would be missed.
        WallClock.Source = new HandClock();
        GameSceneManager.Create();
        StateMachine.Create();
    }

    private protected Wire Server { get; } = new();

    private void Connect()
    {
        var session = Networker.Instance;
        session.Initialize();
        session.m_port = Server.Port;
        session.AsyncConnect(Wire.Patience);
        Server.Accept();
        while (!session.isConnected) session.Update(0.02f);
        Server.Greet(0, 0);
        while (!session.m_gameSeverMsgInited) session.Update(0.02f);
    }

    /// <summary>What the game has asked the server for since the last time.</summary>
    protected List<T> Requests<T>() where T : BaseMessage, new()
    {
        var wanted = new List<T>();
        while (Server.HasMore)
        {
            var (id, body) = Server.ReadRequest();
            var message = new T();
            if (id != message.GetId()) continue;
            message.Deserialize(new FastBinaryReader(body));
            wanted.Add(message);
        }
        return wanted;
    }

    /// <summary>Hands the game a message as if it came from the server.</summary>
    protected static void Receive(BaseMessage message) => Networker.Instance.HandleNetMessage(message, new MessageData(message.GetId(), 0, default));

    /// <summary>Draws the ground of a level in cells of half a metre; "." is free, "~" a cliff, "w" water, and all else blocks. The first line has
    /// the highest z.</summary>
    protected static void Ground(string level, params string[] lines) => Ground(level, default, lines);

    /// <param name="corner">Where the ground begins.</param>
    protected static void Ground(string level, Vector3 corner, string[] lines)
    {
        var path = $"{PathUtils.STREAMINGASSETS_PATH}/PathGrid/{level}_PathGrid.bytes";
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        using var stream = File.Create(path);
        new PathGirdData { position = corner }.SaveNecessaryData(new(stream), new Drawing(lines));
    }

    /// <summary>Writes what stands on a level.</summary>
    protected static void Map(string level, string objects) =>
        Data($"MapInfo/{level}_MapInfo.xml", $"<Object type=\"Object\" name=\"Map\">{objects}</Object>");

    private static void Data(string path, string text)
    {
        var file = $"{PathUtils.STREAMINGASSETS_PATH}/{path}";
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file, text);
    }

    private sealed class Drawing(string[] lines) : IBakedPathGrid
    {
        public int Columns => lines[0].Length;
        public int Rows => lines.Length;
        public bool IsWalkable(int column, int row) => lines[Rows - 1 - row][column] is '.' or '~' or 'w';
        public bool IsWalkableInBake(int column, int row) => IsWalkable(column, row);
        public float HeightAt(int column, int row) => 0;
        public PathGirdData.Flag FlagAt(int column, int row) => lines[Rows - 1 - row][column] switch
        {
            '~' => PathGirdData.Flag.Cliff,
            'w' => PathGirdData.Flag.WaterPath,
            _ => PathGirdData.Flag.None,
        };
        public byte WeightAt(int column, int row) => 0;
    }

    /// <summary>Makes effects that show nothing, for <see cref="Effects"/> to find.</summary>
    protected void HaveEffects(params string[] paths)
    {
        foreach (var path in paths.Select(path => "VFX/" + path).Append("PlaceHolder/PlaceHolder_VFXffect"))
            Write($"resources/Prefabs/{path}.tree.xml", "<Node/>");
        PackagedResources.Refresh();
        GameObjectPoolManager.Instance.CreatePool("VFX");
        VFXManager.Create();
    }

    /// <summary>Where the effects are that have a word in their name.</summary>
    protected static List<Vector3> Effects(string word)
    {
        // Those that were ended go with the next update.
        VFXManager.Instance.Update(0);
        return VFXManager.Instance.FindAll(effect => effect.transform != null && effect.transform.Name.Contains(word))
            .ConvertAll(effect => effect.transform!.Position);
    }

    /// <summary>Moves a model or an effect into a bundle, out of which it comes with <see cref="Load"/>.</summary>
    protected static void KeepInBundle(string path)
    {
        var (folder, name) = ("Assets/Resources/Prefabs/" + path[..(path.LastIndexOf('/') + 1)], path[(path.LastIndexOf('/') + 1)..]);
        var root = PathUtils.STREAMINGASSETS_PATH + "/";
        Directory.CreateDirectory(root + folder);
        File.WriteAllBytes($"{root}{folder}1.bundle", FileSet.Zip([new($"{name}.tree.xml", "<Node/>"u8.ToArray())]));
        File.WriteAllText(root + "ClassesResources.bin", $"1\n-\n-\nCHARACTER_PREFAB\n1\n1\n{folder}\n-\n{name}.prefab\n0\nFalse");
        File.WriteAllText(root + "LocalVersion.xml",
            $"<local_info><LoadMode>{(int)GameLoadMode.BUNDLELOAD}</LoadMode><LanguageType>EN_US</LanguageType></local_info>");
        GameLocalVersion.Destroy();
        ResourcesManager.sharedInstance.Init();
    }

    /// <summary>Loads everything that has been asked for.</summary>
    protected void Load()
    {
        // Each of those who wait is answered in a frame of its own.
        for (var answers = 0; answers < 3; answers += ResourcesManager.sharedInstance.IsAllAsyncActionQueueEnd() ? 1 : 0)
        {
            AssetBundleLoader.Instance.UpdateLoadingBundle();
            ResourcesManager.sharedInstance.Update(0.02f);
            Step();
            OtherThreads.Finish();
        }
    }

    protected static GameSceneManager Scene => GameSceneManager.Instance;

    protected void Table(string name, string csv) => _tables[$"GenerateData/{name}.bin"] = TableFile.FromCsv($"{name}.csv", csv);

    /// <summary>Starts the scripts anew with this text. A function made by note(name) adds its name and its first number to
    /// <see cref="Noted"/>.</summary>
    protected void Scripts(string text)
    {
        Write("Scripts/main.lua", $$"""
            heard = ""
            function note(name) return function(number) heard = heard .. " " .. name .. (number and math.tointeger(number) or "") end end
            {{text}}
            return 1, function()
              return 1, function(path, ...)
                local module, name = path:match("(.-)%.(.+)")
                local call = _G[module] and _G[module][name]
                if call then return call(...) end
              end
            end
            """);
        LuaConfigManager.Destroy();
        LuaScriptManager.Destory();
        LuaScriptManager.GetInstance();
        LuaConfigManager.Create();
        Step();
    }

    protected static string Noted => ((string)LuaConfigManager.Instance.G_Table!["heard"]!).Trim();

    /// <summary>How long the next frames last.</summary>
    protected float FrameSeconds { get; set; } = 0.1f;

    /// <summary>Lets the game run as its main loop does.</summary>
    protected void Play(int frames)
    {
        for (var i = 0; i < frames; i++)
        {
            StateMachine.Instance.Update(FrameSeconds);
            Step(1, FrameSeconds);
        }
    }

    /// <summary>Enters a map as the scripts do.</summary>
    /// <param name="meanwhile">Happens while the map loads.</param>
    protected LocalPlayer Enter(int map, float x, float z, Action<LocalPlayer>? meanwhile = null)
    {
        if (Scene.localPlayer == null) LoadPlayer();
        Scene.LoadScene(map, Scene.mapId < 0, x, z);
        Play(5);
        meanwhile?.Invoke(Scene.localPlayer!);
        Play(55);
        // Other threads read the assets, which takes a busy machine longer than these frames.
        for (var more = 0; more < 1000 && (Scene.LoadingFlag & ~GameSceneManager.ELoadingStep.EnterMapResult) != 0; more++)
        {
            OtherThreads.Finish();
            Play(1);
        }
        Scene.EnterMapResult(x, z, 1);
        Play(2);
        Xunit.Assert.IsType<GameSceneState>(StateMachine.Instance.CurrentState());
        return Scene.localPlayer!;
    }

    /// <summary>Writes the points of a level's graph, each linked to the next.</summary>
    protected static void Ways(string level, params (string name, float x, float z)[] points)
    {
        var path = $"{PathUtils.STREAMINGASSETS_PATH}/MapInfo/{level}_wayPoint.bytes";
        using var writer = new BinaryWriter(File.Create(path));
        writer.Write(2);
        writer.Write(points.Length);
        for (var i = 0; i < points.Length; i++)
        {
            writer.Write(i);
            MessageSerializer.Write_String(writer, points[i].name);
            foreach (var number in (ReadOnlySpan<float>)[points[i].x, points[i].z, 0, 0, 1]) writer.Write(number);
            MessageSerializer.WriteList_Int32(writer, [.. new[] { i - 1, i + 1 }.Where(next => next >= 0 && next < points.Length)]);
        }
    }

    /// <summary>The route of the field's monsters.</summary>
    protected static void MonsterWays(params (string name, float x, float z)[] points)
    {
        Ways("route", points);
        var folder = PathUtils.STREAMINGASSETS_PATH + "/MapInfo/";
        System.IO.File.Move(folder + "route_wayPoint.bytes", folder + "field_monsterWayPoint.bytes");
    }

    protected static LocalPlayer LoadPlayer(float x = 0, float z = 0)
    {
        var record = new CharacterUtils.LocalPlayerInitInfo
        {
            m_id = CharacterUtils.GenerateCode(7, ObjectType.Player), m_dataId = 1, m_x = x,
            m_z = z
        };
        Xunit.Assert.True(Scene.LoadLocalPlayer(record));
        return Scene.localPlayer!;
    }

    public override void Dispose()
    {
        base.Dispose();
        Server.Dispose();
    }
}
