namespace GBUI;

public sealed class UIAnimOnce() : UIAnimComponent(eUIAnimMode.Once)
{
    public override void Stop() => State = eUIAnimState.Over;

    // It stays at its end for a frame, in which the last value is applied.
    protected override void Step()
    {
        var falls = Inversion != IsRewind;
        if (Current == (falls ? 0 : 1)) State = eUIAnimState.Over;
        Current = Numbers.Clamp01(Current + (falls ? -Speed : Speed));
    }

    protected override void GoToStart(eUIAnimState state) => (State, Current) = (state, Inversion ? 1 : 0);
}
