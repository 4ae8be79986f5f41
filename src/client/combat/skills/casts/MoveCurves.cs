namespace Mirad;

/// <summary>A movement over the duration of a cast. Without a curve nothing moves.</summary>
public sealed class MoveCurves
{
    public Curve? m_curve;
    public readonly List<SkillKeyFrame> m_key = [];
}
