using Mirad;

namespace CharacterBT;

/// <summary>Revives the companion of new players when it has died.</summary>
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
