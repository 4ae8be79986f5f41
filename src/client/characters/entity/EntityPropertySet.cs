using Common;

namespace ZuzOzidi;

/// <summary>
/// A character's numbers and texts by id, in two tables. A value can be written as one type and read as another;
/// one that was never written is 0, false or null.
/// </summary>
public class EntityPropertySet : EntityComponent
{
    protected readonly Dictionary<int, DataTable.Value> m_props = [];
    protected readonly Dictionary<int, DataTable.Value> m_battleProps = [];

    public Dictionary<int, DataTable.Value> props => m_props;

    public void SetBasePropsValue<T>(int id, T value) => Write(m_props, id, value);

    public void SetBattlePropsValue<T>(int id, T value) => Write(m_battleProps, id, value);

    public T? GetBasePropsValue<T>(int id) => Read<T>(m_props, id);

    public T? GetBattlePropsValue<T>(int id) => Read<T>(m_battleProps, id);

    private static void Write<T>(Dictionary<int, DataTable.Value> table, int id, T value)
    {
        if (!table.TryGetValue(id, out var cell)) table[id] = cell = new DataTable.Value();
        DataTable.Writer<T>.invoke(cell, value);
    }

    private static T? Read<T>(Dictionary<int, DataTable.Value> table, int id) =>
        table.TryGetValue(id, out var cell) ? DataTable.Reader<T>.invoke(cell) : default;
}
