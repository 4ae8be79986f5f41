namespace Mirad;

/// <summary>The ground points of a seat. The first player sits on it, facing the fire; a second one sits opposite, across a table.</summary>
public readonly record struct BonfireSeat(Vector2 First, Vector2 Fire)
{
    /// <summary>The ids of a seat's two places, as used by the server.</summary>
    public const int FirstPlace = 1, SecondPlace = 2;

    public Vector2 Table => First + (Fire - First).Normalized;
    public Vector2 Second => First + (Fire - First).Normalized * 2;

    /// <summary>Null when the map has no such place point, or none for the fire.</summary>
    public static BonfireSeat? At(int point)
    {
        var places = AutoRobotManager.Instance.placeInfos;
        return places.TryGetValue(point, out var seat) && places.TryGetValue(0, out var fire) ? new(new(seat.x, seat.z), new(fire.x, fire.z)) : null;
    }
}
