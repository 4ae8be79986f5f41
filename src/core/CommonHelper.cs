// A second name for these helpers, which scripts and data use.
namespace Common.CommonHelper;

public static class QualitySettingsEx
{
    /// <summary>Selects a quality level by name. Unknown names are ignored.</summary>
    public static void SetQualitySettings(string qualityname) => Mirad.Engine.QualityLevel.Select(qualityname);
}

public class ContainerUtils : Mirad.ContainerUtils;

public class LogTimer : Mirad.LogTimer;

public class Clocks(float lifeTime, bool ringOnce = false, Action? preDelegate = null, Action? laterDelegate = null)
    : Mirad.Clocks(lifeTime, ringOnce, preDelegate, laterDelegate);

public class EasyBytePoolHolder(bool autoSlim = false, float slimTime = 10f) : Mirad.EasyBytePoolHolder(autoSlim, slimTime);
