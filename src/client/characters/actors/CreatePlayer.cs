using ZuzOzidi;

namespace VeRazov;

/// <summary>The player that shows a skill, or fights for the user in the picture of a panel.</summary>
public sealed class CreatePlayer : TreePlayer
{
    const int Tree = 5;

    protected override bool Aims => false;

    public override bool IsCreateCharacter() => true;

    public override bool IsRemotePlayer() => false;

    public override bool InitializeCustom(EntityInitInfo baseInfo)
    {
        InitBehaviorTree();
        return base.InitializeCustom(baseInfo);
    }

    public override void InitBehaviorTree() => CreateBehaviorTree(Tree);

    public override bool PlayBirthEffect()
    {
        InitStateAutomat();
        return true;
    }
}
