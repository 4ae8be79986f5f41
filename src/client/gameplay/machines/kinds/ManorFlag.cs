/*
 * Labels the flag with the guild's name, forwards state changes to Switch and adds a fall effect
 * to the base class's death handling.
 */
using ZuzOzidi;

namespace Mirad;

/// <summary>The flag of the guild that owns the wild manor.</summary>
public sealed class ManorFlag : PassiveDungeon
{
    public override MachineType GetDungeonType() => MachineType.ManorFlag;

    protected override void InitRelatedAttributes(EntityInitInfo baseInfo)
    {
        base.InitRelatedAttributes(baseInfo);
        // The name is composed during setup, so m_guildName must be filled in before then.
        Name = BattleManager.Instance.m_guildName + LuaCallCS.String0("BranchAuto1479");
    }

    public override void UpdateState(sbyte state) => Switch(state);

    public override void Dead()
    {
        base.Dead();
        PlayFallEffect();
    }
}
