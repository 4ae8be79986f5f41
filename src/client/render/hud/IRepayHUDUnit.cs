namespace HUD.NHUD;

/// <summary>Has borrowed pieces of displays.</summary>
public interface IRepayHUDUnit
{
    void RepayHUDUnit();
}
