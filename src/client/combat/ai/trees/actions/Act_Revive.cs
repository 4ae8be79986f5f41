using Mirad;

namespace CharacterBT;

/// <summary>The newcomer's companion does not stay dead.</summary>
[NodeTip("复活站起来打呀！")]
public sealed class Act_Revive() : ActionNode(ActionType.Revive)
{
    public override EStatus Tick(float dt)
    {
        if (!Owner!.IsGuidePlayer() || !Owner.IsDead()) return EStatus.Success;
        Owner.OnRevive();
        Owner.SetBattleHP(Owner.MaxHP, HPUpdateType.Normal);
        return EStatus.Success;
    }
}
