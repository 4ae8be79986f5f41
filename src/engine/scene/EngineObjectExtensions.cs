namespace Mirad.Engine;

public static class EngineObjectExtensions
{
    /// <summary>The object, or a plain null if it has been destroyed: panel.OrNull()?.Close().</summary>
    public static T? OrNull<T>(this T? target) where T : EngineObject => target == null ? null : target;
}
