/*
 * Turns skills, entity codes and scene state into combat requests and passes them to Send. The
 * machine trap, boss and monster birth requests are left out while Scene.isLocalMode is set; the
 * others here don't look at that flag. Several int parameters are narrowed to the byte-sized
 * fields of the messages, so callers must keep them in range. The heartbeat goes around Send
 * because it can be given its own session.
 */
using Network;
using Network.Messages;

namespace Mirad;

/// <summary>Combat requests.</summary>
public sealed partial class NetSender
{
    /// <summary>
    /// m_pos_x and m_pos_y carry the attack direction, not a place. A skill without a current state
    /// sends a zero direction, and one without an owner sends attacker 0.
    /// </summary>
    public void SendUseSkill(Skill skill)
    {
        var direction = skill.CurState?.AttackDir ?? Vector2.Zero;
        Send(new U2GS_UseSkill
        {
            m_attackerid = skill.Owner?.code ?? 0,
            m_skillid = skill.SkillID,
            m_pos_x = direction.x,
            m_pos_y = direction.y,
            m_targetList = TargetsOf(skill),
            m_timestamp = ServerTime,
        });
    }

    /// <summary>
    /// Filled like SendUseSkill, with the same fallbacks, but this message gets no timestamp.
    /// </summary>
    public void SendTriggerSkill(Skill skill)
    {
        var direction = skill.CurState?.AttackDir ?? Vector2.Zero;
        Send(new U2GS_UseSkillPassive
        {
            m_attackerid = skill.Owner?.code ?? 0,
            m_skillid = skill.SkillID,
            m_pos_x = direction.x,
            m_pos_y = direction.y,
            m_targetList = TargetsOf(skill),
        });
    }

    /// <summary>
    /// Collects the codes in the order of allTargets. Null entries are skipped, and a null
    /// collection gives an empty list, so both skill requests always carry a list.
    /// </summary>
    private static List<ulong> TargetsOf(Skill skill)
    {
        var codes = new List<ulong>();
        foreach (var target in skill.allTargets ?? [])
        {
            if (target != null) codes.Add(target.code);
        }
        return codes;
    }

    public void SendSkillStart(ulong code, uint skillId, bool isUse, float x, float y) =>
        Send(new U2GS_SkillStat { m_code = code, m_skillId = skillId, m_isUse = isUse, m_angleX = x, m_angleY = y });

    /// <summary>
    /// Skill and hit share one number: skill 1203 with hit 2 is sent as 120302. The hit must stay
    /// below 100, since hit 100 would give 120400, the same as skill 1204 with hit 0.
    /// </summary>
    public void SendSkillHit(ulong attacker, uint skillId, uint hit, List<ulong>? targets) =>
        Send(new U2GS_SkillHit { m_skillid = skillId * 100 + hit, m_attackerid = attacker, m_targetList = targets });

    public void SendRequestPlayerSkillBuff(ulong from, uint skillId, uint buffId, List<ulong>? targets, bool force) =>
        Send(new C2S_PlayerSkillBuff
        {
            m_fromCode = from, m_skillId = skillId, m_buffId = buffId, m_forceFlag = (byte)(force ? 1 : 0),
            m_targetCodeList = targets
        });

    /// <summary>
    /// The operation is signed and must fit -128 to 127.
    /// </summary>
    public void SendRequestMachineTrap(ulong id, int operation)
    {
        if (!Scene.isLocalMode) Send(new U2GS_RequestMachineTrap { m_id = id, m_op = (sbyte)operation });
    }

    public void SendRequestMachineHP(ulong attacker, ulong target) =>
        Send(new U2GS_RequestMachineHP { m_attackerID = attacker, m_targetID = target });

    public void SendRequestBossLieDown(ulong boss)
    {
        if (!Scene.isLocalMode) Send(new U2GS_MonsterBossDown { m_id = boss });
    }

    public void SendRequestMonsterBornFinish(ulong monster)
    {
        if (!Scene.isLocalMode) Send(new U2GS_MonsterBornFinish { m_id = monster });
    }

    public void SendRequestGetBuffObject(ulong id) => Send(new U2GS_GetBuffObject { m_buffObjectID = id });
    public void SendUseBuffObject(ulong id) => Send(new U2GS_UseBuffObject { m_id = id });
    public void SendRequestChangePKMode(int mode) => Send(new U2GS_pk_mode_change { m_mode = (byte)mode });
    public void SendRequestChangeAssistHero(int slot, ulong hero) =>
        Send(new U2GS_ChangeAssistHero { m_assistIndex = (byte)slot, m_assistHeroID = hero });
    public void SendRequestChangeBattleHeroTeam(ulong team) => Send(new U2GS_ChangeBattleHeroTeam { m_id = team });

    /// <summary>
    /// Sends nothing outside the 3v3 arena, so it can be called on any map.
    /// </summary>
    public void SendUnFinishBattle()
    {
        if (Scene.currentMapAI == EMapAI.Arena3v3)
            Send(new U2GS_DealUnfinishBattle { m_dealType = 1, m_mapAi = (byte)EMapAI.Arena3v3 });
    }

    public void SendRequestOverImmediacy() => Send(new U2GS_OverImmediacy());
    public void SendSkipFinishWait() => Send(new U2GS_SkipFinishWait());
    public void SendExitSeaFight() => Send(new U2GS_AFExitMap());
    public void SendGetFightInfo() => Send(new U2GS_GetCroFightRingReport());
    public void CroFightRingInOutArea(int dataId, int type) => Send(new U2GS_CroFightRingInOutArea { m_dataID = (byte)dataId, m_type = (byte)type });
    /// <summary>
    /// Without a session the shared Networker is used. The timestamp is 0 as long as there is no
    /// script manager to give the time.
    /// </summary>
    public void SendRequestKeepAlive(Networker? session = null) =>
        (session ?? Networker.Instance).SendMessage(new U2GS_KeepAlive { m_timestamp = ServerTime });
}
