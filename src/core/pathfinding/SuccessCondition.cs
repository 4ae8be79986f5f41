namespace Trevan;

/// <summary>Tells a search when it may stop.</summary>
public abstract class SuccessCondition
{
    public abstract bool Evaluate(Node currentNode);
}
