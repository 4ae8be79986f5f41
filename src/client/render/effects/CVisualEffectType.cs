/*
 * The values have a gap at 12, so Num bounds them but is not their count.
 */
namespace VisualEffect;

public enum CVisualEffectType
{
    None = -1, Screen = 0, Blur = 1, GrayScale = 2, Bloom = 3, ColorCorrection = 4, RadiaBlur = 5, BoxFilter = 6, Vignette = 7, Frost = 8, Led = 9,
    Wiggle = 10, DepthOfField = 11, MotionBlur = 13, SimgleDistortion = 14, Fade = 15, Dying = 16, Ripple = 17, AirCutter = 18, ScreenEffect = 19,
    Glow = 20, Num = 21,
}
