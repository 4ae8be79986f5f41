namespace Mirad;

/// <summary>An error in a script that the game has called. It is already logged when it reaches the caller.</summary>
public sealed class LuaException(string message, string scriptTrace = "") : Exception(message), Engine.ILoggedException
{
    /// <summary>The Lua stack trace: one line per call, innermost first.</summary>
    public string ScriptTrace { get; } = scriptTrace;

    /// <summary>The script's trace comes first, because the error is most likely there.</summary>
    public override string? StackTrace => ScriptTrace.Length == 0 ? base.StackTrace : $"{ScriptTrace}\n{base.StackTrace}";
}
