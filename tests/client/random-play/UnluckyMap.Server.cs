/*
 * Plays the server: it keeps everybody's state in _people and the things on the ground in _things,
 * sends that state as messages, and answers what the game asks. The helpers change the record and
 * tell the game in one step, and both the random deeds and the answers go through them. Answer
 * reads the waiting requests and treats them by _mood: at once, two seconds later by way of
 * _delayed, with a refusal, or not at all. The player's own record must be in _people before
 * anything uses Own.
 */
using Common;
using Mirad.Maths;
using Network;
using Network.Messages;
using VeRazov;
using ZuzOzidi;

namespace Mirad.Tests;

// The server knows how everybody is, tells it, and answers the game's requests.
internal sealed partial class UnluckyMap
{
    private const int FullHealth = 1000, Pace = 300, Crowd = 30, FirstStranger = 20;
    /// <summary>
    /// States of a vehicle request. AnswerBoarding takes 0 as being aboard and any other value as
    /// being off the car.
    /// </summary>
    private const byte Aboard = 0, OnFoot = VeRazov.Player.DefaultUnCarrierAttributeState;

    private sealed class Someone(ulong code)
    {
        public readonly ulong Code = code;
        /// <summary>
        /// From the id of the single buff to its kind, so one kind can be there several times.
        /// </summary>
        public readonly Dictionary<ulong, int> Buffs = [];
        public Vector2 Place;
        public ulong Health = FullHealth;
        public bool Rides, Flies;
        public int Flags, Kind;
        public uint Pet;
        public byte Team;

        public bool IsPlayer => CharacterUtils.GetCareer(Code) == Career.Player;
        /// <summary>
        /// Ids only grow, so the buff with the highest id is the latest, and it decides the shape.
        /// With Shape as 71 and Dragon as 72 the body is the dragon's; when 72 ends, it is the
        /// toad's. Without such a buff LastOrDefault gives a pair with the value 0, and so no
        /// shape.
        /// </summary>
        public uint Shape => Buffs.Where(buff => buff.Value is UnluckyMap.Shape or Dragon).OrderBy(buff => buff.Key).LastOrDefault().Value switch
        {
            0 => 0,
            Dragon => DragonBody,
            _ => ToadBody,
        };
        /// <summary>
        /// Any flag and any buff forbids walking, whatever it does in the game.
        /// </summary>
        public bool CanWalk => Health > 0 && Flags == 0 && Buffs.Count == 0;
    }

    /// <summary>How the server treats requests.</summary>
    private enum Mood { Helpful, Slow, Refuses, Silent }

    /// <summary>
    /// Each request is due two seconds after it was read, so the first in the queue is due first
    /// and Answer need only look at that one.
    /// </summary>
    private readonly Queue<(ushort Id, byte[] Body, DateTime At)> _delayed = [];
    private Mood _mood;
    /// <summary>
    /// While this is empty, Answer reads requests but drops them.
    /// </summary>
    private readonly Dictionary<ulong, Someone> _people = [];
    private readonly HashSet<ulong> _things = [];
    /// <summary>
    /// AddBuff counts up before use, so the first buff gets 71 and no id comes twice.
    /// </summary>
    private ulong _lastBuff = 70;
    private int _casts;
    private bool _hasCar, _isAboard;

    private static ulong PlayerCode(int id) => CharacterUtils.GenerateCode(id, ObjectType.Player);

    /// <summary>
    /// With the default id there is one code for each kind. The player's own car takes id 2, so it
    /// doesn't clash with a stranger's car.
    /// </summary>
    private static ulong Thing(ObjectType kind, int id = 1) => CharacterUtils.GenerateCode(id, kind);

    private void Meet(Someone one)
    {
        _people[one.Code] = one;
        Tell(one);
    }

    /// <summary>
    /// Looked up anew each time; it throws when the player has no record.
    /// </summary>
    private Someone Own => _people[Me.code];

