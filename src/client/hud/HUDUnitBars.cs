/*
 * Draws bars whose second image follows a loss more slowly than the first. HUDUnitBar passes
 * values and visibility to its HUDImageBar, which is signed up with HUDAnimObjectManager only
 * while the bar is visible, and whose Refrash moves the second image. Init has to come before
 * SetFloat, since values are dropped while there is no image.
 */
using Mirad;

namespace HUD.NHUD;

/// <summary>A bar behind which the loss of a moment ago runs out.</summary>
public sealed class HUDImageBar : IHUDAnimObject
{
    // A part of the whole length in each frame.
    private const float AnimSpeed = 0.05f, RValue = 0.001f;

    private Image? bar;
    private Image? animBar;
    /// <summary>
    /// Until the first value has come, both images jump to it, so that a new host does not seem to
    /// have just lost health.
    /// </summary>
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
        // Just below the bar it rests, and costs nothing.
        if (bar.FillAmount == animBar.FillAmount) animBar.FillAmount = bar.FillAmount - RValue;
        // After a value of 0.8 the second image rests at 0.749. When the bar falls to 0.5, five
        // frames of 0.05 bring it to 0.499; then the bar is the greater and the method returns
        // early.
        animBar.FillAmount -= AnimSpeed;
    }
}

public abstract class HUDUnitBar : HUDUnit
{
    private readonly HUDImageBar hudBarHp = new();
    private bool _running;

    protected HUDUnitBar(eHUDUnitType type, eHUDElementType element, Sprite? sprite) : base(type, element)
    {
        if (sprite != null && hudUnitSaved?.image0 is { } image) image.Sprite = sprite;
        SetVisible(true);
    }

    public override Vector3 LocalLeftPos => new(-(Place.OrNull()?.Rect.Width ?? 0) / 2, RowHeight / 2 + UnitOffset.y, 0);

    public override void SetFloat(float value)
    {
        // Values outside 0 to 1, NaN too, are dropped, and the bar stays as it was.
        if (value is >= 0 and <= 1) hudBarHp.SetFloat(value);
    }

    public sealed override void SetVisible(bool visible)
    {
        base.SetVisible(visible);
        // Without this test a second call with true would fill the bar again and lose its value.
        if (visible == _running) return;
        _running = visible;
        if (visible) hudBarHp.Init(hudUnitSaved?.image0, hudUnitSaved?.image1);
        else hudBarHp.Reset();
    }
}

public sealed class HUDUnitHp(Sprite? sprite) : HUDUnitBar(eHUDUnitType.Bar, eHUDElementType.HP, sprite);

public sealed class HUDUnitLHp(Sprite? sprite) : HUDUnitBar(eHUDUnitType.LBar, eHUDElementType.LHP, sprite);

public sealed class HUDUnitHolyShield() : HUDUnitBar(eHUDUnitType.HolyShield, eHUDElementType.HolyShield, null);
