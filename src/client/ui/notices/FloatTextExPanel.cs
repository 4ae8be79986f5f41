namespace Mirad;

/// <summary>Plays short texts over elements of the interface.</summary>
public sealed class FloatTextExPanel : UIScene
{
    /// <param name="delay">In seconds.</param>
    public void ShowText(string info, int showType, Transform? showRect, float delay) => Unbuilt.Report();
}
