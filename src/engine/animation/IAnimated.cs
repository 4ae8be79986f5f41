namespace Mirad.Engine;

/// <summary>A behaviour that writes poses after the game's ticks and before the late ones.</summary>
internal interface IAnimated
{
    void Animate();
}
