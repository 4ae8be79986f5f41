/*
 * Keeps how often each player has bought inspiration and the bonus that results from it.
 * OnInspireBack replaces everything with the server's list, OnInspireBuyBack adds one purchase,
 * and OnInspireBuyAllBack sets the mirror players to the map's maximum. InitInspireData must have
 * run before PurchasesOf, because it creates the dictionary of counts and loads the effects that
 * turn counts into a bonus.
 */
using Network.Messages;

namespace Mirad;

// Inspiration: a bonus for one fight, which can be bought repeatedly with money or gold. Scripts send the purchases; the answers arrive here.
public sealed partial class BattleManager
{
    // Indices in a player's counts and in the map's rows. Messages count them from 1.
    private const int Money = 0, Gold = 1;
    /// <summary>
    /// The position in a row of InspireConsume where BuyAll finds the number of purchases, not that
    /// number itself.
    /// </summary>
    private const int MaxPurchases = 4;

    private sealed partial class OfMap
    {
        /// <summary>By player; null until the server has sent any.</summary>
        public Dictionary<ulong, byte[]>? Purchases;
        public readonly Dictionary<ulong, int> Additions = [];
        public int Buff, MoneyEffect, GoldEffect;
    }

    /// <summary>In ten thousandths, by player.</summary>
    public Dictionary<ulong, int> InspireAdditionAll => _map.Additions;
    public int InspireBuffId { get => _map.Buff; set => _map.Buff = value; }
    /// <summary>What one purchase adds.</summary>
    public int MoneyInspireEffect { get => _map.MoneyEffect; set => _map.MoneyEffect = value; }
    public int GoldInspireEffect { get => _map.GoldEffect; set => _map.GoldEffect = value; }

    /// <summary>
    /// 0 if there is no local player.
    /// </summary>
    private static ulong Self => Scene.localPlayer?.code ?? 0;

    public int InspireAddition
    {
        get => GetInspireAddition(Self);
        set
        {
            // Only changes a bonus that already exists; for an unknown player the value is
            // dropped.
            if (InspireAdditionAll.ContainsKey(Self)) InspireAdditionAll[Self] = value;
        }
    }

    public int GetInspireAddition(ulong player) => InspireAdditionAll.GetValueOrDefault(player);

    public List<byte>? InspireBuyTimes => GetTargetInspireBuyTimes(Self);

    /// <summary>
    /// Null if no counts have arrived or the player isn't among them. The list is a copy, so
    /// changing it doesn't touch the counts.
    /// </summary>
    public List<byte>? GetTargetInspireBuyTimes(ulong player) => _map.Purchases?.GetValueOrDefault(player)?.ToList();

    /// <summary>
    /// Forgets all counts and bonuses, then loads the effects. Without InspireAttribute the former
    /// effects stay; with fewer than two filled rows they become zero. The buff ID is taken from
    /// the money row, while the gold row only supplies its effect.
    /// </summary>
    private void InitInspireData()
    {
        _map.Purchases = [];
        InspireAdditionAll.Clear();
        if (Map?.InspireAttribute is not { } buffs) return;
        (MoneyInspireEffect, GoldInspireEffect) = (0, 0);
        if (buffs is not [[var money, ..], [var gold, ..], ..]) return;
        (InspireBuffId, MoneyInspireEffect, GoldInspireEffect) = (money, GetBuffEffect(money)[0], GetBuffEffect(gold)[0]);
    }

    /// <summary>
    /// Needs Purchases to exist. An unknown player gets a stored pair of zeros, and the returned
    /// array is the stored one, so changes to it last.
    /// </summary>
    private byte[] PurchasesOf(ulong player) => _map.Purchases!.TryGetValue(player, out var counts) ? counts : _map.Purchases[player] = [0, 0];

    /// <summary>
    /// With effects of 500 and 1000, two purchases with money and one with gold give 2 * 500 + 1 *
    /// 1000 = 2000, which is 20 percent.
    /// </summary>
    private int AdditionOf(byte[] counts) => counts[Money] * MoneyInspireEffect + counts[Gold] * GoldInspireEffect;

    public void OnInspireBack(GS2U_dungeons_inspire msg)
    {
        InitInspireData();
        foreach (var player in msg.m_list ?? [])
        {
            // Anything but exactly two counts is taken as no purchases.
            var counts = _map.Purchases![player.m_objectId] = player.m_buy_times is [var money, var gold] ? [money, gold] : [0, 0];
            InspireAdditionAll[player.m_objectId] = MoneyInspireEffect != 0 && GoldInspireEffect != 0 ? AdditionOf(counts) : 0;
        }
        BattleUIManager.Instance.RefreshInspire();
        ScriptTables.Tell(Progress, "OnInspireBack");
    }

    public void OnInspireBuyBack(GS2U_dungeons_inspire_buy msg)
    {
        if (msg.m_error == 0)
        {
            if (_map.Purchases == null) InitInspireData();
            var counts = PurchasesOf(msg.m_objectId);
            // The message's index 1 means money and 2 gold; another index changes neither count
            // nor bonus.
            if (msg.m_index - 1 is (Money or Gold) and var kind)
            {
                counts[kind]++;
                // Adds one step to the present bonus instead of computing it from the counts, so a
                // value set through InspireAddition is kept.
                InspireAdditionAll[msg.m_objectId] = GetInspireAddition(msg.m_objectId) + (kind == Money ? MoneyInspireEffect : GoldInspireEffect);
            }
            BattleUIManager.Instance.RefreshInspire();
        }
        ScriptTables.Tell(Progress, "OnInspireBuyBack", msg.m_objectId, msg.m_error);
    }

    /// <summary>The maximum has been bought for the doubles of other players.</summary>
    public void OnInspireBuyAllBack(GS2U_dungeons_inspire_buy_all msg)
    {
        if (msg.m_error == 0)
        {
            if (_map.Purchases == null) return;
            foreach (var mirror in Scene.mirrorPlayers) BuyAll(mirror.code, msg.m_index - 1);
        }
        ScriptTables.Tell(Progress, "OneKeyInspireBack", msg.m_error);
    }

    private void BuyAll(ulong player, int kind)
    {
        var counts = PurchasesOf(player);
        if (kind is not (Money or Gold)) return;
        // Sets the count instead of adding to it, so a repeated answer changes nothing. Missing
        // map data gives 0.
        counts[kind] = (byte)(Map?.InspireConsume?.ElementAtOrDefault(kind)?.ElementAtOrDefault(MaxPurchases) ?? 0);
        InspireAdditionAll[player] = AdditionOf(counts);
    }

    /// <summary>The scripts' table for the dungeon's progress.</summary>
    private const string Progress = "FBProg";
}
