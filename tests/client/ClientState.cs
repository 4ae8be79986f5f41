using System.Collections;
using System.Reflection;
using System.Runtime.CompilerServices;
using Common;
using Mirad.Engine;
using Mirad.Maths;
using Network;
using Xunit;

namespace Mirad.Tests;

/// <summary>Makes the client that of a new process after each test, so that no test meets what another one left behind.</summary>
internal static class ClientState
{
    private const int AnySeed = 1;

    private static (FieldInfo Field, object? First)[] s_fields = [];
    private static Action[] s_clears = [];

    private static IEnumerable<FieldInfo> Fields() => new[] { typeof(GameStart), typeof(ConfigManager), typeof(ULogFile) }
        .SelectMany(one => one.Assembly.GetTypes())
        .Where(type => !type.ContainsGenericParameters && !type.IsDefined(typeof(CompilerGeneratedAttribute)))
        .SelectMany(type => type.GetFields(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly))
        .Where(field => !field.IsLiteral);

    /// <summary>What empties a collection that is still empty; null for everything else.</summary>
    private static Action? ClearOf(object? collection) =>
        collection is IEnumerable items and not Array && !items.Cast<object>().Any() && collection.GetType().GetMethod("Clear", []) is { } clear
            ? clear.CreateDelegate<Action>(collection)
            : null;

    [ModuleInitializer]
    internal static void Connect()
    {
        GameTest.Ending = End;
        GameTest.Ended = Reset;
        Dice.Seed = AnySeed;
        LayerUtils.Initialize();
        // The file log is off in most tests, and every test listens to the engine's.
        LogFile.ErrorAnyThread += Log.Error;
        // Now, before the first test changes them.
        var fields = Fields().ToLookup(static field => field.IsInitOnly);
        s_fields = [.. fields[false].Select(static field => (field, field.GetValue(null)))];
        s_clears = [.. fields[true].Select(static field => ClearOf(field.GetValue(null))).OfType<Action>()];
    }

    /// <summary>Ends all managers, while the test's game is still there.</summary>
    public static void End()
    {
        Networker.Instance.Uninitialize();
        var failures = Singletons.DestroyAll();
        LuaScriptManager.Destory();
        Root.UnInitialize();
        ResourcesManager.sharedInstance.DisposeAction(false);
        ResourcesManager.sharedInstance.Release();
        foreach (var texture in TextureLoader.TexturePool.Values) EngineObject.DestroyNow(texture.textureObject);
        ConfigManager.UnLoad();
        GameTime.Reset();
        RunLog.End();
        Assert.Empty(failures);
    }

    /// <summary>Gives the fields of the process their first values again.</summary>
    public static void Reset()
    {
        // The last objects of the game may have asked for a manager or a table while they ended.
        Singletons.DestroyAll();
        ConfigManager.UnLoad();
        foreach (var (field, first) in s_fields) field.SetValue(null, first);
        foreach (var clear in s_clears) clear();
        Dice.Seed = AnySeed;
    }
}
