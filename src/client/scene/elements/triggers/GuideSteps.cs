/*
 * Turns trigger ids into statistics points and opens two guides. Trigger calls Entered and Left,
 * CinematicTrigger calls Count itself, and the points go out through WebTools. No state is kept
 * and the map isn't checked here, so callers test Scene.IsGuideScene first.
 */
using Mirad;

namespace MapElement;

/// <summary>Progress of a new player on the guide map, counted by the operator's statistics through the triggers passed.</summary>
internal static class GuideSteps
{
    private static readonly Dictionary<int, int> s_points = new()
    {
        [1004] = 3014, [1005] = 3025, [1006] = 3023, [1007] = 3020, [2000] = 3006, [2001] = 3005, [2020] = 3019, [2021] = 3016,
        [2040] = 3015, [2041] = 3018, [2070] = 3013, [2071] = 3012, [3011] = 3026, [3021] = 3017, [7001] = 3030, [7003] = 3031,
        [7005] = 3021, [7006] = 3027, [7007] = 3022, [9999] = 3033, [10011] = 3007, [10012] = 3008, [10021] = 3009, [10022] = 3010,
    };

    public static void Entered(int trigger)
    {
        // Trigger 2001 opens guide 1000 and also counts point 3005; 2051 has no point and only
        // opens its guide.
        if (trigger == 2001) CSGuideManager.Instance.ShowGuide(1000);
        if (trigger == 2051) CSGuideManager.Instance.ShowGuide(1001);
        if (s_points.TryGetValue(trigger, out var point)) Count(point);
    }

    public static void Left(int trigger)
    {
        if (trigger == 2060) Count(3011);
    }

    public static void Count(int point) => WebTools.sendPointer(point, 0, "");
}
