/*
 * Runs the timed steps of two guide maps on a shared counter, which SecondUpdate raises by one
 * before passing it to DemonSquareGuid or YanMoGuide. A step is chosen by an exact match with the
 * counter, so it runs once, and seconds without a case do nothing. StartGuide and ClearScreen do
 * the work that several steps have in common.
 */
namespace Mirad;

// Two dungeons have guide maps, on which the buttons appear one after the other.
public sealed partial class BattleBasePanel
{
    private const int ExperienceGuide = 1670, InspireGuide = 1680, WorldBossGuide = 1780, WorldBossInspireGuide = 1790, WorldBossComes = 2001;

    /// <summary>Seconds since the start of the guide.</summary>
    private int m_copyTime;
    private bool m_isDemonSquareGuid;

    /// <summary>
    /// Without a main task nothing is hidden and the flag stays false, so a later call can still
    /// begin the guide.
    /// </summary>
    private void CheckDemonSquareGuid()
    {
        if (Scene.IsDemonSquareGuid && TaskManager.Instance.GetMainTask() != null) BeginDemonSquareGuid();
    }

    private void BeginDemonSquareGuid()
    {
        // With the flag set, SecondUpdate starts counting. Of the buttons hidden below, the
        // experience boost returns at 15 and the inspire boost at 45, both through StartGuide.
        m_isDemonSquareGuid = true;
        _inspire.Button.SetActive(false);
        _experience.Button.SetActive(false);
        m_baseButton.SetActive(false);
        LuaCallCS.TryHideUIScene("PushItemPanel");
    }

    private void DemonSquareGuid(int time)
    {
        switch (time)
        {
            case 15:
                StartGuide(_experience, ExperienceGuide);
                break;
            case 30:
                ScriptTables.Tell("DemonSquareManager", "OpenGuardPushItemPanel");
                break;
            case 45:
                StartGuide(_inspire, InspireGuide);
                break;
        }
    }

    private void YanMoGuide(int time)
    {
        switch (time)
        {
            case 1:
                Scene.ActiveTrigger(WorldBossComes);
                break;
            case 3:
                ScriptTables.Tell("YanMoGuideManager", "OpenGuardPushItemPanel");
                break;
            case 24:
                ClearScreen();
                ScriptTables.Tell("YanMoGuideManager", "OpenBattlePanel");
                CSGuideManager.Instance.ShowGuide(WorldBossGuide);
                break;
            case 30:
                ScriptTables.Tell("LocalModeInspireManager", "SetAlreadyShowGuwuBtn");
                StartGuide(_inspire, WorldBossInspireGuide);
                break;
        }
    }

    private void StartGuide(Boost boost, int guide)
    {
        boost.Button.SetActive(true);
        ClearScreen();
        CSGuideManager.Instance.ShowGuide(guide);
    }

    private void ClearScreen() => UIManager.Instance.PutAwayTopScene(UISceneChain.UnDefine, Name);
}
