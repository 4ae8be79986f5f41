/*
 * Adds only a height to the straight line; a quarter of the distance times the time counts the
 * arcs, so 12 metres have three.
 */
using Mirad.Maths;

namespace Mirad;

public static partial class EasyMath
{
    /// <summary>Moves up and down once every four metres.</summary>
    public sealed class SerpentineCurve(float totalCurveTime, Vector3 startPos, Vector3 targetPos)
        : ConstCurve(totalCurveTime, startPos, targetPos, 0f, 3f, 0f)
    {
        protected override Vector3? PositionAt(float time) =>
            m_startPos + m_targetVector * time + new Vector3(0f, EvaluateCurve(m_targetVector.Length * 0.25f * time % 1f).x, 0f);
    }
}
