namespace Mirad;

/// <summary>The looks for which a character's materials are prepared. They are bits, since several can be prepared; one is shown.</summary>
public static class VisualMaterialConfig
{
    public const int Default = 1, Fade = 2, RimLight = 4, OutLine = 8, BlendColor = 16, MixRimColor = 32, Dissolve = 64;
    public const int Num = 7;
}
