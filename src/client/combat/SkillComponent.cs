/*
 * Groups the skills of one character: setup, casting, cooldowns and lookups. It stores only the
 * owner and a cache of casts; the other members pass their calls to Unbuilt.Report. The owner
 * arrives through SetOwner and not through a constructor.
 */
using Network.Messages;
using ZuzOzidi;
using Mirad;

namespace VeRazov;

/// <summary>The skills of one character.</summary>
public partial class SkillComponent
{
    /// <summary>
    /// Null until SetOwner has been called, so code that runs earlier has to allow for that.
    /// </summary>
    public Character? Owner { get; private set; }
    /// <summary>
    /// Created with the component and never replaced, so a reference to it stays valid when the
    /// owner changes.
    /// </summary>
    public SkillCache SkillCache { get; } = new();
    public bool HasCinematicSkill => Unbuilt.Report<bool>();

    /// <summary>
    /// A second call replaces the owner and leaves SkillCache as it is.
    /// </summary>
    public void SetOwner(Character owner) => Owner = owner;
    public void Tick(float dt) => Unbuilt.Report();
    public void Reset() => Unbuilt.Report();
    public void Destroy() => Unbuilt.Report();
    public void ClearSkillCD() => Unbuilt.Report();
    public void ClearRecalData() => Unbuilt.Report();
    public void Initialize(List<SkillBase> skills, List<BindSkillBase> bound, bool keep) => Unbuilt.Report();
    public void InitializeTransform(List<int> skills, sbyte kind) => Unbuilt.Report();
    public void AddSkill(uint id, int level) => Unbuilt.Report();
    /// <summary>
    /// Needs a level beside the id, unlike the method of the same name in SkillManager, and may
    /// return null.
    /// </summary>
    public SkillProtoClient? GetSkillProto(uint id, int level) => Unbuilt.Report<SkillProtoClient?>();
    public uint GetNextSkillID(uint id) => Unbuilt.Report<uint>();
    public IEnumerable<uint> CinematicSkills() => Unbuilt.Report<uint[]>();
    public bool IsPassivitySkill(uint id) => Unbuilt.Report<bool>();
    public bool IsPetSkill(uint id) => Unbuilt.Report<bool>();
    public bool IsRelicSkill(uint id) => Unbuilt.Report<bool>();
    /// <summary>
    /// Null is a possible answer, so check it before using the command.
    /// </summary>
    public ActionCmd? UseSkillServer(uint id, List<ulong>? targets, Vector2 direction) => Unbuilt.Report<ActionCmd?>();
    public void UseSkillSuccess(uint id) => Unbuilt.Report();
    public void FixSkill(uint skill, List<uint>? fixes) => Unbuilt.Report();
    public void InitSkillIndex(uint skill) => Unbuilt.Report();
    public Skill? GetBoundSkill(int slot) => Unbuilt.Report<Skill?>();
}
