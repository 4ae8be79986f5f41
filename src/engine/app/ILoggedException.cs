namespace Mirad.Engine;

/// <summary>An exception that was logged where it was raised. <see cref="Log.Exception"/> leaves it out, so that whoever catches it need not know.</summary>
public interface ILoggedException;
