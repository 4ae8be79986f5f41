/*
 * Holds one group of the crowd and decides which of its members keep their models. DisplayBudget
 * goes through the groups from the heaviest down. On a refresh it calls CalculateTotalWeight on
 * all of them before the first CalculateDisplayCount, because that sets m_inRangeCount and the
 * IsInRange flags that the sharing reads. CalculateDisplayCount turns the group's share into a
 * number of places, and RefreshDisplay hands these out in list order. Sort keeps the shown players
 * in front, so they are also first in line next time.
 */
using Mirad.Engine;
using VeRazov;
using ZuzOzidi;

namespace Mirad;

/// <summary>Players of equal importance. The display budget gives each group a share.</summary>
internal sealed class CharacterWeightData(int type, int weight)
{
    /// <summary>
    /// DisplayBudget looks up its weight keys by these numbers, so their order must match that
    /// table, and TypeCount its length.
    /// </summary>
    public const int None = 0, HVip = 1, LVip = 2, AttackingMe = 3, KillMe = 4, Guild = 5, Team = 6, Collection = 7, NodeTransform = 8, Family = 9,
        Actor = 10, Marry = 11, Other = 12, TypeCount = 13;

    private readonly List<Player> m_players = [];
    private readonly int m_type = type, m_weight = weight;
    private int m_displayCount, m_inRangeCount;

    public int Type => m_type;
    public int Weight => m_weight;

    /// <summary>How many of the players are shown.</summary>
    public int DisplayCount => m_displayCount;

    /// <summary>The visible ones come first.</summary>
    public IReadOnlyList<Player> Players => m_players;

    /// <summary>
    /// Falls back to 2 and 5 if the first row lacks two numbers. With these, a Vip of 1 is in
    /// neither VIP group, 2 to 5 are in the low one, and 6 is in the high one.
    /// </summary>
    private static (int Low, int High) m_lowVIPRange =>
        globalSetupTextData.Get("PlayerWeightLVIPRange")?.Param2 is [[var low, var high, ..], ..] ? (low, high) : (2, 5);

    /// <summary>Adds the player if it belongs to this group.</summary>
    public bool CheckAdd(Player player)
    {
        if (!Belongs(player)) return false;
        Add(player);
        return true;
    }

    /// <summary>
    /// Looks only at this group, so callers first remove the player from its old one; otherwise it
    /// would count in both.
    /// </summary>
    public void Add(Player player)
    {
        if (!IsContains(player)) m_players.Add(player);
    }

    public bool IsContains(Player player) => m_players.Contains(player);

    /// <summary>
    /// A player can fit several groups; DisplayBudget stops at the first that accepts it. None and
    /// Collection accept nobody here, so they are filled only through Add. A guild or team id of 0
    /// never matches, or all players without one would belong together.
    /// </summary>
    private bool Belongs(Player player)
    {
        var local = GameSceneManager.Instance.localPlayer;
        return m_type switch
        {
            HVip => player.Vip > m_lowVIPRange.High,
            LVip => player.Vip >= m_lowVIPRange.Low && player.Vip <= m_lowVIPRange.High,
            AttackingMe => BattleManager.Instance.AttackMe.ContainsKey(player.code),
            KillMe => BattleManager.Instance.LocalEnemy.Contains(player.code),
            Guild => local is { GuildId: not 0 } && local.GuildId == player.GuildId,
            Team => local is { TeamId: not 0 } && local.TeamId == player.TeamId,
            NodeTransform => player.TransformID != 0 && !IsOfCouple(player) && DatingActionManager.Instance.GetPlayerRelationship(player.code) == 0,
            Family => DatingActionManager.Instance.GetPlayerRelationship(player.code) >= 1,
            Actor => player.IsRobotPlayer(),
            Marry => IsOfCouple(player),
            Other => !player.IsRobotPlayer(),
            _ => false,
        };
    }

    public static bool IsOfCouple(Player player) => player.code == MarryManager.Instance.ManCode || player.code == MarryManager.Instance.WomanCode;

    public bool Remove(Player player) => m_players.Remove(player);

    public void Reset()
    {
        m_displayCount = 0;
        m_players.Clear();
    }

    /// <summary>Moves the visible players to the front, and otherwise keeps the order.</summary>
    public void Sort()
    {
        // An insertion sort, because List.Sort doesn't keep the order of equal players.
        for (var i = 1; i < m_players.Count; i++)
        {
            var player = m_players[i];
            var place = i;
            for (; place > 0 && CompareLOD(m_players[place - 1], player) > 0; place--)
                m_players[place] = m_players[place - 1];
            m_players[place] = player;
        }
    }

    private static int CompareLOD(Player left, Player right) => ((int)left.RenderSelfLOD).CompareTo((int)right.RenderSelfLOD);

    /// <summary>Counts the players in the view box, and returns their total weight.</summary>
    public int CalculateTotalWeight(DisplayBudget budget)
    {
        m_inRangeCount = 0;
        foreach (var player in m_players)
        {
            player.IsInRange = budget.CalcDisToCenter(player);
            if (player.IsInRange) m_inRangeCount++;
        }
        return m_weight * m_inRangeCount;
    }

    /// <summary>Takes the group's share out of the budget, and shows that many players.</summary>
    public void CalculateDisplayCount(ref int displayAllCount, ref int totalAllWeight)
    {
        m_displayCount = 0;
        if (m_weight != 0 && totalAllWeight != 0 && m_inRangeCount != 0 && displayAllCount != 0)
        {
            // With 10 places and a total weight of 20, a group of weight 3 with 4 players in range
            // gets 12 / 20 * 10 = 6, cut to 4. That leaves 6 places and a weight of 8 for the
            // groups after it. A share below 1 is raised to 1.
            var share = (int)((float)(m_weight * m_inRangeCount) / totalAllWeight * displayAllCount);
            m_displayCount = Math.Min(Math.Max(1, share), m_inRangeCount);
            totalAllWeight -= m_displayCount * m_weight;
            displayAllCount -= m_displayCount;
        }
        RefreshDisplay();
    }

    private void RefreshDisplay()
    {
        var shown = 0;
        var changed = false;
        foreach (var player in m_players)
        {
            if (player.IsOnConvoyCar() || player.cruiseState == EMarryCruiseState.MarryCruiseStageEnd) continue;
            // A player out of range or hidden by the settings takes no place, so the next one in
            // the list can have it.
            var show = shown < m_displayCount && player.IsInRange && !IsHiddenBySetting(player);
            changed |= ImplementPlayerLOD(player, show ? ModelLODLevel.Default : ModelLODLevel.Hide);
            if (show) shown++;
        }
        // Sorting has to wait for the end of the loop, because changing the list inside the
        // foreach would make it throw.
        if (changed) Sort();
        // DisplayBudget adds up these real counts to see whether a newcomer still fits.
        m_displayCount = shown;
    }

    private static bool IsHiddenBySetting(Player player)
    {
        var settings = GameSettingManager.Instance;
        return GameSceneManager.Instance.localPlayer is { GuildId: not 0 and var guild }
            && (player.GuildId == guild ? settings.HideGuildPlayer : settings.HideNotGuildPlayer);
    }

    /// <returns>Whether this has changed anything.</returns>
    private static bool ImplementPlayerLOD(Player player, ModelLODLevel level)
    {
        if (player.RenderSelfLOD == level) return false;
        player.RenderSelfLOD = player.UserModelLOD = level;
        player.SyncRenderSelfLOD();
        player.SyncFollowObject();
        return true;
    }
}
