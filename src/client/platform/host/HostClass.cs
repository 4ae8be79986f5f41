using System.Globalization;

namespace Mirad;

/// <summary>A class of the host application. Its exceptions are passed to the caller.</summary>
public readonly record struct HostClass(string Name)
{
    public void Call(string method, params object?[] arguments) => Host.Application.Call(Name, method, arguments);

    /// <summary>For numbers and booleans.</summary>
    public T Ask<T>(string method) where T : struct =>
        (T)Convert.ChangeType(Host.Application.Call(Name, method, []) ?? default(T), typeof(T), CultureInfo.InvariantCulture);

    /// <summary>Empty if the host returns nothing.</summary>
    public string AskText(string method) => AskTextOrNull(method) ?? "";

    public string? AskTextOrNull(string method) => Host.Application.Call(Name, method, []) as string;
}
