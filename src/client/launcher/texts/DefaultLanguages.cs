namespace Launcher;

public static class DefaultLanguages
{
    /// <summary>The packaged languages, separated by "@".</summary>
    public const string AllLanguages = "ZH_CN@EN_US";
}
