using Network.Messages;

namespace Mirad;

/// <summary>The area in which the player is: its name, owner and capture progress.</summary>
public sealed class PointProcessPanel : FightAreaPanel
{
    [Child("Panel")] private readonly GameObject m_uiPanel = null!;
    [Child("Panel/Panel/Image/Label")] private readonly Text m_name = null!;
    [Child("Panel/Panel/Icon")] private readonly Image m_icon = null!;
    [Child("Panel/Panel/Process/Image")] private readonly Image m_process = null!;

    private CaptureBar _bar = null!;
    private List<CroFightRingArea>? m_areas;
    private int m_curID;

    protected override void InitBattleUI()
    {
        _bar = new CaptureBar(this, m_process, ["Atlas03/03_exp_XueTiao003", "Atlas03/03_exp_XueTiao002"]);
        HideProcess();
    }

    public void ShowProcess(int id)
    {
        m_curID = id;
        var area = m_areas?.Find(area => area.m_dataID == id);
        m_uiPanel.SetActive(true);
        m_name.Value = FightRing.GetDragonName(id);
        // The template's shapes are in the reverse order of those in the list of all areas.
        FightRing.ShowOwner(m_icon, area == null ? FightSide.Nobody : FightRing.SideOf(area.m_groupID), FightRing.Areas + 1 - id);
        _bar.Show(area);
    }

    public void HideProcess()
    {
        m_curID = 0;
        m_uiPanel.SetActive(false);
    }

    public void UpdateArea(List<CroFightRingArea>? areas)
    {
        m_areas = areas;
        if (m_curID != 0) ShowProcess(m_curID);
    }
}
