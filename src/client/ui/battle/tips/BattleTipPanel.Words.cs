/*
 * Copies a template into texts that rise from characters, and keeps those of buffs and skills in
 * one list. UpdateBuffItem advances them each frame and destroys the ones whose time is up.
 */
using VeRazov;

namespace Mirad;

// Texts that rise from characters, for buffs and skills.
public sealed partial class BattleTipPanel
{
    private const int MaxSkillTips = 10;

    [Child("Panel/BuffItem")] private readonly GameObject m_buffItem = null!;

    private readonly List<BuffItem> m_buffItemList = [];

    /// <summary>Several texts are shown one after the other.</summary>
    public void AddBuff(int buff, Character target)
    {
        if (BuffBaseData.Get(buff) is { BUFF_ICON3: { Length: > 0 } name } row)
            AddItem(name, row.BUFF_ICON3_PNG, target, m_buffItemList.Count * BuffItem.m_deleteTime / 2);
    }

    /// <param name="path">The key of the text.</param>
    public void AddSkillTip(string path, string png, Character user)
    {
        // The check comes before adding, so a text still gets in at exactly ten entries. Waiting
        // buff texts count too.
        if (path.Length > 0 && m_buffItemList.Count <= MaxSkillTips) AddItem(path, png, user, 0);
    }

    private void AddItem(string key, string? png, Character character, float wait)
    {
        var item = new BuffItem(Clone(m_buffItem, m_buffItem.Transform.Parent), character.code, wait);
        item.Write(Text(key), png);
        // Without a wait, this places and shows the text at once rather than a frame later.
        item.Update(0);
        m_buffItemList.Add(item);
    }

    private void UpdateBuffItem(float dt)
    {
        // Runs backwards so that RemoveAt doesn't shift entries still to be visited.
        for (var i = m_buffItemList.Count - 1; i >= 0; i--)
        {
            if (m_buffItemList[i].Update(dt)) continue;
            m_buffItemList[i].Destroy();
            m_buffItemList.RemoveAt(i);
        }
    }
}
