/*
 * Chooses the colours of names, titles, guild lines and items. The methods for characters compare
 * them with HUDSys.SelfPlayer at each call, so the answer follows the current relation. Those for
 * qualities look into two parallel tables, one of colours and one of hex digits, and fall back to
 * the default colour outside them. The guild check for the wild boss is the exception that keeps
 * state, which is why it needs the instance while the rest is static.
 */
using Mirad;
using VeRazov;

namespace HUD.NHUD;

/// <summary>The colours of names, by relation to the player, and of items, by quality.</summary>
public sealed class HUDStringColor : Singleton<HUDStringColor>
{
    /// <summary>
    /// The index is the quality, from 0 to 5. Keep it in step with s_levelMarks; 6 and 7 are
    /// gradients and are handled by their own cases below.
    /// </summary>
    private static readonly Color[] s_levels =
    [
        GameColorDefine.QualityZeroColor, GameColorDefine.QualityOneColor, GameColorDefine.QualityTwoColor, GameColorDefine.QualityThreeColor,
        GameColorDefine.QualityFourColor, GameColorDefine.QualityFiveColor,
    ];

    private static readonly string[] s_levelMarks =
    [
        GameColorDefine.QualityZeroColorHex, GameColorDefine.QualityOneColorHex, GameColorDefine.QualityTwoColorHex,
            GameColorDefine.QualityThreeColorHex,
        GameColorDefine.QualityFourColorHex, GameColorDefine.QualityFiveColorHex,
    ];

    /// <summary>
    /// 0 stands for not yet known.
    /// </summary>
    private ulong selfFactionID;

    /// <summary>Whether this is the guild that the player had when first seen.</summary>
    public bool GetIsFriendInWildBoss(ulong guild)
    {
        // Tried again at each call until the player exists and has a guild. After that the value
        // stays, even if the player changes guild.
        if (selfFactionID == 0) selfFactionID = HUDSys.SelfPlayer?.GuildId ?? 0;
        // Without the test for 0, a character without a guild would match a player whose guild
        // isn't known yet.
        return guild != 0 && guild == selfFactionID;
    }

    public bool GetIsFriendInWildBoss(Character character) => GetIsFriendInWildBoss(character.GuildId);

    public static Color GetPlayerNameColor(Character? player)
    {
        if (player == null) return GameColorDefine.DefaultColor;
        // A red name outranks all other relations, even for the local player.
        if (player.IsRedName()) return GameColorDefine.RedName;
        // In force mode the team colour is skipped, so team mates look like other players.
        if (!GameSceneManager.Instance.IsForceMode && CombatUtils.GetRelation(HUDSys.SelfPlayer, player) == (int)Force.Team)
            return GameColorDefine.TeamName;
        return player.IsLocalPlayer() ? GameColorDefine.SelfName : GameColorDefine.DiffGuildName;
    }

    /// <summary>
    /// A missing owner yields null, which isn't true, so such a pet is coloured like a stranger's.
    /// </summary>
    public static Color GetPetNameColor(Character? owner) =>
        owner?.IsLocalPlayer() == true ? GameColorDefine.SelfGuildName : GameColorDefine.DiffGuildName;

    public static Color GetPetTitleColor(Character? owner) =>
        owner?.IsLocalPlayer() == true ? GameColorDefine.SelfName : GameColorDefine.DiffGuildName;

    public static Color GetNPCNameColor() => GameColorDefine.NpcNameColor;

    public static Color GetMonsterNameColor(Character monster) => IsPeaceful(monster) ? GameColorDefine.SelfName : GameColorDefine.MonsterName;

    public static Color GetMonsterTitleColor(Character monster)
    {
        // Bosses are settled first, with red for hostile ones. An elite then keeps its own colour
        // even if it is peaceful, and the rest share the colour of their name.
        if (monster.IsMonsterBoss()) return IsPeaceful(monster) ? GameColorDefine.SelfName : GameColorDefine.RedName;
        return monster is Monster { IsMonsterGoblin: true } ? GameColorDefine.EliteMonsterName : GetMonsterNameColor(monster);
    }

    public static Color GetFactionColor(Character? player)
    {
        if (player == null) return GameColorDefine.DefaultColor;
        // Guild 0 is excluded, or two players without a guild would appear to share one.
        return player.IsLocalPlayer() || player.GuildId != 0 && player.GuildId == HUDSys.SelfPlayer?.GuildId
            ? GameColorDefine.SelfGuildName : GameColorDefine.DiffGuildName;
    }

    /// <summary>The digits of a quality's colour.</summary>
    public static string GetQualityColor(int quality) => s_levelMarks.ElementAtOrDefault(quality) ?? GameColorDefine.DefaultColorHex;

    /// <summary>Wraps a text in the colour tags of its quality.</summary>
    public static string GetQualityString(int quality, string text) => quality switch
    {
        0 => text,
        6 => $"<gradient top=#{GameColorDefine.QualitySixColorTopHex} bottom=#{GameColorDefine.QualitySixColorBottonHex}>{text}</gradient>",
        7 => $"<gradient top=#{GameColorDefine.QualitySevenColorTopHex} bottom=#{GameColorDefine.QualitySevenColorBottonHex}>{text}</gradient>",
        _ => $"<color=#{GetQualityColor(quality)}>{text}</color>",
    };

    /// <summary>
    /// Level 5 is the last in the table; -1 and 6 both give the default colour.
    /// </summary>
    public static Color GetFatelevelColor(int level) => level >= 0 && level < s_levels.Length ? s_levels[level] : GameColorDefine.DefaultColor;

    /// <summary>The highest levels have a gradient.</summary>
    public static void GetDropItemFatelevelColor(int level, out Color top, out Color bottom) => (top, bottom) = level switch
    {
        6 => (GameColorDefine.QualitySixTopColor, GameColorDefine.QualitySixBottomColor),
        7 => (GameColorDefine.QualitySevenTopColor, GameColorDefine.QualitySevenBottomColor),
        _ => (GetFatelevelColor(level), GetFatelevelColor(level)),
    };

    /// <summary>Whether it is a friend of the player, or neutral.</summary>
    public static bool IsPeaceful(Character other) =>
        CombatUtils.IsFriend(HUDSys.SelfPlayer, other) || CombatUtils.IsNeutrality(HUDSys.SelfPlayer, other);
}
