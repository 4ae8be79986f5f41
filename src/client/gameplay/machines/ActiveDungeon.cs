using VeRazov;
using ZuzOzidi;

namespace Mirad;

/// <summary>A machine that acts on its own, and can't be destroyed.</summary>
public abstract class ActiveDungeon : Dungeon
{
    public override int GetCharacterType() => (int)CharacterType.ActiveDungeon;

    public override bool SetupStateAutomat()
    {
        AddStates(new SA_SpecialIdle(), new SA_UseSkill());
        return true;
    }

    protected override void InitDungeon(EntityInitInfo info) => LoadIdleEffect();
}
