/*
 * Goes through the owner's target list for ForceType and looks for a living entity closer than
 * DisLimit to the character that GetCheckTarget returns.
 */
using Mirad;

namespace CharacterBT;

/// <summary>Is somebody of that relation near?</summary>
[NodeTip("距离内类型目标数量 > 0")]
public sealed class Con_HaveForce() : Condition(ConditionType.HaveForce)
{
    [EditorNode("目标类型", typeof(Force))]
    public int ForceType;
    [EditorNode("检测距离")]
    public float DisLimit = 100;

    public override EStatus Tick(float dt)
    {
        // Without a centre nobody is found, which IsNegation turns into Success.
        if (GetCheckTarget() is not { } middle) return Found(false);
        // The list holds codes, and one whose entity isn't in the scene is skipped.
        foreach (var code in Owner!.GetTargetList(ForceType))
            if (Scene.FindEntity(code) is { } other && !other.IsDead() && other.GetDistance2d(middle.position) < DisLimit)
                return Found(true);
        return Found(false);
    }

    protected internal override void Exchange(NodeStream stream)
    {
        base.Exchange(stream);
        stream.Value(ref ForceType);
        stream.Value(ref DisLimit);
    }
}
