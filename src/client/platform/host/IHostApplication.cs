namespace Mirad;

/// <summary>The application that the game runs in. It answers by the names of its classes and methods, and speaks up through
/// <see cref="Host.Send"/>.</summary>
public interface IHostApplication
{
    /// <summary>Null for a method without a result. What goes wrong in there is thrown.</summary>
    object? Call(string className, string method, object?[] arguments);
}
