using Mirad;

namespace HUD.NHUD;

/// <summary>A bar with a second one behind it, which shows the last loss and then shrinks.</summary>
public sealed class HUDImageBar : IHUDAnimObject
{
    // Fraction of the whole length per frame.
    private const float AnimSpeed = 0.05f, RValue = 0.001f;

    private Image? bar;
    private Image? animBar;
    private bool m_setValue;

    public void Init(Image? bar, Image? animBar)
    {
        (this.bar, this.animBar, m_setValue) = (bar, animBar, false);
        if (bar != null) bar.FillAmount = 1;
        if (animBar != null) animBar.FillAmount = 1;
        HUDAnimObjectManager.Instance.AddObject(this);
    }

    public void Reset()
    {
        bar = animBar = null;
        HUDAnimObjectManager.Instance.RemoveObject(this);
    }

    public void SetFloat(float value)
    {
        if (bar == null) return;
        bar.FillAmount = value;
        if (!m_setValue && animBar != null) animBar.FillAmount = value;
        m_setValue = true;
    }

    public void Refrash()
    {
        if (bar == null || animBar == null || bar.FillAmount > animBar.FillAmount) return;
        // Slightly shorter than the bar, so that the comparison fails and nothing is updated while idle.
        if (bar.FillAmount == animBar.FillAmount) animBar.FillAmount = bar.FillAmount - RValue;
        animBar.FillAmount -= AnimSpeed;
    }
}
