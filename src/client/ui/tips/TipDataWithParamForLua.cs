using Common;

namespace Mirad;

/// <summary>A red dot with a script function and a state for each slot. Slots count from 0 here, and from 1 in the scripts' functions.</summary>
public sealed class TipDataWithParamForLua : TipDataForLua
{
    // Both are empty after the player has seen all slots.
    private bool[] _stateList = [];
    private bool[] _needCheckList = [];

    public TipDataWithParamForLua(LuaFunction checkFunc, TipType type, int count) : base(checkFunc, type)
    {
        if (count < 1) ULogFile.sharedInstance.LogError("Error! please check params that passed in!");
        else (_stateList, _needCheckList) = (new bool[count], [.. Enumerable.Repeat(true, count)]);
    }

    public override bool state => _stateList.Contains(true);

    internal bool IsLit(int slot) => (uint)slot < _stateList.Length && _stateList[slot];

    internal void Check(int slot)
    {
        if (NeedsCheck(slot)) Become(slot, _checkFunc.Ask(IsLit(slot), slot + 1));
    }

    /// <summary>Only an active slot can be marked as seen. An inactive one may still become active.</summary>
    internal void SetAsChecked(int slot)
    {
        if (_type == TipType.Once && NeedsCheck(slot) && _stateList[slot]) Retire(slot);
    }

    protected override void OnCheck()
    {
        for (var slot = 0; slot < _stateList.Length; slot++) Check(slot);
    }

    protected override void OnSetAsChecked()
    {
        for (var slot = 0; slot < _stateList.Length; slot++) Retire(slot);
    }

    private bool NeedsCheck(int slot)
    {
        if (_needCheckList.Length == 0) return false;
        if ((uint)slot >= _needCheckList.Length)
            throw new ArgumentOutOfRangeException(nameof(slot), $"Slot {slot} is outside this tip of {_needCheckList.Length}.");
        return _needCheckList[slot];
    }

    private void Retire(int slot)
    {
        _needCheckList[slot] = false;
        Become(slot, false);
        if (!_needCheckList.Contains(true)) (_stateList, _needCheckList) = ([], []);
    }

    private void Become(int slot, bool lit)
    {
        if (IsLit(slot) == lit || slot >= _stateList.Length) return;
        _stateList[slot] = lit;
        NotifyListeners(listener => listener.Tell(slot + 1));
    }
}
