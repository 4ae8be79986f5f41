namespace Mirad;

/// <summary>A line in a panel that grows along its x axis from the centre of one widget to the edge of another. Both need the same parent.</summary>
public sealed class VFXLineHelper : Behaviour
{
    private Vector3 originScale;
    private Transform? mStartTrans, mEndTrans;
    private LuaFunction? mEndFunc;
    private float mSpeed = 1, mScaleFactor, mOffsetScaleX;
    private float mTwoPosDis, mLineMaxDis, mLineScaleGrow;
    private bool mBMaxLine;

    protected override void OnCreated() => Transform.LocalScale = originScale = Transform.LocalScale.SetX(0);

    protected override void OnDisabled() => mStartTrans = mEndTrans = null;

    /// <param name="scaleFactor">The line's scale for one canvas unit.</param>
    /// <param name="speed">Units of the canvas in each frame.</param>
    /// <param name="bMaxLine">The line has its full length at once, and the callback isn't called.</param>
    public void StartTransPos(Transform startTrans, Transform endTrans, LuaFunction? endFunc, float scaleFactor, float speed,
        float offsetScaleX, bool bMaxLine)
    {
        (mStartTrans, mEndTrans, mEndFunc) = (startTrans, endTrans, endFunc);
        (mScaleFactor, mSpeed, mOffsetScaleX, mBMaxLine, mLineScaleGrow) = (scaleFactor, speed, offsetScaleX, bMaxLine, 0);
        InitLineCenter2BorderBaseData(startTrans, endTrans);
    }

    private void InitLineCenter2BorderBaseData(Transform start, Transform end)
    {
        PointAlong(end.LocalPosition * end.WorldScale.x - start.LocalPosition * start.WorldScale.x);
        mLineMaxDis = Math.Abs(mTwoPosDis - RadiusOf(start) - RadiusOf(end)) + RadiusOf(start);

        static float RadiusOf(Transform widget) => widget is RectTransform box ? Math.Abs(box.WorldScale.x * box.Rect.Width / 2) : 0;
    }

    /// <summary>To be called after the start: the line then ends at the centre of the second widget.</summary>
    public void InitLineCenter2CenterBaseData()
    {
        if (mStartTrans == null || mEndTrans == null) return;
        PointAlong(mEndTrans.LocalPosition - mStartTrans.LocalPosition);
        mLineMaxDis = mTwoPosDis;
    }

    private void PointAlong(Vector2 way)
    {
        Transform.Rotation = Quaternion.AngleAxis(float.RadiansToDegrees(MathF.Atan2(way.y, way.x)), Vector3.Forward);
        mTwoPosDis = way.Length;
    }

    protected override void OnLateFrame()
    {
        if (mStartTrans != null && mEndTrans != null) ExcuteLineGrow(mLineMaxDis / mStartTrans.WorldScale.x);
    }

    private void ExcuteLineGrow(float whole)
    {
        mLineScaleGrow = mBMaxLine ? whole : Math.Min(mLineScaleGrow + mSpeed, whole);
        Transform.LocalScale = originScale.SetX(mLineScaleGrow * mScaleFactor - mOffsetScaleX);
        if (mLineScaleGrow < whole) return;
        mStartTrans = mEndTrans = null;
        if (!mBMaxLine) mEndFunc?.Tell();
    }
}
