using System.Reflection;

namespace Mirad;

/// <summary>The bindings of a design table. Its row class isn't initialised before the first access.</summary>
internal sealed class RowTable(Type row)
{
    public Action Load = null!;
    public Func<object?> Keys = null!;
    public Func<int> Count = null!;
    public Func<int, object?>? GetByInt;
    public Func<string?, object?>? GetByText;

    public RowColumn[] Columns => field ??=
        [.. TableCatalog.Find(row.Name[..^"Data".Length])!.Columns.Select((column, index) => new RowColumn(row, column, index))];

    public RowTable Use()
    {
        if (Load is not null) return this;
        // The static functions belong to the base class, which knows the key type.
        var table = row.BaseType!;
        var get = table.GetMethod("Get", BindingFlags.Public | BindingFlags.Static)!;
        if (get.GetParameters()[0].ParameterType == typeof(int)) GetByInt = get.CreateDelegate<Func<int, object?>>();
        else GetByText = get.CreateDelegate<Func<string?, object?>>();
        Keys = table.GetMethod("Keys")!.CreateDelegate<Func<object?>>();
        Count = table.GetProperty("Count")!.GetMethod!.CreateDelegate<Func<int>>();
        Load = table.GetMethod("Load")!.CreateDelegate<Action>();
        return this;
    }
}
