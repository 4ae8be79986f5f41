/*
 * Works out how one character stands to another, as a value of Force. GetRelation hands the pair
 * to RelationOf, where the first rule that fits wins: missing data, the player's own car, robots,
 * the arena, then either the group rules of a forced mode or the current PK mode. IsFriend,
 * IsEnemy and IsNeutrality compute nothing; they ask the user for the relation it holds, so they
 * can differ from GetRelation until that is renewed.
 */
using VeRazov;

namespace Mirad;

// Relations between characters. They are only computed when a character appears or changes sides, and then cached in lists.
public static partial class CombatUtils
{
    /// <summary>
    /// Three values of Force count as friendly, so Force.Friend alone is too narrow a test.
    /// </summary>
    public static bool IsFriend(Character? user, Character? tar) =>
        Stands(user, tar, Force.Friend) || Stands(user, tar, Force.Self) || Stands(user, tar, Force.Team);

    public static bool IsEnemy(Character? user, Character? tar) => Stands(user, tar, Force.Enemy);

    public static bool IsNeutrality(Character? user, Character? tar) => Stands(user, tar, Force.Neutrality);

    /// <summary>
    /// With a null on either side the three tests above are all false, while GetRelation answers
    /// Neutrality.
    /// </summary>
    private static bool Stands(Character? user, Character? tar, Force relation) =>
        user != null && tar != null && user.GetRelation(tar, (int)relation);

    /// <summary>One of the monsters that the player has to protect.</summary>
    public static bool IsFriendMonster(Character? tar) => tar?.IsMonster() == true && Scene.mapsettingData?.FriendId?.Contains(tar.dataId) == true;

    private static GameSceneManager Scene => GameSceneManager.Instance;

    /// <summary>The target's relation to the user by the rules of the map, one of <see cref="Force"/>.</summary>
    public static int GetRelation(Character? user, Character? tar) => (int)RelationOf(user, tar);

    private static Force RelationOf(Character? user, Character? tar)
    {
        if (user == null || tar == null || Scene.mapsettingData == null) return Force.Neutrality;
        // Comes before the PK modes, since Entire would make the player's own car an enemy.
        if (IsSelf(user, tar)) return Force.Self;
        if (user.IsRobotEntity() || tar.IsRobotEntity()) return Force.Neutrality;
        bool players = user.IsPlayer() && tar.IsPlayer(), monster = user.IsMonster() || tar.IsMonster();
        if (Scene.currentMapAI == EMapAI.Arena1v1 && players) return Force.Enemy;
        // A forced mode goes by MapPKType; neither currentPKType nor teams are looked at.
        if (Scene.IsForceMode) return RelationOfGroups(user, tar, players, monster);
        // Normal, Pease and Friend spare teammates first; Entire makes even them enemies. Pease
        // leaves other players neutral, but lets the camps decide about monsters.
        return Scene.currentPKType switch
        {
            PKFlag.Normal => IsTeam(user, tar) ? Force.Team : RelationOfCamps(user, tar),
            PKFlag.Pease => IsTeam(user, tar) ? Force.Team : monster ? RelationOfCamps(user, tar) : Force.Neutrality,
            PKFlag.Friend => IsTeam(user, tar) ? Force.Team : GetGuildRelation(tar, user),
            PKFlag.Entire => Force.Enemy,
            PKFlag.Offend or PKFlag.Defend => GetOffendDefendRelation(tar, user),
            PKFlag.CrossServer => GetCrossServerRelation(tar, user),
            _ => Force.Neutrality,
        };
    }

    // On these maps the player can't choose whom to fight.
    private static Force RelationOfGroups(Character user, Character tar, bool players, bool monster)
    {
        // Guildmates are tested before the enemy cases, so on the Manor a monster with the user's
        // guild number is a friend.
        switch (Scene.MapPKType)
        {
            case PKType.Pease when players:
            case PKType.Guild when IsGuild(user, tar): return Force.Friend;
            case PKType.Guild when Scene.currentMapAI == EMapAI.Manor && monster:
            case PKType.Guild when Scene.currentMapAI == EMapAI.NormalMain && (Scene.IsPvPGuide || Scene.IsBattleFieldGuide): return Force.Enemy;
            default: return RelationOfCamps(user, tar);
        }
    }

    /// <summary>A car that the player brings along.</summary>
    public static bool IsSelf(Character user, Character tar) => user.IsPlayer() && tar is Carrier car && car.hostCode == user.code;

    public static bool IsTeam(Character user, Character tar) => user.TeamId != 0 && user.TeamId == tar.TeamId;

    /// <summary>
    /// Two characters without a guild, both 0, are not guildmates. Swapping the two changes
    /// nothing.
    /// </summary>
    public static bool IsGuild(Character user, Character source) => user.GuildId != 0 && user.GuildId == source.GuildId;

    private static Force RelationOfCamps(Character user, Character tar) => (Force)GetCampRelation(user.CampId, tar.CampId);

    /// <summary>
    /// The pair is directed: camps 1 and 2 look for the row 1_2, not 2_1. RelationOfCamps casts the
    /// row's number to Force unchecked.
    /// </summary>
    public static int GetCampRelation(uint self, uint tar) => GameBattleManager.Instance.FindCamps(self, tar)?.Relation ?? (int)Force.Neutrality;

    private static Force GetGuildRelation(Character user, Character source) => IsGuild(user, source) ? Force.Friend : Force.Enemy;

    /// <summary>Attackers and defenders fight everybody, whatever the other player's mode.</summary>
    public static Force GetOffendDefendRelation(Character target, Character user) => Force.Enemy;

    private static Force GetCrossServerRelation(Character target, Character user)
    {
        ulong theirs = target.GetBaseProp<ulong>(CharacterBaseAttribute.ServerID), own = user.GetBaseProp<ulong>(CharacterBaseAttribute.ServerID);
        return Scene.currentMapAI == EMapAI.HolyWarRelics && target is Monster altar && altar.IsHolyWarAltar()
            ? GetHolyWarRelicsRelation(theirs, own) : RelationOfServers(theirs, own);
    }

    // An altar is friendly to everybody until it is fought over.
    private static Force GetHolyWarRelicsRelation(ulong targetid, ulong userid) =>
        Battle.HolyWarAltarInStruggle ? RelationOfServers(targetid, userid) : Force.Friend;

    /// <summary>
    /// Server 0 matches nothing: 5 and 5 are friends, 5 and 6 enemies, and so are 0 and 0.
    /// </summary>
    private static Force RelationOfServers(ulong theirs, ulong own) => theirs != 0 && theirs == own ? Force.Friend : Force.Enemy;
}
