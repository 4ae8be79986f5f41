/*
 * Translates between slot numbers, slot names and the transforms of a loaded model. The enum's
 * value is the index into SlotNames, and a lookup table built from that array leads from a name
 * back to a number. Searches by number fetch the name first and then walk the model's hierarchy.
 * The Find methods report a missing slot as null, while the Get methods for transforms fall back
 * to the model itself.
 */
using Common;
using Mirad.Engine;

namespace ZuzOzidi;

/// <summary>The named slots of a model to which other models are attached.</summary>
public static class SlotTool
{
    public enum Slot
    {
        /// <summary>
        /// Has no name, so GetSlotName gives null for it and GetSlotTransform returns the model.
        /// GetSlot returns the same -1 for unknown names.
        /// </summary>
        UnDefined = -1,
        wing = 0, slot_head01 = 1, slot_head02 = 2, slot_eyeL01 = 3, slot_eyeR01 = 4, slot_shoulderL01 = 5,
        slot_shoulderR01 = 6, slot_elbowL01 = 7, slot_elbowR01 = 8, slot_wristL01 = 9, slot_wristR01 = 10,
        slot_hit = 11, slot_abdomen01 = 12, slot_footL01 = 13, slot_footR01 = 14, slot_w_t = 15, slot_w_m = 16,
        slot_w_b = 17, slot_w_e = 18, slot_w_h = 19, weaponl = 20, weaponr = 21, slot_handR01 = 22, slot_handL01 = 23,
        slot_wristLD01 = 24, slot_effect02 = 25, slot_kneeL01 = 26, slot_kneeR01 = 27, slot_effect01 = 28,
        slot_effect03 = 29, slot_effect04 = 30, slot_effect05 = 31, slot_effect06 = 32, slot_handL02 = 33,
        slot_handR02 = 34, slot_elbowL02 = 35, slot_elbowR02 = 36, slot_wristL02 = 37, slot_wristR02 = 38,
        slot_handL03 = 39, slot_handR03 = 40, slot_elbowL03 = 41, slot_elbowR03 = 42, slot_wristL03 = 43,
        slot_wristR03 = 44, slot_footL02 = 45, slot_footR02 = 46, slot_kneeL02 = 47, slot_kneeR02 = 48,
        slot_footL03 = 49, slot_footR03 = 50, slot_kneeL03 = 51, slot_kneeR03 = 52, slot_footL04 = 53,
        slot_footR04 = 54, slot_kneeL04 = 55, slot_kneeR04 = 56, slot_zuoqi = 57, origin = 58, center = 59,
        slot_origin = 60,
        /// <summary>
        /// Must stay one above the last slot and equal to the length of SlotNames, since
        /// GetSlotName uses it as the bound of the array.
        /// </summary>
        MaxCount = 61,
    }

    // Indexed by the enum's value. Weapons share their slots with the hands.
    private static readonly string[] SlotNames =
    [
        "slot_wing", "slot_head01", "slot_head02", "slot_eyeL01", "slot_eyeR01", "slot_shoulderL01", "slot_shoulderR01",
        "slot_elbowL01", "slot_elbowR01", "slot_wristL01", "slot_wristR01", "slot_hit", "slot_abdomen01",
        "slot_footL01", "slot_footR01", "slot_w_t", "slot_w_m", "slot_w_b", "slot_w_e", "slot_w_h", "slot_handL01",
        "slot_handR01", "slot_handR01", "slot_handL01", "slot_wristLD01", "slot_effect02", "slot_kneeL01",
        "slot_kneeR01", "slot_effect01", "slot_effect03", "slot_effect04", "slot_effect05", "slot_effect06",
        "slot_handL02", "slot_handR02", "slot_elbowL02", "slot_elbowR02", "slot_wristL02", "slot_wristR02",
        "slot_handL03", "slot_handR03", "slot_elbowL03", "slot_elbowR03", "slot_wristL03", "slot_wristR03",
        "slot_footL02", "slot_footR02", "slot_kneeL02", "slot_kneeR02", "slot_footL03", "slot_footR03", "slot_kneeL03",
        "slot_kneeR03", "slot_footL04", "slot_footR04", "slot_kneeL04", "slot_kneeR04", "slot_zuoqi", "p_m_origin",
        "p_m_center", "slot_origin",
    ];

    /// <summary>
    /// Has to be declared after SlotNames, because static initialisers run in textual order.
    /// DistinctBy keeps the first index of a repeated name, without which ToDictionary would throw:
    /// "slot_handR01" stands at 21 and 22, so GetSlot returns 21, which is weaponr.
    /// </summary>
    private static readonly SortedList<string, int> _SlotItemLut =
        new(SlotNames.Index().DistinctBy(slot => slot.Item).ToDictionary(slot => slot.Item, slot => slot.Index), StringComparer.OrdinalIgnoreCase);

    public static string? GetSlotName(Slot slot) => slot is >= 0 and < Slot.MaxCount ? SlotNames[(int)slot] : null;

    /// <summary>-1 for an unknown name; case-insensitive.</summary>
    public static int GetSlot(string name) => _SlotItemLut.GetValueOrDefault(name, -1);

    /// <summary>
    /// Null both for a number outside the range, where nothing is searched, and for a model without
    /// that slot.
    /// </summary>
    public static Transform? FindSlotTransform(Transform trans, Slot slot) =>
        GetSlotName(slot) is { } name ? FindSlotTransform(trans, name) : null;

    /// <summary>
    /// Doesn't consult the table, so it also takes names that the enum lacks.
    /// </summary>
    public static Transform? FindSlotTransform(Transform trans, string slotName) => KivoUtils.SearchHierarchy(trans, slotName);

    /// <summary>The slot, or the model itself if it has none with that name.</summary>
    public static Transform GetSlotTransform(Transform trans, Slot slot) =>
        GetSlotName(slot) is { } name ? GetSlotTransform(trans, name) : trans;

    public static Transform GetSlotTransform(Transform trans, string? slotName)
    {
        // An empty name skips the search and ends in the same fallback as a slot that isn't found.
        var found = string.IsNullOrEmpty(slotName) ? null : FindSlotTransform(trans, slotName);
        return found != null ? found : trans;
    }
}
