namespace Mirad;

/// <summary>
/// A row of a <see cref="LoopScrollerByLua"/>: its index, and the script functions that fill and clear it.
/// </summary>
public sealed class LoopScrollerIndexByLua : ScriptRow
{
    private LoopScrollerByLua? _scroller;
    private LuaTable? thisTable;
    private LuaFunction? indexFunc, clearFunc;
    private LuaFunction? globalIndexFunc, globalClearFunc;
    private int _index;
    private RectTransform? _rectTransform;

    public LoopScrollerByLua Scroller { set => _scroller = value; }

    /// <summary>True if the script has set the row's functions.</summary>
    internal bool IsBound { get; set; }

    private RectTransform Place => _rectTransform != null ? _rectTransform : _rectTransform = (RectTransform)Transform;

    /// <summary>Setting it moves the row to the position of that index.</summary>
    public int PositionIndex
    {
        get => _index;
        set
        {
            _index = value;
            if (_scroller != null) Place.AnchoredPosition = _scroller.GetPosition(value);
        }
    }

    /// <summary>Setting it also lets the script fill the row.</summary>
    public int ContentIndex
    {
        get => _index;
        set
        {
            PositionIndex = value;
            if (globalIndexFunc is not null) Fill(globalIndexFunc, thisTable, value);
            else Fill(indexFunc, (float)value);
        }
    }

    /// <summary>Binds the row to its own table with the functions Init, Index and Clear. False if Init fails, as the row is useless then.</summary>
    public bool Init(LuaTable? table)
    {
        if (ListScript.Checked(table) is not { } script) return true;
        if ((script["Init"] as LuaFunction)?.Tell(Transform) == false) return false;
        indexFunc = script["Index"] as LuaFunction;
        clearFunc = script["Clear"] as LuaFunction;
        return true;
    }

    /// <summary>The same with functions whose first argument is the table.</summary>
    public bool InitWithFunction(LuaTable? table, LuaFunction? init, LuaFunction? index, LuaFunction? clear = null)
    {
        if (init?.Tell(table, Transform) == false) return false;
        indexFunc = clearFunc = null;
        thisTable = table;
        globalIndexFunc = index;
        globalClearFunc = clear;
        return true;
    }

    public void Clear(int index)
    {
        if (globalClearFunc is not null) globalClearFunc.Tell(thisTable, _index);
        else clearFunc?.TellNumber(index);
    }

    internal void MoveOffScreen() => Place.AnchoredPosition = LoopScrollerByLua.OffScreen;
}
