namespace HUD.NHUD;

/// <summary>Of which units a display is stacked, and what its bars and signs look like.</summary>
public sealed class HUDScheme
{
    /// <summary>From the head upwards. Without any, its hosts show nothing.</summary>
    public List<eHUDUnitType> hudUnits { get; } = [];

    public Dictionary<eHUDElementType, sHUDRes> hudResMap { get; } = [];

    /// <summary>The units that start hidden.</summary>
    public eHUDUnitType hudHideUnitTypes { get; set; }

    public void ResetAll()
    {
        hudUnits.Clear();
        hudResMap.Clear();
        hudHideUnitTypes = 0;
    }
}
