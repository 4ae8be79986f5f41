using Mirad;

namespace HUD.NHUD;

/// <summary>A number that stands still, for as many frames as its time says.</summary>
public sealed class HUDCurveAnimFC(Text text, Image? mark) : HUDCurveAnimBase(text, mark)
{
    public override void Refrash()
    {
        if (IsOver) return;
        if (runTime >= animTime) Over();
        runTime++;
    }

    protected override void Place()
    {
        rectTransform.LocalPosition = basePosition;
        Fade(1);
    }
}
