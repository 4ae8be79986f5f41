using Mirad;
using Network.Messages;
using ZuzOzidi;

namespace VeRazov;

/// <summary>
/// A character's skill book. This file manages its content; the others look skills up, use them, and manage their cool-downs.
/// </summary>
public sealed partial class SkillComponent : EntityComponent
{
    private const int ShowTypes = 12;

    // Ids by show type, at 1 and up.
    private readonly List<uint>[] m_skill = [.. Enumerable.Range(0, ShowTypes + 1).Select(_ => new List<uint>())];
    private readonly Dictionary<uint, SkillData> m_skillData = [];
    private readonly SkillCache m_skillCache = new();
    // The character's own book, while it has that of another shape.
    private Dictionary<uint, SkillData>? _own;
    private List<SkillBase>? m_initCache;
    private List<BindSkillBase>? m_bindList;

    public SkillCache SkillCache => m_skillCache;

    /// <summary>The skills last sent by the server, and the buttons to which they are bound.</summary>
    public List<SkillBase>? InitCache => m_initCache;
    public List<BindSkillBase>? BindList => m_bindList;

    public override void SetOwner(Character owner)
    {
        base.SetOwner(owner);
        m_skillCache.SetOwner(owner);
    }

    /// <summary>Skills by id, for characters whose fight the client runs.</summary>
    public void Initialize(List<int> skills)
    {
        ClearSkill();
        foreach (var id in skills) Take((uint)id, 1, DefaultIndex);
        Order();
    }

    /// <summary>A player's skills.</summary>
    /// <param name="initCache">Stores the lists, so that <see cref="Reset"/> can restore them.</param>
    public void Initialize(List<SkillBase>? skills, List<BindSkillBase>? bind, bool initCache)
    {
        ClearSkill();
        ClearCDInfo(skills);
        foreach (var skill in skills ?? []) Take(skill.m_skill_id, skill.m_skill_level, _ => (SkillIndex)skill.m_index);
        Order();
        if (initCache) (m_initCache, m_bindList) = (skills, bind);
        OnTriggerSkill(ETriggerSkillType.EnterMap);
        RefreshUse();
    }

    /// <summary>Skills with their corrections, for characters that this client controls on the server's behalf.</summary>
    public void Initialize(List<SkillFix> skills)
    {
        ClearSkill();
        var mirror = m_owner?.GetCharacterType() == (int)CharacterType.MirrorPlayer;
        foreach (var skill in skills)
            Take(skill.m_skillID, (int)skill.m_level, proto => mirror ? (SkillIndex)skill.m_skill_index : DefaultIndex(proto));
        Order();
    }

    /// <param name="transType">1 for shapes with a fixed set of buttons; for others the buttons are filled in order.</param>
    public void InitializeTransform(List<int>? skills, sbyte transType)
    {
        var own = _own ?? new(m_skillData);
        ClearSkill();
        _own = own;
        for (var i = 0; i < skills?.Count; i++)
        {
            var next = SkillIndex.DragonBase + i;
            Take((uint)skills[i], 1, proto => transType != 1 ? next : proto.m_showType switch
            {
                SkillShowType.BaseSkill => SkillIndex.DragonBase,
                SkillShowType.ActiveSkill => SkillIndex.DragonActive1,
                _ => SkillIndex.None,
            });
        }
        Order();
    }

    /// <summary>Restores the character's own skills after a transformation.</summary>
    public void Reset()
    {
        if (m_initCache == null) return;
        ClearSkill();
        foreach (var skill in m_initCache)
            if (skill != null) Take(skill.m_skill_id, skill.m_skill_level, _ => (SkillIndex)skill.m_index);
        LoadRollSkill();
        InitLastSkill();
        if (m_owner?.IsLocalPlayer() == true) GameSceneManager.Instance.FixSkill(SkillManager.Instance.SkillFixData);
        m_owner?.InitPrivateCinematic("");
        RefreshUse();
    }

    private static SkillIndex DefaultIndex(SkillProtoClient proto) => proto.m_showType switch
    {
        SkillShowType.BaseSkill => SkillIndex.Base,
        SkillShowType.ActiveSkill => SkillIndex.Active1,
        _ => SkillIndex.None,
    };

    private void Take(uint id, int level, Func<SkillProtoClient, SkillIndex> index)
    {
        InitSkillData(id);
        if (GetSkillProto(id, level) is { } proto && m_skillData.TryGetValue(id, out var data))
            data.m_index = index(proto);
    }

