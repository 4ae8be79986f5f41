/*
 * Answers what the displays over heads need to know, from the character's state and the game's
 * tables, and passes switches on to HUDDataManager. The lookups turn an id into a text, sprite,
 * effect or material, and give null or an empty text where there is nothing to show, which
 * HUDObject takes as a reason to hide the unit. The red buff needs an order: UpdateHUDBuffVisual
 * writes RedBuffCount into the character, and IsValidHUDBuff reads it there.
 */
using Common;
using Mirad;
using VeRazov;
using ZuzOzidi;

namespace HUD;

/// <summary>What the game tells the displays over heads, and what they ask the tables.</summary>
public static partial class HUDHelper
{
    private const string AutoDungeonSprite = "guaji/guaji";
    private const int AutoDungeonFrames = 12, meleeCampCount = 3;

    /// <summary>
    /// The guild title is the index, so the order counts; the first entry also stands in for titles
    /// out of range.
    /// </summary>
    private static readonly string[] GuildTitleID =
        ["GuildRank_Normal", "GuildRank_Elite", "GuildRank_Elder", "GuildRank_ViceChairman", "GuildRank_SuperElder", "GuildRank_Chairman"];

    /// <summary>
    /// Indexed by CampMark: 0 has no picture, 1 and 2 have one, and higher marks find no entry.
    /// </summary>
    private static readonly string[] GuildCampSprites = ["", "ZY_Huang", "ZY_Lan"];

    public static void EnableReforceCameraHUD(List<ulong>? codes, bool enable) => HUDDataManager.Instance.EnableReforceCameraHUD(codes, enable);
    public static void EnableHUDUnitAchiTitle(bool enable, Character character) => Enable(eHUDUnitType.AchiTitle, enable, character);
    public static void EnableHUDUnitHolyShield(bool enable, Character character) => Enable(eHUDUnitType.HolyShield, enable, character);
    public static void EnableHUDUnitOffcialRank(bool enable, Character character) => Enable(eHUDUnitType.Honour, enable, character);
    /// <summary>
    /// The unit switched is LBar, that of HUDUnitLHp; HUDUnitHp has the type Bar.
    /// </summary>
    public static void EnableHUDUnitHP(bool enable, Character character) => Enable(eHUDUnitType.LBar, enable, character);
    public static void EnableHUDUnitLevel(bool enable, Character character) => Enable(eHUDUnitType.Level, enable, character);

    public static void EnableHUDUnitAchiTitle(bool enable, List<Character>? characters) => characters?.ForEach(one => EnableHUDUnitAchiTitle(enable, one));
    public static void EnableHUDUnitOffcialRank(bool enable, List<Character>? characters) => characters?.ForEach(one => EnableHUDUnitOffcialRank(enable, one));

    public static bool UseSceneLOD1() => GameSceneManager.Instance.SceneModelLod == SceneModelL0D.LOD1;
    public static bool IsMainScene() => GameSceneManager.Instance.IsMainScene;
    public static bool IsShowVIP(Character character) => character.Vip != 0 && !character.HudVipHide;

    /// <summary>Names the doors of the map.</summary>
    public static void InitHUDDataTrigger() => HUDDataManager.Instance.InitHUDDataTrigger();

    /// <summary>Shows the buffs of a character anew after one of them has changed.</summary>
    public static void UpdateHUDBuffVisual(Character? target, BuffBaseData? row, int layers, bool added)
    {
        // && binds tighter than ||, so the last test drops whoever is neither player nor carrier.
        // Past this line row is not null, as a null row has no icon either.
        if (target == null || string.IsNullOrEmpty(row?.BUFF_ICON) || !target.IsPlayer() && !target.IsCarrier()) return;
        // Before the refresh, so that IsValidHUDBuff compares the new number of layers with the
        // limit.
        if (target.IsPlayer() && row.ID == RedBuffId) target.RedBuffCount = (uint)layers;
        HUDSys.RefreshHUD(target, eHUDElementType.Buff);
    }

    /// <summary>Whether a buff may stand over the head. That of a red name only does from so many layers on.</summary>
    public static bool IsValidHUDBuff(BuffInstance buff, Character character) =>
        !string.IsNullOrEmpty(buff.m_iconId) && buff.m_buffDescribeIsVisable >= 1
        && (buff.m_buffId != RedBuffId || character.RedBuffCount >= (globalSetupData.Get("WildAuto_RedBuff")?.Param ?? 0));

