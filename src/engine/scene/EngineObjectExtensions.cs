namespace Mirad.Engine;

public static class EngineObjectExtensions
{
    /// <summary>The object, or a real null if it is destroyed: panel.OrNull()?.Close().</summary>
    public static T? OrNull<T>(this T? target) where T : EngineObject => target == null ? null : target;
}
