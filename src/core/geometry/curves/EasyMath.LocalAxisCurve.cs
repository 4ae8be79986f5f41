using Mirad.Maths;

namespace Mirad;

public static partial class EasyMath
{
    /// <summary>Like its base class, but returns no position after it was cleared.</summary>
    public sealed class LocalAxisCurve(float totalCurveTime, Vector3 startPos, Vector3 targetPos, float rotation)
        : UVNAxisCurve(totalCurveTime, startPos, targetPos, rotation)
    {
        private bool _isCleared;

        public override void Clear() => _isCleared = true;

        protected override Vector3? PositionAt(float time) => _isCleared ? null : base.PositionAt(time);
    }
}
