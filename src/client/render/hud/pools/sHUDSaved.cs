using Mirad;

namespace HUD.NHUD;

/// <summary>A display in the warehouse.</summary>
internal sealed class sHUDSaved(HUDScheme scheme, List<sHUDSaved> host)
{
    /// <summary>Seconds after which an unused display is destroyed.</summary>
    private const float HUDLIFETIME = 20;

    private readonly eHUDUnitType[] _units = [.. scheme.hudUnits];
    private float lifeTime = HUDLIFETIME;
    private bool isBeBorrow;

    public HUDObject hudObject { get; } = new(scheme);

    /// <summary>A display from another map may have other units than are needed now.</summary>
    public bool IsFreeFor(HUDScheme wanted) => !isBeBorrow && wanted.hudUnits.SequenceEqual(_units);

    public HUDObject Borrow()
    {
        isBeBorrow = true;
        hudObject.Reset();
        return hudObject;
    }

    public void Repay()
    {
        hudObject.SetVisible(false);
        (isBeBorrow, lifeTime) = (false, HUDLIFETIME);
    }

    public void UpdateLifeTime()
    {
        if (!isBeBorrow && (lifeTime -= Clock.Delta) <= 0) Clear();
    }

    /// <summary>Takes it apart, also while it is lent.</summary>
    public void Clear()
    {
        Repay();
        hudObject.RepayHUDUnit();
        host.Remove(this);
    }
}
