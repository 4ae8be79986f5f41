/*
 * Turns hits into what the player sees and into control over the character that was hit.
 * OnHandleAttackResult runs on the attacker, finds skill and target, and hands over to the
 * target's OnBeAttackedResponse, which shows the effect, stores attacker and direction, and then
 * picks a stun, another hard control or the BeAttacked state. HitResult and RecordDamage are
 * separate entries for numbers, skill triggers, health and star conditions. Running effects, the
 * stun's remaining time and the fighting state are kept in the character's Life. UpdateStun has to
 * be called with the elapsed time, or a hit's stun doesn't run out.
 */
using Mirad;
using Mirad.Engine;
using Mirad.Maths;
using Network;
using Network.Messages;
using ZuzOzidi;

namespace VeRazov;

// Effects of the character's hits on others, and of others' hits on it.
public partial class Character
{
    protected partial class Life
    {
        /// <summary>
        /// Set by attack skills that hit, and by the death message to the killer's code.
        /// </summary>
        public ulong Attacker;
        /// <summary>
        /// Lies flat on the ground: the hit's two-dimensional y becomes z, and y is 0.
        /// </summary>
        public Vector3 HitDirection;
        public float LostHP;
        public bool Fights;
        /// <summary>
        /// Renewed whenever the fighting state is set to true, even during a fight, so it tells the
        /// time of the last renewal and not of the beginning.
        /// </summary>
        public DateTime FightsSince;
        public readonly List<HitVFX> HitVFXs = [];
        /// <summary>Seconds left of a stun that only came from a hit.</summary>
        public float StunLeft;
    }

    /// <summary>
    /// The first is the period given to the queued reaction command, the second the length of a
    /// stun from a hit.
    /// </summary>
    private const float ReactionSeconds = 30, StunSeconds = 1.5f;

    /// <summary>A hit effect that is still playing on the character.</summary>
    public readonly record struct HitVFX(uint m_id, string m_vfxPath, double Since);

    /// <summary>Shows the result of one of this character's hits.</summary>
    public void HitResult(ulong targetCode, Object_Damage damageInfo)
    {
        if (GameSceneManager.Instance.FindEntity(targetCode) is not Character target) return;
        if (!target.IsDead()) HUDHelper.SetCombatMsg(this, target, damageInfo.m_type, damageInfo.m_value);
        // Anything but an attack, such as a cure, has shown its number by now and raises no
        // triggers.
        if (CombatUtils.GetDamageBaseType(damageInfo.m_type) != DamageBaseType.Attack) return;
        var kind = CombatUtils.GetDamageType(damageInfo.m_type);
        // Triggers are raised on the local player alone, once as attacker and once as target. If
        // it lands a critical hit on a monster, it gets Crit; if a monster lands one on it, it
        // gets BeAttack and then BeCrit.
        if (IsLocalPlayer()) Answer(this, ETriggerSkillType.BeMiss, ETriggerSkillType.BeBlock, ETriggerSkillType.Crit);
        if (!target.IsLocalPlayer()) return;
        // Raised before the kind is looked at, so a missed or parried attack counts as well.
        target.OnTriggerSkill(ETriggerSkillType.BeAttack);
        Answer(target, ETriggerSkillType.Miss, ETriggerSkillType.Block, ETriggerSkillType.BeCrit);

        void Answer(Character who, ETriggerSkillType missed, ETriggerSkillType blocked, ETriggerSkillType critical)
        {
            if (kind == DamageType.Miss) who.OnTriggerSkill(missed);
            if (kind == DamageType.Parry) who.OnTriggerSkill(blocked);
            if (kind == DamageType.Crit) who.OnTriggerSkill(critical);
        }
    }

    /// <summary>Applies a result that the client has computed.</summary>
    public void RecordDamage(Character? target, Skill skill, Object_Damage damage)
    {
        if (target == null) return;
        // The panels come first, then the health, and the star conditions last, because some of
        // those concern the health after this hit.
        UpdateUI(skill, damage);
        CombatUtils.CalcHP(this, target, damage, false, false);
        UpdateStarCondition(target, skill);
    }

