namespace Mirad;

/// <summary>Shortens a list that spans the screen, so that it ends before the cut-out.</summary>
public sealed class IphoneXListRectAdapter : CutoutAdapter
{
    private RectTransform? listRectrans;

    protected override void OnCreated()
    {
        listRectrans = Get<ScrollRect>() != null ? Transform as RectTransform : null;
        OnFrame();
    }

    protected override void OnFrame()
    {
        if (HasTurned()) RefreshListRect(Screen.Orientation);
    }

    private void RefreshListRect(ScreenOrientation orientation)
    {
        if (listRectrans == null) return;
        var (left, right) = Hidden(orientation);
        (listRectrans.OffsetMin, listRectrans.OffsetMax) = (new(left, listRectrans.OffsetMin.y), new(-right, listRectrans.OffsetMax.y));
    }
}
