namespace Launcher;

public static class DefaultLanguages
{
    /// <summary>Those that the package itself carries, with at signs between them.</summary>
    public const string AllLanguages = "ZH_CN@EN_US";
}
