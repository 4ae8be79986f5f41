/*
 * Supplies sprites, texts, effects and yes-or-no answers for the displays over heads, taken from
 * game tables and the character's own values, and forwards requests to show or hide a unit to
 * HUDDataManager. Setup rows are kept in static fields after their first use, so later calls skip
 * the lookup. IsValidHUDBuff relies on InitParam having run, since it can't recognise the red-name
 * buff before that. UpdateHUDBuffVisual calls InitParam itself before it asks HUDSys to refresh
 * the buffs.
 */
using Common;
using Mirad;
using VeRazov;
using ZuzOzidi;

namespace HUD;

/// <summary>Helpers between the game, its tables and the displays over heads.</summary>
public static partial class HUDHelper
{
    private const string AutoDungeonSprite = "guaji/guaji";
    private const int meleeCampCount = 3;

    /// <param name="sprites">One for each quality, starting with 1.</param>
    private sealed record CMeleeSpriteInfo(uint campId, string[] sprites);

    /// <summary>
    /// Holds the paths guaji/guaji_01 to guaji/guaji_12, built once so that the animation doesn't
    /// format a string for each frame.
    /// </summary>
    private static readonly string[] AutoDungeonSprites = [.. Enumerable.Range(1, 12).Select(frame => $"{AutoDungeonSprite}_{frame:00}")];

    /// <summary>
    /// The guild title is the index, so the order must match the title numbers: 0 is Normal, 2 is
    /// Elder, 5 is Chairman.
    /// </summary>
    private static readonly string[] GuildTitleID =
        ["GuildRank_Normal", "GuildRank_Elite", "GuildRank_Elder", "GuildRank_ViceChairman", "GuildRank_SuperElder", "GuildRank_Chairman"];

    /// <summary>
    /// Indexed by CampMark. Mark 0 has an empty name, which GetCampMarkedSprite turns into null, as
    /// it does for marks above 2.
    /// </summary>
    private static readonly string[] GuildCampSprites = ["", "ZY_Huang", "ZY_Lan"];

    // Read from the tables on first use.
    private static int m_globalRedbuffId = -1, m_globalMinRedbuffCount = -1;
    /// <summary>
    /// Null until the first melee lookup. After that the array stays, even with null entries for
    /// camps whose row couldn't be read, so those aren't tried again.
    /// </summary>
    private static CMeleeSpriteInfo?[]? meleeHUDSpriteData;
    /// <summary>
    /// A missing row leaves this null, so IsDisplayEmojiMap looks it up again on its next call and
    /// answers false meanwhile.
    /// </summary>
    private static globalSetupTextData? m_globalEmojiData;

    public static void EnableReforceCameraHUD(List<ulong>? codes, bool enable) => HUDDataManager.Instance.EnableReforceCameraHUD(codes, enable);
    public static void EnableHUDUnitAchiTitle(bool enable, Character character) => Enable(eHUDUnitType.AchiTitle, enable, character);
    public static void EnableHUDUnitHolyShield(bool enable, Character character) => Enable(eHUDUnitType.HolyShield, enable, character);
    public static void EnableHUDUnitOffcialRank(bool enable, Character character) => Enable(eHUDUnitType.Honour, enable, character);
    /// <summary>
    /// Addresses LBar, not the separate Bar unit.
    /// </summary>
    public static void EnableHUDUnitHP(bool enable, Character character) => Enable(eHUDUnitType.LBar, enable, character);
    public static void EnableHUDUnitLevel(bool enable, Character character) => Enable(eHUDUnitType.Level, enable, character);

    public static void EnableHUDUnitAchiTitle(bool enable, List<Character>? characters) =>
        HUDDataManager.Instance.EnableHUDUnit(eHUDUnitType.AchiTitle, enable, characters);

    public static void EnableHUDUnitOffcialRank(bool enable, List<Character>? characters) =>
        HUDDataManager.Instance.EnableHUDUnit(eHUDUnitType.Honour, enable, characters);