    /// <summary>Whose side somebody is on, where sides are not told by names.</summary>
    public static Sprite? GetCampMarkedSprite(Character character)
    {
        var name = HUDSys.MapAI switch
        {
            EMapAI.Melee => MeleeSprite(character.CampId, character.MeleeQuality),
            EMapAI.GuildContendHegemony or EMapAI.Arena3v3 => GuildCampSprites.ElementAtOrDefault((int)character.CampMark),
            _ => null,
        };
        // An empty name has to stop here, or the folder alone would be asked for as a sprite.
        return string.IsNullOrEmpty(name) ? null : KivoUtils.LoadSprite("Atlas996/" + name);
    }

    /// <summary>Whether players may make faces on this map.</summary>
    public static bool IsDisplayEmojiMap() =>
        globalSetupTextData.Get("EmojiMapAI")?.Param2 is [{ } maps, ..] && GameSceneManager.Instance.mapsettingData is { } map && maps.Contains(map.MapAi);

    /// <summary>
    /// Null for an unknown id, with a time of 0. The time comes from the row, so it can be set even
    /// if no effect was loaded.
    /// </summary>
    public static VFXBase? GetEmojiVFX(uint id, out int milliseconds)
    {
        milliseconds = 0;
        if (EmojiData.Get((int)id) is not { } row) return null;
        milliseconds = row.EffectTime;
        var effect = VFXManager.Instance.Load(row.Effect ?? "");
        if (effect?.transform is { } root) KivoUtils.SetLayer(root, LayerUtils.UI);
        return effect;
    }

    /// <summary>A guild with the rank that its member has in it.</summary>
    public static string GetGuildName(string name, uint title) => name == "" ? "" : $"<{name}>{Rank(title)}";

    public static string GetWorldServerGuildName(string server, string name, uint title) =>
        name == "" ? server + LuaCallCS.String0("ManorWar_MainDesc11") : $"{server}<{name}>{Rank(title)}";

    /// <summary>
    /// Undefine with an empty text both for the id 0 and for an id without a row;
    /// HUDObject.SetDynamicType hides the unit on an empty text.
    /// </summary>
    public static DynamicHUDType GetDynamicHUDType(Character character, out string text)
    {
        var row = character.AutoDungeonID == 0 ? null : MapsettingData.Get((int)character.AutoDungeonID);
        text = row == null ? "" : TextManager.Instance.GetStringByName(row.Name);
        return row == null ? DynamicHUDType.Undefine : DynamicHUDType.AutoDungeon;
    }

    public static Sprite? GetDynamicHUDSprite(DynamicHUDType type) => type == DynamicHUDType.AutoDungeon ? KivoUtils.LoadSprite(AutoDungeonSprite) : null;

    /// <summary>
    /// Frames run round from 01 to 12: frame 0 loads guaji/guaji_01, 11 loads guaji/guaji_12, and
    /// 12 starts again at 01. The frame must not be negative, as % keeps the sign.
    /// </summary>
    public static Sprite? GetDynamicHUDSprite(DynamicHUDType type, int frame) =>
        type == DynamicHUDType.AutoDungeon ? KivoUtils.LoadSprite($"{AutoDungeonSprite}_{frame % AutoDungeonFrames + 1:00}") : null;

    /// <summary>Runs through the frames of the picture; null leaves it still.</summary>
    public static Material? GetDynamicHUDSpriteMaterial(DynamicHUDType type) =>
        type == DynamicHUDType.AutoDungeon ? MaterialManager.Instance.GetUIFramMaterial("guaji") : null;

    /// <summary>
    /// Without a row it is -1, which no buff id from 0 up equals.
    /// </summary>
    private static int RedBuffId => globalSetupData.Get("WildAuto_RedBuffID")?.Param ?? -1;

    private static void Enable(eHUDUnitType unit, bool enable, Character character) => HUDDataManager.Instance.EnableHUDUnit(unit, enable, character);

    /// <summary>
    /// A title of 6 or more is read as 0 instead of running past the array.
    /// </summary>
    private static string Rank(uint title) => TextManager.Instance.GetStringByName(GuildTitleID[title < GuildTitleID.Length ? title : 0]);

    /// <summary>Each camp has a row with a picture for each quality.</summary>
    private static string? MeleeSprite(uint camp, uint quality)
    {
        // Qualities count from 1, so 0 has no picture.
        if (quality == 0) return null;
        for (var slot = 1; slot <= meleeCampCount; slot++)
        {
            // The slot number is not the camp: the camp is the first number of the first list in
            // Param2. A row that is absent or has no such number fails the pattern, and the next
            // slot is tried. With a Param of a|b|c, quality 2 gives b and quality 4 gives null.
            if (globalSetupTextData.Get($"Melee_camp0{slot}tu") is { Param2: [[var id, ..], ..] } row && id == camp)
                return row.Param?.Split('|').ElementAtOrDefault((int)quality - 1);
        }
        return null;
    }
}
