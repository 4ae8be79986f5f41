namespace Mirad;

/// <summary>Moves a button at the edge of the screen away from the cut-out.</summary>
public sealed class IphoneXBtnPosAdapter : CutoutAdapter
{
    /// <summary>It stays where it was put at first, however the device is turned.</summary>
    public bool onlyAwakeValid;

    private Vector3 mLocalPos;
    private Vector3 mAchorPos;

    protected override void OnCreated()
    {
        mLocalPos = Transform.LocalPosition;
        if (Transform is RectTransform rect)
            mAchorPos = rect.AnchoredPosition3D;
        base.OnCreated();
    }

    protected override void OnFrame()
    {
        if (!onlyAwakeValid)
            base.OnFrame();
    }

    protected override void KeepClear(float left, float right)
    {
        if (Transform is not RectTransform rect)
            Transform.LocalPosition = mLocalPos + Vector3.Right * (mLocalPos.x < Screen.Width / 2 ? left : -right);
        else if (rect.AnchorMin.x is 0 or 1 && (rect.AnchorMin.x == rect.AnchorMax.x || rect.AnchorMin.y == rect.AnchorMax.y))
            rect.AnchoredPosition3D = mAchorPos + Vector3.Right * (rect.AnchorMin.x == 0 ? left : -right);
    }
}
