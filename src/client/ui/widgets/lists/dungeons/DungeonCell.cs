namespace Mirad;

/// <summary>A cell of a <see cref="DungeonList"/>, named by the dungeon that it shows.</summary>
public abstract class DungeonCell : Behaviour
{
    private DungeonList? _scroll;
    private int _index;

    /// <summary>The dungeon that it shows.</summary>
    [NotData]
    public int m_id { get; private set; }

    /// <summary>The list that it belongs to.</summary>
    public DungeonList Scroll { set => _scroll = value; }

    /// <summary>Setting it moves the cell to its place and has it filled.</summary>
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

    /// <summary>The script function that gets the dungeon and the cell's object.</summary>
    protected abstract string Filler { get; }

    /// <summary>A cell of a dungeon that the tables don't know, or that the script can't fill, is hidden.</summary>
    private void Show(int? dungeon)
    {
        GameObject.SetActive(dungeon is not null);
        if (dungeon is not { } id) return;
        (m_id, GameObject.Name) = (id, id.ToString());
        using var filler = FunctionNamed(Filler);
        if (!ListScript.Run(filler, id, GameObject)) GameObject.SetActive(false);
    }

    protected abstract int? DungeonAt(int index);

    protected static LuaFunction? FunctionNamed(string name) => LuaConfigManager.Instance.GetCfg("FBProg")?[name] as LuaFunction;
}
