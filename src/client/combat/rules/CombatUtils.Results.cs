using Network.Messages;
using VeRazov;

namespace Mirad;

// Applies results: health, rage and death.
public static partial class CombatUtils
{
    private const int KillScore = 10, MortalShape = 2;

    /// <summary>Applies damage or healing, on maps run by the client and on the stages in panels.</summary>
    /// <param name="isRebound">The damage was reflected.</param>
    /// <param name="isBuff">The damage was caused by a buff.</param>
    public static void CalcHP(Character user, Character? target, Object_Damage damage, bool isRebound, bool isBuff)
    {
        if (target == null || !IsRunHere(target)) return;
        var hurts = GetDamageBaseType(damage.m_type) == DamageBaseType.Attack;
        // Poison would otherwise kill the winner among the cheers.
        if (hurts && target.IsLocalPlayer() && Battle.CurState == BattleState.Success) return;
        FillDamageInfo(target, user, damage.m_value, hurts);
        if (hurts && !isRebound && !isBuff) CalcRage(target, damage.m_value);
        var health = CalcFinalHP(target, damage.m_value, hurts);
        if (health == 0 && target.BattleHp > 0) CallForRescue(target);
        if (health == 0 && (target.HasHardControl(EHardControlType.LimitDead) || Scene.IsBattleFieldGuide && target.IsLocalPlayer()))
            health = 1;
        target.SetBattleHP(health, isBuff ? HPUpdateType.Buff : HPUpdateType.Skill);
        if (health == 0)
        {
            // A transformed player doesn't die, but only loses its shape.
            if (target.IsLocalPlayer() && target.TransformID != 0 && TransformModelData.Get((int)target.TransformID)?.Type == MortalShape)
                BuffManager.Instance.DeleteLocalBuff_TransformID(target, target.TransformID);
            else TriggerDead(target, user);
        }
        // The casts of skills show their hits themselves.
        if (isRebound || isBuff) user.HitResult(target.code, damage);
    }

    // On a stage the player's double can't be hurt, and a dummy has no health to lose.
    private static bool IsRunHere(Character target) =>
        target.IsCreateCharacter() ? target.IsMonster() && target.MaxHP > 0 : Scene.isLocalMode;

    private static long CalcFinalHP(Character target, uint value, bool hurts) =>
        hurts ? Math.Max(target.BattleHp - value, 0) : Math.Min(target.BattleHp + value, target.MaxHP);

    // A passive skill may save the player from death.
    private static void CallForRescue(Character dying)
    {
        if (dying is not LocalPlayer { skillComponent: { } skills } || !skills.IsCanTriggerDeadSkill()) return;
        dying.SetHardControl(EHardControlType.LimitDead, true);
        skills.OnTriggerSkill(ETriggerSkillType.Dead);
        // The skill's other conditions may have failed; then nothing will end the control, so it is removed here.
        if (!skills.IsSaving) dying.SetHardControl(EHardControlType.LimitDead, false);
    }

    private static void FillDamageInfo(Character target, Character user, uint value, bool hurts)
    {
        if (!hurts)
        {
            Battle.UpdateDamageInfo(user.code, treat: value);
            return;
        }
        Battle.UpdateDamageInfo(user.code, value, target.IsMonsterBoss() ? value : 0, hurtPlayer: target.IsPlayer() ? value : 0);
        Battle.UpdateDamageInfo(target.code, bruise: value);
    }

    // The player gains rage for every hundredth of its health that it loses.
    private static void CalcRage(Character target, uint damage)
    {
        if (!target.IsLocalPlayer() || target.MaxHP <= 0) return;
        var lost = target.BeAttackedHP + damage;
        var steps = MathF.Floor(lost / (target.MaxHP / 100f));
        var each = (float)(target.GetBattleProp(CharacterBattleAttribute.BeAttackRestRage)
            * (target.GetBattleProp(CharacterBattleAttribute.BeAttackAddRage) + Whole)) / Whole;
        target.CurrentRage += ToDamage((double)steps * each * (Scene.mapsettingData?.RageCor ?? 1));
        target.BeAttackedHP = lost - steps * target.MaxHP / 100f;
    }

    /// <summary>Lets a character die without a message from the server.</summary>
    public static void TriggerDead(Character dead, Character? killer)
    {
        if (dead.HasFlag(ECharacterFlag.Dead) || Scene.currentMapAI != EMapAI.NormalMain && !dead.IsCreateCharacter())
            return;
        if (killer != null) Battle.FillBattleFieldRank(killer.code, KillScore);
        dead.HandleDeadMsg(new GS2U_Dead { m_killerCode = killer?.code ?? 0 });
        Scene.ActiveDeadTrigger(dead);
        if (killer?.IsLocalPlayer() == true && dead.IsPlayer()) Battle.KillPlayer(dead.Name ?? "");
    }

    /// <summary>The damage of a skill to a machine.</summary>
    public static void GetDungeonTakeDamage(int machine, Object_Damage damage)
    {
        SetDamageResultType(ref damage.m_type, DamageType.Hit);
        damage.m_value = Dungeon_machineData.Get(machine)?.TakeDamage is [var least, var most, ..] ? ToDamage(Roll(least, most)) : 0;
    }
}
