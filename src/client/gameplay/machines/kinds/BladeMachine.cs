/*
 * Starts its trigger, clip, effect and looping sound after birth whatever its state is, and keeps
 * the trigger enabled so that each entry casts the skill again.
 */
using ZuzOzidi;

namespace Mirad;

/// <summary>Rotating blades, which hurt the player each time it steps into them.</summary>
public sealed class BladeMachine : CastingTrap
{
    private SoundSource? m_sound;

    public override MachineType GetDungeonType() => MachineType.Blade;

    protected override void InitDungeon(EntityInitInfo info)
    {
        AddSphereCollider();
        PlayAnimation(OwnClip, WrapMode.Loop, true, Fade);
        LoadIdleEffect();
        m_sound = SFXManager.Instance.Play3DSound(dungeonData.Sound, position, loop: true);
    }

    public override void OnTrigger() => CreateUseSkillAction(m_skillID);

    public override void Uninitialize()
    {
        // Comes before the base call, because the effect's place is read from the model.
        if (transform != null) LoadActiveEffect();
        SFXManager.Instance.StopSound(m_sound);
        m_sound = null;
        base.Uninitialize();
    }
}
