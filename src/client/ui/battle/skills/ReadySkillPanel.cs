/*
 * Shows how far the local player has charged a skill. StartReady stores the skill in m_curSkill,
 * rebuilds the marks and shows the bar. Until EndReady sets it back to 0, UpdateUI reads the
 * progress through Charge and LengthChange plays the effect of each reached stage. Without charge
 * data, both do nothing.
 */
using VeRazov;

namespace Mirad;

/// <summary>The charge of a skill, with a mark for each stage.</summary>
public sealed class ReadySkillPanel : BattleUIScene
{
    private const string Effects = "Prefabs/VFX/UI/Fx_ui_xuli_jiduan_", Fade = "SpecTipHide";

    /// <summary>
    /// A class, so that StopVFX can clear m_vfx by reference while the list is iterated.
    /// </summary>
    private sealed class ReadyUINode(GameObject item)
    {
        public readonly GameObject m_item = item;
        public VFXBase? m_vfx;
    }

    [Child("Panel")] private readonly GameObject m_uiPanel = null!;
    [Child("Panel")] private readonly ClipPlayer m_animation = null!;
    [Child("Panel/Panel")] private readonly Transform m_vfxNode = null!;
    [Child("Panel/Panel/FillImage")] private readonly Image m_fillImage = null!;
    [Child("Panel/Panel/FillImage")] private readonly GridLayoutGroup m_group = null!;
    [Child("Panel/Panel/FillImage")] private readonly RectTransform m_groupRect = null!;
    [Child("Panel/Panel/FillImage/Item")] private readonly GameObject m_item = null!;

    private readonly List<ReadyUINode> m_nodeList = [];
    private VFXBase? m_startVFX, m_endVFX;
    private uint m_curSkill;

    private bool m_isStart => m_curSkill != 0;

    private ReadyData? Charge => !m_isStart ? null : GameSceneManager.Instance.localPlayer?.skillComponent?.GetSkillData(m_curSkill)?.m_ready;

    protected override void InitBattleUI()
    {
        m_item.SetActive(false);
        m_uiPanel.SetActive(false);
    }

    public void StartReady(uint skillID)
    {
        // Must come first, because Charge looks up the number of marks by this id.
        m_curSkill = skillID;
        InitNodeList();
        CreateNode(Charge?.m_count ?? 0);
        m_fillImage.FillAmount = 0;
        m_uiPanel.SetActive(true);
        PlayAnimation(m_animation, Fade, true, force: true);
        CreateStartVFX();
    }

    /// <summary>Called when a stage is reached. The one after the last mark is the full charge.</summary>
    public void LengthChange(int length)
    {
        // With an m_count of 2, lengths 1 and 2 light a mark, 3 is the full charge and 4 is
        // ignored.
        if (Charge is not { } charge || length > charge.m_count + 1) return;
        var isFull = length > charge.m_count;
        SFXManager.Instance.Play2DSound(isFull ? "Sounds/common/mingzi" : "Sounds/UI/juqingbenshengli2");
        if (isFull) CreateEndVFX();
        else CreateNodeVFX(length);
    }

    public void EndReady()
    {
        // From here on Charge is null, so the bar keeps its last fill while it fades out. m_endVFX
        // is left running and is stopped when the next charge starts.
        m_curSkill = 0;
        ClearNodeList();
        StopVFX(ref m_startVFX);
        if (!m_uiPanel.ActiveSelf) return;
        // The next charge may start before the bar has faded out, so the bar is only hidden if none is running.
        PlayAnimation(m_animation, Fade, false, () => m_uiPanel.SetActive(m_isStart), force: true);
    }

    /// <summary>All stages have the same width on the bar, even if the first one takes longer.</summary>
    public override void UpdateUI(float time)
    {
        if (Charge is not { } charge) return;
        // With an m_startTime of 2, an m_time of 1 and an m_count of 2, an m_readyTime of 1 gives
        // 0.5 stages and fills 1/6; 3 gives 2 stages and fills 2/3. An m_startTime of 0 skips the
        // first division.
        var stages = charge.m_readyTime < charge.m_startTime ? charge.m_readyTime / charge.m_startTime
            : charge.m_time > 0 ? 1 + (charge.m_readyTime - charge.m_startTime) / charge.m_time : 1;
        m_fillImage.FillAmount = stages / (charge.m_count + 1);
    }

    private void InitNodeList()
    {
        ClearNodeList();
        StopVFX(ref m_endVFX);
        ClearGroup(m_groupRect);
    }

    private void CreateNode(int count)
    {
        for (var i = 0; i < count; i++) m_nodeList.Add(new ReadyUINode(AddCopy(m_item, m_groupRect)));
        // One stage as UpdateUI fills it: a width of 300 with 2 marks gives 100.
        m_group.Spacing = new Vector2(m_groupRect.Rect.Width / (count + 1), 0);
    }

    private void CreateStartVFX()
    {
        StopVFX(ref m_startVFX);
        m_startVFX = PlayVFX(Effects + "fire", m_vfxNode, new Vector3(0, 18, 0));
    }

    private void CreateNodeVFX(int length)
    {
        // Stages count from 1, so a length of 0 finds no node. A repeated stage keeps its effect.
        if (m_nodeList.ElementAtOrDefault(length - 1) is { } node)
            node.m_vfx ??= PlayVFX(Effects + "xiao", node.m_item.Transform);
    }

    private void CreateEndVFX()
    {
        ClearNodeList();
        m_endVFX ??= PlayVFX(Effects + "da", m_vfxNode);
    }

    private void ClearNodeList()
    {
        // Only the effects end here. The copied marks stay on the bar until InitNodeList clears
        // the group.
        foreach (var node in m_nodeList) StopVFX(ref node.m_vfx);
        m_nodeList.Clear();
    }
}