    public static bool UseSceneLOD1() => GameSceneManager.Instance.SceneModelLod == SceneModelL0D.LOD1;
    public static bool IsMainScene() => GameSceneManager.Instance.IsMainScene;
    public static bool IsShowVIP(Character character) => character.Vip != 0 && !character.HudVipHide;

    /// <summary>Names the doors of the map.</summary>
    public static void InitHUDDataTrigger() => HUDDataManager.Instance.InitHUDDataTrigger();

    /// <summary>Reads which buff marks a red name, and from how many layers on it is shown.</summary>
    public static void InitParam()
    {
        // The value -1 means both "not read yet" and "no such row", so a missing row is looked up
        // again on each call. A minimum of -1 lets the red-name buff pass with any number of
        // layers.
        if (m_globalRedbuffId == -1) m_globalRedbuffId = globalSetupData.Get("WildAuto_RedBuffID")?.Param ?? -1;
        if (m_globalMinRedbuffCount == -1)
            m_globalMinRedbuffCount = globalSetupData.Get("WildAuto_RedBuff")?.Param ?? -1;
    }

    /// <summary>Updates the buffs shown over a character after one of them has changed.</summary>
    public static void UpdateHUDBuffVisual(Character? target, BuffBaseData? row, int layers, bool added)
    {
        // The && binds tighter than the ||, so this leaves when the target is neither a player nor
        // a carrier. The icon test also covers a null row, which makes the use of row.ID below
        // possible.
        if (target == null || string.IsNullOrEmpty(row?.BUFF_ICON) || !target.IsPlayer() && !target.IsCarrier()) return;
        InitParam();
        // Must be stored before the refresh, because IsValidHUDBuff compares this count with the
        // minimum.
        if (target.IsPlayer() && row.ID == m_globalRedbuffId) target.RedBuffCount = (uint)layers;
        HUDSys.RefreshHUD(target, eHUDElementType.Buff);
    }

    /// <summary>Whether a buff may be shown over the head. The red-name buff needs a minimum number of layers.</summary>
    public static bool IsValidHUDBuff(BuffInstance buff, Character character) =>
        !string.IsNullOrEmpty(buff.m_iconId) && buff.m_buffDescribeIsVisable >= 1
        && (buff.m_buffId != m_globalRedbuffId || character.RedBuffCount >= m_globalMinRedbuffCount);

    /// <summary>The image for a character's side, on maps where names don't show it.</summary>
    public static Sprite? GetCampMarkedSprite(Character character, out string text)
    {
        text = "";
        var name = HUDSys.MapAI switch
        {
            EMapAI.Melee => MeleeSprite(character.CampId, character.MeleeQuality),
            EMapAI.GuildContendHegemony or EMapAI.Arena3v3 => GuildCampSprites.ElementAtOrDefault((int)character.CampMark),
            _ => null,
        };
        return string.IsNullOrEmpty(name) ? null : KivoUtils.LoadSprite("Atlas996/" + name);
    }

    /// <summary>Whether emojis are allowed on this map.</summary>
    public static bool IsDisplayEmojiMap() =>
        (m_globalEmojiData ??= globalSetupTextData.Get("EmojiMapAI"))?.Param2 is [{ } maps, ..]
        && GameSceneManager.Instance.mapsettingData is { } map && maps.Contains(map.MapAi);

    public static VFXBase? GetEmojiVFX(uint id, out int milliseconds)
    {
        milliseconds = 0;
        if (EmojiData.Get((int)id) is not { } row) return null;
        // Handed on in milliseconds, whereas HUDObject.SetVFX takes seconds: 1500 has to be passed
        // there as 1.5. It is set before loading, so it can be above zero even if the effect comes
        // back null.
        milliseconds = row.EffectTime;
        var effect = VFXManager.Instance.Load(row.Effect ?? "");
        // The layer is set on the children too, since each object of an effect has a layer of its
        // own.
        if (effect?.transform is { } root) KivoUtils.SetLayer(root, LayerUtils.UI, recursive: true);
        return effect;
    }

