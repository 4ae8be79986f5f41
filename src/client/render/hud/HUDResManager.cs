/*
 * Turns the state of a character into the sprites, texts and colours shown over its head, such as
 * titles, guild or spouse, buff icon and VIP badge. The class keeps no state: each call reads the
 * character, the scene and the other managers anew. Where there is nothing to show, the result is
 * a null sprite or an empty string, which callers have to expect. Titles take the longest path,
 * from GetAhiTitleSprite through WeddingTitle to GetAhiTitleSpriteById, which can also be called
 * with an id of its own.
 */
using Common;
using Mirad;
using VeRazov;
using ZuzOzidi;

namespace HUD.NHUD;

/// <summary>The texts and images for a character's state.</summary>
public static class HUDResManager
{
    // Indices in the priorities of a buff's icon.
    private const int SelfIconIndex = 0, EnemyIconIndex = 1;

    /// <summary>
    /// The setting hides the titles of remote players only, as &amp;&amp; binds before ||. The
    /// automatic fight and the title state can hide the local player's title too.
    /// </summary>
    public static Sprite? GetAhiTitleSprite(Character character, out int effect, out string name, out string outline)
    {
        // A player in an automatic fight shows that status instead.
        var hidden = character.AutoDungeonID != 0 || character.IsRemotePlayer() && GameSettingManager.Instance.HideOthersPlayerAchiTitle
            || !HUDManager.Instance.GetTitleState(character);
        // Hiding wins over the wedding title, and that over the character's own. Id 0 makes the
        // lookup return null with effect 0 and empty texts.
        return GetAhiTitleSpriteById(hidden ? 0 : WeddingTitle(character) ?? character.AchiTitle, out effect, out name, out outline);
    }

    /// <summary>
    /// Null means that no wedding title applies, so the caller's ?? falls back to AchiTitle.
    /// </summary>
    private static uint? WeddingTitle(Character character)
    {
        const uint Groom = 42001, Bride = 42002;
        var wedding = MarryManager.Instance;
        if (wedding.GetCurWeddingState() is not (MarryManager.Parading or MarryManager.Feasting) || !wedding.isMarryCharacters(character.code))
            return null;
        // The test above has let only the married couple through, so whoever isn't the woman is
        // taken for the groom.
        return character.code == wedding.WomanCode ? Bride : Groom;
    }

    public static Sprite? GetAhiTitleSpriteById(uint id, out int effect, out string name, out string outline)
    {
        (effect, name, outline) = (0, "", "");
        // The out values are already reset here, so an unknown id leaves no half-filled result.
        if (id == 0 || titleData.Get((int)id) is not { } row) return null;
        (effect, name, outline) = (row.EffectType, row.Name ?? "", row.Color ?? "");
        return LuaCallCS.GetTitleSprite(row.Icon ?? "");
    }

    /// <summary>The player's guild, or the name of its spouse.</summary>
    public static string GetGuildNameTitleOrMarryedInfo(Character character)
    {
        // Must come before the type test, which returns an empty string for all that aren't a
        // Player.
        if (character.IsDungeon()) return character.GuildName ?? "";
        if (character is not Player player) return "";
        // Showing server names has precedence over the spouse, even on the dating map.
        if (HUDManager.Instance.IsShowServerName)
            return HUDHelper.GetWorldServerGuildName(player.ServerName ?? "", player.GuildName ?? "", player.GuildTitle);
        // A player without a guild gets the spouse's line instead, which is itself empty for a
        // WeddingState other than 1 or 2.
        return HUDSys.MapAI == EMapAI.Dating || player.ShowMarryInfo || string.IsNullOrEmpty(player.GuildName)
            ? GetPlayerTitle(player) : HUDHelper.GetGuildName(player.GuildName, player.GuildTitle);
    }

    public static string GetPlayerTitle(Character player)
    {
        // The title from the dating manager counts only if it has text; null or empty falls
        // through to the line for the wedding state.
        var isCoupleTime = MarryCruiseManager.Instance.IsMarryCharacter(player.code) || HUDSys.MapAI is EMapAI.Dating or EMapAI.TripleHouse;
        if (isCoupleTime && DatingActionManager.Instance.GetPlayerTitleInDating(player as Player) is { Length: > 0 } title)
            return title;
        var key = (player.WeddingState, player.Sex) switch
        {
            (1, 0) => "LOVEMain_DESC65",
            (1, _) => "LOVEMain_DESC66",
            (2, 0) => "LOVEMain_DESC174",
            (2, _) => "LOVEMain_DESC175",
            _ => "",
        };
        return key == "" ? "" : LuaCallCS.String1(key, player.WeddingPlayerName);
    }