    private void UpdateUI(Skill skill, Object_Damage damage)
    {
        // Besides the local player's own hits, those of a follower that this client controls are
        // shown.
        if (!IsLocalPlayer() && !(IsFollowObject() && IsLocal())) return;
        var panels = BattleUIManager.Instance;
        if (CombatUtils.GetDamageBaseType(damage.m_type) == DamageBaseType.Attack) panels.SkillHit(this, skill.SkillID, (int)damage.m_value);
        else panels.SkillCure(this, skill.SkillID, (int)damage.m_value);
    }

    /// <summary>
    /// Runs on the attacker: the boss and dungeon checks ask about this character, the others about
    /// the target.
    /// </summary>
    private void UpdateStarCondition(Character target, Skill skill)
    {
        var battle = BattleManager.Instance;
        if (target.IsMonster())
        {
            battle.UpdateStarCondition(EStarType.FriendHP, target.dataId);
            battle.UpdateStarCondition(EStarType.FriendLowHp, target.dataId);
        }
        if (!target.IsLocalPlayer()) return;
        battle.UpdateStarCondition(EStarType.HP, 0);
        battle.UpdateStarCondition(EStarType.LocalPlayerHP, 0);
        if (IsMonsterBoss() && skill.SkillDef is { m_bossEarly: true } warned)
            battle.UpdateStarCondition(EStarType.BossEarlyHit, warned.m_id);
        if (IsDungeon()) battle.UpdateStarCondition(EStarType.DungeonHit, 0);
    }

    /// <summary>One of this character's hits has reached a target.</summary>
    public void OnHandleAttackResult(AttackData data)
    {
        // An unknown skill, or a target that has left the scene or isn't a character, ends the
        // handling without any effect.
        if (skillComponent?.GetSkillProto(data.skillid, 1) is not { } skill) return;
        if (GameSceneManager.Instance.FindEntity(data.targetCode) is not Character target) return;
        // Counts targets reached, not skills used: one attack that reaches three characters adds
        // 3.
        if (IsLocalPlayer() && skill.m_skillEffect == ESkillEffect.Attack) BattleManager.Instance.HitCount++;
        // The rescue isn't broken off here; the server is told who hit whom, and its flags decide.
        if ((IsLocal() || IsMonster()) && target.HasServerFlag(EServerFlag.Help))
            NetSender.Instance.SendThreeHeavenRescueEvent(m_code, 2, target.code);
        AttackResult(target, data);
    }

    private void AttackResult(Character target, AttackData data) => target.OnBeAttackedResponse(m_code, data, 0);

    /// <summary>Shows how the character takes a hit.</summary>
    public virtual void OnBeAttackedResponse(ulong attackCode, AttackData data, int type)
    {
        if (GameSceneManager.Instance.FindEntity(attackCode) is not Character attacker) return;
        if (attacker.skillComponent?.GetSkillProto(data.skillid, 1) is not { } skill) return;
        // Comes before the check for attacks, so skills with another purpose show their effect on
        // the target too.
        PlayHitSfx(attacker, skill, data.index);
        if (skill.m_skillEffect != ESkillEffect.Attack) return;
        if (GameSceneManager.Instance.IsPvPGuide && IsLocalPlayer() && attacker.IsPlayer())
        {
            const int FirstBlood = 1527;
            // Must stay before the attacker is added, since the list would no longer be empty
            // afterwards and the talk would not start.
            if (_life.FightBackList.Count == 0) BattleUIManager.Instance.BossTalk(FirstBlood);
            AddToFightBackList(attackCode);
        }
        _life.Attacker = attackCode;
        _life.HitDirection = new Vector3(data.dir.x, 0, data.dir.y);
        BattleUIManager.Instance.HitBoss(this);
        var timeline = AnimationEventData.GetSkillData(skill.m_actionID);
        // Where IsMutilMap holds, the flash is limited to hits by the local player and hits on
        // bosses, except in the skill editor.
        if (timeline != null && !IsDead() && (!CombatUtils.IsMutilMap() || attacker.IsLocalPlayer() || IsMonsterBoss() || ClientProxy.UseSkillEditor))
            Blink(timeline.HitFlash);
        if (IsInState(EntityState.Dead))
        {
            // A dead character only has its death state refreshed. Attacker and direction are
            // already stored, and neither control nor a reaction follows.
            m_stateAutomat!.currentState!.Refresh(false);
            return;
        }
        if (IsLocalPlayer())
        {
            // The old value has to be read before the setter changes it. The first hit finds false
            // and returns below; the second finds true and goes on to the reaction.
            var fights = IsBattleState;
            IsBattleState = true;
            // The hit that starts a fight doesn't stagger the player.
            if (!fights) return;
        }
        // A transformed character shows effects and the flash, but is neither staggered nor
        // controlled by the hit.
        if (TransformID != 0) return;
        // Without a timeline or its list, or with an index outside it, the result is None. With
        // two entries, index 1 picks the second, while index 2 leads to the ordinary reaction.
        var control = data.index >= 0 && data.index < timeline?.BeAttackData?.Count ? timeline.BeAttackData[data.index].m_beAttackType switch
        {
            BeAttackType.Dizzy => EHardControlType.Dizzy,
            BeAttackType.Float => EHardControlType.Float,
            BeAttackType.LieDown => EHardControlType.LieDown,
            _ => EHardControlType.None,
        } : EHardControlType.None;
        // Only the stun has a countdown here; Float and LieDown are set without one and must be
        // ended elsewhere.
        if (control == EHardControlType.None) EnterBeAttackedState(attacker, data, timeline);
        else if (control == EHardControlType.Dizzy) Stun();
        else SetHardControl(control, true);
    }

