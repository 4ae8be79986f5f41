/*
 * Lets players gather objects on their map and use springs that grant a buff. Gathering takes two
 * requests: the start stores the object's code and the time in player.Collecting, and the stop
 * checks reach and elapsed time before PickUp removes the object, schedules its return and has
 * Give change the hero. Springs stay in place and only switch between full and empty, with a timer
 * to refill them.
 */
using Network.Messages;

namespace Mirad.Sample;

/// <summary>Things to pick up, and springs.</summary>
public sealed partial class GameServer
{
    private const uint OutOfReach = 1;
    private const float FindReach = 5;    // Metres, with what the player may have walked since its last report.
    private const double Haste = 0.5;     // Seconds by which a client may seem too quick.
    private const double GrowsAgain = 30; // Seconds.

    private void AnswerFinds()
    {
        _requests.On<U2GS_CollectStart>((client, request) =>
        {
            if (client.Player is not { } player) return;
            var start = new GS2U_CollectStart { m_playerID = player.Code, m_collectionID = request.m_collectionID };
            if (Reached(player, request.m_collectionID) == null)
            {
                start.m_errorCode = OutOfReach;
                client.Peer.Send(start);
                return;
            }
            player.Collecting = (request.m_collectionID, _loop.Now);
            player.Map.Send(start);
        });
        _requests.On<U2GS_CollectStop>((client, request) =>
        {
            if (client.Player is not { } player || player.Collecting.Code != request.m_collectionID) return;
            var (code, since) = player.Collecting;
            // Uses up the start, so that the next object needs a start and a waiting time of its
            // own.
            player.Collecting = default;
            // Reach is tested again, as the player may have died or walked off since the start, or
            // somebody else may have taken the object.
            var find = request.m_isSucceed ? Reached(player, code) : null;
            // Without a find, Seconds is null and the comparison is false, so isDone also
            // guarantees that find is set. With Seconds = 3, a stop after 2.5 seconds succeeds and
            // one after 2.4 fails.
            var isDone = _loop.Now - since + Haste >= find?.Seconds;
            player.Map.Send(new GS2U_CollectStop { m_playerID = player.Code, m_collectionID = code, m_isSucceed = isDone });
            if (isDone) PickUp(player, code, find!);
        });
        _requests.On<U2GS_RequestMachineTrap>((client, request) =>
        {
            if (client.Player is not { IsDead: false } player) return;
            if (player.Map.Springs.Find(spring => spring.Code == request.m_id) is { } spring) StepInto(player, spring);
        });
    }

    private static CollectionPlan? Reached(Player player, ulong code) =>
        !player.IsDead && player.Map.Collections.TryGetValue(code, out var find) && player.DistanceTo(find.X, find.Z) <= FindReach ? find : null;

    private void PickUp(Player player, ulong code, CollectionPlan find)
    {
        var map = player.Map;
        map.Collections.Remove(code);
        map.Send(new GS2U_Dead { m_deadActorCode = code, m_killerCode = player.Code, m_killerName = player.Name });
        // The timer keeps the map itself, because the player may be on another one by then.
        _loop.After(GrowsAgain, () => map.Grow(find));
        Give(player, find);
    }

    private static void Give(Player player, CollectionPlan find)
    {
        // Zero means that the object doesn't grant this kind, and the hero keeps what it has.
        if (find.Pet != 0) player.Hero.Pet = find.Pet;
        if (find.Relic != 0) player.Hero.Relic = find.Relic;
        if (find.Shield != 0) player.Hero.Shield = find.Shield;
        player.Map.Send(new GS2U_PlayerList { m_info_list = [player.Look()] });
        // The key of a text, so that each player reads it in its own language.
        player.Peer?.Send(new GS2U_SendTipMsg { m_msg = find.Pet != 0 ? "GiftPet" : find.Relic != 0 ? "GiftRelic" : "GiftShield" });
    }

    private void StepInto(Player player, Spring spring)
    {
        var (map, plan) = (player.Map, spring.Plan);
        if (spring.IsFull && player.DistanceTo(plan.X, plan.Z) <= FindReach)
        {
            // Single throws unless exactly one buff in the plan has this ID.
            map.Give(player, player.Code, _plan.Buffs.Single(buff => buff.Id == plan.Buff), _loop.Now);
            spring.IsFull = false;
            _loop.After(plan.Refill, () =>
            {
                spring.IsFull = true;
                Show();
            });
        }
        // Also after a refusal: the client asks only once, until it hears of the spring again.
        Show();

        void Show() => map.Send(new GS2U_MachineTrapList { m_info_list = [spring.Look()] });
    }
}
