namespace Mirad;

/// <summary>A red dot whose condition is a script function.</summary>
public class TipDataForLua(LuaFunction checkFunc, TipType type) : TipDataBase<LuaFunction>(type)
{
    protected readonly LuaFunction _checkFunc = checkFunc;

    protected override void OnCheck() => Become(_checkFunc.Ask(_state));

    protected override void Call(LuaFunction listener) => listener.Tell();
}
