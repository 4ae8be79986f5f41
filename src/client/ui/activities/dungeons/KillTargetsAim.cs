/*
 * Builds a portrait with a kill counter for each usable target of the map, and rewrites the
 * counters when new totals arrive. The constructor fills m_numTextDic once, by monster id.
 * RefreshBoomMonsterNum looks the ids up there and overwrites the texts, so it needs totals, not
 * increments.
 */
using Network.Messages;

namespace Mirad;

/// <summary>A portrait for each kind of monster to kill, with the current and required kills.</summary>
internal sealed class KillTargetsAim : DungeonAim
{
    private const int WonByKills = 7, HasOwnIcon = 2;

    private readonly Dictionary<int, MonsterNum> m_numTextDic = [];

    public KillTargetsAim(Transform page, MapsettingData map, UIScene panel) : base(page)
    {
        Caption("HeadGroup/head/Name", "Item_NameText165");
        Caption("HeadGroup/head/Name/Num", "BranchAuto2330");
        // On other maps the dictionary stays empty and later refreshes change nothing.
        if (map is not { Success: WonByKills, SuccessParam: { } targets }) return;
        var m_boomHeadGroup = new RowList(page.At("HeadGroup/head"));
        foreach (var target in targets)
        {
            // Checked before a row is added, so a skipped entry leaves no empty portrait. The
            // targets [[101, 5], [101, 3], [102]] give at most one row, 0/5.
            if (target is not [var id, var needed, ..] || m_numTextDic.ContainsKey(id) || MonsterBaseData.Get(id) is not { } monster)
                continue;
            m_numTextDic[id] = new MonsterNum(FillHead(m_boomHeadGroup.Add(), monster, panel), needed);
            m_numTextDic[id].SetNumText(0);
        }
    }

    /// <param name="info">The current totals, of some or all kinds.</param>
    public void RefreshBoomMonsterNum(List<DungeonMonsterKilled>? info)
    {
        // Kills of a monster without a portrait are ignored.
        foreach (var killed in info ?? [])
            m_numTextDic.GetValueOrDefault((int)killed.m_monster_id)?.SetNumText(killed.m_num);
    }

    private static Text FillHead(Transform head, MonsterBaseData monster, UIScene panel)
    {
        var hasIcon = monster.Type is [HasOwnIcon, ..];
        head.At("normalMonster").Show(!hasIcon);
        head.At("Icon").Show(hasIcon);
        if (hasIcon) panel.SetTextureToArray(head.At<RawImage>("Icon"), "Textures/png/itemicon/" + monster.Icon);
        head.Write("Name", LuaCallCS.String0(monster.Name));
        return head.At<Text>("Name/Num");
    }

    private sealed class MonsterNum(Text text, int NeedNum)
    {
        /// <summary>
        /// With 5 needed, 4 gives a red 4/5 and 5 a green 5/5; a surplus is shown uncapped as 6/5.
        /// </summary>
        public void SetNumText(int curNum) => (text.Value, text.Color) = ($"{curNum}/{NeedNum}", curNum < NeedNum ? Color.Red : Color.Green);
    }
}
