using Mirad;
using VeRazov;

namespace HUD.NHUD;

/// <summary>The whole display over one host: its units in rows, from the head upwards. It doesn't know whose it is.</summary>
public sealed class HUDObject
{
    private const eHUDUnitType All = (eHUDUnitType)~0;

    private readonly List<HUDUnit> hudHUDUnitList = [];
    private eHUDUnitType hudHideUnitTypes;

    // Those that have nothing to show. Switching them on would bring back what an earlier host has left in them.
    private eHUDUnitType _empty;

    // What was hidden before only numbers were to be seen; null when all is as usual.
    private eHUDUnitType? hudSpecialHideList;

    public HUDObject(HUDScheme scheme)
    {
        foreach (var type in scheme.hudUnits)
        {
            if (HUDUnit.Create(type, scheme) is { } unit) hudHUDUnitList.Add(unit);
        }
        ReComputeLocation();
    }

    // A value goes to the first unit that takes its element. Without a value the unit is hidden, and the rows above come down.

    public void SetString(string? text, Color color, eHUDElementType element)
    {
        if (Find(element) is not { } unit) return;
        unit.SetString(text ?? "", color);
        Show(unit, !string.IsNullOrEmpty(text));
    }

    public void SetStringWithGradientColorAndScale(string text, Color32 top, Color32 bottom, eHUDElementType element, float scale)
    {
        if (Find(element) is not { } unit) return;
        unit.SetStringWithGradientColorAndScale(text, top, bottom, scale);
        Show(unit, true);
    }

    public void SetSprite(Sprite? sprite, eHUDElementType element)
    {
        if (Find(element) is not { } unit) return;
        if (sprite != null) unit.SetSprite(sprite);
        Show(unit, sprite != null);
    }

    public void SetSpriteWithMaterialParam(Sprite? sprite, int effectType, eHUDElementType element, string name, string outlineColor)
    {
        if (Find(element) is not { } unit) return;
        if (sprite != null) unit.SetSpriteWithMaterialParam(sprite, effectType, name, outlineColor);
        Show(unit, sprite != null);
    }

    public void SetDynamicType(DynamicHUDType type, string text, Color color, eHUDElementType element)
    {
        if (Find(element) is not { } unit) return;
        if (text.Length > 0) unit.SetDynamicType(type, text, color);
        Show(unit, text.Length > 0);
    }

    public void SetVFX(VFXBase? effect, float seconds, eHUDElementType element, Action? ended)
    {
        if (Find(element) is not { } unit)
        {
            // Faces are only made on some maps.
            HUDResManager.RemoveVfx(effect);
            ended?.Invoke();
            return;
        }
        Show(unit, effect != null);
        if (effect != null) unit.SetVFX(effect, seconds, ended);
    }

    public void SetInt(int value, eHUDElementType element) => Find(element)?.SetInt(value);

    public void SetFloat(float value, eHUDElementType element) => Find(element)?.SetFloat(value);

    /// <summary>For a bar that not every host has.</summary>
    public void SetPresent(bool isPresent, eHUDElementType element)
    {
        if (Find(element) is { } unit) Show(unit, isPresent);
    }

    public void SetLocationType(eHUDUnitLocationType type, eHUDElementType element)
    {
        if (Find(element) is not { } unit || unit.LocationType == type) return;
        unit.SetLocationType(type);
        ReComputeLocation();
    }

    /// <summary>A number or word flies up.</summary>
    public void SetString(Character target, Character user, string text, eHUDCombatType type, eHUDCombatUIType kind)
    {
        if (text.Length > 0) Find(eHUDElementType.CombatUI)?.SetString(target, user, text, type, kind);
    }

    /// <summary>Showing a unit also ends the time in which only numbers are seen.</summary>
    public void EnableHUDKivoType(eHUDUnitType types, bool enable)
    {
        if (enable) ReturnNormal();
        Hide(enable ? hudHideUnitTypes & ~types : hudHideUnitTypes | types);
    }

    public void EnableAllHudUnit(bool enable) => Hide(enable ? 0 : All);

    /// <summary>Shows only these units, until <see cref="ReturnNormal"/>.</summary>
    public void UnNormalShow(eHUDUnitType types)
    {
        hudSpecialHideList ??= hudHideUnitTypes;
        Hide(All & ~types);
    }

    public void ReturnNormal()
    {
        if (hudSpecialHideList is not { } before) return;
        hudSpecialHideList = null;
        Hide(before);
    }

    public void SetReforceCameraHUDUnit(bool enable)
    {
        if (enable) UnNormalShow(eHUDUnitType.CombatUI);
        else ReturnNormal();
    }

    /// <summary>For the next host.</summary>
    public void Reset()
    {
        hudSpecialHideList = null;
        // Nothing gives out honours.
        _empty = eHUDUnitType.Honour;
        Hide(0);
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

    /// <param name="combatLocation">Where numbers start.</param>
    public void SetLocation(Vector3 location, Vector3 combatLocation)
    {
        foreach (var unit in hudHUDUnitList)
        {
            if (!IsHidden(unit)) unit.SetLocation(unit.UnitType == eHUDUnitType.CombatUI ? combatLocation : location);
        }
    }

    public void SetLocation(Vector3 location) => SetLocation(location, location);

    /// <summary>The rows that are seen; what stands beside another unit has none of its own.</summary>
    public int GetHUDCount()
    {
        var rows = 0;
        foreach (var unit in hudHUDUnitList)
        {
            if (!IsHidden(unit) && unit.LocationType is eHUDUnitLocationType.Strict or eHUDUnitLocationType.Free) rows++;
        }
        return rows;
    }

    /// <summary>Gives all units back. The display is not used again.</summary>
    public void RepayHUDUnit()
    {
        SetVisible(false);
        foreach (var unit in hudHUDUnitList) unit.RepayHUDUnit();
    }

    /// <summary>Stacks the units anew.</summary>
    public void ReComputeLocation()
    {
        float row = 0;
        Vector3? left = null;
        foreach (var unit in hudHUDUnitList)
        {
            if (IsHidden(unit)) continue;
            switch (unit.LocationType)
            {
                case eHUDUnitLocationType.OnLeftOfLast when left is { } beside:
                    unit.SetOffset(beside);
                    left = unit.LocalLeftPos;
                    break;
                case eHUDUnitLocationType.Strict or eHUDUnitLocationType.OnLeftOfLast:
                    unit.SetOffset(new Vector3(0, row, 0));
                    left = unit.LocalLeftPos;
                    row += unit.Height;
                    break;
            }
        }
    }

    private HUDUnit? Find(eHUDElementType element)
    {
        foreach (var unit in hudHUDUnitList)
        {
            if ((unit.Elements & element) != 0) return unit;
        }
        return null;
    }

    private bool IsHidden(HUDUnit unit) => ((hudHideUnitTypes | _empty) & unit.UnitType) != 0;

    private void Show(HUDUnit unit, bool show)
    {
        _empty = show ? _empty & ~unit.UnitType : _empty | unit.UnitType;
        if (show) EnableHUDKivoType(unit.UnitType, true);
        else Hide(hudHideUnitTypes);
    }

    private void Hide(eHUDUnitType types)
    {
        hudHideUnitTypes = types;
        foreach (var unit in hudHUDUnitList)
        {
            if (IsHidden(unit)) unit.Park();
        }
        ReComputeLocation();
    }
}