    /// <summary>The guild's name with the member's rank.</summary>
    public static string GetGuildName(string name, uint title) => name == "" ? "" : $"<{name}>{Rank(title)}";

    /// <summary>
    /// Unlike GetGuildName, this isn't empty without a guild: the server's name remains, followed
    /// by a fixed text.
    /// </summary>
    public static string GetWorldServerGuildName(string server, string name, uint title) =>
        name == "" ? server + LuaCallCS.String0("ManorWar_MainDesc11") : $"{server}<{name}>{Rank(title)}";

    public static DynamicHUDType GetDynamicHUDType(Character character, out string text)
    {
        // ID 0 isn't looked up. An ID without a row ends the same way, with Undefine and an empty
        // text.
        var row = character.AutoDungeonID == 0 ? null : MapsettingData.Get((int)character.AutoDungeonID);
        text = row == null ? "" : TextManager.Instance.GetStringByName(row.Name);
        return row == null ? DynamicHUDType.Undefine : DynamicHUDType.AutoDungeon;
    }

    public static Sprite? GetDynamicHUDSprite(DynamicHUDType type) =>
        type == DynamicHUDType.AutoDungeon ? KivoUtils.LoadSprite(AutoDungeonSprite) : null;

    /// <summary>
    /// The frame may grow without limit, as the remainder wraps it: 0 gives image 01, 11 gives 12,
    /// and 12 gives 01 again. It must not be negative, because the remainder would be negative too.
    /// </summary>
    public static Sprite? GetDynamicHUDSprite(DynamicHUDType type, int frame) =>
        type == DynamicHUDType.AutoDungeon ? KivoUtils.LoadSprite(AutoDungeonSprites[frame % AutoDungeonSprites.Length]) : null;

    /// <summary>Animates the frames of an image; null for a still one.</summary>
    public static Material? GetDynamicHUDSpriteMaterial(DynamicHUDType type) =>
        type == DynamicHUDType.AutoDungeon ? MaterialManager.Instance.GetUIFramMaterial("guaji") : null;

    private static void Enable(eHUDUnitType unit, bool enable, Character character) => HUDDataManager.Instance.EnableHUDUnit(unit, enable, character);

    /// <summary>
    /// Titles outside the list fall back to the first rank: 6 is read as 0.
    /// </summary>
    private static string Rank(uint title) => TextManager.Instance.GetStringByName(GuildTitleID[title < GuildTitleID.Length ? title : 0]);

    /// <summary>Each camp has a row with an image for each quality.</summary>
    private static string? MeleeSprite(uint camp, uint quality)
    {
        // Leaves before the tables are read, since qualities count from 1.
        if (quality == 0) return null;
        meleeHUDSpriteData ??= [.. Enumerable.Range(1, meleeCampCount).Select(ReadMeleeCamp)];
        // The camp is matched by the ID stored in the row, not by the slot it was read from.
        // Quality 1 takes the first sprite; a quality beyond the last one gives null.
        return Array.Find(meleeHUDSpriteData, info => info?.campId == camp)?.sprites.ElementAtOrDefault((int)quality - 1);
    }

    /// <summary>
    /// Slot 2 reads Melee_camp02tu. The first number in Param2 is the camp, and Param lists the
    /// sprites, so "a|b" gives a for quality 1 and b for quality 2. A row without that number gives
    /// null, which the search in MeleeSprite skips.
    /// </summary>
    private static CMeleeSpriteInfo? ReadMeleeCamp(int slot) =>
        globalSetupTextData.Get($"Melee_camp0{slot}tu") is { Param2: [[var id, ..], ..] } row ? new((uint)id, (row.Param ?? "").Split('|')) : null;
}
