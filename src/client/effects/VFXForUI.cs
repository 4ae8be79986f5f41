namespace Mirad;

/// <summary>An effect among panels.</summary>
public partial class VFXForUI : VFXffect
{
    public virtual void AdaptCanvasScale(float factor) => Unbuilt.Report();

    /// <summary>The sorting order of the texts in the effect.</summary>
    public void SetTextOrder(int order) => Unbuilt.Report();
}
