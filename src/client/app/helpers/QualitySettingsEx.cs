namespace Mirad;

public static class QualitySettingsEx
{
    /// <summary>Selects one of the engine's quality levels by name. Ignores unknown names.</summary>
    public static void SetQualitySettings(string qualityname)
    {
        if (QualityLevel.Select(qualityname)) Log.Info($"QualitySettings set success! {qualityname}");
    }
}
