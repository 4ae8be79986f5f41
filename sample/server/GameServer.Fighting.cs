using Network.Messages;

namespace Mirad.Sample;

/// <summary>Skills, hits, buffs, death and revival, and the settlement of fights that the client ran.</summary>
public sealed partial class GameServer
{
    private const float RangeTolerance = 4; // Metres that attacker and target may have moved since the client's report.
    private const byte Hit = 1, Critical = 5;

    /// <summary>The kinds of settlement that are victories. All others are defeats.</summary>
    private enum Victory : byte
    {
        BossDead = 1, AllMonstersDead = 2, OtherPlayersDead = 5, EnoughMonstersDead = 7, FriendSurvived = 8, PlayerSurvived = 10,
    }

    private enum SkillError : uint { Unknown = 1, Dead, OnCooldown }

    private void RegisterFighting()
    {
        _requests.On<U2GS_UseSkill>((client, use) => UseSkill(client, use.m_attackerid, use.m_skillid, use.m_pos_x, use.m_pos_y, use.m_targetList));
        _requests.On<U2GS_UseSkillPassive>((client, use) => UseSkill(client, use.m_attackerid, use.m_skillid, use.m_pos_x, use.m_pos_y,
            use.m_targetList));
        _requests.On<U2GS_SkillHit>(HandleHit);
        _requests.On<C2S_PlayerSkillBuff>((client, request) =>
        {
            if (client.Player is not { IsDead: false } player) return;
            var granted = request.m_fromCode == player.Code && player.Cast?.Skill.Buff == (int)request.m_buffId && request.m_buffId != 0;
            client.Peer.Send(new GS2U_PlayerSkillBuffRet { m_buffId = request.m_buffId, m_err_code = granted ? 0 : (uint)SkillError.Unknown });
        });
        _requests.On<U2GS_PlayerReborn>((client, request) =>
        {
            if (client.Player is not { } player) return;
            // Where the client runs the fight, it doesn't report deaths.
            if (player.Map.Plan.ClientRun ? player.Settlement != null : !player.IsDead) return;
            player.Hp = player.MaxHp;
            PlaceNear(player, player.Map.Plan.Start[0], player.Map.Plan.Start[1]);
            player.Map.SendRevival(player, request.m_reviveID);
        });
        _requests.On<U2GS_RequestSettleAccounts_info>((client, envelope) =>
        {
            if (client.Player is not { } player || DecodeSettlement(envelope) is not { } settlement) return;
            // The client leaves the map when the player has seen the result.
            client.Peer.Send(Settle(player, settlement));
        });
        _requests.Ignore(MessageType.MSG_U2GS_RequestSettleAccounts2);
    }

    private void UseSkill(Client client, ulong attacker, uint id, float x, float z, List<ulong>? targets)
    {
        if (client.Player is not { } player || attacker != player.Code) return;
        // The caster's client has already taken it off its mount, even if the skill is refused now.
        if (player.Career.Skills.Exists(slot => slot.Skill == id && slot.Slot < SlotPlan.FirstOfPet)) SetRiding(player, false);
        var now = _loop.Now;
        var skill = _skills.GetValueOrDefault(id);
        var error = skill == null || !player.Career.Skills.Exists(slot => slot.Skill == id) ? SkillError.Unknown
            : player.IsDead ? SkillError.Dead
            : !player.IsReady(skill, now) ? SkillError.OnCooldown
            : 0;
        if (error != 0)
        {
            client.Peer.Send(new GS2U_UseSkillFail { m_err_code = (uint)error, m_attackerid = attacker, m_skillid = id });
            return;
        }
        player.StartCooldown(skill!, now);
        player.StartCast(skill!, now);
        GS2U_UseSkill Used(byte type) =>
            new() { m_attackerid = attacker, m_skillid = id, m_type = type, m_pos_x = x, m_pos_y = z, m_targetList = targets };
        client.Peer.Send(Used(1)); // Type 1 confirms the skill to its caster, type 0 plays it.
        player.Map.Send(Used(0), except: player);
        if (_plan.Buffs.Find(buff => buff.Id == skill!.Buff) is { } buff)
            player.Map.AddBuff(player, player.Code, buff, now);
    }

