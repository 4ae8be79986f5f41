/*
 * The top of a tree, saved with an ID and a name; it behaves like a selector, since Success ends
 * its round.
 */
namespace CharacterBT;

public sealed class BTRoot() : OrderedComposite(NodeType.Root, EStatus.Success)
{
    [EditorNode("唯一标示ID")]
    public int ID;
    [EditorNode("显示名称")]
    public string Name = "";

    protected internal override void Exchange(NodeStream stream)
    {
        base.Exchange(stream);
        stream.Value(ref ID);
        stream.Value(ref Name);
    }
}
