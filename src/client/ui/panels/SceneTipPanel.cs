using Common;

namespace Mirad;

/// <summary>Hints about where to go and what to fight next.</summary>
public sealed class SceneTipPanel : UIScene
{
    private const string NodeTipPath = "TipNode";
    private const int MaxMonsterTipNum = 10;

    [Child("DirectionTip/TipNode")] private readonly RectTransform m_directionTip = null!;
    [Child("BattleTip/TipNode")] private readonly RectTransform m_battleTip = null!;
    [Child("GamePlayEndTip/TipNode")] private readonly RectTransform m_gameplayEndTip = null!;
    [Child("MonsterTip")] private readonly GameObject m_monsterTip = null!;

    private readonly List<RectTransform> m_monsterTipList = [];

    protected override void OnCreated()
    {
        base.OnCreated();
        // The map decides if it is active, so it has to outlast a cleared screen.
        IsShownAgain = true;
    }

    public RectTransform directionTip => m_directionTip;
    public RectTransform battleTip => m_battleTip;
    public RectTransform gameplayEndTip => m_gameplayEndTip;

    /// <summary>Creates the nodes that point to monsters outside of the view.</summary>
    public void Init()
    {
        if (m_monsterTipList.Count > 0) return;
        for (var i = 0; i < MaxMonsterTipNum; i++)
        {
            if (KivoUtils.AddChild(m_monsterTip, UIManager.Instance.SyncLoadUIPrefab(NodeTipPath)) is not { Transform: RectTransform node })
                continue;
            node.GameObject.SetActive(false);
            m_monsterTipList.Add(node);
        }
    }

    /// <summary>A free node, or null. Activating it marks it as used.</summary>
    public RectTransform? GetFreeTipNode() => m_monsterTipList.Find(node => node != null && !node.GameObject.ActiveSelf);
}
