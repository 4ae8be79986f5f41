/*
 * Runs two kinds of effects. For the camp fire, the fire and the barbecue are kept in static
 * fields, and the barbecue's level is stored in the name of CampFireRoot; LoadCampBBQLevel
 * compares that level, clears the old effect and loads the new one. For a date, PlayDateFireworks
 * looks up the firework's id in the texts of the map's table row and starts the effect at the
 * player, with its sound.
 */
using System.Text.RegularExpressions;
using Common;
using ZuzOzidi;

namespace Mirad;

/// <summary>Effects for a guild's camp fire and a couple's date.</summary>
public static partial class LuaCallCS
{
    private const string CampFireName = "CampFireRoot_";
    /// <summary>
    /// Written into the holder's name, so CheckCampBBQLevel returns -1 when there is no barbecue.
    /// </summary>
    private const int NoBarbecue = -1;

    /// <summary>The object's name contains the current barbecue. It is destroyed with the map, and the information with it.</summary>
    public static GameObject? CampFireRoot;
    public static VFXBase? campFireVFX, campBBQVFX;

    public static int CheckCampBBQLevel()
    {
        // Even this query creates the holder if it is missing, for example after a map change. A
        // name ending in "_3" gives 3.
        if (CampFireRoot == null) CampFireRoot = new GameObject(CampFireName + NoBarbecue);
        return WholeOrZero(CampFireRoot.Name.Replace(CampFireName, ""));
    }

    /// <param name="name">The setting with the effect and its position.</param>
    public static void LoadCampBBQLevel(int level, string name)
    {
        // The holder outlives a change to another line of the same map, the effect doesn't.
        if (level == CheckCampBBQLevel() && campBBQVFX?.transform != null) return;
        // Clearing comes before the test of the level, so a level below 1 simply removes the
        // barbecue.
        ClearCurBBQ();
        if (level < 1) return;
        campBBQVFX = LoadCampEffect(name, out var placed);
        // The level is recorded only for an effect that got its position. Otherwise the holder
        // keeps -1, and the next call tries again. The holder exists because CheckCampBBQLevel ran
        // first.
        if (placed) CampFireRoot!.Name = CampFireName + level;
    }

    public static void ClearCurBBQ()
    {
        RemoveCampEffect(ref campBBQVFX);
        if (CampFireRoot != null) CampFireRoot.Name = CampFireName + NoBarbecue;
    }

    public static void LoadCampFire(string name)
    {
        // A fire that still exists is kept even if the name differs, so call ClearCurCampFire
        // before changing it.
        if (campFireVFX?.transform == null) campFireVFX = LoadCampEffect(name, out _);
    }

    public static void ClearCurCampFire() => RemoveCampEffect(ref campFireVFX);

    private static VFXBase? LoadCampEffect(string setting, out bool placed)
    {
        var effect = GetGlobalSetupTextParam(setting) is { Length: > 0 } path ? VFXManager.Instance.Load(path, false) : null;
        placed = false;
        // An effect without a position is still returned, so that the caller can remove it later.
        if (effect?.transform.OrNull() is not { } root || GetGlobalSetupTextParam2(setting) is not [[var x, var y, var z, ..], ..])
            return effect;
        // The setting stores hundredths: 1250, 0, -300 becomes 12.5, 0, -3.
        root.Position = new Vector3(x, y, z) / 100;
        placed = true;
        return effect;
    }

    private static void RemoveCampEffect(ref VFXBase? effect)
    {
        // An effect that went with its map has no transform left and is only forgotten.
        if (effect?.transform != null) VFXManager.Instance.Remove(effect.id);
        effect = null;
    }

    /// <summary>Small fireworks start at the player; the large one also triggers those of the map.</summary>
    public static void PlayDateFireworks(int mapid, int fid, ulong playerid)
    {
        if (LoveEngaData.Get(mapid) is not { } date) return;
        if (GameSceneManager.Instance.FindEntity(playerid) is not { } player)
        {
            Log.Error($"Fireworks: player {playerid} is not in the scene.");
            return;
        }
        // With the text "{1,boom},{2,bang}", id 2 gives "bang". No match gives an empty text,
        // which plays no sound.
        string id = fid.ToString(System.Globalization.CultureInfo.InvariantCulture), sound = FindBraceGroup(date.FW_Sound, id, 2)?[1] ?? "";
        if (FindBraceGroup(date.FW_s, id, 3) is { } small)
        {
            LoadFireworksVFX(player, small[1], WholeOrZero(small[2]), sound);
        }
        else if (date.FW_L?.Split('|') is [var largeId, var path, var degrees, .. var blockers] && largeId == id)
        {
            // The large one is a single text, id|path|degrees|blockers: "7|path|90|101|102" turns
            // the effect by 90 degrees and restarts blockers 101 and 102.
            LoadFireworksVFX(player, path, WholeOrZero(degrees), sound);
            foreach (var blocker in blockers) RestartBlocker(blocker);
        }
    }

    private static void RestartBlocker(string blocker)
    {
        if (!int.TryParse(blocker, out var id)) return;
        GameSceneManager.Instance.SwitchBlockers(id, id, false);
        GameSceneManager.Instance.SwitchBlockers(id, id, true);
    }

    /// <summary>
    /// The number of fields must match exactly, and spaces aren't trimmed.
    /// </summary>
    private static string[]? FindBraceGroup(string? text, string first, int fields) =>
        BraceGroup().Matches(text ?? "").Select(group => group.Value.Split(',')).FirstOrDefault(group => group.Length == fields && group[0] == first);

    [GeneratedRegex("(?<={)[^{}]+(?=})")]
    private static partial Regex BraceGroup();

    private static int WholeOrZero(string text) => int.TryParse(text, out var number) ? number : 0;

    private static void LoadFireworksVFX(Entity player, string vfxpath, int rotate, string sound)
    {
        var effect = VFXManager.Instance.Load(vfxpath);
        if (effect?.transform.OrNull() is not { } root)
        {
            Log.Error($"Fireworks: there is no effect {vfxpath}.");
            return;
        }
        // Layer and place are set before Play, so the effect doesn't start elsewhere.
        KivoUtils.SetLayer(root, LayerUtils.LocalPlayer, recursive: true);
        root.SetPositionAndRotation(player.position, Quaternion.Euler(0, rotate, 0));
        effect.Play(true, true);
        if (sound.Length > 0) SFXManager.Instance.Play2DSound("Sounds/" + sound);
    }
}
