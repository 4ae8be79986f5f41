/*
 * Builds casts from pooled parts, queues skill effects for loading and shifts running cool-downs.
 * Create looks up a factory by the skill's effect type, and that factory picks the hit stage by
 * m_effectTypeEx, from a pool if it is a plain one. Finished objects come back through the Push
 * methods. Preloading is spread out: PreloadSkill queues an ID, each UpdatePreloadSkill loads at
 * most one, and UnloadSKill takes it off the queue again.
 */
using VeRazov;
using ZuzOzidi;

namespace Mirad;

// Pooled casts, and preloading of skill effects.
public sealed partial class SkillManager
{
    private const int KeepForEver = int.MaxValue;
    private const int LightningKind = 6, TrackingKind = 2, ReturningKind = 3;

    private delegate SkillState CreateFunc(Skill skill);

    private readonly Dictionary<SkillEffectType, CreateFunc> m_createSkillFuncs = [];
    // Types without an entry use the default hit stage.
    private readonly Dictionary<int, CreateFunc> m_createNormalFuncs = [], m_createMissileFuncs = [];
    private readonly Stack<Skill> m_skillPool = [];
    private readonly Stack<Melee> m_meleePool = [];
    private readonly Stack<Missile> m_missilePool = [];
    /// <summary>
    /// Entries stay here after loading, so that a skill isn't queued twice and UnloadSKill can
    /// still find its prototype.
    /// </summary>
    private readonly List<PreloadSkillInfo> m_preloadSkillInfos = [];
    private static uint InstanceIdGen;

    private sealed class PreloadSkillInfo(uint skill)
    {
        public readonly uint skillID = skill;
        /// <summary>
        /// Null while the skill waits for its turn in UpdatePreloadSkill.
        /// </summary>
        public SkillProtoClient? skillProto;
    }

    /// <summary>
    /// Counts up before it returns, so the first ID is 1 and not 0, which is
    /// Skill.InvalidInstanceId.
    /// </summary>
    public static uint GenInstanceId() => ++InstanceIdGen;

    /// <summary>False for a skill without an action, which has no type.</summary>
    public bool CanCast(SkillProtoClient? skill) => skill != null && m_createSkillFuncs.ContainsKey(skill.m_effectType);

    /// <summary>A cast that hasn't started yet; null for a type that can't be cast.</summary>
    public Skill? Create(Character owner, uint instId, SkillProtoClient skillDef)
    {
        // Looked up before the pool is touched, so an unknown type takes no cast out of it.
        if (!m_createSkillFuncs.TryGetValue(skillDef.m_effectType, out var create)) return null;
        if (!m_skillPool.TryPop(out var skill)) skill = new Skill();
        // Has to come before create, because CreateState reads the skill's SkillDef.
        skill.New(owner, instId, skillDef);
        var state = create(skill);
        state.New(skill);
        skill.SetState(state);
        return skill;
    }

    /// <summary>
    /// Until this has run, CanCast is false and Create returns null for every skill.
    /// </summary>
    private void RegisterSkills()
    {
        m_createSkillFuncs[SkillEffectType.Melee] = skill => CreateState(skill, m_createNormalFuncs, m_meleePool);
        m_createSkillFuncs[SkillEffectType.Missile] = skill => CreateState(skill, m_createMissileFuncs, m_missilePool);
        m_createSkillFuncs[SkillEffectType.Collide] = _ => new Collide();
        m_createNormalFuncs[LightningKind] = _ => new ChainLightning();
        m_createMissileFuncs[TrackingKind] = _ => new TrackMissile();
        m_createMissileFuncs[ReturningKind] = _ => new ReturnMissile();
    }

    /// <summary>
    /// The same m_effectTypeEx means different things per table: 2 gives a TrackMissile for a
    /// missile skill, but a plain Melee for a melee one, whose table only knows 6.
    /// </summary>
    private static SkillState CreateState<T>(Skill skill, Dictionary<int, CreateFunc> kinds, Stack<T> plain) where T : SkillState, new() =>
        kinds.TryGetValue(skill.SkillDef!.m_effectTypeEx, out var create) ? create(skill) : plain.TryPop(out var state) ? state : new T();

    public void PushSkill(Skill? skill)
    {
        if (skill != null) m_skillPool.Push(skill);
    }

