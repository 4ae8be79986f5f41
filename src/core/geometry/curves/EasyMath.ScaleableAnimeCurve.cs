using Mirad.Maths;

namespace Mirad;

public static partial class EasyMath
{
    /// <summary>Moves from the origin to a target, with each coordinate on a curve of its own.</summary>
    public sealed class ScaleableAnimeCurve
    {
        private const float Bend = 0.7f;
        private const float Least = 0.1f;

        private readonly float _totalTime;
        private readonly Vector3 m_innerPoint;
        private Curve _x = new(), _y = new(), _z = new();
        private Vector3 _target;
        private float m_elapsedTime;

        /// <param name="curveAssociate">How high the curve leaves the straight way.</param>
        /// <param name="curveRotate">In degrees, about the line of sight.</param>
        public ScaleableAnimeCurve(float totalCurveTime, Vector3 targetVector, float curveAssociate, float curveRotate)
        {
            _totalTime = totalCurveTime;
            m_innerPoint = Quaternion.AngleAxis(curveRotate, Vector3.Forward) * new Vector3(1f, curveAssociate, 0f);
            ResetTargetPos(targetVector);
            InitCurve();
        }

        /// <summary>A coordinate close to 0 moves away from it, else there would be nothing to scale.</summary>
        public void ResetTargetPos(Vector3 targetVector)
        {
            _target = new(Away(targetVector.x), Away(targetVector.y), Away(targetVector.z));

            static float Away(float value) => MathF.Abs(value) >= Least ? value : value < 0f ? -Least : Least;
        }

        public void InitCurve()
        {
            var middle = (Vector3)new UnlimitedPointBezier([default(Vector3), m_innerPoint, Vector3.One]).InterpolationPos(Bend);
            (_x, _y, _z) = (Through(middle.x), Through(middle.y), Through(middle.z));

            static Curve Through(float value) => new(new(0f, 0f), new(Bend, value), new(1f, 1f));
        }

        /// <summary>From nothing to 1 in each coordinate; nothing again at the very end.</summary>
        public Vector3 EvaluateCurve(float normalizedTime) =>
            normalizedTime < 1f ? new(_x.Evaluate(normalizedTime), _y.Evaluate(normalizedTime), _z.Evaluate(normalizedTime)) : default;

        /// <summary>Null once the time is over.</summary>
        public Vector3? ScaleCurvePosByDeltaTime(float deltaTime) => Advance(deltaTime) is { } time ? Vector3.Scale(EvaluateCurve(time), _target) : null;

        /// <summary>The place at a time, without moving on to it.</summary>
        public Vector3? ScaleCurvePosByCurrentTime(float currentTime) =>
            currentTime < _totalTime ? Vector3.Scale(EvaluateCurve(currentTime / _totalTime), _target) : null;

        /// <summary>Moves on along the square of the target, and beside it by as much as the curve leaves the straight way. Null once the time is over.</summary>
        public Vector3? OffsetCurvePosByDeltaTime(float deltaTime) =>
            Advance(deltaTime) is { } time ? Vector3.Scale(EvaluateCurve(time) - Vector3.One * time + _target * time, _target) : null;

        private float? Advance(float deltaTime)
        {
            if (m_elapsedTime + deltaTime >= _totalTime)
                return null;
            m_elapsedTime += deltaTime;
            return m_elapsedTime / _totalTime;
        }
    }
}
