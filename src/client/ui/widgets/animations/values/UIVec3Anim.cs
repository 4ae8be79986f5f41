/*
 * Interpolates each component on its own, so an angle from 350 to 10 passes 180.
 */
namespace GBUI;

public class UIVec3Anim : UIAnimBase<Vector3>
{
    protected override Vector3 Between(Vector3 begin, Vector3 end, float progress) => Vector3.Lerp(begin, end, progress);
}
