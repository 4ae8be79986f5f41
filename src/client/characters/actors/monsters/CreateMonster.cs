using Mirad;
using Mirad.Maths;
using ZuzOzidi;

namespace VeRazov;

/// <summary>Created by the client, as the target in a skill demonstration or for the idle fight. A behaviour tree controls it.</summary>
public class CreateMonster : SingleMonster
{
    public override bool IsCreateCharacter() => true;

    protected override bool BelongsToMap => false;

    public override bool InitializeCustom(EntityInitInfo info)
    {
        InitBehaviorTree();
        return base.InitializeCustom(info);
    }

    public override bool PlayBirthEffect()
    {
        InitStateAutomat();
        return true;
    }

    protected override bool LoadBornCinematic() => false;

    // Whoever creates it passes the map.
    protected override void InitBattleProp() { }

    /// <summary>Sets the attributes that it would have in that dungeon.</summary>
    public void InitBattleProp(uint mapID)
    {
        if (MonsterBaseData == null) return;
        MaxHP = TakeAttributes(CombatUtils.GetMonsterAttr(dataId, mapID) ?? []);
        SetBattleHP(MaxHP, HPUpdateType.Normal);
    }

    // Its stage is not on the map's ground, so there is no path to search.
    public override ActionCmd? MoveTo(Vector3 target, float height)
    {
        if (Path2dPool.sharedInstance.Allocate(2) is not { } path) return null;
        path.Add(position2d);
        path.Add(target.ToVector2());
        var action = MoveTo(path, height);
        Path2dPool.sharedInstance.Free(ref path!);
        return action;
    }

    public override float UseSkill(uint id, List<ulong>? target = null, uint serial = 0) =>
        StartsNow(id) is not 0 and var next ? base.UseSkill(next, target, serial) : 0;

    public override float UseSkill(uint id, Character? target) => StartsNow(id) is not 0 and var next ? base.UseSkill(next, target) : 0;

    /// <summary>The skill of the combo to cast now; 0 when it is refused, or has to wait until the running skill ends.</summary>
    private uint StartsNow(uint id)
    {
        if (skillComponent is not { } skills || skills.GetSkillProto(id, 1) is not { m_showType: var type }) return 0;
        var next = skills.GetNextSkillID(id);
        if (CurrentSkill is not { } running) return !IsUseSkilling() && IsCanUseSkill() ? next : 0;
        if (type == SkillShowType.ActiveSkill && skills.IsBaseSkillId(running.SkillID))
        {
            running.SetWillBreak(true);
            return next;
        }
        if (type is SkillShowType.BaseSkill or SkillShowType.ActiveSkill) running.SetChangeSkillID(next);
        return 0;
    }
}
