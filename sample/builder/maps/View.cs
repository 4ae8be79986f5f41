using System.Globalization;
using Mirad.Maths;

namespace Mirad.Sample;

/// <summary>The camera as a map's row of tables/Mapsetting.csv sets it: it looks at the player from a fixed side.</summary>
/// <param name="Above">Metres above the player's feet at which it looks.</param>
internal sealed record View(float Distance, float Pitch, float Yaw, float Above)
{
    private const string Table = "tables/Mapsetting.csv";

    // The player counts as hidden if its chest is. The margins allow for uneven ground and the mount's greater camera distance.
    private const float Chest = 1, Margin = 0.7f, Farther = 1.5f, Narrow = 1.3f;

    /// <summary>Null if the table has no such map.</summary>
    public static View? Of(MapSource map, SourceFolder sources)
    {
        if (!sources.Has(Table)) return null;
        var csv = CsvFile.Read(Table, sources.Text(Table));
        var row = csv.Rows.FindIndex(row => row.Cells[0] == $"{map.Id}");
        return row < 0 ? null : new(Cell("CameraDistance"), Cell("CameraPitch"), Cell("CameraYaw"), Cell("CameraTargetOffy"));

        float Cell(string column)
        {
            var text = csv.Rows[row].Cells.ElementAtOrDefault(csv.Columns.IndexOf(column));
            return float.TryParse(text, CultureInfo.InvariantCulture, out var number) ? number : 0;
        }
    }

    /// <summary>The area where an object hides the player: a rectangle aligned with the camera. Null if the object is too low or narrow.</summary>
    public (Vector2 Middle, Vector2 Size)? Behind(MapSource.Placed thing)
    {
        var (kind, turn, toView) = (thing.Kind, Quaternion.Euler(0, thing.Turn, 0), Quaternion.Euler(0, -Yaw, 0));
        var away = Distance * MathF.Cos(float.DegreesToRadians(Pitch));
        var rise = (Above + Distance * MathF.Sin(float.DegreesToRadians(Pitch)) - Chest) / away;
        var (low, high, isTall) = (new Vector2(float.MaxValue, float.MaxValue), new Vector2(float.MinValue, float.MinValue), false);
        foreach (var corner in kind.Shape.Corners)
        {
            var at = toView * (turn * corner.Place * thing.Size + new Vector3(thing.At.x, 0, thing.At.y));
            isTall |= at.y > Chest + 0.5f;
            // The lower parts of trees and gates are too narrow to hide the player.
            if (at.y < Chest && kind.Width < 1) continue;
            var behind = new Vector2(at.x, at.z + Math.Clamp((at.y - Chest) / rise, 0, away + Farther));
            (low, high) = (Vector2.Min(low, behind), Vector2.Max(high, behind));
        }
        if (!isTall || high.x - low.x < Narrow) return null;
        // Nobody stands in a solid object, so its area begins inside: a rider before it would touch its edge.
        low.y += kind.Width < 1 ? -Margin : Margin;
        high.y += Margin;
        var middle = Quaternion.Euler(0, Yaw, 0) * new Vector3((low.x + high.x) / 2, 0, (low.y + high.y) / 2);
        return (new(middle.x, middle.z), high - low);
    }
}
