namespace Mirad;

/// <summary>A cell of a <see cref="DungeonList"/>, which shows a dungeon.</summary>
public abstract class DungeonCell : Behaviour
{
    private DungeonList? _scroll;
    private int _index;

    /// <summary>The id of the dungeon.</summary>
    [NotData]
    public int m_id { get; private set; }

    /// <summary>The list to which it belongs.</summary>
    public DungeonList Scroll { set => _scroll = value; }

    /// <summary>Setting it moves the cell to its position and fills it.</summary>
    [NotData]
    public int Index
    {
        get => _index;
        set
        {
            _index = value;
            if (_scroll != null) Transform.LocalPosition = _scroll.GetPosition(value);
            Show(DungeonAt(value));
        }
    }

    /// <summary>The name of the script function that gets the dungeon and the cell's object.</summary>
    protected abstract string Filler { get; }

    /// <summary>Fills the cell. It is hidden if the dungeon is unknown or the script fails.</summary>
    private void Show(int? dungeon)
    {
        GameObject.SetActive(dungeon is not null);
        if (dungeon is not { } id) return;
        (m_id, GameObject.Name) = (id, id.ToString());
        using var filler = FunctionNamed(Filler);
        if (filler?.Tell(id, GameObject) == false) GameObject.SetActive(false);
    }

    protected abstract int? DungeonAt(int index);

    protected static LuaFunction? FunctionNamed(string name) => ScriptTables.Find("FBProg", name);
}
