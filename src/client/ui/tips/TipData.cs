namespace Mirad;

/// <summary>A red dot of the game's own code.</summary>
public sealed class TipData(Func<bool> checkFunc, TipType type) : TipDataBase<Action>(type)
{
    private readonly Func<bool> _checkFunc = checkFunc;

    protected override void OnCheck() => Become(_checkFunc());

    protected override void Call(Action listener) => listener();
}
