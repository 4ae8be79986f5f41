/*
 * Builds the deeds by which the server's side stirs up the game: each has a name and an action
 * that draws its choices from the given Random. Where a deed changes somebody or something, the
 * record in _people or _things changes together with the message, so that Compare can later hold
 * the game against the record. About and AboutOthers pick a living target and do nothing when
 * there is none. News joins the groups into one sequence.
 */
using Mirad.Maths;
using Network;
using Network.Messages;
using VeRazov;
using ZuzOzidi;

namespace Mirad.Tests;

// What the server has to tell.
internal sealed partial class UnluckyMap
{
    /// <summary>News about somebody who lives; half of them are about the player.</summary>
    private Deed About(string name, Action<Someone, Random> tell) => new(name, dice =>
    {
        var all = _people.Values.Where(one => one.Health > 0).ToList();
        // This leaves the list empty while the player is dead, and the deed then does nothing. The
        // other half of the draws may still hit the player.
        if (dice.Next(2) == 0) all.RemoveAll(one => one != Own);
        if (all.Count > 0) tell(all[dice.Next(all.Count)], dice);
    });

    /// <summary>News about somebody else who lives.</summary>
    private Deed AboutOthers(string name, Action<Someone, Random> tell) => new(name, dice =>
    {
        var all = _people.Values.Where(one => one != Own && one.Health > 0).ToList();
        if (all.Count > 0) tell(all[dice.Next(all.Count)], dice);
    });

    private IEnumerable<Deed> News() => [Moods(), .. Comings(), .. Lives(), .. Walks(), .. Fights(), .. Things(), .. Escort()];

    private Deed Moods() => new("the server's mood", dice => _mood = (Mood)dice.Next(4));

    private IEnumerable<Deed> Comings()
    {
        yield return new("somebody comes", dice => Come(PlayerCode(FirstStranger + dice.Next(3)), dice));
        yield return new("crowd", _ =>
        {
            // The ids run from 20 to 49. Each stranger gets a Random seeded with its own number,
            // so the crowd's choices don't depend on the dice; those already here are passed over
            // by Come.
            for (var id = 0; id < Crowd; id++) Come(PlayerCode(FirstStranger + id), new(id));
        });
        // Beasts have the ids 1 to 3, which keeps them apart from the wolf with id 9 in
        // StrikeWolf.
        yield return new("beast", dice => Come(MonsterCode(dice.Next(1, 4)), dice));
        yield return AboutOthers("somebody leaves", (one, _) => Leave(one));
        yield return new("all are told again", _ => TellAll());
    }

    private IEnumerable<Deed> Lives()
    {
        // One assignment feeds both the record and the message. The value is 1 to 999, so this
        // deed never kills; that has to go through Die.
        yield return About("health", (one, dice) =>
            Receive(new GS2U_ObjectHP { m_code = one.Code, m_value = one.Health = (ulong)dice.Next(1, FullHealth) }));
        yield return About("death", (one, dice) => Die(one, Anybody(dice).code));
        // About skips the dead, so this deed looks for its own target. Only players can be found
        // here, for Die takes monsters out of _people.
        yield return new("revival", dice =>
        {
            var dead = _people.Values.Where(one => one.IsPlayer && one.Health == 0).ToList();
            if (dead.Count > 0) Revive(dead[dice.Next(dead.Count)], Spot(dice));
        });
        yield return About("buff", (one, dice) => AddBuff(one, dice.Next(1, LastBuff + 1)));
        yield return About("buff ends", (one, dice) =>
        {
            if (one.Buffs.Count > 0) EndBuff(one, one.Buffs.Keys.ElementAt(dice.Next(one.Buffs.Count)));
        });
        // One time in three all flags are cleared; otherwise a single bit from 2 to 13 is set, so
        // a draw of 5 gives 32. Flag replaces the old flags and doesn't add to them.
        yield return About("flags", (one, dice) => Flag(one, dice.Next(3) == 0 ? 0 : 1 << dice.Next(2, 14)));
        yield return About("ride", (one, dice) => Ride(one, dice.Next(2) == 0));
        yield return About("followers and friends", (one, dice) =>
        {
            (one.Pet, one.Team) = (dice.Next(2) == 0 ? 0 : Fox, (byte)dice.Next(2));
            Tell(one);
        });
        yield return About("wings", (one, dice) =>
        {
            // A monster always gets false here, and the message goes out all the same.
            one.Flies = one.IsPlayer && dice.Next(2) == 0;
            Receive(new GS2U_FWingChangeStatus { m_playerID = one.Code, m_fwingStatus = (byte)(one.Flies ? 1 : 0) });
        });
    }

    private IEnumerable<Deed> Walks()
    {
        yield return About("flight", (one, dice) =>
        {
            one.Place = Spot(dice);
            Receive(new GS2U_FlyMoveTo { m_id = one.Code, m_posX = one.Place.x, m_posY = one.Place.y });
        });
        yield return AboutOthers("way", (one, dice) =>
        {
            if (!one.CanWalk) return;
            // The starting point has to be kept before Place is overwritten, since the message
            // carries both ends of the way.
            var from = one.Place;
            one.Place = Spot(dice);
            Receive(new GS2U_MoveInfo { m_id = one.Code, m_posInfos = [Point(from), Point(one.Place)] });
        });
        yield return AboutOthers("stop", (one, dice) =>
        {
            if (!one.IsPlayer) return;
            one.Place = Spot(dice);
            Stop(one);
        });

        // The walk messages take hundredths as whole numbers: 5.25 becomes 525. The flight above
        // sends the place unscaled.
        static PosInfo Point(Vector2 place) => new() { m_x = (int)(place.x * 100), m_y = (int)(place.y * 100) };
    }

