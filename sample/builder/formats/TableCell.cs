/*
 * Converts one CSV cell to the bytes of its column type. Write chooses the form: texts go straight
 * to the writer, numbers through WriteNumber, and lists through WriteList, which writes a count
 * and hands each part to a callback. For a list of lists the callback is WriteList again, so each
 * inner list has its own count. The FormatExceptions raised here name neither file nor line;
 * TableFile.WriteRows catches them and adds both.
 */
using System.Globalization;
using System.Text;
using Mirad.Schemas;

namespace Mirad.Sample;

/// <summary>
/// A value in a CSV table: 12, rope, 1 2 3 for a list, 1 2; 3 4 for a list of lists. Lists of texts use semicolons as separators, lists of
/// lists of texts commas and semicolons. An empty cell is 0, an empty text or an empty list. Texts lose the spaces around them.
/// </summary>
public static class TableCell
{
    private const int LongestText = 16383;

    public static void Write(DataWriter writer, ColumnType type, string cell)
    {
        switch (type)
        {
            // The two cases with conditions must stay above the plain text case, which would
            // otherwise take their cells unchecked.
            case ColumnType.Ascii when !Ascii.IsValid(cell):
                throw new FormatException($"only ASCII characters are allowed, not \"{cell}\"");
            // Counts bytes, not characters: "é" takes two. Spaces that are trimmed later count
            // too.
            case ColumnType.Ascii or ColumnType.Utf8 when Encoding.UTF8.GetByteCount(cell) > LongestText:
                throw new FormatException($"the game reads texts of up to {LongestText} bytes. Is a quote missing?");
            case ColumnType.Ascii or ColumnType.Utf8:
                writer.WideText(cell.Trim());
                break;
            case ColumnType.AsciiList or ColumnType.Utf8List:
                WriteList(writer, cell, ';', writer.WideText);
                break;
            case ColumnType.TextLists:
                // "a, b; c" becomes the count 2, then 2 with a and b, then 1 with c.
                WriteList(writer, cell, ';', inner => WriteList(writer, inner, ',', writer.WideText));
                break;
            // Depends on the order of ColumnType. A number type outside this range would land in
            // the default case and be written as a list.
            case >= ColumnType.Flag and <= ColumnType.U64:
                WriteNumber(writer, type, cell);
                break;
            default:
                if (ElementOf(type, out var element)) WriteList(writer, cell, ' ', number => WriteNumber(writer, element, number));
                else WriteList(writer, cell, ';', inner => WriteList(writer, inner, ' ', number => WriteNumber(writer, element, number)));
                break;
        }
    }

    private static void WriteList(DataWriter writer, string cell, char separator, Action<string> write)
    {
        // Repeated spaces count as one separator, so "1  2" has two numbers. Between semicolons or
        // commas an empty part is kept: "a;;b" has three texts, the middle one empty.
        var parts = cell.Split(separator, StringSplitOptions.TrimEntries | (separator == ' ' ? StringSplitOptions.RemoveEmptyEntries : 0));
        // Splitting an empty cell at a semicolon gives one empty part, which would be written as a
        // list of one instead of none.
        if (cell.Trim().Length == 0) parts = [];
        // The count has two bytes; checked raises an exception above 32767 instead of writing a
        // wrapped number.
        writer.Write(checked((short)parts.Length));
        foreach (var part in parts) write(part);
    }

    private static void WriteNumber(DataWriter writer, ColumnType type, string cell)
    {
        if (cell.Length == 0) cell = "0";
        try
        {
            switch (type)
            {
                case ColumnType.I8: writer.Write(sbyte.Parse(cell, CultureInfo.InvariantCulture)); break;
                // A flag is a two-byte number here, so the cell holds 1 or 0, and "true" is
                // refused.
                case ColumnType.Flag or ColumnType.I16: writer.Write(short.Parse(cell, CultureInfo.InvariantCulture)); break;
                case ColumnType.I32: writer.Write(int.Parse(cell, CultureInfo.InvariantCulture)); break;
                case ColumnType.U32: writer.Write(uint.Parse(cell, CultureInfo.InvariantCulture)); break;
                case ColumnType.U64: writer.Write(ulong.Parse(cell, CultureInfo.InvariantCulture)); break;
                // A comma would be skipped as a separator of thousands, and make 0,5 a 5.
                default: writer.Write(Finite(float.Parse(cell, NumberStyles.Float, CultureInfo.InvariantCulture))); break;
            }
        }
        catch (OverflowException)
        {
            throw new FormatException($"{cell} is too large or small for {type}");
        }
        catch (FormatException)
        {
            throw new FormatException($"expected a {(type == ColumnType.F32 ? "" : "whole ")}number, not \"{cell}\"");
        }
    }

    /// <summary>
    /// float.Parse gives infinity for 1e50 instead of failing. Raising the exception here leads to
    /// the same message as for a whole number out of range.
    /// </summary>
    private static float Finite(float number) => float.IsFinite(number) ? number : throw new OverflowException();

    /// <summary>The type of a list's elements. False for a list of lists.</summary>
    private static bool ElementOf(ColumnType type, out ColumnType element)
    {
        (element, var isFlat) = type switch
        {
            ColumnType.I8List => (ColumnType.I8, true),
            ColumnType.I16List => (ColumnType.I16, true),
            ColumnType.I32List => (ColumnType.I32, true),
            ColumnType.U32List => (ColumnType.U32, true),
            ColumnType.F32List => (ColumnType.F32, true),
            ColumnType.U64List => (ColumnType.U64, true),
            ColumnType.I8Lists => (ColumnType.I8, false),
            ColumnType.I16Lists => (ColumnType.I16, false),
            ColumnType.I32Lists => (ColumnType.I32, false),
            ColumnType.U32Lists => (ColumnType.U32, false),
            ColumnType.F32Lists => (ColumnType.F32, false),
            _ => (ColumnType.U64, false),
        };
        // The element is set in both cases, so Write can use it for the inner lists when this is
        // false.
        return isFlat;
    }
}