    private void Stun()
    {
        // Who else has stunned the character also ends that.
        if (HasHardControl(EHardControlType.Dizzy) && _life.StunLeft <= 0) return;
        // Must come before the time is set, because SetHardControl zeroes StunLeft whenever Dizzy
        // is among its flags. In the opposite order the stun would have no countdown left to end
        // it.
        SetHardControl(EHardControlType.Dizzy, true);
        // A further hit starts the time again rather than adding to it: with 0.5 seconds left it
        // goes back to 1.5, not to 2.
        _life.StunLeft = StunSeconds;
    }

    private void UpdateStun(float dt)
    {
        // The time is reduced within the condition. With 0.02 left and a step of 0.05 it falls to
        // -0.03 and the stun is due to end. While a Swim buff lasts, the tiny positive rest keeps
        // the countdown alive, so that the next step asks again; zero would count as no stun from
        // a hit.
        if (_life.StunLeft <= 0 || (_life.StunLeft -= dt) > 0) return;
        // On the server's maps the end of a buff doesn't end the stun.
        if (GetBuffWithType((int)EBuffEffectType.Swim)) _life.StunLeft = float.Epsilon;
        else SetHardControl(EHardControlType.Dizzy, false);
    }

    private void PlayHitSfx(Character attacker, SkillProtoClient skill, int index)
    {
        if (CombatUtils.IsMutilMap() && !attacker.IsLocalPlayer() && !attacker.IsCreateCharacter()) return;
        if (skill.m_beAttackedVfxs is not { Count: > 0 } effects) return;
        // An index outside the list falls back to the first effect, so with two effects a fifth
        // hit still shows something.
        if (index < 0 || index >= effects.Count) index = 0;
        PlayBeAttackVFX(skill, index, effects[index]);
    }

    private void PlayBeAttackVFX(SkillProtoClient skill, int index, string effect)
    {
        // Slot and scale are read at the same index as the effect, so both lists must reach that
        // far. A missing scale list makes the comparison false and also ends here.
        if (effect.Length == 0 || index >= skill.m_beAttackedVfxSlots.Count || !(index < skill.m_beAttackedVfxScal?.Count))
            return;
        // One of each kind at a time.
        var known = ClientProxy.UseSkillEditor ? -1 : IndexOfHitEffect(effect);
        if (known >= 0)
        {
            // Several hits in one frame would look the same as one.
            if (_life.HitVFXs[known].Since == Common.GameTime.CurTime) return;
            // The effect goes before its entry, which holds the only id used to remove it.
            VFXManager.Instance.Remove(_life.HitVFXs[known].m_id);
            _life.HitVFXs.RemoveAt(known);
        }
        // The placeholder for an omitted effect would serve no purpose here, and a crowd takes hundreds of hits at once.
        if (!ShowsEffects) return;
        var id = PlayVFX(effect, skill.m_beAttackedVfxSlots[index], false, null, 1, skill.m_beAttackedVfxScal![index], false, null,
            skill.m_beAttackedVfxIsScaleForBody);
        // An id of 0 stands for no effect, so nothing is recorded that would have to be removed
        // later.
        if (id == 0) return;
        _life.HitVFXs.Add(new HitVFX(id, effect, Common.GameTime.CurTime));
        VFXManager.Instance.SetVFXLifeTrimTime(id, 1);
        RotateAtRandom(id, skill.m_beAttackedVFXRotation);
    }

