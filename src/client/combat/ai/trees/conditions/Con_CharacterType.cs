/*
 * Compares the owner's own type with the chosen one. IsNegation has no effect, because the result
 * goes through Is and not Found.
 */
using Mirad;

namespace CharacterBT;

[NodeTip("自己是否是指定的类型")]
public sealed class Con_CharacterType() : Condition(ConditionType.CharacterType)
{
    [EditorNode("对象类型", typeof(CharacterType))]
    public int CharacterType;

    public override EStatus Tick(float dt) => Is(Owner!.GetCharacterType() == CharacterType);

    protected internal override void Exchange(NodeStream stream)
    {
        base.Exchange(stream);
        stream.Value(ref CharacterType);
    }
}
