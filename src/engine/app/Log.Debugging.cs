/*
 * Takes the debugging calls of scripts, where the drawing, assertion, pause and console-clearing
 * methods have empty bodies. Only IsDebugBuild and Break react, to a debugger attached to the
 * process.
 */
namespace Mirad.Engine;

// These calls only have an effect in an editor. Scripts still make them, so they are accepted.
public static partial class Log
{
    /// <summary>
    /// Checked at each read, so attaching a debugger during a run changes it.
    /// </summary>
    public static bool IsDebugBuild => System.Diagnostics.Debugger.IsAttached;

    public static bool ConsoleVisible { get; set; }

    public static void ClearConsole() { }

    public static void Pause() { }

    public static void Break()
    {
        if (IsDebugBuild) System.Diagnostics.Debugger.Break();
    }

    public static void DrawLine(Vector3 from, Vector3 to, Color color = default, float seconds = 0f, bool behindThings = true) { }

    public static void DrawRay(Vector3 from, Vector3 direction, Color color = default, float seconds = 0f, bool behindThings = true) { }

    public static void Assert(bool condition) { }

    /// <summary>
    /// A false condition neither logs nor throws.
    /// </summary>
    public static void Assert(bool condition, object? text, EngineObject? context = null) { }

    public static void Assertion(object? text, EngineObject? context = null) { }
}
