using Mirad;

namespace VeRazov;

/// <summary>A basic skill: it hits at the times in its timeline.</summary>
public class Melee : SkillState
{
    public override void OnCollisionRecv(List<Character> targets, uint vfxID) => CalcHitTarget(targets, false, vfxID);

    protected override void Uninitialize()
    {
        base.Uninitialize();
        SkillManager.Instance.PushMelee(this);
    }
}
