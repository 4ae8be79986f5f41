using Mirad.Maths;
using VeRazov;
using Xunit;

namespace Mirad.Tests;

/// <summary>Whom an area touches: the striker stands at (10, 10) and strikes along x, with a reach of 4.</summary>
public sealed class HitShapeTests
{
    [Theory]
    // A body of half a metre is touched when its edge is.
    [InlineData(TargetSearchType.SelfCircle, 0, 14.4f, 10, true)]
    [InlineData(TargetSearchType.SelfCircle, 0, 14.6f, 10, false)]
    [InlineData(TargetSearchType.SelfCircle, 0, 6, 10, true)]
    [InlineData(TargetSearchType.SelfSector, 90, 12, 11.9f, true)]
    [InlineData(TargetSearchType.SelfSector, 90, 12, 13.5f, false)]
    [InlineData(TargetSearchType.SelfSector, 90, 8, 10, false)]
    [InlineData(TargetSearchType.SelfSector, 90, 10, 10, false)]
    [InlineData(TargetSearchType.SelfRectangle, 2, 13, 11.4f, true)]
    [InlineData(TargetSearchType.SelfRectangle, 2, 13, 11.6f, false)]
    [InlineData(TargetSearchType.SelfRectangle, 2, 9, 10, false)]
    public void An_area_hits_whoever_it_touches(TargetSearchType shape, float angleOrWidth, float x, float z, bool struck) =>
        Assert.Equal(struck, SkillState.Reaches(shape, new Vector2(10, 10), new Vector2(1, 0), 4, angleOrWidth, new Vector2(x, z), 0.5f));
}