    /// <summary>
    /// A client reports the hits of its own character, and those of monsters on its own character. Each hit of a cast counts once per target.
    /// </summary>
    private void HandleHit(Client client, U2GS_SkillHit report)
    {
        if (client.Player is not { } player || player.Map.Find(report.m_attackerid) is not { IsDead: false } attacker)
            return;
        if (attacker is Player && attacker != player) return;
        if (attacker.CastOf(report.m_skillid / 100) is not { } cast) return;

        var now = _loop.Now;
        var hits = new List<(Actor Target, Object_Damage Damage)>();
        foreach (var code in report.m_targetList ?? [])
        {
            if (player.Map.Find(code) is not { IsDead: false } target || attacker is Monster && target != player || target == attacker)
                continue;
            if (attacker.DistanceTo(target) > cast.Skill.Distance + RangeTolerance || !cast.TryHit(report.m_skillid % 100, code, now))
                continue;
            var critical = _dice.Next(10) == 0;
            var damage = _dice.Next((int)cast.Skill.Damage[0], (int)cast.Skill.Damage[1] + 1) * attacker.DamageFactor * (critical ? 2 : 1);
            hits.Add((target, new() { m_objectId = code, m_type = critical ? Critical : Hit, m_value = (uint)damage }));
        }
        if (hits.Count == 0) return;
        player.Map.Send(new GS2U_SKillHitRet
        {
            m_skillid = cast.Skill.Id, m_attackerid = attacker.Code,
            m_damageList = [.. hits.Select(one => one.Damage)]
        });
        foreach (var (target, damage) in hits)
        {
            if (target is Monster hunted) hunted.Hunters.Add(player);
            if (!player.Map.ApplyDamage(target, attacker, cast.Skill.Id, damage.m_value, now)) continue;
            if (target is Monster monster) Reward(player, monster);
            if (target is Player fallen) SetRiding(fallen, false);
        }
    }

    private void Reward(Player player, Monster monster)
    {
        foreach (var hunter in monster.Hunters.Where(hunter => hunter.Map == player.Map)) CountKill(hunter, monster);
        Drop(player, monster);
        // So that who is left in automatic fight lasts.
        player.Map.Heal(player, player.MaxHp / 100);
    }

    /// <summary>Pays for a victory, but only once: a client that hasn't got the answer sends the result again.</summary>
    private GS2U_CopyMapSettleAccounts Settle(Player player, U2GS_RequestSettleAccounts settlement)
    {
        var map = player.Map.Plan;
        if (player.Settlement is { } known) return known;
        // The player may have been away for so long that it has lost its place there.
        if (player.IsLoading || !map.ClientRun || settlement.m_dungeon_id != map.Id)
            return new() { m_dungeonID = (uint)settlement.m_dungeon_id };
        var isWon = Enum.IsDefined((Victory)settlement.m_settleType);
        var gold = isWon ? map.Gold : 0;
        AddGold(player, gold);
        if (isWon) CountVictory(player);
        return player.Settlement = new()
        {
            m_dungeonID = map.Id, m_isWin = (byte)(isWon ? 1 : 0), m_settleType = settlement.m_settleType,
            m_coinList = gold == 0 ? [] : [new() { m_type = GoldCoin, m_amount = gold }],
        };
    }

    /// <summary>Decodes a settlement. Null if its key index is invalid.</summary>
    private U2GS_RequestSettleAccounts? DecodeSettlement(U2GS_RequestSettleAccounts_info envelope)
    {
        if (envelope.m_keyindex is 0 || envelope.m_keyindex > _plan.SettlementKeys.Count) return null;
        var key = _plan.SettlementKeys[envelope.m_keyindex - 1];
        var settlement = new U2GS_RequestSettleAccounts();
        settlement.Deserialize(new Common.FastBinaryReader([.. envelope.m_info.Select(scrambled => (byte)~(scrambled ^ key))]));
        return settlement;
    }
}
