using VeRazov;

namespace Mirad;

/// <summary>Casts its skill at the player as often as possible, but only while it is visible.</summary>
public sealed class FireMachine : ActiveDungeon
{
    private float m_runTime;

    public override MachineType GetDungeonType() => MachineType.Fire;

    public override void Update(float dt)
    {
        base.Update(dt);
        if (!HasFlag(ECharacterFlag.Active) || !IsInView) return;
        m_runTime += dt;
        if (m_runTime >= m_activeTime && m_skillID != 0 && !skillComponent!.IsSkillWaitCD(m_skillID))
            CreateUseSkillAction(m_skillID);
    }
}
