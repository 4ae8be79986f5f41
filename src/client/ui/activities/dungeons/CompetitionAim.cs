/*
 * Writes both kill counts of the race as texts. The constructor looks up the friend's name once,
 * and RefreshKillNum reuses it with each new count.
 */
namespace Mirad;

/// <summary>The objective of a kill race against a friendly monster.</summary>
internal sealed class CompetitionAim : DungeonAim
{
    private readonly Text m_friendNum, m_selfNum;
    private readonly string m_monsterName;

    public CompetitionAim(Transform page, MapsettingData map) : base(page)
    {
        (m_friendNum, m_selfNum) = (page.At<Text>("friendNum"), page.At<Text>("selfNum"));
        Caption("target", "Commonfb_Desc5");
        Caption("Rule/des", map.CutsenceUIString);
        // Friend2Id wins over FriendId unless it is null; if the chosen list is empty, so is the
        // name.
        m_monsterName = (map.Friend2Id ?? map.FriendId) is [var friend, ..] ? LuaCallCS.String0(MonsterBaseData.Get(friend)?.Name) : "";
        RefreshKillNum(0, 0);
    }

    public void RefreshKillNum(int friendNum, int selfNum)
    {
        m_friendNum.Value = LuaCallCS.String2("Commonfb_Desc6", m_monsterName, friendNum);
        m_selfNum.Value = LuaCallCS.String1("Commonfb_Desc7", selfNum);
    }
}
