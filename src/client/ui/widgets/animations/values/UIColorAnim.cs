/*
 * Blends two colours by the progress; subclasses decide where the result goes.
 */
namespace GBUI;

public class UIColorAnim : UIAnimBase<Color>
{
    protected override Color Between(Color begin, Color end, float progress) => Color.Lerp(begin, end, progress);
}
