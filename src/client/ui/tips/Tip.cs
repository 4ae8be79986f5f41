using Common;

namespace Mirad;

/// <summary>The red dots for new features. Each has a condition that is checked on request, and notifies its listeners of a
/// change.</summary>
public sealed class Tip : Singleton<Tip>
{
    private Dictionary<int, TipDataBase>? _tips;

    public override void Initialize() => _tips = [];

    public override void Uninitialize() => _tips = null;

    public bool CreateInCS(int id, Func<bool>? checkFunc, TipType type) => Add(id, checkFunc is null ? null : new TipData(checkFunc, type));

    public bool CreateInLua(int id, LuaFunction? checkFunc, int type) =>
        Add(id, checkFunc is null ? null : new TipDataForLua(checkFunc, (TipType)type));

    /// <summary>A tip with a state for each of several slots, such as the heroes of a list.</summary>
    public bool CreateInLuaWithParam(int id, LuaFunction? checkFunc, int type, int count) =>
        Add(id, checkFunc is null ? null : new TipDataWithParamForLua(checkFunc, (TipType)type, count));

    /// <param name="action">An <see cref="Action"/> for a tip of the game, a script function for a tip of the scripts.</param>
    public bool Register(int id, object action)
    {
        if (Find(id) is not { } tip) return Refuse("注册Tip失败！id：{0}", id); // "Registering the tip failed"
        tip.AddAction(action);
        return true;
    }

    public bool Unregister(int id, object action)
    {
        if (Find(id) is not { } tip) return Refuse("取消注册Tip失败！id：{0}", id); // "Unregistering the tip failed"
        tip.RemoveAction(action);
        return true;
    }

    public bool GetState(int id) => Find(id) is { state: true };

    public void CheckState(int id) => Find(id)?.Check();

    public void SetAsChecked(int id) => Find(id)?.SetAsChecked();

    /// <param name="slot">From 0, here and below.</param>
    public bool GetStateWithParam(int id, int slot) => Find(id) is TipDataWithParamForLua tip && tip.IsLit(slot);

    public void CheckStateWithParam(int id, int slot) => (Find(id) as TipDataWithParamForLua)?.Check(slot);

    public void SetAsCheckedWithParam(int id, int slot) => (Find(id) as TipDataWithParamForLua)?.SetAsChecked(slot);

    private TipDataBase? Find(int id) => _tips?.GetValueOrDefault(id);

    // "Creating the tip failed"
    private bool Add(int id, TipDataBase? tip) => (tip is not null && _tips?.TryAdd(id, tip) == true) || Refuse("创建Tip失败！id：{0}", id);

    private static bool Refuse(string message, int id)
    {
        ULogFile.sharedInstance.LogError(message, id);
        return false;
    }
}
