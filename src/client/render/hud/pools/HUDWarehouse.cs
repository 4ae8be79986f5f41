using Mirad;

namespace HUD.NHUD;

/// <summary>Lends displays, and keeps them for a while, since hosts appear and disappear all the time. Owns the pools of their units.</summary>
public sealed class HUDWarehouse : Singleton<HUDWarehouse>
{
    // Each pool belongs to the host type with the same index.
    private readonly List<eHUDHostType> hudHUDTypeList = [];
    private readonly List<List<sHUDSaved>> hudHUDSavedList = [];
    private Transform? hudRuntimeRoot;
    private HUDBaseUnitManager? hudBaseUnitManager;
    private HUDCombatUnitManager? hudCombatUIManager;

    public void InitWarehouse(Transform? unitTypeLib, Transform? runtimeRoot, Transform? warehouse)
    {
        if (unitTypeLib == null || runtimeRoot == null || warehouse == null)
            throw new ArgumentNullException(null, "rUintTypeLib == null || rRuntimeRoot == null || rWarehouse == null");
        hudRuntimeRoot = runtimeRoot;
        hudBaseUnitManager = new(unitTypeLib, runtimeRoot);
        hudCombatUIManager = new(unitTypeLib.Find("BattleDataUnit"), runtimeRoot);
    }

    /// <summary>Null if hosts of this kind show nothing.</summary>
    public HUDObject? BorrowHUDObject(eHUDHostType mask, HUDScheme? scheme)
    {
        if (scheme is not { hudUnits.Count: > 0 } || hudBaseUnitManager == null) return null;
        var pool = PoolOf(mask);
        foreach (var saved in pool)
        {
            if (saved.IsFreeFor(scheme)) return saved.Borrow();
        }
        pool.Add(new(scheme, pool));
        return pool[^1].Borrow();
    }

    /// <summary>A visible display for an object that isn't a character, with the current map's scheme.</summary>
    public HUDObject? BorrowLabel(eHUDHostType mask)
    {
        var label = BorrowHUDObject(mask, HUDSchemeManager.Instance.GetHUDScheme(mask));
        label?.SetVisible(true);
        return label;
    }

    public void RepayHUDObject(HUDObject? display)
    {
        foreach (var pool in hudHUDSavedList)
        {
            foreach (var saved in pool)
            {
                if (saved.hudObject == display) saved.Repay();
            }
        }
    }

    /// <summary>Destroys displays that haven't been used for a while.</summary>
    public void Refrash()
    {
        for (var at = hudHUDSavedList.Count - 1; at >= 0; at--)
        {
            var pool = hudHUDSavedList[at];
            for (var i = pool.Count - 1; i >= 0; i--) pool[i].UpdateLifeTime();
            if (pool.Count > 0) continue;
            hudHUDSavedList.RemoveAt(at);
            hudHUDTypeList.RemoveAt(at);
        }
    }

    /// <summary>Also destroys displays that are in use.</summary>
    public void Clear()
    {
        foreach (var pool in hudHUDSavedList)
        {
            while (pool.Count > 0) pool[^1].Clear();
        }
        hudHUDSavedList.Clear();
        hudHUDTypeList.Clear();
        hudCombatUIManager?.Clear();
        HUDAnimObjectManager.Instance.Clear();
    }

    public void Show(bool show)
    {
        if (hudRuntimeRoot != null) hudRuntimeRoot.GameObject.SetActive(show);
    }

    public sHUDUnitSaved? BorrowHUDUnit(eHUDUnitType type) => hudBaseUnitManager?.BorrowHUDUnit(type);

    public void RepayHUDUnit(eHUDUnitType type, Transform? unit)
    {
        if (unit != null) hudBaseUnitManager?.RepayHUDUnit(unit, type);
    }

    public sCombatUnitSaved? BorrowCombatUI(eHUDCombatType type, eHUDCombatUIType kind) => hudCombatUIManager?.BorrowCombatUnit(type, kind);

    private List<sHUDSaved> PoolOf(eHUDHostType mask)
    {
        var at = hudHUDTypeList.IndexOf(mask);
        if (at >= 0) return hudHUDSavedList[at];
        hudHUDTypeList.Add(mask);
        hudHUDSavedList.Add([]);
        return hudHUDSavedList[^1];
    }
}
