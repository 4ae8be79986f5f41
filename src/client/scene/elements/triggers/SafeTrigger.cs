namespace MapElement;

/// <summary>A place without fights. Nothing happens when somebody comes or goes.</summary>
public sealed class SafeTrigger : ShapedElement
{
    public override ESceneElementType GetElementType() => ESceneElementType.SafeTrigger;

    protected override bool IsChecked => false;

    protected override bool TakesAnyCollider => true;

    protected override void OnInitilaize() => InitCollider();
}
