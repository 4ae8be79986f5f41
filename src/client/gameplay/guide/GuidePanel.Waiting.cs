namespace Mirad;

// A step that shows nothing: it waits until a widget has appeared and disappeared, such as a reward that the player looks at.
public sealed partial class GuidePanel
{
    private sealed record Waiting(GuideItem Item, GuideItem? nextShowGuideItem)
    {
        public GameObject? Widget;
        public bool HasCome;
    }

    private Waiting? _wait;

    private void BeginWait(GuideItem item, GuideItem? next)
    {
        _wait = new(item, next);
        // The player has to be able to use the panels during this.
        maskTransform.SetActive(false);
        guideArrPanel.SetActive(false);
        _veil.SetActive(false);
    }

    private void UpdateWait(Waiting wait)
    {
        if (wait.Item is { ui: "", chine: 0 })
        {
            StopPreview();
            return;
        }
        if (!wait.HasCome)
        {
            wait.Widget = GuideStep.Widget(UIManager.Instance.FindUISceneByNameInLua(wait.Item.ui), wait.Item.com);
            wait.HasCome = wait.Widget != null;
        }
        if (wait.HasCome && wait.Widget.OrNull() is not { ActiveInHierarchy: true })
            ShowGuideStep(wait.nextShowGuideItem);
    }
}
