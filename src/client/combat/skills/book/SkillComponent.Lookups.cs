using Mirad;

namespace VeRazov;

// Which skill is in which place?
public sealed partial class SkillComponent
{
    /// <summary>The skills of a type in a group of slots. The list is pooled, and the caller has to return it.</summary>
    public List<uint> GetSkills(SkillShowType showType, SkillIndexType indexType, RelicElementType elementType = RelicElementType.None)
    {
        var found = ListPool<uint>.Get();
        foreach (var id in m_skill[(int)showType])
            if (SearchSkills(indexType, showType, id, elementType)) found.Add(id);
        return found;
    }

    /// <summary>Adds the skills of a type that can be cast now, each at the current step of its combo.</summary>
    /// <param name="isUseful">Leaves out the skills for which it returns false.</param>
    public void AddReady(List<uint> ready, SkillShowType showType, SkillIndexType indexType, Func<uint, bool>? isUseful = null)
    {
        var known = GetSkills(showType, indexType);
        foreach (var skill in known) AddReady(ready, skill, isUseful);
        ListPool<uint>.Release(known);
    }

    public void AddReady(List<uint> ready, uint skill, Func<uint, bool>? isUseful = null)
    {
        var next = GetNextSkillID(skill);
        if (IsCanUseSkill(next) == EUseSkillError.None && isUseful?.Invoke(next) != false) ready.Add(next);
    }

    /// <summary>The first skill with the longest cool-down; 0 when none has a cool-down.</summary>
    public uint Strongest(List<uint> skills)
    {
        (uint chosen, float longest) = (0, 0);
        foreach (var skill in skills)
            if (GetSkillProto(skill, 1) is { } proto && proto.m_coolDown > longest)
                (chosen, longest) = (skill, proto.m_coolDown);
        return chosen;
    }

    public bool SearchSkills(SkillIndexType indexType, SkillShowType showType, uint id, RelicElementType elementType)
    {
        var place = GetSkillIndex(id);
        return indexType switch
        {
            SkillIndexType.All => true,
            SkillIndexType.Self => showType switch
            {
                SkillShowType.BaseSkill => place == SkillIndex.Base,
                SkillShowType.ActiveSkill => place is >= SkillIndex.Active1 and <= SkillIndex.Active4
                    or >= SkillIndex.OccupationSkill1 and <= SkillIndex.OccupationSkill3,
                SkillShowType.XPSkill => place == SkillIndex.XP,
                _ => false,
            },
            SkillIndexType.Transform => showType switch
            {
                SkillShowType.BaseSkill => place == SkillIndex.DragonBase,
                SkillShowType.ActiveSkill => place is >= SkillIndex.DragonActive1 and <= SkillIndex.DragonPublic or SkillIndex.DragonActive3,
                _ => false,
            },
            SkillIndexType.Pet => showType == SkillShowType.ReforceSkill
                ? place == SkillIndex.PetHelp : place is >= SkillIndex.PetBase and <= SkillIndex.PetActive2,
            SkillIndexType.Relic => elementType != RelicElementType.None && place == SkillIndex.Holy1Base + (int)elementType - 1,
            _ => false,
        };
    }

    /// <summary>The first skill of a type in one slot; 0 for none.</summary>
    public uint GetSkill(SkillShowType showType, SkillIndex place)
    {
        if (place == SkillIndex.None) return 0;
        foreach (var id in m_skill[(int)showType])
            if (GetSkillIndex(id) == place) return id;
        return 0;
    }

    /// <summary>All skills of a type in one slot, in a pooled list.</summary>
    public List<uint> GetSkillsForIndex(SkillShowType showType, SkillIndex place)
    {
        var found = ListPool<uint>.Get();
        if (place == SkillIndex.None) return found;
        foreach (var id in m_skill[(int)showType])
            if (GetSkillIndex(id) == place) found.Add(id);
        return found;
    }

    public uint GetBaseSkillID(SkillIndexType indexType, RelicElementType elementType = RelicElementType.None) =>
        First(SkillShowType.BaseSkill, indexType, elementType);

    /// <summary>0 without a skill of that kind.</summary>
    public uint First(SkillShowType showType, SkillIndexType indexType, RelicElementType elementType = RelicElementType.None)
    {
        foreach (var id in m_skill[(int)showType])
            if (SearchSkills(indexType, showType, id, elementType)) return id;
        return 0;
    }

    public SkillIndex GetSkillIndex(uint id) => GetSkillData(id)?.m_index ?? SkillIndex.None;

    public SkillData? GetSkillData(uint id) => m_skillData.GetValueOrDefault(id);

    public SkillData? GetSkillDataByIndex(SkillIndex place)
    {
        foreach (var data in m_skillData.Values)
            if (data.m_index == place) return data;
        return null;
    }

    /// <summary>The slot that is bound to a button.</summary>
    public SkillIndex GetSkillBindIndex(int button)
    {
        for (var i = 0; i < m_bindList?.Count; i++)
            if (m_bindList[i].m_bind_index == button) return (SkillIndex)m_bindList[i].m_skill_index;
        return SkillIndex.None;
    }

    /// <summary>The skill of a button; null if it has none.</summary>
    public SkillData? GetBoundSkill(int button) => GetSkillBindIndex(button) is not SkillIndex.None and var place ? GetSkillDataByIndex(place) : null;

    public uint XPSkill => GetSkill(SkillShowType.XPSkill, SkillIndex.XP);
    public uint ReinforceSkill => First(SkillShowType.ReforceSkill, SkillIndexType.Pet);
    public uint ForwardRollSkill => FirstOf(SkillShowType.ForwardRoll);
    public uint TeamSkill => FirstOf(SkillShowType.TeamSkill);
    public uint FlyForwardSkill => FirstRoll(SkillShowType.FlyForward);
    public uint MountForwardSkill => FirstRoll(SkillShowType.MountForward);
    public List<uint> PursuitSkills => m_skill[(int)SkillShowType.Pursuit];

    private uint FirstOf(SkillShowType showType) => m_skill[(int)showType] is [var first, ..] ? first : 0;

    private uint FirstRoll(SkillShowType showType)
    {
        if (m_skill[(int)showType].Count == 0) LoadRollSkill();
        return FirstOf(showType);
    }

    public bool IsBaseSkillId(uint id) => Shows(id) == SkillShowType.BaseSkill;
    public bool IsPassivitySkill(uint id) => Shows(id) == SkillShowType.PassiveSkill;
    public bool IsPetSkill(uint id) => Shows(id) is SkillShowType.ReforceSkill or SkillShowType.Pet;
    public bool IsRelicSkill(uint id) => Shows(id) == SkillShowType.Relic;

    private SkillShowType? Shows(uint id) => GetSkillProto(id, 1)?.m_showType;

    /// <summary>Is a skill waiting to be cast that saves its owner from death?</summary>
    public bool IsSaving => m_passivityCache.Exists(static cast => cast.Proto.SavesFromDeath);

    public bool HasCinematicSkill => CinematicSkills().Any();

    /// <summary>Skills with their own cinematic.</summary>
    public IEnumerable<uint> CinematicSkills() =>
        m_skillData.Where(entry => !string.IsNullOrEmpty(entry.Value.m_proto?.m_cinematic)).Select(entry => entry.Key).ToList();
}
