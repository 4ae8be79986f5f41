namespace Mirad;

/// <summary>The application that embeds the game. It is called by class and method names, and sends messages with
/// <see cref="Host.Send"/>.</summary>
public interface IHostApplication
{
    /// <summary>Null for a method without a result. Errors are thrown.</summary>
    object? Call(string className, string method, object?[] arguments);
}
