/*
 * Turns a map's source into its ground: height and colour at a point, the mesh, the grid of
 * walkable cells and the places of scattered objects. Much rests on Distance, the gap to the
 * nearest path or square, which flattens the ground, bares its colour and keeps objects off the
 * way. HeightAt adds the ponds to DryHeightAt, and Surface samples HeightAt and ColorAt. Callers
 * pass world coordinates; the formulas for height and colour shift them to the map's middle
 * themselves.
 */
using Mirad.Maths;
using static Mirad.Sample.Palette;

namespace Mirad.Sample;

/// <summary>The ground of a map: its height and colour at a point, and where it is walkable.</summary>
internal sealed class Terrain(MapSource map)
{
    private const int Cells = 84;
    private const float CellSize = 0.5f;
    private const float TreeFreeRadius = 8;

    /// <summary>Metres from the middle to each edge of the ground.</summary>
    public float Reach => map.Size + 55;

    public float HeightAt(float x, float z)
    {
        var height = DryHeightAt(x, z);
        foreach (var pond in map.Ponds)
        {
            var away = (new Vector2(x, z) - pond.Center).Length;
            // Levels the ground to the shore's height: fully up to 3 m outside the water's edge,
            // not at all from 9 m.
            height = Numbers.Lerp(ShoreOf(pond), height, Rise(away, pond.Radius + 3, pond.Radius + 9));
            // Digs the basin: 1.4 m deep within 0.3 of the radius, rising to nothing at the edge.
            height -= 1.4f * (1 - Rise(away, pond.Radius * 0.3f, pond.Radius));
        }
        return height;
    }

    /// <summary>The point of the ground there.</summary>
    public Vector3 On(Vector2 at) => new(at.x, HeightAt(at.x, at.y), at.y);

    /// <summary>Slightly above the level shore, so that the water's round edge is visible and not where it meets the coarse ground.</summary>
    public float WaterLevel(MapSource.Spot pond) => ShoreOf(pond) + 0.08f;

    /// <summary>
    /// Takes the dry height, since HeightAt calls this method and the two would recurse without
    /// end.
    /// </summary>
    private float ShoreOf(MapSource.Spot pond) => DryHeightAt(pond.Center.x, pond.Center.y);

    private float DryHeightAt(float x, float z)
    {
        // Must come before the shift below, because Distance expects world coordinates.
        var distance = Distance(x, z);
        (x, z) = (x - MapSource.Middle.x, z - MapSource.Middle.y);
        var away = MathF.Sqrt(x * x + z * z);
        var swell = MathF.Sin(x * 0.09f + 1) * MathF.Cos(z * 0.11f) + MathF.Sin(x * 0.04f - z * 0.05f) * 0.8f;
        // Settlements are flat.
        var height = swell * map.Hills.Inner * Rise(distance, 1, 9);
        // The hills start 2 m inside the walkable edge and are full 38 m outside it. The factor
        // below lies between 0.25 and 1.25, so an outer height of 14 gives 3.5 to 17.5 m.
        var beyond = Rise(away, map.Size - 2, map.Size + 38);
        height += beyond * map.Hills.Outer * (0.75f + 0.3f * MathF.Sin(x * 0.07f + z * 0.03f) + 0.2f * MathF.Sin(z * 0.11f - x * 0.05f));
        return height;
    }

    /// <summary>Metres to the nearest path or square; 0 on it.</summary>
    private float Distance(float x, float z)
    {
        var at = new Vector2(x, z);
        var nearest = float.MaxValue;
        foreach (var square in map.Squares) nearest = Math.Min(nearest, (at - square.Center).Length - square.Radius);
        foreach (var path in map.Paths)
        {
            var way = path.To - path.From;
            // Where along the path the nearest point lies, clamped to its ends. From (100, 100) to
            // (110, 100), the point (105, 104) gives 50 / 100 = 0.5; with a width of 3 it is 4 -
            // 1.5 = 2.5 m away. The minimum of 0.01 avoids a division by zero if both ends
            // coincide.
            var share = Math.Clamp(Vector2.Dot(at - path.From, way) / Math.Max(way.LengthSquared, 0.01f), 0, 1);
            nearest = Math.Min(nearest, (at - path.From - way * share).Length - path.Width / 2);
        }
        return Math.Max(nearest, 0);
    }

    public Color ColorAt(float x, float z)
    {
        var (low, high, bare) = map.Ground switch
        {
            "autumn" => (Moss, Color.Lerp(Thatch, Meadow, 0.35f), Sand),
            "ruins" => (Moss * 0.85f, Rock, Stone),
            _ => (Moss, Meadow, Paving),
        };
        var (distance, at) = (Distance(x, z), new Vector2(x, z));
        (x, z) = (x - MapSource.Middle.x, z - MapSource.Middle.y);
        var patches = MathF.Sin(x * 0.32f + MathF.Sin(z * 0.21f) * 2) * MathF.Sin(z * 0.27f + 1) * 0.5f + 0.5f;
        var color = Color.Lerp(low, high, 0.25f + patches * 0.75f);
        var grain = MathF.Sin(x * 2.3f) * MathF.Sin(z * 2.7f + x) * 0.03f;
        // The grain shifts the border by up to 0.36 m, so that paths get a frayed edge.
        color = Color.Lerp(bare * (1 + grain), color, Rise(distance + grain * 12, 0, 1.6f));
        foreach (var pond in map.Ponds)
        {
            var away = (at - pond.Center).Length;
            color = Color.Lerp(Sand, color, Rise(away, pond.Radius, pond.Radius + 2));
            color = Color.Lerp(Water * 0.7f, color, Rise(away, pond.Radius * 0.4f, pond.Radius));
        }
        return Color.Lerp(color, Hills, Rise(MathF.Sqrt(x * x + z * z), map.Size + 4, map.Size + 40)) * (1 + grain);
    }

