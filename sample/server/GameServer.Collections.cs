using Network.Messages;

namespace Mirad.Sample;

/// <summary>Objects to pick up, and springs.</summary>
public sealed partial class GameServer
{
    private const uint OutOfReach = 1;
    private const float PickUpRange = 5;      // Metres, including what the player may have walked since its last report.
    private const double TimeTolerance = 0.5; // Seconds by which a client may finish early.
    private const double RespawnDelay = 30;   // Seconds.

    private void RegisterCollections()
    {
        _requests.On<U2GS_CollectStart>((client, request) =>
        {
            if (client.Player is not { } player) return;
            var start = new GS2U_CollectStart { m_playerID = player.Code, m_collectionID = request.m_collectionID };
            if (CollectionInRange(player, request.m_collectionID) == null)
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
            player.Collecting = default;
            // Where the client runs the fight, it opens the object by itself and calls every end an interruption.
            var collection = request.m_isSucceed || player.Map.Plan.ClientRun ? CollectionInRange(player, code) : null;
            var isDone = _loop.Now - since + TimeTolerance >= collection?.Seconds;
            var stop = new GS2U_CollectStop { m_playerID = player.Code, m_collectionID = code, m_isSucceed = isDone };
            // Where each client runs its own fight, the others still have theirs.
            if (player.Map.Plan.ClientRun) client.Peer.Send(stop);
            else player.Map.Send(stop);
            if (isDone && request.m_isSucceed) PickUp(player, code, collection!);
            else if (isDone) Give(player, collection!);
        });
        _requests.On<U2GS_RequestMachineTrap>((client, request) =>
        {
            if (client.Player is not { IsDead: false } player) return;
            if (player.Map.Springs.Find(spring => spring.Code == request.m_id) is { } spring) StepInto(player, spring);
        });
    }

    private static CollectionPlan? CollectionInRange(Player player, ulong code) =>
        !player.IsDead && player.Map.Collections.TryGetValue(code, out var collection)
            && IsNear(player, collection.X, collection.Z, PickUpRange) ? collection : null;

    private void PickUp(Player player, ulong code, CollectionPlan collection)
    {
        var map = player.Map;
        map.Collections.Remove(code);
        map.Send(new GS2U_Dead { m_deadActorCode = code, m_killerCode = player.Code, m_killerName = player.Name });
        _loop.After(RespawnDelay, () => map.SpawnCollection(collection));
        Give(player, collection);
    }

    private static void Give(Player player, CollectionPlan collection)
    {
        if (collection.Pet != 0) player.Hero.Pet = collection.Pet;
        if (collection.Relic != 0) player.Hero.Relic = collection.Relic;
        if (collection.Shield != 0) player.Hero.Shield = collection.Shield;
        player.Peer?.Send(new GS2U_PlayerList { m_info_list = [player.Look()] });
        player.Map.SendToOthers(player);
        // A text key, which each client translates.
        player.Peer?.Send(new GS2U_SendTipMsg { m_msg = collection.Pet != 0 ? "GiftPet" : collection.Relic != 0 ? "GiftRelic" : "GiftShield" });
    }

    private void StepInto(Player player, Spring spring)
    {
        var (map, plan) = (player.Map, spring.Plan);
        if (spring.IsFull && player.DistanceTo(plan.X, plan.Z) <= PickUpRange)
        {
            map.AddBuff(player, player.Code, _plan.Buffs.Single(buff => buff.Id == plan.Buff), _loop.Now);
            spring.IsFull = false;
            _loop.After(plan.Refill, () =>
            {
                spring.IsFull = true;
                SendState();
            });
        }
        // Needed after a refusal too: the client asks only once until it gets the spring's state again.
        SendState();

        void SendState() => map.Send(new GS2U_MachineTrapList { m_info_list = [spring.Look()] });
    }
}
