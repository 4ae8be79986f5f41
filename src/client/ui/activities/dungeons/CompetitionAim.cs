namespace Mirad;

/// <summary>A race for kills against a friendly monster.</summary>
internal sealed class CompetitionAim : DungeonAim
{
    private readonly string m_monsterName;

    public CompetitionAim(Transform page, MapsettingData map) : base(page)
    {
        Caption("target", "Commonfb_Desc5");
        Caption("Rule/des", map.CutsenceUIString);
        m_monsterName = (map.Friend2Id ?? map.FriendId) is [var friend, ..] ? LuaCallCS.String0(MonsterBaseData.Get(friend)?.Name) : "";
        RefreshKillNum(0, 0);
    }

    public void RefreshKillNum(int friendNum, int selfNum)
    {
        Page.Write("friendNum", LuaCallCS.String2("Commonfb_Desc6", m_monsterName, friendNum));
        Page.Write("selfNum", LuaCallCS.String1("Commonfb_Desc7", selfNum));
    }
}
