namespace Mirad;

/// <summary>Opens the strip of system messages. Not created by the start-up.</summary>
public sealed class SystemMessageManager : Singleton<SystemMessageManager>
{
    private SystemMessagePanel? m_SystemMessagePanel;

    public override void Initialize()
    {
        if (m_SystemMessagePanel == null)
            m_SystemMessagePanel = UIManager.Instance.FindUISceneByName<SystemMessagePanel>("SystemMessagePanel");
        if (m_SystemMessagePanel != null) return;
        m_SystemMessagePanel = UIManager.Instance.OpenScene<SystemMessagePanel>("Default/UI/SystemMessage/SystemPanel");
        m_SystemMessagePanel.OrNull()?.SetActive(false);
    }

    public void ShowMessage(string str, Color color)
    {
        // The panel is closed with all others at a change of map.
        Initialize();
        if (m_SystemMessagePanel == null) return;
        m_SystemMessagePanel.SetActive(true);
        m_SystemMessagePanel.ShowSystemMessage(str, color);
    }
}
