/*
 * Lists the panels to preload on entering a map as fixed records in All, and lets a caller filter
 * them by player level and kind of map through IsWanted.
 */
namespace Mirad;

/// <summary>A panel that is preloaded when entering a map, so that it opens without delay later.</summary>
internal sealed record PreloadedPanel(string Name, int CameraLayer, int Order, int MinLevel = 0, string? Script = null, bool OnGuideMap = true)
{
    // Level at which pets, mounts and wings are unlocked.
    private const int Companions = 31;

    public static readonly PreloadedPanel[] All =
    [
        new("PlayerMainPanel", 1, 102, OnGuideMap: false),
        new("PlayerItemBagPanel", 1, 104, OnGuideMap: false),
        new("PlayerMainPanel_ArtiEquip", 1, 105, OnGuideMap: false),
        new("PlayerBGPanel", 0, 200, OnGuideMap: false),
        new("TaskDialoguePanel", 0, 100, Script: "ui/TaskPanel/TaskDialoguePanel.lua"),
        new("PetMainPanel", 1, 140, Companions),
        new("PetDevelopPanel", 1, 141, Companions),
        new("PetSoulPanel", 1, 142, Companions),
        new("MountMainPanel", 1, 140, Companions),
        new("MountDevelopPanel", 1, 141, Companions),
        new("MountSoulPanel", 1, 142, Companions),
        new("WingMainPanel", 1, 140, Companions),
        new("WingDevelopPanel", 1, 141, Companions),
        new("WingSoulPanel", 1, 142, Companions),
        new("WingFlyPanel", 1, 143, Companions),
    ];

    /// <summary>
    /// Both conditions must hold, and the level limit is inclusive: at level 31 PetMainPanel is
    /// wanted, at 30 it isn't. PlayerMainPanel has MinLevel 0 but OnGuideMap false, so a guide map
    /// rules it out at any level.
    /// </summary>
    public bool IsWanted(int playerLevel, bool guideMap) => playerLevel >= MinLevel && (OnGuideMap || !guideMap);
}
