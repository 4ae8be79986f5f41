/*
 * Turns the yes or no of its subclasses into Success or Failure. Those that answer through Is
 * ignore IsNegation, and those that answer through Found obey it.
 */
namespace CharacterBT;

public abstract class Condition(int subtype) : Node
{
    private bool m_isNegation;

    /// <summary>Only used by conditions that search for something.</summary>
    [EditorNode("是否取反")]
    public bool IsNegation { get => m_isNegation; set => m_isNegation = value; }

    public override NodeType NodeType => NodeType.Condition;
    public override int NodeTypeEx() => subtype;

    protected static EStatus Is(bool so) => so ? EStatus.Success : EStatus.Failure;
    /// <summary>
    /// Works as an exclusive or: found without negation, or not found with it, gives Success.
    /// </summary>
    protected EStatus Found(bool found) => Is(found != IsNegation);

    protected internal override void Exchange(NodeStream stream)
    {
        base.Exchange(stream);
        stream.Value(ref m_isNegation);
    }
}
