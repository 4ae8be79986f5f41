/*
 * Runs what a boss does besides attacking, and the stop in which a fleeing monster fights back.
 * UpdateBossAICD counts the timers down and ends a call, while BossCombat starts calls, buffs and
 * rages once their countdown is at 0. The start and end of a call or rage go to the scene through
 * Notify. InCounterAttack only stores its values; ChangeCounterAttack acts on them in later
 * updates.
 */
using MapElement;
using Network.Messages;
using VeRazov;

namespace Mirad;

/// <summary>Whether a boss's state is about to begin, begins or ends.</summary>
public enum EBossNotifyType : byte { None = 0, Early = 1, Start = 2, End = 3 }

/// <summary>What a notification about a boss refers to.</summary>
public enum EBossState : byte { None = 0, WeakNess = 1, Call = 2, AddBuff = 3, Trap = 4, Rage = 5 }

// Bosses call for help, give themselves buffs when they are weak, and rage now and then. Fleeing monsters stop to fight back.
public sealed partial class MonsterAI
{
    private const int WarnAhead = 5;

    // Countdowns in seconds.
    private float m_aiCallCD, m_aiBuffCD, m_aiKBCD, m_continueKB, m_counterAttackTime;
    private bool m_isEarlyKB, m_isCalling, m_isKBing, m_isCounterAttack;
    private int m_curPoint, m_endAttackHp, m_blockId;
    private readonly List<ulong> _called = [];

    private BossAiData? BossData => BossAiData.Get(Owner.dataId);

    /// <summary>
    /// Also runs for monsters that are no boss; their rage countdown stays at 0, so no warning
    /// comes. A paused battle or a dead owner stops the countdowns.
    /// </summary>
    private void UpdateBossAICD(float dt)
    {
        if (BattleManager.Instance.Pause || Owner.IsDead()) return;
        m_aiCallCD = Math.Max(m_aiCallCD - dt, 0);
        m_aiBuffCD = Math.Max(m_aiBuffCD - dt, 0);
        m_aiKBCD = Math.Max(m_aiKBCD - dt, 0);
        m_continueKB = Math.Max(m_continueKB - dt, 0);
        // Tested after the countdown, so that the cooldown EndCall sets isn't shortened by this
        // frame.
        if (m_isCalling && !_called.Exists(Scene.IsAliveOrComing)) EndCall();
        // The cast drops the fraction: the warning comes at the first update with 5 to just under
        // 6 seconds left.
        if (m_isEarlyKB || (int)m_aiKBCD != WarnAhead) return;
        m_isEarlyKB = true;
        Notify(EBossState.Rage, EBossNotifyType.Early);
    }

    private void Notify(EBossState state, EBossNotifyType type) =>
        Scene.OnBossNotify(new GS2U_MonsterBossNotify { m_id = Owner.code, m_bossState = (byte)state, m_type = (byte)type });

    private bool BossCombat(float dt)
    {
        if (Holds) return true;
        if (!IsCanCombat()) return false;
        if (BossData is not { } row || !UpdateBossAI(row)) Attack();
        return true;
    }

    /// <summary>True while the boss lets the monsters it has called fight for it.</summary>
    private bool UpdateBossAI(BossAiData row)
    {
        // If no monster could be created, m_isCalling stays false and the cooldown stays at 0, so
        // the boss fights on and tries again next time.
        if (row.CallAI == 1 && !m_isCalling && m_aiCallCD == 0 && IsAtMost(row.Call_hp)) CallForHelp(row);
        if (m_isCalling) return true;
        if (row.BuffAI == 1 && m_aiBuffCD == 0 && IsAtMost(row.Buff_hp))
        {
            AddBuff(row.BuffID);
            m_aiBuffCD = row.Buff_cd / 1000f;
        }
        // Not reached during a call, so a rage that runs out meanwhile ends only afterwards.
        if (row.KB_AI == 1) UpdateRage(row);
        return false;
    }

