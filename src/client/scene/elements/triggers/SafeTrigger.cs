namespace MapElement;

/// <summary>A place where fighting isn't allowed. Entering and leaving it triggers nothing.</summary>
public sealed class SafeTrigger : ShapedElement
{
    public override ESceneElementType GetElementType() => ESceneElementType.SafeTrigger;

    protected override bool IsChecked => false;

    protected override bool TakesAnyCollider => true;

    protected override void OnInitilaize() => InitCollider();
}
