/*
 * Creates notices from a template and keeps them until they have closed. UpdateUI lets each notice
 * check its end time, and removes and destroys it once its closing animation has set m_canDelete.
 * SecondUpdate refreshes the texts that show the time left. Callers of GetFinalPopTip set text and
 * end themselves, while the PopTip methods do it for them.
 */
namespace Mirad;

/// <summary>A stack of notices, such as countdowns.</summary>
public sealed class PopTipsPanel : BattleUIScene
{
    [Child("Panel/Group")] private readonly GameObject m_gridGroup = null!;
    [Child("Panel/Group/Item")] private readonly GameObject m_item = null!;
    [Child("Panel/Group/Item/Image/Text/Button/Text")] private readonly Text _closeLabel = null!;

    private readonly List<PopTips> m_tipList = [];

    protected override void InitBattleUI()
    {
        // Written into the template, so the copies made later carry the label.
        _closeLabel.Value = Text("BranchAuto2856");
        m_item.SetActive(false);
    }

    /// <summary>Adds a new notice, which becomes visible with its first text.</summary>
    public PopTips GetFinalPopTip()
    {
        var tip = new PopTips(EngineObject.Clone(m_item, m_gridGroup.Transform));
        m_tipList.Add(tip);
        return tip;
    }

    public void PopTip(string text)
    {
        var tip = GetFinalPopTip();
        // No time is set here, so the notice ends after the default from its constructor.
        tip.m_autoDelete = true;
        tip.SetText(text);
    }

    /// <param name="text">{0} stands for the time left.</param>
    /// <param name="call">Called after the notice has closed.</param>
    public PopTips PopTip(string text, float time, Action? call = null)
    {
        var tip = GetFinalPopTip();
        tip.m_deleteCall = call;
        tip.CountTo(text, LuaScriptManager.GetInstance().serverTime + time);
        return tip;
    }

    public PopTips PopTip(string text, float time, LuaFunction? luaCall)
    {
        var tip = PopTip(text, time);
        // Setting this after the start is early enough, because only Destroy reads it, in a later
        // UpdateUI.
        tip.m_luaFunCall = luaCall;
        return tip;
    }

    public override void UpdateUI(float time)
    {
        for (var i = m_tipList.Count - 1; i >= 0; i--)
        {
            var tip = m_tipList[i];
            if (tip.m_canDelete)
            {
                // Leaves the list before its callbacks run; a notice they add goes to the end and
                // doesn't disturb this backward loop.
                m_tipList.RemoveAt(i);
                tip.Destroy();
            }
            else tip.Update();
        }
    }

    public override void SecondUpdate()
    {
        foreach (var tip in m_tipList)
        {
            if (tip.m_needUpdateText) tip.UpdateText();
        }
    }

    protected override void OnReleased()
    {
        // Drops the callbacks without calling them, unlike Destroy.
        foreach (var tip in m_tipList) tip.ClearCallbacks();
    }
}
