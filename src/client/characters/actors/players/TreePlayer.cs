using Mirad;

namespace VeRazov;

/// <summary>A player created by this client and controlled by a behaviour tree. It is never pooled.</summary>
public abstract class TreePlayer : RemotePlayer
{
    /// <summary>Does it cast at the target that its behaviour tree has chosen? Otherwise its skills find their own targets.</summary>
    protected abstract bool Aims { get; }

    public void CreateBehaviorTree(int id) => FollowTree(id);

    public override void Update(float dt)
    {
        base.Update(dt);
        BT?.Tick(dt);
    }

    public override float UseSkill(uint id, List<ulong>? target = null, uint serial = 0) =>
        ChooseSkill(id, out var next) switch
        {
            SkillChoice.AsAsked => base.UseSkill(id, target, serial),
            SkillChoice.Next => base.UseSkill(next, Aims ? target : null, Aims ? serial : 0),
            SkillChoice.ByPet => m_pet!.UseSkill(id, Aims ? target : null, Aims ? serial : 0),
            _ => 0,
        };

    public override float UseSkill(uint id, Character? target) => ChooseSkill(id, out var next) switch
    {
        SkillChoice.AsAsked => base.UseSkill(id, target),
        // Where the server runs the map, a cast without a target would hit nobody.
        SkillChoice.Next => Aims ? base.UseSkill(next, target) : base.UseSkill(next, null, 0),
        SkillChoice.ByPet => m_pet!.UseSkill(id, Aims ? target : null),
        _ => 0,
    };

    public override void Uninitialize() => UninitializePlayer();
}
