/*
 * Measures loading a table file and reading values from its rows. All converts a generated CSV to
 * the binary format once, and both sides then load the same bytes: Load through ConfigManager and
 * ItemData, Decode with a plain reader that creates every value at once. The read cases use rows
 * from ItemData, whose state is static, so the table is loaded again before they are prepared.
 */
using System.Text;
using Mirad.Sample;

namespace Mirad.Benchmarks;

/// <summary>Loads a table of 50,000 rows and 30 columns, and reads single values. The peers decode everything with BinaryReader, and read
/// from a plain array.</summary>
public static class TableSpeed
{
    private const int Rows = 50_000;

    public static IEnumerable<(string Name, Action Ours, Action Peer)> All()
    {
        var file = TableFile.FromCsv("Item.csv", Csv());
        yield return ("load a table of 50,000 rows", () => Load(file), () => Decode(file));

        // The caller may have skipped the first case, and Get needs a loaded table.
        Load(file);
        // The keys 1 to 1000 exist because Csv counts its rows from 1.
        var rows = Enumerable.Range(1, 1000).Select(key => ItemData.Get(key)!).ToArray();
        // The peers store each row as an array of values.
        var levels = rows.Select(row => new int[] { row.ID, row.MaxAmount, row.Level }).ToArray();
        // The name is at index 1 here, and the level at index 2 above; the peers read by these
        // indexes.
        var names = rows.Select(row => new[] { row.IconPath, row.Name }).ToArray();
        yield return ("read 1,000 numbers", () =>
        {
            foreach (var row in rows) s_sum += row.Level;
        }, () => { foreach (var row in levels) s_sum += row[2]; }
        );
        yield return ("read 1,000 texts", () =>
        {
            foreach (var row in rows) s_sum += row.Name.Length;
        }, () => { foreach (var row in names) s_sum += row[1].Length; }
        );
    }

    /// <summary>
    /// Takes the result of the reads, so that the compiler can't drop them as useless.
    /// </summary>
    private static int s_sum;

    private static string Csv()
    {
        // The values in each line follow the order of these 12 names. Row 250 gets level 50 and
        // price 750.
        var text = new StringBuilder("ID,Name,IconPath,BagType,ItemType,UseParam1,UseParam4,MaxAmount,Level,Price,GetWay,EquipLevel\n");
        for (var i = 1; i <= Rows; i++)
            text.Append($"{i},item {i},Icons/item{i},1,2,{i},1 2; 3 4,99,{i % 100},{i * 3},1 2 3,high\n");
        return text.ToString();
    }

    private static void Load(byte[] file)
    {
        // Forgets the loaded table first, so that each call does the full work. Open must be set
        // before ItemData.Load, and returns a new stream that starts at the first byte.
        ConfigManager.UnLoad();
        ConfigManager.Open = _ => new MemoryStream(file);
        ItemData.Load();
    }

    private static void Decode(byte[] file)
    {
        var reader = new BinaryReader(new MemoryStream(file));
        reader.ReadInt32();
        // The header holds a type and a name for each column. The names aren't kept, but must be
        // read to get to the rows.
        var types = new short[reader.ReadInt16()];
        for (var i = 0; i < types.Length; i++)
        {
            types[i] = reader.ReadInt16();
            Text(reader);
        }
        var rows = new Dictionary<int, object?[]>();
        // The count is unsigned: 50,000 rows would not fit into a signed short, which ends at
        // 32,767.
        for (int count = reader.ReadUInt16(); count > 0; count--)
        {
            var key = reader.ReadInt32();
            var row = new object?[types.Length];
            for (var i = 0; i < row.Length; i++)
            {
                // Each case must read exactly the bytes of its type, or everything after it is
                // read from the wrong place. Types not named here are read as lists of lists.
                row[i] = types[i] switch
                {
                    2 => reader.ReadSByte(),
                    3 => reader.ReadInt16(),
                    4 => reader.ReadInt32(),
                    6 => reader.ReadSingle(),
                    7 => reader.ReadUInt64(),
                    8 or 9 => Text(reader),
                    12 => Numbers(reader),
                    _ => Lists(reader),
                };
            }
            rows.Add(key, row);
        }
    }

    /// <summary>
    /// The file stores each UTF-8 byte in 16 bits, after a count of bytes. "item 1" takes 2 + 6 * 2
    /// = 14 bytes.
    /// </summary>
    private static string Text(BinaryReader reader)
    {
        Span<byte> bytes = stackalloc byte[reader.ReadUInt16()];
        for (var i = 0; i < bytes.Length; i++) bytes[i] = (byte)reader.ReadUInt16();
        return Encoding.UTF8.GetString(bytes);
    }

    /// <summary>
    /// Returns null and not an empty list when the count is below 1.
    /// </summary>
    private static List<int>? Numbers(BinaryReader reader)
    {
        int count = reader.ReadInt16();
        if (count < 1) return null;
        var list = new List<int>(count);
        for (; count > 0; count--) list.Add(reader.ReadInt32());
        return list;
    }

    private static List<List<int>>? Lists(BinaryReader reader)
    {
        int count = reader.ReadInt16();
        if (count < 1) return null;
        var list = new List<List<int>>(count);
        // Numbers gives null for an empty inner list; an empty list takes its place, so the outer
        // one holds no nulls.
        for (; count > 0; count--) list.Add(Numbers(reader) ?? []);
        return list;
    }
}
