namespace Mirad;

/// <summary>A countdown on the exit button of a result, after which the map is left automatically.</summary>
internal sealed class ExitCountDown(Text label, Action exit)
{
    private int _left;

    public void Start() => _left = LuaCallCS.GetGlobalSetupParam("AshuraBackTime");

    public void Stop() => _left = 0;

    public void SecondUpdate()
    {
        if (_left <= 0) return;
        label.Value = LuaCallCS.String1("Ashura_Desc36", --_left);
        if (_left == 0) exit();
    }
}
