/*
 * Interpolates a number by the progress; subclasses decide where it goes.
 */
namespace GBUI;

public class UIFloatAnim : UIAnimBase<float>
{
    protected override float Between(float begin, float end, float progress) => Numbers.Lerp(begin, end, progress);
}
