/*
 * Climbs to exactly 1, then jumps to 0 in the next step.
 */
namespace GBUI;

public sealed class UIAnimLoop() : UIAnimComponent(eUIAnimMode.Loop)
{
    protected override void Step() => Current = Current >= 1 ? 0 : Math.Min(Current + Speed, 1);
}