    private static void Stop(Someone one) =>
        Receive(new GS2U_StopMove { m_id = one.Code, m_posX = (int)(one.Place.x * 100), m_posY = (int)(one.Place.y * 100), m_angleX = 100 });

    private IEnumerable<Deed> Fights()
    {
        yield return AboutOthers("cast", (one, dice) =>
        {
            // The order matters: the rider gets down and stands still before the skill begins, so
            // the game gets the cast from somebody on foot at a known place.
            if (one.Rides) Ride(one, false);
            // Its client has ended its walk for the cast.
            if (one.IsPlayer) Stop(one);
            var skill = one.IsPlayer ? s_skills[dice.Next(s_skills.Length)] : Bite;
            Receive(new GS2U_UseSkill { m_attackerid = one.Code, m_skillid = skill, m_targetList = [Anybody(dice).code] });
        });
        yield return About("cast is broken", (one, _) =>
        {
            // The record keeps no running skill, so the scene is asked for it. Nothing is sent
            // when the character is missing or isn't casting.
            if (Scene.FindEntity(one.Code) is Character { CurrentSkill: { } cast })
                Receive(new GS2U_BreakSkill { m_userCode = one.Code, m_skillId = cast.SkillID });
        });
        yield return About("blow", (one, dice) => Strike(Anybody(dice).code, Slash, one, 100));
        yield return AboutOthers("fight state", (one, dice) =>
            Receive(new GS2U_BattleStatus { m_playerID = one.Code, m_battleStatus = (byte)dice.Next(2) }));
        yield return AboutOthers("boss calls itself away", (one, dice) =>
        {
            if (one.Kind != Boss) return;
            Receive(new GS2U_MonsterTransferBegin { m_id = one.Code });
            // The game runs on for 0 to 5 seconds between the two messages, so other things can
            // happen to it in the middle of the transfer.
            Wait(dice.Next(6));
            Receive(new GS2U_MonsterTransferEnd { m_id = one.Code });
        });
    }

    private IEnumerable<Deed> Things()
    {
        yield return Put("herb", ObjectType.Collection, (code, place, _) =>
            new GS2U_CollectionList { m_collectionList = [new() { m_id = code, m_dataID = Herb, m_x = place.x, m_y = place.y }] });
        yield return Put("drop", ObjectType.MonsterDrop, (code, place, _) =>
            new GS2U_DropItemNotify { m_items = [new() { m_uid = code, m_id = Leaf, m_num = 1, m_x = place.x, m_y = place.y }] });
        yield return Put("machine", ObjectType.MachineTrap, (code, place, dice) => new GS2U_MachineTrapList
        {
            m_info_list = [new() { m_id = code, m_dataID = (ushort)dice.Next(1, 14), m_x = place.x, m_y = place.y, m_stat = (sbyte)dice.Next(2) }],
        });
        yield return Put("merchant", ObjectType.Npc, (code, place, _) =>
            new GS2U_NpcList { m_info_list = [new() { m_id = code, m_dataID = Merchant, m_x = place.x, m_y = place.y }] });
        yield return Put("door", ObjectType.Teleporter, (code, place, _) =>
            new GS2U_TeleporterList { m_teleporterList = [new() { m_id = code, m_dataID = Door, m_x = place.x, m_y = place.y }] });
        yield return Put("car", ObjectType.Carrier, (code, place, dice) => CarOf(PlayerCode(FirstStranger + dice.Next(3)), code, place));
        yield return new("thing is gone", dice =>
        {
            if (_things.Count > 0) Remove(_things.ElementAt(dice.Next(_things.Count)));
        });
        // The gate is not kept in _things; the message switches it by its fixed id, with 0 or 1.
        yield return new("gate", dice => Receive(new GS2U_Trigger { m_id = Barrier, m_op = (sbyte)dice.Next(2) }));
    }

    /// <summary>
    /// Thing gives the same code for a kind each time, so putting a second herb sends the first
    /// one's code with a new place, and the set still holds it once. The code is recorded before
    /// the message goes out, because collecting, picking up and Remove work on _things.
    /// </summary>
    private Deed Put(string name, ObjectType kind, Func<ulong, Vector2, Random, BaseMessage> tell) => new(name, dice =>
    {
        var code = Thing(kind);
        _things.Add(code);
        Receive(tell(code, Spot(dice), dice));
    });

    /// <summary>The car that the player brings to a merchant.</summary>
    private IEnumerable<Deed> Escort()
    {
        yield return new("own car", _ =>
        {
            // A car is gained only in the valley, but |= keeps one that is already there when the
            // deed runs on another map. Without a car TellCar sends nothing.
            _hasCar |= Scene.mapId == Valley;
            TellCar();
        });
        // Boarding starts with the client's own player and not with a message; AnswerBoarding sets
        // _isAboard when the request arrives.
        yield return new("car is boarded", _ => Me.OnCarrier());
        yield return new("car is left", _ =>
        {
            if (_isAboard) Me.UnCarrier();
        });
        yield return new("car is delivered", _ => Deliver());
    }
}
