namespace HUD.NHUD;

/// <summary>Something over a head that moves by itself.</summary>
public interface IHUDAnimObject
{
    void Refrash();
}
