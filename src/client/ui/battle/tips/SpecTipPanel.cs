/*
 * Shows one message at a time, with an optional icon; a new one replaces the current one.
 * ShowSpecTips, ShowTextTips and AddBuff lead to ShowTips, which starts m_stayTime. When that runs
 * out, UpdateUI calls HideTips, which starts the closing animation and m_closeTime, and at its end
 * the object is disabled.
 */
using Common;

namespace Mirad;

/// <summary>A message that stays for a few seconds, such as the description of a new buff.</summary>
public sealed class SpecTipPanel : BattleUIScene
{
    private const float DefaultSeconds = 2.5f, ClosingSeconds = 1;

    [Child("Panel")] private readonly ClipPlayer m_animation = null!;
    [Child("Panel/Tips/Text")] private readonly Text m_tip = null!;
    [Child("Panel/Tips/Text/Icon")] private readonly Image m_icon = null!;

    private float m_stayTime;
    /// <summary>
    /// Runs only while closing. ShowTips sets it to zero, or a close already under way would switch
    /// off the new message.
    /// </summary>
    private float m_closeTime;

    protected override void InitBattleUI() => m_animation.GameObject.SetActive(false);

    public void ShowSpecTips(string text, string sprite = "") =>
        ShowTips(text, sprite == "" ? null : SpriteLoader.CreateSprite(sprite, false), DefaultSeconds);

    /// <summary>
    /// With zero or fewer seconds the message stays until HideTips or another message, since
    /// UpdateUI counts only positive times.
    /// </summary>
    public void ShowTextTips(string text, float seconds) => ShowTips(text, null, seconds);

    /// <summary>Shows the description of a buff.</summary>
    public void AddBuff(int buffID)
    {
        // Buffs without a row, without an icon or marked as not visible show nothing.
        if (BuffBaseData.Get(buffID) is not { buffDescribeIsVisable: not 0, BUFF_ICON: { Length: > 0 } icon } row)
            return;
        ShowTips($"{LuaCallCS.GetBuffInfoString(buffID)}<color=#AB6D92FF>{Text(row.Buff_From ?? "")}</color>",
            KivoUtils.LoadSprite("Atlas995/" + icon), DefaultSeconds);
    }

    public void HideTips()
    {
        (m_stayTime, m_closeTime) = (0, ClosingSeconds);
        PlayAnimation(m_animation, "SpecTipHide", false);
    }

    public override void UpdateUI(float time)
    {
        // HideTips sets m_closeTime before the next line, so this frame already counts towards
        // closing: at 0.1 seconds per frame, 0.9 remain.
        if (m_stayTime > 0 && (m_stayTime -= time) <= 0) HideTips();
        if (m_closeTime > 0 && (m_closeTime -= time) <= 0) m_animation.GameObject.SetActive(false);
    }

    private void ShowTips(string text, Sprite? icon, float seconds)
    {
        m_tip.Value = text;
        m_icon.GameObject.SetActive(icon != null);
        if (icon != null) m_icon.Sprite = icon;
        m_animation.GameObject.SetActive(true);
        (m_stayTime, m_closeTime) = (seconds, 0);
        PlayAnimation(m_animation, "SpecTipShow", false, force: true);
    }
}
