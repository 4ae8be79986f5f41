namespace Mirad;

/// <summary>A notice on the map that a panel updates while it counts down.</summary>
internal sealed class HeldTip
{
    private PopTips? _tip;

    /// <summary>False on maps without notices.</summary>
    public bool Show(string key, long seconds)
    {
        _tip ??= BattleUIManager.Instance.GetFinalPopTip();
        _tip?.SetText(LuaCallCS.String1(key, seconds));
        return _tip != null;
    }

    /// <summary>False if none was shown.</summary>
    public bool Close()
    {
        if (_tip == null) return false;
        _tip.Delete();
        _tip = null;
        return true;
    }
}
