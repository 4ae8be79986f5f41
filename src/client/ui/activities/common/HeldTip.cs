namespace Mirad;

/// <summary>A notice over the map that a panel keeps, and writes anew while it counts down.</summary>
internal sealed class HeldTip
{
    private PopTips? _tip;

    /// <summary>False on a map that has no notices.</summary>
    public bool Show(string key, long seconds)
    {
        _tip ??= BattleUIManager.Instance.GetFinalPopTip();
        _tip?.SetText(LuaCallCS.String1(key, seconds));
        return _tip != null;
    }

    /// <summary>False when none was shown.</summary>
    public bool Close()
    {
        if (_tip == null) return false;
        _tip.Delete();
        _tip = null;
        return true;
    }
}
