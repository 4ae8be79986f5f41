/*
 * Starts, ends and looks up in-game films and switches off camera control through the managers'
 * shared instances. CheckItemCinematic only picks the film; playing it is left to the caller.
 */
namespace Mirad;

/// <summary>Films inside the game, and the camera.</summary>
public static partial class LuaCallCS
{
    private const int CityRules = 999;

    public static bool IsCinematicEndByName(string? name) => string.IsNullOrEmpty(name) || UniCinematic.CinematicManager.Instance.IsCinematicEnd(name);
    public static void EndCurrentCinematic() => UniCinematic.CinematicManager.Instance.EndCinematic(false);
    public static void StopCameraControl() => CameraManager.Instance.EnableCameraControl(false);

    /// <summary>The film that belongs to an item here and now, or an empty text.</summary>
    public static string CheckItemCinematic(int itemid, short uiType)
    {
        if (ItemCinematicsData.Get(itemid) is not { } row || row.PlayUI != uiType) return "";
        var scene = GameSceneManager.Instance;
        var player = scene.localPlayer!;
        // A MapLimit of 0 stands for any map whose MapAi is 999, not for every map.
        var isHere = row.MapLimit == 0 ? scene.mapsettingData?.MapAi == CityRules : row.MapLimit == scene.mapId;
        if (player.Level > row.PlayLevelMax || !isHere) return "";
        // Fewer than three area numbers mean no area limit. With [100, 50, 10], x must be from 90
        // to below 110 and position2d.y from 40 to below 60.
        return row.AreaLimit is not [var x, var z, var reach, ..] || (IsWithin(player.position2d.x, x) && IsWithin(player.position2d.y, z)) ? row.ItemCinematics ?? "" : "";

        bool IsWithin(float at, float middle) => at >= middle - reach && at < middle + reach;
    }
}
