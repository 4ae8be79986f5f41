/*
 * Keeps the state of one copy of a map and tells the clients on it about each change. Players and
 * monsters share one dictionary by code; drops, collections and springs are kept beside it.
 * SendObjects brings a player in, Leave takes it out, and Tick runs respawns, boss visibility,
 * monsters and buffs in between. Methods that change health or buffs also send the message for it,
 * so callers shouldn't change these directly on an actor.
 */
using Network.Messages;

namespace Mirad.Sample;

/// <summary>One map with the players and monsters on it. Clients are sent all of them except distant bosses.</summary>
public sealed class GameMap
{
    /// <summary>
    /// The gap keeps a boss from flickering: at 25 metres it stays shown if it was shown, and
    /// hidden if it was hidden.
    /// </summary>
    private const float BossShowDistance = 22, BossHideDistance = 30; // Metres.

    private readonly Dictionary<ulong, Actor> _actors = [];
    /// <summary>
    /// At is on the same clock as the now that Tick and ApplyDamage receive.
    /// </summary>
    private readonly List<(double At, MonsterPlan Plan)> _respawns = [];
    private readonly Func<uint> _nextId;

    /// <param name="line">The number of this copy of the map, from 1.</param>
    public GameMap(MapPlan plan, byte line, Func<uint> nextId)
    {
        (Plan, Line) = (plan, line);
        // Has to be set before the loops below, because Spawn and SpawnCollection take ids from
        // it.
        _nextId = nextId;
        foreach (var monster in plan.Monsters) Spawn(monster);
        foreach (var collection in plan.Collections) SpawnCollection(collection);
        Springs = [.. plan.Springs.Select(spring => new Spring(Codes.Machine(nextId()), spring))];
    }

    public MapPlan Plan { get; }
    public byte Line { get; }
    public Dictionary<ulong, GoldDrop> Drops { get; } = [];
    public Dictionary<ulong, CollectionPlan> Collections { get; } = [];
    public List<Spring> Springs { get; }
    /// <summary>
    /// Evaluated anew on each use, directly over _actors. Copy it with ToList before a loop that
    /// may add actors.
    /// </summary>
    public IEnumerable<Player> Players => _actors.Values.OfType<Player>();
    public IEnumerable<Monster> Monsters => _actors.Values.OfType<Monster>();

    public Actor? Find(ulong code) => _actors.GetValueOrDefault(code);

    public void Send(BaseMessage message, Player? except = null)
    {
        foreach (var player in Players)
            if (player != except) player.Peer?.Send(message);
    }

    /// <summary>Tells all clients that a player was revived. Clients remove dead players, so the others get its data again.</summary>
    public void SendRevival(Player player, byte reviveId)
    {
        // The player's own client gets only this message; the full data that follows goes to the
        // others.
        Send(new GS2U_PlayerRebornResult { m_playerID = player.Code, m_x = player.X, m_y = player.Z, m_reviveID = reviveId });
        SendToOthers(player);
    }

    public void SendToOthers(Player player)
    {
        Send(new GS2U_PlayerList { m_info_list = [player.Look()] }, except: player);
        Send(Relics([player]), except: player);
    }

    // Clients don't show the relics of other players before they are named.
    private static GS2U_syncPlayerMapSutra Relics(IEnumerable<Player> players) => new()
    {
        m_sutra_list = [.. players.Select(player => new playerMapSutra { m_playerID = player.Code, m_cur_data_id = player.Hero.Relic })],
    };

