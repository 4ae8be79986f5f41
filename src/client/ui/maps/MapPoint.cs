using System.Globalization;

namespace Mirad;

/// <summary>A named point from the table of a map.</summary>
/// <param name="Index">The index in the table's text, from 0.</param>
/// <param name="Key">Selects how a monster's level is displayed.</param>
/// <param name="Id">The id in the table of monsters or NPCs.</param>
/// <param name="Group">1 monsters, 2 NPCs, 3 exits.</param>
public readonly record struct MapPoint(int Index, int Key, int Id, Vector2 Position, bool IsMonster, int Group)
{
    private const int Fields = 6;

    public static IEnumerable<MapPoint> Of(int map) => Parse(MapAutoMoveData.Get(map)?.MapAutoMove);

    public static MapPoint? Find(int map, int id) => Of(map).Where(point => point.Id == id).Cast<MapPoint?>().FirstOrDefault();

    /// <summary>"{key,id,x,z,kind,group}|…". Invalid entries are skipped.</summary>
    public static IEnumerable<MapPoint> Parse(string? text)
    {
        foreach (var (index, entry) in (text ?? "").Split('|').Index())
        {
            var fields = entry.Split(['{', '}', ','], StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);
            if (fields.Length == Fields && Whole(0, out var key) && Whole(1, out var id) && Number(2, out var x) && Number(3, out var z)
                && Whole(4, out var kind) && Whole(5, out var group))
                yield return new(index, key, id, new Vector2(x, z), kind == 1, group);

            bool Whole(int field, out int value) => int.TryParse(fields[field], CultureInfo.InvariantCulture, out value);
            bool Number(int field, out float value) => float.TryParse(fields[field], CultureInfo.InvariantCulture, out value);
        }
    }
}
