/*
 * Scatters a dead monster's gold around it in piles that belong to the killer, and pays each pile
 * out on request. Drop puts the piles in the map's Drops and starts a timer for their expiry.
 * Pickup and expiry both go through RemoveDrops, which tells the map. After a pickup, AddGold
 * raises the hero's total and reports the new total, not the gain.
 */
using Network.Messages;

namespace Mirad.Sample;

/// <summary>The gold that monsters drop, and the players' gold.</summary>
public sealed partial class GameServer
{
    private const byte GoldCoin = 1, GoldProperty = 19;
    private const int Piles = 3;
    private const float Spread = 1.4f;       // Metres from the monster.
    private const double DropLifetime = 60;  // Seconds.

    private void RegisterDrops() => _requests.On<U2GS_GetDropItem>((client, request) =>
    {
        if (client.Player is not { IsDead: false } player || !player.Map.Drops.TryGetValue(request.m_uid, out var drop))
            return;
        // Gold comes to its owner by itself, who may have gone on to the next fight.
        if (drop.Owner != player) return;
        // Removed before it is paid, so a repeated request no longer finds the pile.
        RemoveDrops(player.Map, [request.m_uid], player);
        AddGold(player, drop.Gold);
    });

    private void Drop(Player killer, Monster monster)
    {
        var map = killer.Map;
        var drops = new Dictionary<ulong, GoldDrop>();
        // Below 3 gold nothing drops, as each pile would hold 0.
        for (var pile = 0; pile < Piles && monster.Plan.Gold >= Piles; pile++)
        {
            // Each pile lands in the first half of its own third of the circle: 0 to 60, 120 to
            // 180 or 240 to 300 degrees. So two piles are at least 60 degrees apart.
            var (sin, cos) = MathF.SinCos((pile + _dice.NextSingle() / 2) * MathF.Tau / Piles);
            drops.Add(Codes.Drop(++_lastId), new(killer, monster.Plan.Gold / Piles, monster.X + sin * Spread, monster.Z + cos * Spread));
        }
        if (drops.Count == 0) return;
        foreach (var (code, drop) in drops) map.Drops.Add(code, drop);
        killer.Peer?.Send(new GS2U_DropItemNotify { m_items = [.. drops.Select(drop => drop.Value.Look(drop.Key, monster.Code))] });
        // The keys are filtered when the timer runs, so piles already picked up aren't announced
        // again.
        _loop.After(DropLifetime, () => RemoveDrops(map, [.. drops.Keys.Where(map.Drops.ContainsKey)], null));
    }

    /// <param name="picker">The player who gets the gold; null if it expired.</param>
    private static void RemoveDrops(GameMap map, List<ulong> codes, Player? picker)
    {
        foreach (var code in codes) map.Drops.Remove(code);
        if (codes.Count > 0) map.Send(new GS2U_DropItemCleanNotify { m_uid = codes, m_playerid = picker?.Code ?? 0 });
    }

    private static void AddGold(Player player, uint gold)
    {
        if (gold == 0) return;
        player.Hero.Gold += gold;
        player.Peer?.Send(new PlayerBasePropertyChanged { m_index = GoldProperty, m_value = player.Hero.Gold });
    }
}
