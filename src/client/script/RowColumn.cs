/*
 * Reads one column of a design table row and pushes it to Lua with the getter that fits the
 * column's schema type. RowTable creates the instances with their schema positions,
 * RowTables.ReadColumn calls Push when a script reads a bound column, and Take refuses to write.
 */
using Mirad.Schemas;

namespace Mirad;

/// <summary>A table column for scripts, read from the row by index, so that no code has to be compiled for it.</summary>
internal sealed class RowColumn(Type rowClass, TableColumn column, int index) : HostVariable
{
    public string Name => column.Name;
    public bool IsForScripts => column.IsForScripts;
    public override bool CanWrite => false;

    public override void Push(nint L, ObjectTranslator translator, object owner)
    {
        // The index only fits this table's column order, so the type must match exactly; a class
        // derived from it is refused too.
        if (owner.GetType() != rowClass)
            throw new InvalidCastException($"{rowClass.Name} expected, got {owner.GetType().Name}.");
        var row = (ConfigCache)owner;
        switch (column.Type)
        {
            case ColumnType.I8: translator.Push(L, row.GetByte(index)); break;
            case ColumnType.I16: translator.Push(L, row.GetShort(index)); break;
            case ColumnType.I32: translator.Push(L, row.GetInt(index)); break;
            case ColumnType.F32: translator.Push(L, row.GetFloat(index)); break;
            case ColumnType.U64: translator.Push(L, row.GetUInt64(index)); break;
            case ColumnType.Ascii or ColumnType.Utf8: translator.Push(L, row.GetString(index)); break;
            default: translator.PushObject(L, row.GetList(index)); break;
        }
    }

    public override void Take(nint L, int at, ObjectTranslator translator, object owner) =>
        throw new InvalidOperationException($"{rowClass.Name}.{Name} cannot be written.");
}
