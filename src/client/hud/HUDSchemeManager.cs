namespace Mirad;

/// <summary>What a character shows over its head.</summary>
public partial class HUDSchemeManager : Singleton<HUDSchemeManager>
{
    public void Init() => Unbuilt.Report();
}
