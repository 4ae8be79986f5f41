namespace Mirad;

public enum TipType
{
    Normal = 0,

    /// <summary>Switched off for good once the player has seen it.</summary>
    Once = 1,
}

/// <summary>A red dot whose condition is C# code.</summary>
public sealed class TipData(Func<bool> checkFunc, TipType type) : TipDataBase<Action>(type)
{
    private readonly Func<bool> _checkFunc = checkFunc;

    protected override void OnCheck() => Become(_checkFunc());

    protected override void Call(Action listener) => listener();
}
