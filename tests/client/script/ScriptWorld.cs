/*
 * Sets up a game on a temporary folder, starts the script manager there and lets tests run Lua
 * texts in it. The constructor points the script root at the folder and writes main.lua before it
 * asks for the manager. Log messages are sorted into Errors and Lines from then on, and Dispose
 * turns leftover errors into a failure of the test.
 */
using Mirad.Engine;

namespace Mirad.Tests;

/// <summary>A game that only runs scripts, from a temporary folder. Logged errors are collected.</summary>
public sealed class ScriptWorld : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("scripts").FullName;

    public ScriptWorld(string main = "return 1, function() return 1 end")
    {
        Game = new Game(new GameOptions { DataFolder = _folder });
        Lua.LusScrptsPathRoot = _folder + "/Scripts/";
        Log.MessageAnyThread += Listen;
        Write("main.lua", main);
        Manager = LuaScriptManager.GetInstance();
    }

    public Game Game { get; }
    public LuaScriptManager Manager { get; }

    /// <summary>The logged errors. A test that expects some clears the list.</summary>
    public List<string> Errors { get; } = [];

    public List<string> Lines { get; } = [];

    public void Write(string path, string script)
    {
        var file = Path.Combine(_folder, "Scripts", path);
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file, script);
    }

    /// <summary>Runs a script text and returns all its results.</summary>
    public object?[] Run(string script)
    {
        // The text becomes the body of a function, so it can return several values. The end stands
        // on its own line, since a Lua comment closing the text would otherwise swallow it.
        Write("test.lua", "return { run = function(...) " + script + "\nend }");
        // A text that does not load gives no module; the errors logged so far then become the
        // message of the exception.
        using var module = Manager.RunIns("test.lua") ?? throw new InvalidDataException(string.Join("\n", Errors));
        return module.RawGetFunction("run")!.Call() ?? [];
    }

    public void Dispose()
    {
        ClientState.End();
        Game.Dispose();
        ClientState.Reset();
        Log.MessageAnyThread -= Listen;
        Directory.Delete(_folder, true);
        // Thrown last, so that the game, the listener and the folder are gone even when the test
        // fails here.
        if (Errors.Count > 0) throw new InvalidOperationException("Errors were logged:\n" + string.Join("\n", Errors));
    }

    private void Listen(string text, string stack, LogType type) => (type is LogType.Error or LogType.Exception ? Errors : Lines).Add(text);
}
