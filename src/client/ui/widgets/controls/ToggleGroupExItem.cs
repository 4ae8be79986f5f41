/*
 * Resizes, shows, hides and resets the entries below one header; without a view or toggle group,
 * the steps that need it do nothing.
 */
namespace Mirad;

/// <summary>The entries below a header of a <see cref="ToggleGroupEx"/>.</summary>
public sealed class ToggleGroupExItem : Behaviour
{
    public RectTransform? m_childView;
    public ToggleGroup? m_childToggleGroup;

    public void ShowView(float height)
    {
        // Changes only the height; the width stays.
        if (m_childView != null) m_childView.SizeDelta = m_childView.SizeDelta with { y = height };
        m_childToggleGroup.OrNull()?.GameObject.SetActive(true);
    }

    public void ResetItem() => m_childToggleGroup.OrNull()?.SwitchAllOff();

    public void HideView() => m_childToggleGroup.OrNull()?.GameObject.SetActive(false);
}