    /// <summary>Sends the new player to the others, and everything on the map to the new player, its own character first.</summary>
    public void SendObjects(Player player)
    {
        // Where each client runs its own fight, the others would stand still.
        var others = Plan.ClientRun ? [] : Players.Where(other => other != player).ToList();
        // TryAdd fails for a player who is already on the map, so the others aren't told twice,
        // yet the player still gets the complete lists below.
        if (_actors.TryAdd(player.Code, player) && !Plan.ClientRun) SendToOthers(player);
        var peer = player.Peer!;
        peer.Send(new GS2U_PlayerList { m_info_list = [player.Look(), .. others.Select(other => other.Look())], m_is_enter_map = true });
        peer.Send(Relics(others));
        peer.Send(new GS2U_MonsterList
        {
            m_info_list = [.. Monsters.Where(monster => !monster.Plan.IsBoss).Select(monster => monster.Look())],
            m_is_enter_map = true
        });
        // The list just sent leaves bosses out, so none counts as shown. The next ticks send those
        // that are near.
        player.Bosses.Clear();
        peer.Send(new GS2U_NpcList { m_info_list = [.. Plan.Npcs.Select(Npc)] });
        peer.Send(new GS2U_TeleporterList { m_teleporterList = [.. Plan.Gates.Select(Gate)] });
        peer.Send(new GS2U_CollectionList { m_collectionList = [.. Collections.Keys.Select(Collection)] });
        var drops = Drops.Where(drop => drop.Value.Owner == player).ToList();
        if (drops.Count > 0) peer.Send(new GS2U_DropItemNotify { m_items = [.. drops.Select(drop => drop.Value.Look(drop.Key))] });
        if (Springs.Count > 0)
            peer.Send(new GS2U_MachineTrapList { m_info_list = [.. Springs.Select(spring => spring.Look())] });
        var holders = _actors.Values.Where(actor => actor.Buffs.Count > 0);
        foreach (var buff in holders.SelectMany(holder => holder.Buffs.Select(buff => AddBuffMessage(holder, buff))))
            peer.Send(buff);
    }

    public void Leave(Player player)
    {
        // The player is removed first, so the message reaches only those who stay.
        if (_actors.Remove(player.Code)) Send(new GS2U_ActorDisapearList { m_info_list = [player.Code] });
    }

    /// <summary>
    /// Respawns go on while the map is empty, but monsters and buffs stand still until a player is
    /// there. Buffs that ran out meanwhile are removed in the first tick after that.
    /// </summary>
    public void Tick(Func<uint, SkillPlan?> skills, float passed, double now)
    {
        foreach (var (at, plan) in _respawns.Where(one => one.At <= now).ToList())
        {
            // Removes by value, which is why the loop runs over a copy. Equal entries are
            // interchangeable.
            _respawns.Remove((at, plan));
            var monster = Spawn(plan);
            // A boss is announced by UpdateBossVisibility instead, to those near it.
            if (!plan.IsBoss) Send(new GS2U_MonsterList { m_info_list = [monster.Look()] });
        }
        if (!Players.Any()) return;
        foreach (var boss in Monsters.Where(monster => monster.Plan.IsBoss)) UpdateBossVisibility(boss);
        // The copy allows actors to be added or removed while monsters think.
        foreach (var monster in Monsters.ToList()) monster.Think(this, skills(monster.Plan.Skill), passed, now);
        foreach (var actor in _actors.Values) TickBuffs(actor, passed, now);
    }

    private void UpdateBossVisibility(Monster boss)
    {
        foreach (var player in Players.Where(player => !player.IsEntering))
        {
            var distance = player.DistanceTo(boss);
            // Add and Remove report whether the set changed, so each client gets one message per
            // change and not one per tick.
            if (distance < BossShowDistance && player.Bosses.Add(boss)) player.Peer?.Send(new GS2U_MonsterList { m_info_list = [boss.Look()] });
            else if (distance > BossHideDistance && player.Bosses.Remove(boss))
                player.Peer?.Send(new GS2U_ActorDisapearList { m_info_list = [boss.Code] });
        }
    }

    public void AddBuff(Actor actor, ulong caster, BuffPlan plan, double now)
    {
        var buff = new Actor.Buff(_nextId(), caster, plan, now + plan.Seconds);
        // An actor holds one buff per plan id. Adding would silently replace the old one, and
        // clients would never hear that its id is gone, so it is removed with a message first.
        if (actor.Buffs.FirstOrDefault(old => old.Plan.Id == plan.Id) is { } old) RemoveBuff(actor, old);
        actor.Add(buff);
        Send(AddBuffMessage(actor, buff));
    }