    /// <summary>The bonus of a friendly monster, or the server that owns an altar.</summary>
    public static string GetReinforceInfo(Character character)
    {
        if (character is not Monster monster) return "";
        // An altar with ServerId 0 falls through and is treated like any other monster.
        if (HUDSys.MapAI == EMapAI.HolyWarRelics && monster.IsHolyWarAltar() && monster.ServerId != 0)
            return LuaCallCS.String1("SZYJText64", monster.ServerId);
        if (monster.Reinforce == 0 || !CombatUtils.IsFriend(HUDSys.SelfPlayer, monster)) return "";
        var boost = Text("AutoExport666");
        // With a text X and a Reinforce of 20 this gives "X+20%". If the text is missing, the
        // number is left out too.
        return boost == "" ? "" : $"{boost}+{monster.Reinforce}%";
    }

    public static int GetMonsterLevel(Character monster) =>
        HUDSys.MapAI == EMapAI.Tower ? monster.Level : CombatUtils.GetMonsterLevel((int)monster.dataId);

    /// <summary>The icon of the buff with the highest priority; with equal ones, the later.</summary>
    public static Sprite? GetBuffSprite(Character character)
    {
        var icon = "";
        // Starts below 0 so that a buff of priority 0 can still win.
        var best = -1;
        foreach (var buff in character.BuffList)
        {
            // Both entries are required because either index may be read below; a buff with a
            // shorter list is skipped.
            if (!HUDHelper.IsValidHUDBuff(buff, character) || buff.m_iconPriority is not { Count: >= 2 } priorities)
                continue;
            int priority = priorities[character.IsLocalPlayer() ? SelfIconIndex : EnemyIconIndex];
            // With priorities 3, 5 and 5 the third buff wins, because >= lets an equal one replace
            // the earlier.
            if (priority >= best) (best, icon) = (priority, buff.m_iconId);
        }
        return icon == "" ? null : KivoUtils.LoadSprite("Atlas995/" + icon);
    }

    /// <summary>
    /// The number is padded to two digits, so 3 stars load "TouXianX_03". A pet without an owner or
    /// stars gets null.
    /// </summary>
    public static Sprite? GetPetStarSprite(Character character) =>
        character is Pet { Owner.PetStar: > 0 and var stars } ? LuaCallCS.GetTitleSprite($"TouXianX_{stars:00}") : null;

    public static Sprite? GetDropOwnSprite(Character character) => character.DropOwn != 0 ? KivoUtils.LoadSprite("Atlas03/03_oth_DiaoLuoIcon") : null;

    /// <summary>Badges of honour aren't in use.</summary>
    public static Sprite? GetHonourSprite(Character character, out string outline, out string name)
    {
        outline = name = "";
        return null;
    }

    public static Sprite? GetVIPSprite(Character character) =>
        HUDHelper.IsShowVIP(character) ? SpriteLoader.CreateSprite(LuaCallCS.GetVipBgPicPath((short)character.Vip), true) : null;

    public static string GetVIPString(Character character, out Color top, out Color bottom)
    {
        // Stays null if the VIP badge isn't shown, and then both colours come out white.
        var colours = HUDHelper.IsShowVIP(character) ? LuaCallCS.GetVipBgColor((short)character.Vip) : null;
        (top, bottom) = (ColourAt(0), ColourAt(1));
        return HUDHelper.IsShowVIP(character) ? $"V{character.Vip}" : "";

        // Scales 0 to 255 down to 0 to 1, so 255, 128, 0 becomes about 1, 0.5, 0. A missing row,
        // or one with fewer than three numbers, gives white; further numbers are ignored.
        Color ColourAt(int index) =>
            colours?.ElementAtOrDefault(index) is [var r, var g, var b, ..] ? new(r / 255f, g / 255f, b / 255f) : Color.White;
    }

    public static VFXBase? GetVfx(string path) => VFXManager.Instance.Load(path, withRootPath: false);

    public static void RemoveVfx(VFXBase? effect) => VFXManager.Instance.Remove(effect);

    private static string Text(string? key) => TextManager.Instance.GetStringByName(key);
}
