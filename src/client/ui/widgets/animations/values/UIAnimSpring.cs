/*
 * Moves the progress up to 1 and back to 0, where OnBack decides what follows.
 */
namespace GBUI;

public class UIAnimSpring : UIAnimComponent
{
    /// <summary>True while the progress increases.</summary>
    private bool Dir = true;

    public UIAnimSpring() : this(eUIAnimMode.Spring) { }

    private protected UIAnimSpring(eUIAnimMode mode) : base(mode) { }

    protected override void Step()
    {
        // Clamping hits both ends exactly, so the comparisons below work.
        Current = Numbers.Clamp01(Current + (Dir ? Speed : -Speed));
        // At speed 0 it rests at 0 without counting as returned.
        if (Current == 1) Dir = false;
        else if (Current == 0 && !Dir) OnBack();
    }

    protected virtual void OnBack() => Dir = true;

    protected override void GoToStart(eUIAnimState state) => (State, Current, Dir) = (state, 0, true);
}
