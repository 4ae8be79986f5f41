namespace Mirad.Engine;

/// <summary>A behaviour that applies poses, after OnFrame and before OnLateFrame.</summary>
internal interface IAnimated
{
    void Animate();
}
