using System.Globalization;

namespace Mirad;

/// <summary>One of the host application's classes. Its failures reach the caller.</summary>
public readonly record struct HostClass(string Name)
{
    public void Call(string method, params object?[] arguments) => Host.Application.Call(Name, method, arguments);

    /// <summary>For a number or a truth value.</summary>
    public T Ask<T>(string method) where T : struct =>
        (T)Convert.ChangeType(Host.Application.Call(Name, method, []) ?? default(T), typeof(T), CultureInfo.InvariantCulture);

    /// <summary>Empty when the host has no answer.</summary>
    public string AskText(string method) => AskTextOrNull(method) ?? "";

    public string? AskTextOrNull(string method) => Host.Application.Call(Name, method, []) as string;
}
