/*
 * Searches the characters of one type for a living one closer than DisLimit to the character that
 * GetCheckTarget returns. Results go through Found, so IsNegation turns the question into whether
 * nobody is near.
 */
using Mirad;

namespace CharacterBT;

/// <summary>Is somebody of that kind near?</summary>
[NodeTip("指定距离角色数量 > 0")]
public sealed class Con_HaveCharacterType() : Condition(ConditionType.HaveCharacterType)
{
    [EditorNode("角色类型", typeof(CharacterType))]
    public int CharacterType;
    [EditorNode("检测距离")]
    public float DisLimit = 100;

    public override EStatus Tick(float dt)
    {
        // Having nothing to search counts as not found, which is a Success under IsNegation.
        if (GetCheckTarget() is not { } middle || Scene.GetCharacterWithType(CharacterType) is not { } others)
            return Found(false);
        foreach (var other in others)
            if (!other.IsDead() && other.GetDistance2d(middle.position) < DisLimit) return Found(true);
        return Found(false);
    }

    protected internal override void Exchange(NodeStream stream)
    {
        base.Exchange(stream);
        stream.Value(ref CharacterType);
        stream.Value(ref DisLimit);
    }
}
