/*
 * Checks the switch for diagnostic messages, the assertion delegate and the formatting helpers, by
 * listening to the process-wide log.
 */
using Common;
using Mirad.Engine;
using Xunit;

namespace Mirad.Tests;

/// <summary>
/// The log event and the settings of UDebug are static, so tests that share them are put in one
/// collection, which xUnit does not run in parallel.
/// </summary>
[Collection("Process-wide state")]
public sealed class DebugHubTests : IDisposable
{
    private readonly List<string> _heard = [];

    public DebugHubTests() => Log.MessageAnyThread += Hear;

    private void Hear(string text, string stack, LogType type) => _heard.Add($"{type} {text}");

    public void Dispose()
    {
        Log.MessageAnyThread -= Hear;
        (UDebug.Enabled, UDebug.AssertDelegate) = (false, null);
    }

    [Fact]
    public void Diagnostics_are_logged_only_while_they_are_enabled()
    {
        foreach (var on in (bool[])[false, true, false])
        {
            UDebug.Enabled = on;
            UDebug.Log("a");
            UDebug.LogWarning(5);
            UDebug.LogError<object?>(null);
        }
        // Only the middle round is enabled, and its null error leaves no entry.
        Assert.Equal(["Log a", "Warning 5"], _heard);
    }

    [Fact]
    public void A_failed_assertion_reaches_its_delegate_and_formatting_never_throws()
    {
        var failed = new List<string>();
        // Without a delegate a failed assertion has no effect, so "nobody listens" is missing from
        // the list below.
        UDebug.Assert(false, "nobody listens");
        UDebug.AssertDelegate = (holds, text) => failed.Add(text);
        UDebug.Assert(true, "holds");
        UDebug.Assert(false, "fails");
        Assert.Equal(["fails"], failed);
        // Too few arguments or a null format give an empty text instead of an exception.
        Assert.Equal(("1 of 2", "", ""), (UDebug.SafeFormat("{0} of {1}", 1, 2), UDebug.SafeFormat("{0} of {1}", 1), UDebug.SafeFormat(null)));
        Assert.Contains(nameof(A_failed_assertion_reaches_its_delegate_and_formatting_never_throws), UDebug.GetCallStack(1).Split('\n')[0]);
    }
}
