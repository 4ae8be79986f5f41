using System.Collections.Concurrent;
using System.Globalization;
using Launcher;
using Tamsik.UpdateForm.Center;

namespace Mirad.Tests;

/// <summary>A host application that records its calls and returns the results set by a test, until it is disposed.</summary>
public sealed class ScriptedHost : IHostApplication, IDisposable
{
    // A desktop would start other programs for these, or write to the developer's own pictures.
    private static readonly string[] OnlyNoted =
        ["restarAPP", "installPackage", "jumpToStorageActivity", "openUrl", "doSdkLogin", "excitGame", "RefreshPhoto"];

    private readonly IHostApplication _desktop = Host.Application;
    private readonly ConcurrentQueue<(string Method, string Arguments)> _calls = new();

    public ScriptedHost() => Host.Application = this;

    /// <summary>Results by method name. Other methods are passed to the desktop host.</summary>
    public ConcurrentDictionary<string, object> Answers { get; } = [];

    /// <summary>The arguments of each call of a method, with "|" between them.</summary>
    public string[] CallsOf(string method) => [.. _calls.Where(call => call.Method == method).Select(call => call.Arguments)];

    public object? Call(string className, string method, object?[] arguments)
    {
        _calls.Enqueue((method, string.Join('|', arguments.Select(argument => Convert.ToString(argument, CultureInfo.InvariantCulture)))));
        return Answers.TryGetValue(method, out var answer) ? answer : OnlyNoted.Contains(method) ? null : _desktop.Call(className, method, arguments);
    }

    public void Dispose()
    {
        Host.Application = _desktop;
        // The launcher keeps these values.
        LauncherUpdate.UpdateCurrentDiskSpace();
        LauncherUpdate.UpdateNetworkReachability();
        PlatformToolPlugin.getChildChannel();
    }
}
