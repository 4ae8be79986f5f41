namespace VeRazov;

/// <summary>Throws one missile after each target that it can reach.</summary>
public sealed class TrackMissile : Missile
{
    public override void OnMissile(int index)
    {
        if (m_skill is not { } skill || Owner is not { } owner) return;
        skill.HitCount++;
        bool thrown = false;
        foreach (var target in skill.allTargets ?? [])
        {
            if (!CanAttack(owner, target)) continue;
            MissileTo(target, index);
            thrown = true;
        }
        if (!thrown) MissileToFace(index);
    }
}
