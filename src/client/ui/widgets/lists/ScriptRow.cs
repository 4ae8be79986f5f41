namespace Mirad;

/// <summary>A row that is filled by a script. If the script fails, the row is hidden until it is filled again.</summary>
public abstract class ScriptRow : Behaviour
{
    private bool _isLost;

    internal bool HasFailed
    {
        get => _isLost;
        set
        {
            if (_isLost == value) return;
            _isLost = value;
            GameObject.SetActive(!value);
        }
    }

    protected void Fill(LuaFunction? function, object? first, object? second)
    {
        HasFailed = false;
        HasFailed = function?.Tell(first, second) == false;
    }

    protected void Fill(LuaFunction? function, object? argument)
    {
        HasFailed = false;
        HasFailed = function?.Tell(argument) == false;
    }
}