    /// <summary>The player leaves the map alive, and takes only itself along.</summary>
    private void Forget()
    {
        // A dead player arrives with health 1, while a living one keeps what it has. Nothing is
        // sent here: only the records change.
        Own.Health = Math.Max(Own.Health, 1);
        _hasCar = _isAboard = false;
        foreach (var code in _people.Keys.Where(code => code != Me.code).ToList()) _people.Remove(code);
        _things.Clear();
    }

    private void TellCar()
    {
        if (!_hasCar) return;
        Receive(CarOf(Me.code, Thing(ObjectType.Carrier, 2), new(5, 5)));
        Receive(new GS2U_convoyTransData { m_playerID = Me.code, m_recMapDataID = Valley, m_comMapDataID = Valley, m_comNpcDataID = Merchant });
    }

    private static GS2U_VehicleList CarOf(ulong owner, ulong code, Vector2 place) => new()
    {
        m_info_list =
        [
            new() { m_id = code, m_dataID = Wagon, m_x = place.x, m_y = place.y, m_owern_id = owner, m_hp = 9, m_maxHp = 9, m_move_speed = 500 },
        ],
    };

    private void Deliver()
    {
        if (_hasCar) Receive(new GS2U_CompleteConvoyResult { m_npcID = Merchant });
        // The flags are cleared even when there was no car and so no message.
        _hasCar = _isAboard = false;
    }

    private void AnswerBoarding(U2GS_requestVehicleState request)
    {
        // Without a car, or for a dead player, the request stays unanswered. Otherwise the asked
        // state is sent back as it came.
        if (!_hasCar || Own.Health == 0) return;
        _isAboard = request.m_state == Aboard;
        Receive(new GS2U_PlayerVehicleChangeState { m_playerID = Me.code, m_mapDataID = (uint)Scene.mapId, m_state = request.m_state });
    }

    private void Remove(ulong thing)
    {
        _things.Remove(thing);
        Receive(new GS2U_ActorDisapearList { m_info_list = [thing] });
    }

    private void Come(ulong code, Random dice)
    {
        // Somebody who is here already keeps the record; a new one would lose buffs, flags and
        // health.
        if (_people.ContainsKey(code)) return;
        var isPlayer = CharacterUtils.GetCareer(code) == Career.Player;
        Meet(new(code)
        {
            Place = Spot(dice), Rides = isPlayer && dice.Next(3) == 0, Pet = dice.Next(2) == 0 ? 0 : Fox, Kind = dice.Next(4) == 0 ? Boss : Wolves,
        });
    }

    private void Leave(Someone one)
    {
        _people.Remove(one.Code);
        Receive(new GS2U_ActorDisapearList { m_info_list = [one.Code] });
    }

    private void TellAll()
    {
        foreach (var one in _people.Values.ToList())
        {
            // The dead are not shown again, except for the player, whose death is told after the
            // loop. A person goes before its buffs, which name it as their bearer.
            if (one.Health > 0 || one == Own) Tell(one);
            foreach (var (buff, kind) in one.Buffs) TellBuff(one, buff, kind);
        }
        if (Own.Health == 0) Receive(new GS2U_Dead { m_deadActorCode = Me.code });
        TellCar();
    }

    /// <summary>
    /// Sends the whole state and not just a change, so it serves for newcomers as well as for
    /// updates. The monster's message has no place for saddle, wings, pet or team.
    /// </summary>
    private void Tell(Someone one)
    {
        if (one.IsPlayer) Receive(new GS2U_PlayerList { m_info_list = [LookOf(one)] });
        else Receive(new GS2U_MonsterList
        {
            m_info_list = [new()
            {
                m_id = one.Code, m_dataID = (uint)one.Kind, m_x = one.Place.x, m_y = one.Place.y, m_hp = one.Health, m_maxhp = FullHealth,
                m_charState = one.Flags, m_move_speed = Pace, m_group = 2, m_transform_id = one.Shape,
            }],
        });
    }

