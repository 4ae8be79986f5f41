namespace CharacterBT;

/// <summary>Runs its child until that has succeeded once.</summary>
[NodeTip("只执行一次")]
public sealed class Dec_Once : Decorator
{
    private bool m_active;

    public override int NodeTypeEx() => DecoratorType.Once;

    public override EStatus Tick(float dt)
    {
        m_active = m_active || TickChild(dt) == EStatus.Success;
        return m_active ? EStatus.Success : EStatus.Failure;
    }
}
