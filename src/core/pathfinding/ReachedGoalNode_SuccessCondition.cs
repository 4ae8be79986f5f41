/*
 * Met only by the very node object passed to SetGoal, not by an equal one.
 */
namespace Trevan;

public sealed class ReachedGoalNode_SuccessCondition : SuccessCondition
{
    private Node? m_goalNode;

    public void SetGoal(Node goalNode) => m_goalNode = goalNode;

    public override bool Evaluate(Node currentNode) => ReferenceEquals(currentNode, m_goalNode);
}