    /// <summary>
    /// The lantern goes with the pet: without one, the list is empty.
    /// </summary>
    private static LookInfoPlayer LookOf(Someone one) => new()
    {
        m_id = one.Code, m_name = $"Player {one.Code & 0xFF}", m_career = 1, m_level = 5, m_group = 1, m_team_id = one.Team,
        m_x = one.Place.x, m_y = one.Place.y, m_move_speed = Pace, m_hp = one.Health, m_maxhp = FullHealth, m_charState = one.Flags,
        m_transform_id = one.Shape, m_mountDataID = Horse, m_mountStatus = (byte)(one.Rides ? 1 : 0), m_vehicle_state = OnFoot,
        m_fwingstate = (byte)(one.Flies ? 1 : 0),
        m_pet_id = one.Pet, m_sutraDataID = one.Pet > 0 ? [Lantern] : [], m_shield_id = Guardian,
        m_eq_list = [new() { m_itemid = Coat }, new() { m_itemid = Shoulders }],
    };

    private void Strike(ulong attacker, uint skill, Someone target, ulong damage)
    {
        if (target.Health == 0) return;
        // The health is unsigned, so taking off more than is left would wrap round to a huge
        // number. With 50 left and a blow of 100, only 50 is taken, and the death follows after
        // the messages about the hit and the health.
        target.Health -= Math.Min(damage, target.Health);
        Receive(new GS2U_SKillHitRet
        {
            m_skillid = skill, m_attackerid = attacker, m_damageList = [new() { m_objectId = target.Code, m_type = 1, m_value = (uint)damage }],
        });
        Receive(new GS2U_ObjectHP { m_code = target.Code, m_value = target.Health });
        if (target.Health == 0) Die(target, attacker);
    }

    private void Die(Someone one, ulong killer)
    {
        // Buffs and flags end before the death is told, so that none outlives its bearer. A
        // monster's record goes then, but a player's stays with health 0, which is how a revival
        // finds it.
        foreach (var buff in one.Buffs.Keys.ToList()) EndBuff(one, buff);
        if (one.Flags != 0) Flag(one, 0);
        (one.Health, one.Rides) = (0, false);
        Receive(new GS2U_Dead { m_deadActorCode = one.Code, m_killerCode = killer });
        if (!one.IsPlayer) _people.Remove(one.Code);
    }

    private void Revive(Someone one, Vector2 place)
    {
        (one.Health, one.Place) = (FullHealth, place);
        Receive(new GS2U_PlayerRebornResult { m_playerID = one.Code, m_x = place.x, m_y = place.y });
        // Others are also told anew in full; for the player the result alone has to do.
        if (one != Own) Tell(one);
    }

    private void AddBuff(Someone one, int kind)
    {
        // The buff must be in the record first, because Shape is worked out from it in the next
        // step. That step changes only the record and sends no mount message: the game has to
        // leave the saddle by itself, and Compare checks whether it did.
        one.Buffs.Add(++_lastBuff, kind);
        // No shape sits in a saddle.
        one.Rides &= one.Shape == 0;
        TellBuff(one, _lastBuff, kind);
    }

    private static void TellBuff(Someone one, ulong buff, int kind) => Receive(new GS2U_AddBuff
    {
        m_id = buff, m_actor_id = one.Code, m_caster_id = one.Code, m_buff_data_id = kind, m_allValidTime = 30, m_layoutNum = 1,
    });

    private static void EndBuff(Someone one, ulong buff)
    {
        // The kind comes from the record as it is removed, since the message needs it too.
        one.Buffs.Remove(buff, out var kind);
        Receive(new GS2U_DelBuff { m_id = buff, m_actor_id = one.Code, m_buff_data_id = kind });
    }