    /// <summary>
    /// Compares exact paths and gives the position in the list, or -1 for none.
    /// </summary>
    private int IndexOfHitEffect(string path)
    {
        for (var i = 0; i < _life.HitVFXs.Count; i++)
            if (_life.HitVFXs[i].m_vfxPath == path) return i;
        return -1;
    }

    /// <param name="rotation">Three angles in degrees, and the range in which each varies.</param>
    internal static void RotateAtRandom(uint effect, List<float>? rotation)
    {
        // The pattern needs exactly five numbers; null or another length leaves the rotation as it
        // is. Each axis draws its own deviation: for 0, 90, 0, -10, 10 the y angle lies between 80
        // and 100.
        if (rotation is not [var x, var y, var z, var least, var most] || VFXManager.Instance.Get(effect)?.transform is not { } place)
            return;
        place.Rotation = Quaternion.Euler(new Vector3(x + Dice.Range(least, most), y + Dice.Range(least, most), z + Dice.Range(least, most)));
    }

    protected void EnterBeAttackedState(Character attacker, AttackData data, SkillConfigData? timeline)
    {
        // Riders and carried characters don't stagger, and without a state or an action controller
        // there is nothing to interrupt.
        if (IsOnMount() || IsOnCarrier() || m_stateAutomat?.currentState == null || m_actionController == null) return;
        if (IsInState(EntityState.BeAttacked))
        {
            // No second command is queued during a reaction. The new hit is written into the
            // present command first, so that the refreshed state can read it.
            Write(m_actionController.GetCmd(), data);
            m_stateAutomat.currentState.Refresh(false);
            return;
        }
        // A boss's hit can interrupt whatever the character is doing.
        var forced = timeline?.IsInBeAttackState == true && attacker.IsMonsterBoss() && _life.Skill is (null or { SkillDef.m_canBreak: true });
        // A forced reaction skips the checks for whether the state may change and whether an
        // action is about to start. A skill that can't be broken rules out force, and the hit then
        // has to pass those checks like any other.
        if (forced) BreakSkill();
        else if (!IsCanToState(SA_Condition.BeAttacked) || IsAboutToAct) return;
        var action = ActionCmd.New();
        ActionCmdEx.SetId(action, EActionCmdId.BeAttacked);
        action.m_period = ReactionSeconds;
        Write(action, data);
        // The present action is stopped before the reaction is queued, so that the two don't
        // compete.
        m_actionController.StopAction();
        QueueActionCmdController?.QueueActionImmediately(action);

        // Whoever reads the command must take index, skill id and direction in this order.
        static void Write(DataPayload payload, AttackData hit) =>
            payload.CreateWriter().Write(hit.index).Write(hit.skillid).Write(new Vector3(hit.dir.x, 0, hit.dir.y));
    }

    private void RemoveHitEffects()
    {
        // The ids are needed to remove the effects, so the list is emptied last.
        foreach (var effect in _life.HitVFXs) VFXManager.Instance.Remove(effect.m_id);
        _life.HitVFXs.Clear();
    }

    public bool IsBattleState
    {
        get => _life.Fights;
        set
        {
            // Stands before the comparison so that each further hit renews the time, although
            // nothing else changes.
            if (value) _life.FightsSince = WallClock.Now;
            if (value == _life.Fights) return;
            _life.Fights = value;
            // Called only on a real change and after the new value is stored, so an override that
            // reads the property sees the new state.
            BattleStateChange(!value, value);
        }
    }

    protected virtual void BattleStateChange(bool oldState, bool newState) { }

    /// <summary>From where the last hit came.</summary>
    public Vector3 AttackDir => _life.HitDirection;

    /// <summary>Health lost since rage was last gained; each hundredth of the health gives some.</summary>
    public float BeAttackedHP { get => _life.LostHP; set => _life.LostHP = value; }
}
