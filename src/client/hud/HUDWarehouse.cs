using Mirad;

namespace HUD.NHUD;

/// <summary>Lends displays and keeps them for a while, as hosts come and go all the time. Owns the pools that their pieces come from.</summary>
public sealed class HUDWarehouse : Singleton<HUDWarehouse>
{
    /// <summary>Seconds that a display waits for its next host.</summary>
    private const float HUDLIFETIME = 20;

    private sealed class sHUDSaved(eHUDHostType mask, HUDScheme scheme)
    {
        public readonly eHUDHostType mask = mask;
        public readonly HUDScheme scheme = scheme;
        public readonly HUDObject hudObject = new(scheme);
        public bool isBeBorrow;
        public float lifeTime;
    }

    private readonly List<sHUDSaved> hudHUDSavedList = [];
    private Transform? hudRuntimeRoot;
    private HUDBaseUnitManager? hudBaseUnitManager;
    private HUDCombatUnitManager? hudCombatUIManager;

    public void InitWarehouse(Transform unitTypeLib, Transform runtimeRoot)
    {
        hudRuntimeRoot = runtimeRoot;
        hudBaseUnitManager = new(unitTypeLib, runtimeRoot);
        hudCombatUIManager = new(unitTypeLib, runtimeRoot);
    }

    /// <summary>Null when hosts of this kind show nothing.</summary>
    public HUDObject? BorrowHUDObject(eHUDHostType mask, HUDScheme? scheme)
    {
        if (scheme == null || hudBaseUnitManager == null) return null;
        // A display from another map may have other units than this one wants.
        var saved = hudHUDSavedList.Find(saved => !saved.isBeBorrow && saved.mask == mask && saved.scheme == scheme);
        if (saved == null) hudHUDSavedList.Add(saved = new(mask, scheme));
        saved.isBeBorrow = true;
        saved.hudObject.Reset();
        return saved.hudObject;
    }

    public void RepayHUDObject(HUDObject? display)
    {
        if (hudHUDSavedList.Find(saved => saved.hudObject == display) is not { } saved) return;
        saved.hudObject.SetVisible(false);
        saved.isBeBorrow = false;
        saved.lifeTime = HUDLIFETIME;
    }

    /// <summary>Takes apart what nobody has wanted for long.</summary>
    public void Refrash()
    {
        for (var i = hudHUDSavedList.Count - 1; i >= 0; i--)
        {
            var saved = hudHUDSavedList[i];
            if (saved.isBeBorrow || (saved.lifeTime -= Clock.Delta) > 0) continue;
            saved.hudObject.RepayHUDUnit();
            hudHUDSavedList.RemoveAt(i);
        }
    }

    /// <summary>Also ends what is lent.</summary>
    public void Clear()
    {
        foreach (var saved in hudHUDSavedList) saved.hudObject.RepayHUDUnit();
        hudHUDSavedList.Clear();
        hudCombatUIManager?.Clear();
        HUDAnimObjectManager.Instance.Clear();
    }

    public void Show(bool show)
    {
        if (hudRuntimeRoot != null) hudRuntimeRoot.GameObject.SetActive(show);
    }

    public sHUDUnitSaved? BorrowHUDUnit(eHUDUnitType type) => hudBaseUnitManager?.BorrowHUDUnit(type);

    public sCombatUnitSaved? BorrowCombatUI(eHUDCombatType type, eHUDCombatUIType kind) => hudCombatUIManager?.BorrowCombatUnit(type, kind);
}
