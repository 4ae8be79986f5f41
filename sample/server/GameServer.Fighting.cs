using Network.Messages;

namespace Mirad.Sample;

/// <summary>Skills, hits, buffs, death and revival, and the end of a fight that the client ran alone.</summary>
public sealed partial class GameServer
{
    private const float Slack = 4; // Metres that both sides may have moved since the client saw them.
    private const byte Hit = 1, Critical = 5;
    private const byte AllMonstersDead = 2;

    private enum Refusal : uint { Unknown = 1, Dead, Cooling }

    private void AnswerFighting()
    {
        _requests.On<U2GS_UseSkill>((client, use) => UseSkill(client, use.m_attackerid, use.m_skillid, use.m_pos_x, use.m_pos_y, use.m_targetList));
        _requests.On<U2GS_UseSkillPassive>((client, use) => UseSkill(client, use.m_attackerid, use.m_skillid, use.m_pos_x, use.m_pos_y,
            use.m_targetList));
        _requests.On<U2GS_SkillHit>(Strike);
        _requests.On<C2S_PlayerSkillBuff>((client, request) =>
        {
            if (client.Player is not { IsDead: false } player) return;
            var granted = request.m_fromCode == player.Code && player.Cast?.Skill.Buff == (int)request.m_buffId && request.m_buffId != 0;
            client.Peer.Send(new GS2U_PlayerSkillBuffRet { m_buffId = request.m_buffId, m_err_code = granted ? 0 : (uint)Refusal.Unknown });
        });
        _requests.On<U2GS_PlayerReborn>((client, request) =>
        {
            if (client.Player is not { IsDead: true } player) return;
            player.Hp = player.MaxHp;
            Stand(player, player.Map.Plan.Start[0], player.Map.Plan.Start[1]);
            player.Map.Raise(player, request.m_reviveID);
        });
        _requests.On<U2GS_RequestSettleAccounts_info>((client, envelope) =>
        {
            if (client.Player is not { Map.Plan.ClientRun: true } player || Open(envelope) is not { } settlement)
                return;
            if (settlement.m_dungeon_id != player.Map.Plan.Id) return;
            // The client leaves the map when the player has seen the result.
            var isWon = settlement.m_settleType == AllMonstersDead;
            var gold = isWon ? player.Map.Plan.Gold : 0;
            Pay(player, gold);
            client.Peer.Send(new GS2U_CopyMapSettleAccounts
            {
                m_dungeonID = player.Map.Plan.Id, m_isWin = (byte)(isWon ? 1 : 0), m_settleType = settlement.m_settleType,
                m_coinList = gold == 0 ? [] : [new() { m_type = GoldCoin, m_amount = gold }],
            });
        });
        _requests.Ignore(MessageType.MSG_U2GS_RequestSettleAccounts2);
    }

    private void UseSkill(Client client, ulong attacker, uint id, float x, float z, List<ulong>? targets)
    {
        if (client.Player is not { } player || attacker != player.Code) return;
        var now = _loop.Now;
        var skill = _skills.GetValueOrDefault(id);
        var refusal = skill == null || !player.Career.Skills.Exists(slot => slot.Skill == id) ? Refusal.Unknown
            : player.IsDead ? Refusal.Dead
            : !player.IsReady(skill, now) ? Refusal.Cooling
            : 0;
        if (refusal != 0)
        {
            client.Peer.Send(new GS2U_UseSkillFail { m_err_code = (uint)refusal, m_attackerid = attacker, m_skillid = id });
            return;
        }
        // Every client lets a caster dismount by itself.
        if (player.Career.Skills.Exists(slot => slot.Skill == id && slot.Slot < SlotPlan.FirstOfPet)) Ride(player, false);
        player.Spend(skill!, now);
        player.Begin(skill!, now);
        GS2U_UseSkill Used(byte type) =>
            new() { m_attackerid = attacker, m_skillid = id, m_type = type, m_pos_x = x, m_pos_y = z, m_targetList = targets };
        client.Peer.Send(Used(1)); // The caster only counts it as used; the others play it.
        player.Map.Send(Used(0), except: player);
        if (_plan.Buffs.Find(buff => buff.Id == skill!.Buff) is { } buff)
            player.Map.Give(player, player.Code, buff, now);
    }

    /// <summary>
    /// A client reports what its own character hits, and what monsters do to its own character. Each hit of a cast counts once for a target.
    /// </summary>
    private void Strike(Client client, U2GS_SkillHit report)
    {
        if (client.Player is not { } player || player.Map.Find(report.m_attackerid) is not { IsDead: false } attacker)
            return;
        if (attacker is Player && attacker != player) return;
        if (attacker.CastOf(report.m_skillid / 100) is not { } cast) return;

        var now = _loop.Now;
        var struck = new List<(Actor Target, Object_Damage Damage)>();
        foreach (var code in report.m_targetList ?? [])
        {
            if (player.Map.Find(code) is not { IsDead: false } target || attacker is Monster && target != player || target == attacker)
                continue;
            if (attacker.DistanceTo(target) > cast.Skill.Distance + Slack || !cast.Strikes(report.m_skillid % 100, code, now))
                continue;
            var critical = _dice.Next(10) == 0;
            var damage = _dice.Next((int)cast.Skill.Damage[0], (int)cast.Skill.Damage[1] + 1) * attacker.DamageFactor * (critical ? 2 : 1);
            struck.Add((target, new() { m_objectId = code, m_type = critical ? Critical : Hit, m_value = (uint)damage }));
        }
        if (struck.Count == 0) return;
        player.Map.Send(new GS2U_SKillHitRet
        {
            m_skillid = cast.Skill.Id, m_attackerid = attacker.Code,
            m_damageList = [.. struck.Select(one => one.Damage)]
        });
        foreach (var (target, damage) in struck)
            if (player.Map.Hurt(target, attacker, cast.Skill.Id, damage.m_value, now) && target is Monster slain)
                Reward(player, slain);
    }

    private void Reward(Player player, Monster slain)
    {
        CountKill(player, slain);
        Drop(player, slain);
    }

    /// <summary>The settlement inside its scrambled envelope, or null when the envelope makes no sense.</summary>
    private U2GS_RequestSettleAccounts? Open(U2GS_RequestSettleAccounts_info envelope)
    {
        if (envelope.m_keyindex is 0 || envelope.m_keyindex > _plan.SettlementKeys.Count) return null;
        var key = _plan.SettlementKeys[envelope.m_keyindex - 1];
        var settlement = new U2GS_RequestSettleAccounts();
        settlement.Deserialize(new Common.FastBinaryReader([.. envelope.m_info.Select(scrambled => (byte)~(scrambled ^ key))]));
        return settlement;
    }
}
