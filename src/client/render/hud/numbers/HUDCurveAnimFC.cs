using Mirad;

namespace HUD.NHUD;

/// <summary>A number that doesn't move, and is shown for a number of frames.</summary>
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
