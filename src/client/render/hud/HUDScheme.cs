namespace HUD.NHUD;

/// <summary>The units of a display, and the look of its bars and signs.</summary>
public sealed class HUDScheme
{
    /// <summary>From the head upwards. If empty, nothing is shown.</summary>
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
