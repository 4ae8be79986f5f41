/*
 * Rises to 1, falls back to 0 and is over there.
 */
namespace GBUI;

public sealed class UIAnimReturn() : UIAnimSpring(eUIAnimMode.Return)
{
    protected override void OnBack() => State = eUIAnimState.Over;
}
