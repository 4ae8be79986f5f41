/*
 * Each launch adds one to the skill's hit count, then sends a missile to every target CanAttack
 * accepts and binds collision handling to those that were created; if none is accepted,
 * MissileToFace runs once instead.
 */
namespace VeRazov;

/// <summary>Throws one homing missile at each target in range.</summary>
public sealed class TrackMissile : Missile
{
    public override void OnMissile(int index)
    {
        if (m_skill is not { } skill) return;
        skill.HitCount++;
        NormalMissile(index);
    }

    private void NormalMissile(int index)
    {
        if (m_skill is not { allTargets: var targets } skill || Owner is not { } owner) return;
        var thrown = false;
        for (var i = 0; i < targets?.Count; i++)
        {
            if (!CanAttack(owner, targets[i])) continue;
            if (MissileTo(targets[i], index) is { } missile) skill.BindCollisionHandler(missile, targets[i]);
            // Set even when MissileTo returns null, so the fallback depends only on attackable
            // targets.
            thrown = true;
        }
        if (!thrown) MissileToFace(index);
    }
}
