namespace HUD.NHUD;

/// <summary>An animated element over a head.</summary>
public interface IHUDAnimObject
{
    void Refrash();
}
