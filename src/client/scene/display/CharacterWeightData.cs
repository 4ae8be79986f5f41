using Mirad.Engine;
using VeRazov;
using ZuzOzidi;

namespace Mirad;

/// <summary>Players who matter equally. The display budget gives each group its share.</summary>
sealed class CharacterWeightData(int type, int weight)
{
    public const int None = 0, HVip = 1, LVip = 2, AttackingMe = 3, KillMe = 4, Guild = 5, Team = 6, Collection = 7, NodeTransform = 8, Family = 9,
        Actor = 10, Marry = 11, Other = 12, TypeCount = 13;

    readonly List<Player> _players = [];
    int _inRangeCount;

    public int Type => type;
    public int Weight => weight;

    /// <summary>How many of the players are shown.</summary>
    public int DisplayCount { get; private set; }

    /// <summary>Those who are shown come first.</summary>
    public IReadOnlyList<Player> Players => _players;

    static (int Low, int High) LowVips => globalSetupTextData.Get("PlayerWeightLVIPRange")?.Param2 is [[var low, var high, ..], ..] ? (low, high) : (2, 5);

    /// <summary>Takes the player in when it belongs here.</summary>
    public bool CheckAdd(Player player)
    {
        if (!Belongs(player)) return false;
        Add(player);
        return true;
    }

    public void Add(Player player)
    {
        if (!_players.Contains(player)) _players.Add(player);
    }

    bool Belongs(Player player)
    {
        var local = GameSceneManager.Instance.localPlayer;
        return type switch
        {
            HVip => player.Vip > LowVips.High,
            LVip => player.Vip >= LowVips.Low && player.Vip <= LowVips.High,
            AttackingMe => BattleManager.Instance.AttackMe.ContainsKey(player.code),
            KillMe => BattleManager.Instance.LocalEnemy.Contains(player.code),
            Guild => local is { GuildId: not 0 } && local.GuildId == player.GuildId,
            Team => local is { TeamId: not 0 } && local.TeamId == player.TeamId,
            NodeTransform => player.TransformID != 0 && !IsOfCouple(player) && DatingActionManager.Instance.GetPlayerRelationship(player.code) == 0,
            Family => DatingActionManager.Instance.GetPlayerRelationship(player.code) >= 1,
            Actor => player.IsRobotPlayer(),
            Marry => IsOfCouple(player),
            Other => true,
            _ => false,
        };
    }

    public static bool IsOfCouple(Player player) => player.code == MarryManager.Instance.ManCode || player.code == MarryManager.Instance.WomanCode;

    public bool Remove(Player player) => _players.Remove(player);

    public void Reset()
    {
        DisplayCount = 0;
        _players.Clear();
    }

    /// <summary>Puts those who are shown before the others; else the order stays.</summary>
    public void Sort()
    {
        for (int i = 1; i < _players.Count; i++)
        {
            var player = _players[i];
            int place = i;
            for (; place > 0 && _players[place - 1].RenderSelfLOD > player.RenderSelfLOD; place--) _players[place] = _players[place - 1];
            _players[place] = player;
        }
    }

    /// <summary>Counts who stands in the view box, and tells what they weigh together.</summary>
    public int CalculateTotalWeight(DisplayBudget budget)
    {
        _inRangeCount = 0;
        foreach (var player in _players)
        {
            player.IsInRange = budget.CalcDisToCenter(player);
            if (player.IsInRange) _inRangeCount++;
        }
        return weight * _inRangeCount;
    }

    /// <summary>Takes the group's share out of the budget, and shows as many players.</summary>
    public void CalculateDisplayCount(ref int budgetLeft, ref int weightLeft)
    {
        DisplayCount = 0;
        if (weight != 0 && weightLeft != 0 && _inRangeCount != 0 && budgetLeft != 0)
        {
            int share = (int)((float)(weight * _inRangeCount) / weightLeft * budgetLeft);
            DisplayCount = Math.Min(Math.Max(1, share), _inRangeCount);
            weightLeft -= DisplayCount * weight;
            budgetLeft -= DisplayCount;
        }
        RefreshDisplay();
    }

    void RefreshDisplay()
    {
        int shown = 0;
        bool changed = false;
        foreach (var player in _players)
        {
            if (player.IsOnConvoyCar() || player.cruiseState == EMarryCruiseState.MarryCruiseStageEnd) continue;
            bool show = shown < DisplayCount && player.IsInRange && !IsHiddenBySetting(player);
            changed |= Show(player, show ? ModelLODLevel.Default : ModelLODLevel.Hide);
            if (show) shown++;
        }
        if (changed) Sort();
        DisplayCount = shown;
    }

    static bool IsHiddenBySetting(Player player)
    {
        var settings = GameSettingManager.Instance;
        return GameSceneManager.Instance.localPlayer is { GuildId: not 0 and var guild }
            && (player.GuildId == guild ? settings.HideGuildPlayer : settings.HideNotGuildPlayer);
    }

    /// <returns>Whether that is new.</returns>
    static bool Show(Player player, ModelLODLevel level)
    {
        if (player.RenderSelfLOD == level) return false;
        player.RenderSelfLOD = player.UserModelLOD = level;
        player.SyncRenderSelfLOD();
        if (level == ModelLODLevel.Hide) player.HideFollowObject();
        else player.ShowFollowObject();
        return true;
    }
}