    /// <summary>Fine near the middle, coarse outside the walkable area.</summary>
    public Shape Surface()
    {
        float Place(int step)
        {
            var share = step * 2f / Cells - 1;
            // At a reach of 105 m, steps are about 1.6 m wide in the middle and 4.3 m at the edge;
            // the ends still land on the full reach.
            return Reach * share * (0.62f + 0.38f * share * share);
        }
        return new Shape().Sheet(Cells, Cells, (column, row) =>
        {
            float x = MapSource.Middle.x + Place(column), z = MapSource.Middle.y + Place(row);
            return (new(x, HeightAt(x, z), z), ColorAt(x, z));
        });
    }

    /// <summary>By row and column, starting in the south.</summary>
    public (bool[,] Walkable, float Corner) PathGrid(IEnumerable<MapSource.Placed> things)
    {
        // One value serves both axes, because the middle's coordinates are equal. The extra metre
        // leaves a blocked rim: a size of 50 gives a corner of 49 and 204 cells a side.
        var corner = MapSource.Middle.x - map.Size - 1;
        var count = (int)((map.Size + 1) * 2 / CellSize);
        var walkable = new bool[count, count];
        for (var row = 0; row < count; row++)
        {
            for (var column = 0; column < count; column++)
            {
                var at = new Vector2(corner + (column + 0.5f) * CellSize, corner + (row + 0.5f) * CellSize);
                walkable[row, column] = (at - MapSource.Middle).Length < map.Size
                    && map.Ponds.TrueForAll(pond => (at - pond.Center).Length > pond.Radius - 0.3f);
            }
        }
        foreach (var thing in things)
        {
            var kind = thing.Kind;
            if (kind.Width == 0) continue;
            var (sin, cos) = MathF.SinCos(thing.Turn * MathF.PI / 180);
            // Half the width plus half the depth covers the rectangle at any turn, so the loops
            // below miss none of it; the test inside then compares along the object's own axes.
            float halfWidth = kind.Width * thing.Size / 2, halfDepth = kind.Depth * thing.Size / 2, reach = halfWidth + halfDepth;
            for (var row = Cell(thing.At.y - reach); row <= Cell(thing.At.y + reach); row++)
            {
                for (var column = Cell(thing.At.x - reach); column <= Cell(thing.At.x + reach); column++)
                {
                    float x = corner + (column + 0.5f) * CellSize - thing.At.x, z = corner + (row + 0.5f) * CellSize - thing.At.y;
                    if (MathF.Abs(x * cos - z * sin) <= halfWidth + 0.1f && MathF.Abs(x * sin + z * cos) <= halfDepth + 0.1f)
                        walkable[row, column] = false;
                }
            }
        }
        return (walkable, corner);

        // Clamped, so that an object at or beyond the rim doesn't index outside the grid.
        int Cell(float at) => Math.Clamp((int)((at - corner) / CellSize), 0, count - 1);
    }

    /// <summary>Scatters small objects over the map, away from paths and from each other.</summary>
    public List<MapSource.Placed> ScatterObjects()
    {
        // Seeded with the map's number, so that the same source gives the same layout. All throws
        // share one sequence: a changed rule or line moves what is scattered after it.
        var dice = new Random(map.Id);
        var placed = new List<MapSource.Placed>(map.Things);
        foreach (var scatter in map.Scattered)
        {
            var width = Math.Max(scatter.Kind.Width, 0.4f);
            var isTree = Scenery.IsTree(scatter.Name);
            // Twelve tries per object bound the loop, so a crowded map can end up with fewer than
            // Count.
            for (int left = scatter.Count, tries = scatter.Count * 12; left > 0 && tries > 0; tries--)
            {
                var (sin, cos) = MathF.SinCos(dice.NextSingle() * MathF.Tau);
                // The root favours the outer rings, which have more area: from 0 to 40 m, half of
                // the throws land beyond 28 m.
                var away = scatter.From + (scatter.To - scatter.From) * MathF.Sqrt(dice.NextSingle());
                var at = MapSource.Middle + new Vector2(cos * away, sin * away);
                if (Distance(at.x, at.y) < width + 0.6f || map.Ponds.Exists(pond => (at - pond.Center).Length < pond.Radius + width))
                    continue;
                if (placed.Exists(other => (other.At - at).Length < (width + other.Kind.Width) * 0.62f))
                    continue;
                if (map.Npcs.Concat(map.Monsters).Any(being => (being.At - at).Length < 2 + width / 2)) continue;
                // Trees would hide the fight.
                if (isTree && map.Monsters.Exists(monster => (monster.At - at).Length < TreeFreeRadius)) continue;
                placed.Add(new(scatter.Name, at, dice.Next(360), 0.8f + dice.NextSingle() * 0.5f));
                left--;
            }
        }
        return placed;
    }

    /// <summary>
    /// Eases from 0 to 1 between from and to, which must differ, and stays level outside them.
    /// Rise(3, 1, 9) has a way of 0.25 and gives 0.0625 * 2.5 = 0.16.
    /// </summary>
    private static float Rise(float value, float from, float to)
    {
        var way = Math.Clamp((value - from) / (to - from), 0, 1);
        return way * way * (3 - 2 * way);
    }
}
