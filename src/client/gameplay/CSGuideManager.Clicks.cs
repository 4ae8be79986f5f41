namespace Mirad;

public partial class CSGuideManager
{
    /// <summary>Only what the guide points at may be pressed.</summary>
    public bool LimitClick() => Unbuilt.Report<bool>();

    public bool OnGuide() => Unbuilt.Report<bool>();
}
