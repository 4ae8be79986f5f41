namespace Mirad.Engine;

/// <summary>An exception that was logged where it was raised. <see cref="Log.Exception"/> ignores it, so callers log all they catch.</summary>
public interface ILoggedException;
