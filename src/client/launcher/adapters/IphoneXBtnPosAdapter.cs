namespace Mirad;

/// <summary>Moves a button at the edge of the screen away from the cut-out.</summary>
public sealed class IphoneXBtnPosAdapter : CutoutAdapter
{
    /// <summary>Keeps the position of the first orientation when the device is turned.</summary>
    public bool onlyAwakeValid;

    // The original layout. Each turn of the device starts from it, so that offsets do not add up.
    private Vector3 mLocalPos, mAchorPos;
    private Vector2 mAchorMin, mAchorMax;
    private RectTransform? mAchorRecTrans;

    protected override void OnCreated()
    {
        (mLocalPos, mAchorRecTrans) = (Transform.LocalPosition, Transform as RectTransform);
        if (mAchorRecTrans != null)
            (mAchorMin, mAchorMax, mAchorPos) = (mAchorRecTrans.AnchorMin, mAchorRecTrans.AnchorMax, mAchorRecTrans.AnchoredPosition3D);
        if (HasTurned()) RefreshBtnPos(Screen.Orientation);
    }

    protected override void OnFrame()
    {
        if (!onlyAwakeValid && HasTurned()) RefreshBtnPos(Screen.Orientation);
    }

    private void RefreshBtnPos(ScreenOrientation orientation)
    {
        var (left, right) = Hidden(orientation);
        if (mAchorRecTrans == null)
            Transform.LocalPosition = mLocalPos + Vector3.Right * (mLocalPos.x < Screen.Width / 2 ? left : -right);
        else if (mAchorMin.x is 0 or 1 && (mAchorMin.x == mAchorMax.x || mAchorMin.y == mAchorMax.y))
            mAchorRecTrans.AnchoredPosition3D = mAchorPos + Vector3.Right * (mAchorMin.x == 0 ? left : -right);
    }
}
