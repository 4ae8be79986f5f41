using Network.Messages;

namespace Mirad.Sample;

/// <summary>The gold that the slain leave behind, and what a player owns of it.</summary>
public sealed partial class GameServer
{
    private const byte GoldCoin = 1, GoldProperty = 19;
    private const int Piles = 3;
    private const float Spread = 1.4f;       // Metres from the slain one.
    private const double LiesFor = 60;       // Seconds.

    private void AnswerDrops() => _requests.On<U2GS_GetDropItem>((client, request) =>
    {
        if (client.Player is not { IsDead: false } player || !player.Map.Drops.TryGetValue(request.m_uid, out var drop))
            return;
        if (drop.Owner != player || player.DistanceTo(drop.X, drop.Z) > FindReach) return;
        Clear(player.Map, [request.m_uid], player);
        Pay(player, drop.Gold);
    });

    private void Drop(Player slayer, Monster slain)
    {
        var map = slayer.Map;
        var drops = new Dictionary<ulong, GoldDrop>();
        for (var pile = 0; pile < Piles && slain.Plan.Gold >= Piles; pile++)
        {
            var (sin, cos) = MathF.SinCos((pile + _dice.NextSingle() / 2) * MathF.Tau / Piles);
            drops.Add(Codes.Drop(++_lastId), new(slayer, slain.Plan.Gold / Piles, slain.X + sin * Spread, slain.Z + cos * Spread));
        }
        if (drops.Count == 0) return;
        foreach (var (code, drop) in drops) map.Drops.Add(code, drop);
        map.Send(new GS2U_DropItemNotify { m_items = [.. drops.Select(drop => drop.Value.Look(drop.Key, slain.Code))] });
        _loop.After(LiesFor, () => Clear(map, [.. drops.Keys.Where(map.Drops.ContainsKey)], null));
    }

    /// <param name="picker">To whom the gold flies; without one it vanishes.</param>
    private static void Clear(GameMap map, List<ulong> codes, Player? picker)
    {
        foreach (var code in codes) map.Drops.Remove(code);
        if (codes.Count > 0) map.Send(new GS2U_DropItemCleanNotify { m_uid = codes, m_playerid = picker?.Code ?? 0 });
    }

    private static void Pay(Player player, uint gold)
    {
        if (gold == 0) return;
        player.Hero.Gold += gold;
        player.Peer?.Send(new PlayerBasePropertyChanged { m_index = GoldProperty, m_value = player.Hero.Gold });
    }
}
