namespace Mirad;

/// <summary>A script failed while the game was calling it. It has been logged already when it reaches the caller.</summary>
public sealed class LuaException(string message, string scriptTrace = "") : Exception(message)
{
    /// <summary>Where the scripts were: one line a call, innermost first.</summary>
    public string ScriptTrace { get; } = scriptTrace;

    /// <summary>The script's trace comes first, because the mistake is most likely there.</summary>
    public override string? StackTrace => ScriptTrace.Length == 0 ? base.StackTrace : $"{ScriptTrace}\n{base.StackTrace}";
}