    private static void Flag(Someone one, int flags)
    {
        one.Flags = flags;
        Receive(new GS2U_ActorStateFlagSet { m_actorID = (long)one.Code, m_nSetStateFlag = flags });
    }

    private void Ride(Someone one, bool rides)
    {
        // Monsters never ride. Getting down is always granted to a player, but getting up is not
        // while the player is aboard its car or the body has another shape. A refusal changes
        // nothing and sends nothing.
        if (!one.IsPlayer || rides && one == Own && _isAboard || rides && one.Shape != 0) return;
        one.Rides = rides;
        Receive(new GS2U_MountChangeStatus { m_playerID = one.Code, m_mountStatus = (byte)(rides ? 1 : 0), m_move_speed = Pace });
    }

    /// <summary>Answers what the game has asked for since the last time.</summary>
    private void Answer()
    {
        while (Server.HasMore)
        {
            var (id, body) = Server.ReadRequest();
            if (_people.Count == 0) continue;
            // Signs of life, entering a map and the way home are answered in every mood; otherwise
            // a silent server would cut the line or leave the player between maps.
            if (id == U2GS_KeepAlive.ID) Receive(new GS2U_KeepAlive());
            else if (id == U2GS_EnterMap.ID) LetIn();
            else if (id == U2GS_RequestEnterMap.ID) Travel(Home, EMapAI.NormalMain, new(10, 10));
            // The server may keep a player out of the saddle, but not in it.
            else if (id == U2GS_MountChangeStatus.ID && Read<U2GS_MountChangeStatus>(body).m_mountStatus == 0) Answer(id, body);
            else if (_mood == Mood.Slow) _delayed.Enqueue((id, body, Now.AddSeconds(2)));
            else if (_mood == Mood.Refuses) Refuse(id, body);
            else if (_mood == Mood.Helpful) Answer(id, body);
        }
        // What was put off is answered in full even if the mood has changed since. A request read
        // at second 10 gets its answer in the first call from second 12 on.
        while (_delayed.TryPeek(out var request) && request.At <= Now)
        {
            _delayed.Dequeue();
            Answer(request.Id, request.Body);
        }
    }

    private void Refuse(ushort id, byte[] body)
    {
        // The pattern with var always matches and only names the message that was read. Requests
        // without a branch here, such as mounting, hits and picking up, get no answer at all.
        if (id == U2GS_UseSkill.ID && Read<U2GS_UseSkill>(body) is var cast)
            Receive(new GS2U_UseSkillFail { m_err_code = 1, m_attackerid = cast.m_attackerid, m_skillid = cast.m_skillid });
        else if (id == U2GS_requestVehicleState.ID)
            Receive(new GS2U_PlayerVehicleChangeState { m_playerID = Me.code, m_state = Read<U2GS_requestVehicleState>(body).m_state, m_result = 1 });
        else if (id == U2GS_CollectStart.ID)
            Receive(new GS2U_CollectStart { m_playerID = Me.code, m_collectionID = Read<U2GS_CollectStart>(body).m_collectionID, m_errorCode = 1 });
        else if (id == U2GS_CollectStop.ID)
            Receive(new GS2U_CollectStop { m_playerID = Me.code, m_collectionID = Read<U2GS_CollectStop>(body).m_collectionID, m_errorCode = 1 });
        else if (id == U2GS_PlayerReborn.ID)
            Receive(new GS2U_PlayerRebornResult { m_playerID = Me.code, m_result = 1 });
    }

