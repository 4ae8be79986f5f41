using Mirad;

namespace VeRazov;

/// <summary>A plain skill: it hits when its timeline says so.</summary>
public class Melee : SkillState
{
    public override void OnCollisionRecv(List<Character> targets, uint vfxID) => CalcHitTarget(targets, false, vfxID);

    protected override void Uninitialize()
    {
        base.Uninitialize();
        SkillManager.Instance.PushMelee(this);
    }
}
