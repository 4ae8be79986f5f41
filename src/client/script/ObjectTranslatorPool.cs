namespace Mirad;

/// <summary>The translator that the bound functions use: that of the state made last.</summary>
public static class ObjectTranslatorPool
{
    public static ObjectTranslator Share { get; internal set; } = null!;
}
