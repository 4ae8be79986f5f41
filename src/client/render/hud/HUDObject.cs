using Mirad;

namespace HUD.NHUD;

/// <summary>The whole display of one host: its units in rows, from the head upwards. It doesn't know the host.</summary>
public sealed partial class HUDObject : IRepayHUDUnit
{
    private const eHUDUnitType All = (eHUDUnitType)~0;

    private readonly List<HUDUnit> hudHUDUnitList = [];
    private readonly Dictionary<eHUDElementType, sHUDRes> hudElementRes;
    private readonly eHUDUnitType schemeHideList;
    private eHUDUnitType hudHideUnitTypes;

    // Units without a value. They must stay hidden, since they still contain the previous host's values.
    private eHUDUnitType _empty;

    // The units that were hidden before only numbers were shown; null in normal display.
    private eHUDUnitType? hudSpecialHideList;

    public HUDObject(HUDScheme scheme)
    {
        (hudElementRes, schemeHideList) = (scheme.hudResMap, scheme.hudHideUnitTypes);
        foreach (var type in scheme.hudUnits)
        {
            if (HUDUnit.Create(type, this) is { } unit) hudHUDUnitList.Add(unit);
        }
        Reset();
    }

    public IReadOnlyDictionary<eHUDElementType, sHUDRes> HUDElementRes => hudElementRes;

    public bool HasElement(eHUDElementType elements) => Find(elements) != null;

    public bool HasUnit(eHUDUnitType type) => hudHUDUnitList.Exists(unit => unit.UnitType == type);

    /// <summary>The number of visible rows; units beside another one have no row of their own.</summary>
    public int GetHUDCount()
    {
        var rows = 0;
        foreach (var unit in hudHUDUnitList)
        {
            if (!IsHidden(unit) && unit.LocationType is eHUDUnitLocationType.Strict or eHUDUnitLocationType.Free)
                rows++;
        }
        return rows;
    }

    /// <summary>Names the objects in the scene, so that they can be found there when debugging.</summary>
    public void SetObjectName(string name)
    {
        foreach (var unit in hudHUDUnitList)
        {
            if (!IsHidden(unit)) unit.Name = name;
        }
    }

    /// <summary>Showing a unit also ends the mode in which only numbers are shown.</summary>
    public void EnableHUDKivoType(eHUDUnitType types, bool enable)
    {
        if (!enable)
        {
            HideUnit(types);
            return;
        }
        ReturnNormal();
        SetHidden(hudHideUnitTypes & ~types);
    }

    public void HideUnit(eHUDUnitType types) => SetHidden(hudHideUnitTypes | types);

    public void EnableAllHudUnit(bool enable) => SetHidden(enable ? 0 : All);

    /// <summary>Shows only these units, until <see cref="ReturnNormal"/>.</summary>
    public void UnNormalShow(eHUDUnitType types)
    {
        hudSpecialHideList ??= hudHideUnitTypes;
        SetHidden(All & ~types);
    }

    public void ReturnNormal()
    {
        if (hudSpecialHideList is not { } before) return;
        hudSpecialHideList = null;
        SetHidden(before);
    }

    public void SetReforceCameraHUDUnit(bool enable)
    {
        if (enable) UnNormalShow(eHUDUnitType.CombatUI);
        else ReturnNormal();
    }

    /// <summary>Resets the display for the next host.</summary>
    public void Reset()
    {
        (hudSpecialHideList, hudHideUnitTypes) = (null, schemeHideList);
        // A host only sends these when it has a value, so they start without one.
        _empty = eHUDUnitType.Honour | eHUDUnitType.Emoji;
        ReComputeLocation();
    }

    public void SetVisible(bool visible)
    {
        foreach (var unit in hudHUDUnitList) unit.SetVisible(visible);
    }

    public void Update(float deltaTime)
    {
        foreach (var unit in hudHUDUnitList)
        {
            if (!IsHidden(unit)) unit.UpdateHUDUnit(deltaTime);
        }
    }

    /// <param name="combatLocation">The start position of damage numbers.</param>
    public void SetLocation(Vector3 location, Vector3 combatLocation)
    {
        foreach (var unit in hudHUDUnitList)
        {
            if (!IsHidden(unit)) unit.SetLocation(unit.UnitType == eHUDUnitType.CombatUI ? combatLocation : location);
        }
    }

    public void SetLocation(Vector3 location) => SetLocation(location, location);

    /// <summary>Returns all units. The display can't be used after that.</summary>
    public void RepayHUDUnit()
    {
        foreach (var unit in hudHUDUnitList) unit.RepayHUDUnit();
    }

    /// <summary>Recomputes the rows of the units.</summary>
    public void ReComputeLocation()
    {
        float row = 0;
        var left = Vector3.Zero;
        foreach (var unit in hudHUDUnitList)
        {
            if (IsHidden(unit)) unit.Park();
            else if (unit.LocationType is eHUDUnitLocationType.Free or eHUDUnitLocationType.OnRightOfLast) unit.SetDefaluttLocation();
            else
            {
                var beside = unit.LocationType == eHUDUnitLocationType.OnLeftOfLast && unit != hudHUDUnitList[0];
                unit.SetOffset(beside ? left : new Vector3(0, row, 0));
                unit.RefreshSelf();
                left = unit.LocalLeftPos;
                if (!beside) row += unit.Height;
            }
        }
    }

    private bool IsHidden(HUDUnit unit) => ((hudHideUnitTypes | _empty) & unit.UnitType) != 0;

    private void SetHidden(eHUDUnitType types)
    {
        if (types == hudHideUnitTypes) return;
        hudHideUnitTypes = types;
        ReComputeLocation();
    }
}