    // Only the plain kinds are used again.
    public void PushMelee(Melee? melee)
    {
        // Compares the exact type, since a derived stage in this pool would later be handed out as
        // a plain one. Null fails the comparison too.
        if (melee?.GetType() == typeof(Melee)) m_meleePool.Push(melee);
    }

    public void PushMissile(Missile? missile)
    {
        if (missile?.GetType() == typeof(Missile)) m_missilePool.Push(missile);
    }

    /// <summary>Loads a skill's effects. Its sounds are only loaded when they are first played.</summary>
    /// <param name="lifeTrimTimes">How many trim passes their pools survive.</param>
    public void PreloadSkill(bool async, SkillProtoClient? proto, int lifeTrimTimes)
    {
        if (proto == null) return;
        foreach (var effects in (ReadOnlySpan<List<string>>)[proto.m_beAttackedVfxs, proto.m_vfxsName, proto.m_missileVfx])
            foreach (var effect in effects) Load(effect);
        Load(proto.m_recalVFX);

        void Load(string effect)
        {
            if (effect.Length > 0) VFXManager.Instance.PreloadPrefab(effect, true, async, true, lifeTrimTimes);
        }
    }

    /// <summary>Queues a skill, which is loaded in one of the next frames.</summary>
    public void PreloadSkill(uint skillId)
    {
        if (skillId != 0 && !m_preloadSkillInfos.Exists(info => info.skillID == skillId))
            m_preloadSkillInfos.Add(new PreloadSkillInfo(skillId));
    }

    public void UnloadSKill(uint skillId)
    {
        var place = skillId == 0 ? -1 : m_preloadSkillInfos.FindIndex(info => info.skillID == skillId);
        if (place < 0) return;
        // Goes through the effects once more with a life of 0 trim passes in place of KeepForEver.
        // A skill that was still waiting has no prototype, and nothing happens.
        PreloadSkill(false, m_preloadSkillInfos[place].skillProto, 0);
        m_preloadSkillInfos.RemoveAt(place);
    }

    /// <summary>Loads one of the queued skills.</summary>
    public void UpdatePreloadSkill()
    {
        for (var i = 0; i < m_preloadSkillInfos.Count; i++)
        {
            var info = m_preloadSkillInfos[i];
            if (info.skillProto != null) continue;
            info.skillProto = GetSkillProto(info.skillID);
            // An ID without a prototype is dropped, or it would be tried again in each call.
            // Removing inside the loop is fine because the method returns right after.
            if (info.skillProto == null) m_preloadSkillInfos.RemoveAt(i);
            else PreloadSkill(true, info.skillProto, KeepForEver);
            return;
        }
    }

    /// <summary>Extends (or shortens, below 0) the cool-down of the skill in one slot of a character's skill book.</summary>
    /// <param name="changTime">Milliseconds.</param>
    public void ChangeSkillCDTimeByIndex(Character? target, int index, int changTime)
    {
        if (target?.skillComponent is not { } skills || skills.FindProtoAt((SkillIndex)index) is not { } proto)
            return;
        var change = changTime / 1000f;
        if (skills.GetEnergyData(proto.m_id) is { } energy)
        {
            if (energy.m_totalTime <= 0) return;
            // Charges and the progress of the next one are joined into one span of seconds,
            // shifted, and split again. With 10 s per charge, 1 charge and 4 s of progress, a
            // change of 5000 gives 14 - 5 = 9: no charge and 9 s. A change of -8000 gives 22: 2
            // charges and 2 s.
            var total = Math.Clamp(energy.m_time + energy.m_totalTime * energy.m_count - change, 0, energy.m_maxCount * energy.m_totalTime);
            energy.m_count = (int)(total / energy.m_totalTime);
            energy.m_time = total - energy.m_totalTime * energy.m_count;
        }
        else if (skills.GetSkillCDItem(proto.m_id) is { } item)
        {
            // Here cd is the time left, so the change is added, not subtracted. With 3 s left of
            // 8, a change of 10000 stops at 8. Math.Max keeps the upper bound from falling below
            // 0, on which Clamp would throw.
            var left = Math.Clamp(item.cd + change, 0, Math.Max(proto.m_coolDown, 0));
            item.ChangeCD(left, proto.m_coolDown);
            if (proto.m_cdTeam > 0) skills.UpdateTeamCD_JustCD(proto.m_id, left);
        }
    }
}
