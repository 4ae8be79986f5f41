namespace Mirad;

public static class QualitySettingsEx
{
    /// <summary>Chooses one of the engine's quality levels by its name. An unknown name changes nothing.</summary>
    public static void SetQualitySettings(string qualityname)
    {
        if (QualityLevel.Select(qualityname)) Log.Info($"QualitySettings set success! {qualityname}");
    }
}
