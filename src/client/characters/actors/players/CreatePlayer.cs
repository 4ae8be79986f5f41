using ZuzOzidi;

namespace VeRazov;

/// <summary>The player that demonstrates a skill, or fights in a panel while the real player is idle.</summary>
public sealed class CreatePlayer : TreePlayer
{
    private const int Tree = 5;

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