    /// <summary>
    /// In ten-thousandths: with 2500 of 10000 health, 0.25 is at most 3000 / 10000 = 0.3, so a
    /// share of 3000 is met.
    /// </summary>
    private bool IsAtMost(int share) => (float)Owner.BattleHp / Owner.MaxHP <= share / 10000f;
    private void AddBuff(int buff) => BuffManager.Instance.AddLocalBuff(Owner.code, Owner.code, buff);
    private void DeleteBuff(int buff) => BuffManager.Instance.DeleteLocalBuff(Owner.code, buff);

    private void CallForHelp(BossAiData row)
    {
        _called.Clear();
        foreach (var id in row.Call_monster ?? [])
            if (Scene.FindSceneObject((uint)id) is MonsterStub place && Scene.CreateMonster((uint)id, place))
                _called.Add(CharacterUtils.GenerateCode(id, ObjectType.Monster));
        if (_called.Count == 0) return;
        m_isCalling = true;
        if (row.Call_buff != 0) AddBuff(row.Call_buff);
        Notify(EBossState.Call, EBossNotifyType.Start);
    }

    private void EndCall()
    {
        m_isCalling = false;
        if (BossData is not { } row) return;
        // The cooldown counts from the end of the call, not from its start.
        m_aiCallCD = row.Call_cd / 1000f;
        if (row.Call_buff != 0) DeleteBuff(row.Call_buff);
        Notify(EBossState.Call, EBossNotifyType.End);
    }

    private void UpdateRage(BossAiData row)
    {
        // The constructor sets the first countdown. With KB_last 10000 and KB_cd 60000, the rage
        // ends after 10 seconds and the next is due 60 seconds after this one began, since both
        // count from here.
        if (m_aiKBCD == 0)
        {
            AddBuff(row.KB_buff);
            (m_continueKB, m_aiKBCD) = (row.KB_last / 1000f, row.KB_cd / 1000f);
            (m_isEarlyKB, m_isKBing) = (false, true);
            Notify(EBossState.Rage, EBossNotifyType.Start);
        }
        // m_continueKB is 0 before the first rage too; m_isKBing tells that apart from a rage that
        // has run out.
        if (m_continueKB != 0 || !m_isKBing) return;
        m_isKBing = false;
        DeleteBuff(row.KB_buff);
        Notify(EBossState.Rage, EBossNotifyType.End);
    }

    /// <summary>Stops fleeing at a point of the route and fights, until the time is up and the monster's health is low enough.</summary>
    /// <param name="time">Milliseconds.</param>
    /// <param name="hp">In thousandths of its maximum health; 0 for any.</param>
    /// <param name="blockId">The barrier that opens afterwards.</param>
    public void InCounterAttack(int time, int curPoint, int hp, int blockId)
    {
        (m_counterAttackTime, m_curPoint, m_endAttackHp, m_blockId) = (time / 1000f, curPoint, hp, blockId);
        m_isCounterAttack = true;
    }

    private void ChangeCounterAttack(float dt)
    {
        m_counterAttackTime = Math.Max(m_counterAttackTime - dt, 0);
        if (!m_isCounterAttack || m_counterAttackTime > 0 || Owner.stateAutomat?.currentState == null) return;
        if (m_endAttackHp != 0 && Owner.BattleHp * 1000 / Owner.MaxHP > m_endAttackHp) return;
        // Cleared before anyone is told, so a listener may start the next counter-attack at once.
        m_isCounterAttack = false;
        if (m_blockId > 0 && Scene.FindSceneObject((uint)m_blockId) is DynamicBlocker barrier) barrier.Close();
        TellOnceIdle((Monster)Owner, m_curPoint);
    }

    /// <summary>
    /// Takes the point as a value, since m_curPoint may be overwritten while this waits for the
    /// monster to be idle.
    /// </summary>
    private static void TellOnceIdle(Monster monster, int point)
    {
        if (monster.IsEntityState((uint)EntityState.Idle)) Over();
        else monster.Idle += WhenIdle;

        void WhenIdle()
        {
            monster.Idle -= WhenIdle;
            Over();
        }

        void Over() => GameSig.Dymic.emit_MonsterCounterAttackEnd(monster, point);
    }
}
