namespace Mirad.Engine;

/// <summary>Blending, culling and depth test, with the numbers that material properties use.</summary>
public readonly record struct DrawState(int SourceBlend, int TargetBlend, int Cull, int DepthTest, bool DepthWrite)
{
    /// <summary>True if the result depends on what was drawn before.</summary>
    public bool Blends => SourceBlend != One || TargetBlend != Zero;

    public const int Zero = 0, One = 1, TargetColor = 2, SourceAlpha = 5, OneMinusSourceAlpha = 10;

    public const int CullNothing = 0, CullBack = 2;

    public const int LessOrEqual = 4, Always = 8;

    public static DrawState Opaque => new(One, Zero, CullBack, LessOrEqual, true);

    public static DrawState Faded => new(SourceAlpha, OneMinusSourceAlpha, CullBack, LessOrEqual, false);

    /// <summary>For flat objects that are drawn in order, without a depth test.</summary>
    public static DrawState Flat => new(SourceAlpha, OneMinusSourceAlpha, CullNothing, Always, false);
}
