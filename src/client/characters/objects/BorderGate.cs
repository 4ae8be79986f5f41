/*
 * Answers questions about border gates and opens or closes the panel for choosing a server; it
 * keeps no state, but asks the scene, the interface and the script each time.
 */
using Mirad;

namespace VeRazov;

/// <summary>Gates of the city that several servers share. If a gate leads to several servers, the player can choose.</summary>
internal static class BorderGate
{
    private const string Panel = "StormDragonCityTransferPanel", Script = "StormDCManager";

    /// <summary>
    /// Gates are counted from FirstBorderGate, so that door has index 0. With one reachable server
    /// there is no choice to offer.
    /// </summary>
    public static bool HasChoice(int door) => GameSceneManager.Instance.GetStormDCTransferCanGoCount(door - GameSceneManager.FirstBorderGate) >= 2;

    public static bool IsChoiceOpen => UIManager.Instance.FindUISceneByName(Panel) != null;

    public static void OpenChoice(TransferDoor door) => ScriptTables.Tell(Script, "OpenStormDragonCityTransferPanel", door);

    public static void CloseChoice()
    {
        if (UIManager.Instance.FindUISceneByName(Panel).OrNull() is { } panel) UIManager.Instance.CloseScene(panel);
    }

    /// <summary>
    /// Null when the list is missing or empty.
    /// </summary>
    public static ushort? FirstServer(int door) =>
        GameSceneManager.Instance.GetBorderListByTransIndex(door - GameSceneManager.FirstBorderGate) is [var first, ..] ? first.m_server_id : null;

    public static bool IsCityOpen() => ScriptTables.Ask(Script, "isOpen", false, true);
}
