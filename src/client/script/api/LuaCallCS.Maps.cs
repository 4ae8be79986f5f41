/*
 * Looks up single values in the design tables by id, so that scripts needn't handle rows or
 * missing ids. An unknown id gives a neutral value instead of an exception: an empty text, 0, -1,
 * false or null, depending on the method. Names are keys that go through GetStringByName. The AI
 * settings of a map are found by a key joined from two columns, such as "3_2", and fall back to
 * the row "666_0" if the map or that key is missing.
 */
namespace Mirad;

/// <summary>Values of the design tables for maps, monsters, careers and models.</summary>
public static partial class LuaCallCS
{
    public static string GetMapSettingNameString(int mapid) => MapsettingData.Get(mapid) is { } map ? GetStringByName(map.Name) : "";
    public static int GetMapSettingTimeLimit(int mapid) => MapsettingData.Get(mapid)?.TimeLimit ?? 0;
    /// <summary>
    /// Unknown maps give -1 here and for the type, so they can be told from a stored 0; the time
    /// limit makes no such difference.
    /// </summary>
    public static int GetMapSettingMapAi(int mapid) => MapsettingData.Get(mapid)?.MapAi ?? -1;
    public static int GetMapSettingType(int mapid) => MapsettingData.Get(mapid)?.Type ?? -1;

    /// <summary>The AI settings of a map.</summary>
    public static MapAISettingData? GetMapAiSetting(int mapid) =>
        (MapsettingData.Get(mapid) is { } row ? MapAISettingData.Get($"{row.MapAi}_{row.MapAi1_Type}") : null) ?? MapAISettingData.Get("666_0");

    public static string GetMonsterName(int id) => MonsterBaseData.Get(id) is { } monster ? GetStringByName(monster.Name) : "";
    public static int GetMonsterIcon(int id) => MonsterBaseData.Get(id)?.Icon ?? 0;
    public static int GetMonsterType(int id) => MonsterBaseData.Get(id)?.MonsterType ?? 0;
    /// <summary>
    /// HP and its correction differ just in the kind they ask MonsterAttribute for.
    /// </summary>
    public static int GetMonsterAttributeHP(int id) => MonsterAttribute(id, 1);
    public static int GetMonsterAttributeHPCorr(int id) => MonsterAttribute(id, 2);
    /// <summary>
    /// Each entry is a list that starts with its kind, followed by the value. With [[1, 500], [2,
    /// 30]], kind 1 gives 500 and kind 3 gives 0. The first entry of a kind counts, and one without
    /// a value gives 0. The base table is checked first, so unknown monsters don't reach
    /// CombatUtils.
    /// </summary>
    private static int MonsterAttribute(int id, int kind) =>
        MonsterBaseData.Get(id) != null && CombatUtils.GetMonsterAttr(id)?.Find(entry => entry is [var known, ..] && known == kind)
            is [_, var value, ..] ? value : 0;
    public static bool GetCharacterSwitchOpen(int career) => CharacterSwitchData.Get(career)?.Open == 1;

    /// <summary>The settings for showing a career in character creation.</summary>
    public static Character_CreateData? GetCerateData(int careerID) =>
        (Character_CreateData.Keys() ?? []).Select(Character_CreateData.Get).FirstOrDefault(row => row?.Career == careerID);

    /// <summary>
    /// Both columns must be 1. Type 1 is also what CreateCommonFootPlatform treats as solid.
    /// </summary>
    public static bool CanCommonFootPlatformTypeRota(short platformType) => ShowPlatformData.Get(platformType) is { Type: 1, ModelUIfollow: 1 };

    /// <summary>One of several names separated by "|".</summary>
    public static string GetCutsenceAnimation(string? animationSet, int animatinIndex)
    {
        if (string.IsNullOrEmpty(animationSet)) return "";
        var names = animationSet.Split('|');
        // Counts from 0: "run|jump" gives "jump" for 1 and an empty text for 2. The index must not
        // be negative.
        return animatinIndex < names.Length ? names[animatinIndex] : "";
    }

    /// <summary>
    /// Wings, mounts and pets have separate tables with the same columns, so the script must choose
    /// the method that fits the id. Model and rarity are 0 for an unknown id.
    /// </summary>
    public static int GetWingModelId(int cfgid) => WingBaseNewData.Get(cfgid)?.Model ?? 0;
    public static int GetMountModelId(int cfgid) => MountBaseNewData.Get(cfgid)?.Model ?? 0;
    public static int GetPetModelId(int cfgid) => PetBaseData.Get(cfgid)?.Model ?? 0;
    public static int GetWingRareType(int cfgid) => WingBaseNewData.Get(cfgid)?.RareType ?? 0;
    public static int GetMountRareType(int cfgid) => MountBaseNewData.Get(cfgid)?.RareType ?? 0;
    public static int GetPetRareType(int cfgid) => PetBaseData.Get(cfgid)?.RareType ?? 0;
    /// <summary>
    /// Null for an unknown id, unlike the numbers above, so callers must check before reading
    /// elements.
    /// </summary>
    public static List<float>? GetWingXBModelTransform(int cfgid) => WingBaseNewData.Get(cfgid)?.XbmodelScale;
    public static List<float>? GetMountXBModelTransform(int cfgid) => MountBaseNewData.Get(cfgid)?.XbmodelScale;
    public static List<float>? GetPetXBModelTransform(int cfgid) => PetBaseData.Get(cfgid)?.XbmodelScale;
    public static int GetGuardModel(int id) => GuardBaseNewData.Get(id)?.Model ?? 0;
    public static short GetGuardType(int id) => GuardBaseNewData.Get(id)?.Type ?? 0;
}
