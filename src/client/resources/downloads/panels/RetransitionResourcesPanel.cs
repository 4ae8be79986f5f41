/*
 * Shows a button whose click makes RepairAssetHelper offer a repair, without claiming that a file
 * could not be read. EnableRefreshResources switches the panel and its button together.
 */
namespace Mirad;

/// <summary>The button that repairs damaged game files.</summary>
public sealed class RetransitionResourcesPanel : UIScene
{
    private Button? m_retransitionResources;

    public void EnableRefreshResources(bool enable)
    {
        SetActive(enable);
        // The button stays null if the layout has no such child; then only the panel itself is
        // switched.
        if (m_retransitionResources != null) m_retransitionResources.GameObject.SetActive(enable);
    }

    public void ShowFixAssetsMessage() => RepairAssetHelper.ShowFixAssetsMessage(false);

    public void Close()
    {
        EnableRefreshResources(false);
        SinglePanelManger.Instance.Remove<RetransitionResourcesPanel>();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        m_retransitionResources = GetChildComponent<Button>("RetransitionResources");
        if (m_retransitionResources != null) m_retransitionResources.Clicked.Add(OnRefreshResourcespButtonClick);
    }

    private void OnRefreshResourcespButtonClick()
    {
        if (m_retransitionResources!.GameObject.ActiveSelf) ShowFixAssetsMessage();
    }
}
