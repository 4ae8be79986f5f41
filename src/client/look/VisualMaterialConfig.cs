namespace Mirad;

/// <summary>The looks that a character's materials are prepared for. Each is a bit, so that several can be asked for at once; one shows at a time.</summary>
public static class VisualMaterialConfig
{
    public const int Default = 1, Fade = 2, RimLight = 4, OutLine = 8, BlendColor = 16, MixRimColor = 32, Dissolve = 64;
    public const int Num = 7;
}
