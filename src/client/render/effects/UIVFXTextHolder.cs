namespace Mirad;

/// <summary>The parent of a text in an effect; it has its own canvas, so that the text is drawn above the panel.</summary>
public sealed class UIVFXTextHolder : Behaviour
{
    private Canvas? canvas;

    public void SetScaleSize(float x, float y, float z) => Transform.LocalScale = new Vector3(x, y, z);

    public void SetCanvasOrder(int order)
    {
        if (canvas == null) canvas = GameObject.Get<Canvas>();
        if (canvas == null) return;
        canvas.OverrideSorting = true;
        canvas.SortingOrder = order;
    }
}
