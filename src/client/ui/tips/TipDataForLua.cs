namespace Mirad;

/// <summary>A red dot whose condition is a script function.</summary>
public class TipDataForLua(LuaFunction checkFunc, TipType type) : TipDataBase<LuaFunction>(type)
{
    protected readonly LuaFunction _checkFunc = checkFunc;

    protected override void OnCheck() => Become(ToBool(_checkFunc.Call()?.FirstOrDefault()));

    protected override void Call(LuaFunction listener) => listener.Tell();

    protected static bool ToBool(object? answer) =>
        answer as bool? ?? throw new InvalidCastException($"The condition of a tip has to return true or false, not {answer ?? "nil"}.");
}
