namespace Trevan;

/// <summary>The termination condition of a search.</summary>
public abstract class SuccessCondition
{
    public abstract bool Evaluate(Node currentNode);
}