    /// <summary>Reduces the target's health. Returns true if that killed it.</summary>
    public bool ApplyDamage(Actor target, Actor attacker, uint skill, ulong damage, double now)
    {
        // Health is unsigned, so the damage is capped: 50 damage on 30 health takes 30. Without
        // the cap it would wrap around to a huge number. Callers must not pass a dead target, as
        // its death would be announced again and a monster would be queued for a second respawn.
        target.Hp -= Math.Min(damage, target.Hp);
        Send(new GS2U_ObjectHP { m_code = target.Code, m_value = target.Hp });
        if (!target.IsDead) return false;
        target.SlainBy = attacker.Name;
        foreach (var buff in target.Buffs.ToList()) RemoveBuff(target, buff);
        Send(new GS2U_Dead { m_deadActorCode = target.Code, m_killerCode = attacker.Code, m_killerName = attacker.Name, m_skillID = skill });
        // A dead player stays on the map, where it can be revived; only monsters are taken out and
        // queued.
        if (target is not Monster monster) return true;
        _actors.Remove(monster.Code);
        _respawns.Add((now + monster.Plan.Respawn, monster.Plan));
        return true;
    }

    private void TickBuffs(Actor actor, float passed, double now)
    {
        foreach (var buff in actor.Buffs.Where(buff => buff.Until <= now).ToList()) RemoveBuff(actor, buff);
        var healed = actor.IsDead ? 0 : actor.Buffs.Sum(buff => buff.Plan.Heal);
        // Heals in the tick that passes a whole second: with now 10.05 and passed 0.1, 10 differs
        // from 9. A tick that spans several seconds heals once.
        if (healed > 0 && (int)now != (int)(now - passed)) Heal(actor, (ulong)healed);
    }

    /// <summary>
    /// Doesn't ask whether the actor is dead, so the caller has to, as TickBuffs does. At full
    /// health nothing is sent.
    /// </summary>
    public void Heal(Actor actor, ulong amount)
    {
        if (actor.Hp == actor.MaxHp) return;
        actor.Hp = Math.Min(actor.MaxHp, actor.Hp + amount);
        Send(new GS2U_ObjectHP { m_code = actor.Code, m_value = actor.Hp });
    }

    private void RemoveBuff(Actor actor, Actor.Buff buff)
    {
        actor.Remove(buff);
        Send(new GS2U_DelBuff { m_id = buff.Id, m_actor_id = actor.Code, m_caster_id = buff.Caster, m_buff_data_id = buff.Plan.Id });
    }

    private static GS2U_AddBuff AddBuffMessage(Actor actor, Actor.Buff buff) => new()
    {
        m_id = buff.Id, m_actor_id = actor.Code, m_caster_id = buff.Caster, m_buff_data_id = buff.Plan.Id,
        m_allValidTime = (uint)buff.Plan.Seconds, m_layoutNum = 1,
    };

    /// <summary>
    /// Sends nothing: Tick announces the monster, and the constructor has nobody to tell.
    /// </summary>
    private Monster Spawn(MonsterPlan plan)
    {
        // Needs a new id, because the client still shows the corpse of the old one.
        var monster = Monster.Create(_nextId(), plan);
        _actors.Add(monster.Code, monster);
        return monster;
    }

    /// <summary>
    /// The id follows from the position in the plan, so it is the same each time the list is sent.
    /// It can't clash with ids from _nextId, since no other object here uses the npc kind.
    /// </summary>
    private static LookInfoNpc Npc(PlacedPlan npc, int index) =>
        new() { m_id = Codes.Npc((uint)index + 1), m_dataID = (ushort)npc.Data, m_x = npc.X, m_y = npc.Z, m_rotw = npc.Facing };

    private static LookInfoTeleporter Gate(GatePlan gate, int index) =>
        new() { m_id = Codes.Teleporter((uint)index + 1), m_dataID = gate.Data, m_x = gate.X, m_y = gate.Z };

    /// <summary>Adds an object that can be picked up.</summary>
    public void SpawnCollection(CollectionPlan plan)
    {
        var code = Codes.Collection(_nextId());
        // Must come before the message, because Collection looks the code up here and throws if it
        // is missing.
        Collections.Add(code, plan);
        Send(new GS2U_CollectionList { m_collectionList = [Collection(code)] });
    }

    private LookInfoCollection Collection(ulong code) =>
        new() { m_id = code, m_dataID = Collections[code].Data, m_x = Collections[code].X, m_y = Collections[code].Z };
}
