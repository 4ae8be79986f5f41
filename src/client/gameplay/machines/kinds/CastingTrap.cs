namespace Mirad;

/// <summary>A trap that casts its skill at a player who steps into it.</summary>
public abstract class CastingTrap : PassiveDungeon
{
    public override bool SetupStateAutomat()
    {
        AddStates(new SA_Idle(), new SA_UseSkill());
        return true;
    }
}