    private void Answer(ushort id, byte[] body)
    {
        if (id == U2GS_MountChangeStatus.ID && Own.Health > 0) Ride(Own, Read<U2GS_MountChangeStatus>(body).m_mountStatus == 1);
        else if (id == U2GS_requestVehicleState.ID) AnswerBoarding(Read<U2GS_requestVehicleState>(body));
        else if (id == U2GS_UseSkill.ID) AnswerCast(Read<U2GS_UseSkill>(body));
        else if (id == U2GS_SkillHit.ID) AnswerHits(Read<U2GS_SkillHit>(body));
        else if (id == U2GS_CollectStart.ID) AnswerCollecting(Read<U2GS_CollectStart>(body).m_collectionID);
        else if (id == U2GS_CollectStop.ID) AnswerCollected(Read<U2GS_CollectStop>(body));
        else if (id == U2GS_GetDropItem.ID) AnswerPicked(Read<U2GS_GetDropItem>(body).m_uid);
    }

    /// <summary>
    /// Each call reads the body from its start with a new reader, so one body can be read twice, as
    /// happens when a request to dismount is first recognized and then answered.
    /// </summary>
    private static T Read<T>(byte[] body) where T : BaseMessage, new()
    {
        var request = new T();
        request.Deserialize(new FastBinaryReader(body));
        return request;
    }

    /// <summary>
    /// Without a heart beater the comparison gives false, so the game doesn't count as offline.
    /// </summary>
    private static bool IsOffline => Scene.HeartBeater?.IsConnecting() == true;

    /// <summary>The game has logged in again, and forgets whom it knew.</summary>
    private void Reconnect()
    {
        LuaCallCS.HeartResume();
        LuaCallCS.TryCloseUIScene("LoadingPanel");
        // Before the arrival there is no map to put people on; LetIn tells them once the player
        // enters.
        if (Scene.HasArrived && !IsClientRun) TellAll();
    }

    private void LetIn()
    {
        // The player enters first, at the place chosen for the arrival, and only then gets to know
        // who is there.
        Scene.EnterMapResult(_arrival.x, _arrival.y, 1);
        if (!IsClientRun) TellAll();
    }

    /// <summary>
    /// The count goes up only for the living player's own casts, because || stops at the first true
    /// condition. So casts 5, 10 and so on are refused. A rider gets down before the cast is
    /// granted.
    /// </summary>
    private void AnswerCast(U2GS_UseSkill cast)
    {
        // Now and then the server disagrees.
        if (cast.m_attackerid != Me.code || Own.Health == 0 || ++_casts % 5 == 0)
        {
            Receive(new GS2U_UseSkillFail { m_attackerid = cast.m_attackerid, m_skillid = cast.m_skillid });
            return;
        }
        if (Own.Rides) Ride(Own, false);
        Receive(new GS2U_UseSkill { m_attackerid = cast.m_attackerid, m_skillid = cast.m_skillid, m_type = 1, m_targetList = cast.m_targetList });
    }

    private void AnswerHits(U2GS_SkillHit hits)
    {
        // A missing list counts as empty, and targets without a record are passed over. The whole
        // division drops the last two digits of the skill's id: 12301 becomes 123.
        foreach (var code in hits.m_targetList ?? [])
            if (_people.TryGetValue(code, out var target)) Strike(hits.m_attackerid, hits.m_skillid / 100, target, 100);
    }

    private static void AnswerCollecting(ulong point) => Receive(new GS2U_CollectStart { m_playerID = Me.code, m_collectionID = point });

    private void AnswerCollected(U2GS_CollectStop stop)
    {
        Receive(new GS2U_CollectStop { m_playerID = Me.code, m_collectionID = stop.m_collectionID, m_isSucceed = stop.m_isSucceed });
        // Remove is true only once for a thing, so its end is told once, even if the game reports
        // success again. The stop itself is confirmed each time.
        if (stop.m_isSucceed && _things.Remove(stop.m_collectionID))
            Receive(new GS2U_Dead { m_deadActorCode = stop.m_collectionID, m_killerCode = Me.code });
    }

    private void AnswerPicked(ulong drop)
    {
        // Only the first request for a drop clears it away; later ones find nothing and get no
        // answer.
        if (_things.Remove(drop)) Receive(new GS2U_DropItemCleanNotify { m_uid = [drop], m_playerid = Me.code });
    }
}