    private void Order()
    {
        SortSkill();
        InitLastSkill();
    }

    // The automatic battle's settings belong to the buttons, so they have to be applied again.
    private void RefreshUse()
    {
        if (m_owner?.IsLocalPlayer() != true) return;
        GameSceneManager.Instance.RefreshSkillAutoUseCallBack();
        GameSceneManager.Instance.RefreshSkillUsePriorityCallBack();
    }

    public void SortSkill()
    {
        foreach (var list in m_skill) list.Sort();
    }

    public void InitSkillData(uint id) => m_skillData.TryAdd(id, new SkillData());

    /// <summary>Does nothing if the skill isn't in the book.</summary>
    public void InitSkillIndex(uint id, SkillIndex index)
    {
        if (m_skillData.TryGetValue(id, out var data)) data.m_index = index;
    }

    /// <summary>Null if the skill isn't in the book.</summary>
    public SkillProtoClient? FindSkillProto(uint id) => m_skillData.GetValueOrDefault(id)?.m_proto;

    /// <summary>Returns the skill, and adds it to the book if necessary.</summary>
    /// <param name="level">Only used the first time.</param>
    public SkillProtoClient? GetSkillProto(uint id, int level) => FindSkillProto(id) ?? AddSkill(id, level);

    public SkillProtoClient? AddSkill(uint id, int level)
    {
        var proto = SkillManager.Instance.LoadSkillProto(id, level);
        if (proto != null) AddSkill(proto);
        return proto;
    }

    public void AddSkill(SkillProtoClient proto)
    {
        if (proto.m_showType is < SkillShowType.BaseSkill or > SkillShowType.Pet) return;
        var list = m_skill[(int)proto.m_showType];
        if (!list.Contains(proto.m_id)) list.Add(proto.m_id);
        InitSkillCD(proto);
        AddProto(proto);
    }

    /// <summary>Replaces a skill's prototype.</summary>
    public void AddProto(SkillProtoClient proto)
    {
        InitSkillData(proto.m_id);
        m_skillData[proto.m_id].m_proto = proto;
        InitSkillCount(proto);
    }

    /// <summary>Rebuilds a skill with the server's corrections. It may be one that only other skills trigger.</summary>
    public void FixSkill(uint skill, List<uint>? fixes)
    {
        if (GetSkillProto(skill, 1) == null || SkillManager.Instance.LoadSkillProto(skill) is not { } proto) return;
        SkillManager.Instance.SkillFix(proto, fixes);
        AddProto(proto);
    }

    /// <summary>The roll skills that all characters of the owner's kind have.</summary>
    public void LoadRollSkill()
    {
        foreach (var entry in globalSetupTextData.Get("RollSkillPara")?.Param2 ?? [])
        {
            if (entry is not [var kind, var first, var second, ..] || kind != m_owner?.dataId) continue;
            Take((uint)first, 1, _ => SkillIndex.Roll);
            Take((uint)second, 1, _ => SkillIndex.Roll);
        }
    }

    private void ClearSkill()
    {
        // The saving skill would have ended this control.
        if (IsSaving) m_owner?.SetHardControl(EHardControlType.LimitDead, false);
        foreach (var list in m_skill) list.Clear();
        m_skillData.Clear();
        _own = null;
        m_passivityCache.Clear();
        _firing.Clear();
    }

    /// <summary>Ends everything that is being cast, and forgets the marked position.</summary>
    public void EndCasts()
    {
        m_skillCache.ClearSkill();
        m_passivityCache.Clear();
        ClearRecalData();
    }

    public void Destroy()
    {
        EndCasts();
        ClearSkill();
        m_skillCDInfo.Clear();
        m_teamCDInfo.Clear();
        m_energyData.Clear();
        _silenced.Clear();
        m_initCache = null;
        m_bindList = null;
    }

    public void Tick(float elapsedTime)
    {
        if (!GameSceneManager.Instance.IsCombatWait) UpdateSkillCD(elapsedTime);
        UpdateSkillData(elapsedTime);
        m_skillCache.Tick(elapsedTime);
        CastPassiveSkills();
        if (m_recal is { } point && WallClock.Now > point.m_time) ClearRecalData();
    }

    private void UpdateSkillData(float dt)
    {
        // Also the charges of skills that another shape lacks.
        foreach (var id in m_energyData.Keys) UpdateTime(id, dt);
        foreach (var data in m_skillData.Values) data.m_ready?.Update(dt);
    }
}
