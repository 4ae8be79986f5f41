namespace Mirad;

/// <summary>The translator for bound functions: that of the state created last.</summary>
public static class ObjectTranslatorPool
{
    public static ObjectTranslator Share { get; internal set; } = null!;
}
