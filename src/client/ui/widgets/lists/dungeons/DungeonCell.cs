namespace Mirad;

/// <summary>A cell of a <see cref="DungeonList"/>, named by the dungeon that it shows.</summary>
public abstract class DungeonCell : Behaviour
{
    public int Index { get; private set; }

    /// <summary>The script function that gets the dungeon and the cell's object.</summary>
    protected abstract string Filler { get; }

    /// <summary>A cell of a dungeon that the tables don't know is hidden.</summary>
    internal void Show(int index, Vector3 position)
    {
        (Index, Transform.LocalPosition) = (index, position);
        var dungeon = DungeonAt(index);
        GameObject.SetActive(dungeon is not null);
        if (dungeon is not { } id) return;
        GameObject.Name = id.ToString();
        Call(Filler, id, GameObject);
    }

    protected abstract int? DungeonAt(int index);

    protected static void Call(string name, params ReadOnlySpan<object?> arguments)
    {
        using var function = LuaConfigManager.Instance.GetCfg("FBProg")?[name] as LuaFunction;
        function?.Call(arguments);
    }
}
