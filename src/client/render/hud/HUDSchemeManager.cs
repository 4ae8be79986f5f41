/*
 * Decides which units each kind of host shows over its head on the current map, and in which
 * order. Init notes the player and the map, lets BuildCommon fill hudSchemeMap, and then
 * overwrites the entries that differ on certain maps. To find a character's scheme, JudgeHostType
 * turns it into a mask of relation and kind, which must equal a key of the map exactly; a
 * combination that was never set gives null. Relations are judged against the player noted by
 * Init, so it has to run again whenever the player object changes.
 */
using Common;
using Mirad;
using VeRazov;

namespace HUD.NHUD;

/// <summary>Defines what each kind of host shows on the current map.</summary>
public sealed class HUDSchemeManager : Singleton<HUDSchemeManager>
{
    private const string HUDSpriteResPath = "Atlas03/";
    /// <summary>
    /// Own also serves friendly players and bosses, and Team friendly carriers, so a new picture
    /// here changes several kinds of host.
    /// </summary>
    private const string Own = "03_ZD_VSSelfHP", Team = "03_ZD_VSTeamHP", Hostile = "03_ZD_VSEnemyHP1", Wild = "03_ZD_MonsterHP",
        Tame = "03_ZD_FriendHP";
    private const string BossIcon = "03_ic_BossIcon";

    /// <summary>
    /// The order within these arrays is the order on screen, since Set copies them unsorted into
    /// hudUnits.
    /// </summary>
    private static readonly eHUDUnitType[] s_monster = [eHUDUnitType.Bar, eHUDUnitType.Name, eHUDUnitType.Title, eHUDUnitType.CombatUI];
    private static readonly eHUDUnitType[] s_boss =
        [eHUDUnitType.LBar, eHUDUnitType.Level, eHUDUnitType.Name, eHUDUnitType.Title, eHUDUnitType.CombatUI];
    private static readonly eHUDUnitType[] s_carrier =
        [eHUDUnitType.LBar, eHUDUnitType.Buff, eHUDUnitType.Name, eHUDUnitType.Title, eHUDUnitType.CombatUI];
    private static readonly eHUDUnitType[] s_self =
    [
        eHUDUnitType.HolyShield, eHUDUnitType.LBar, eHUDUnitType.Buff, eHUDUnitType.Faction, eHUDUnitType.Name, eHUDUnitType.Vip, eHUDUnitType.Honour,
        eHUDUnitType.AchiTitle, eHUDUnitType.Dynamic, eHUDUnitType.DropOwn, eHUDUnitType.CombatUI,
    ];
    private static readonly eHUDUnitType[] s_player =
    [
        eHUDUnitType.HolyShield, eHUDUnitType.LBar, eHUDUnitType.Buff, eHUDUnitType.Faction, eHUDUnitType.Name, eHUDUnitType.Vip, eHUDUnitType.Honour,
        eHUDUnitType.CampMarked, eHUDUnitType.AchiTitle, eHUDUnitType.DropOwn, eHUDUnitType.Dynamic, eHUDUnitType.CombatUI,
    ];
    /// <summary>
    /// Cuts DropOwn, Dynamic and CombatUI off the end of s_player and appends them with the first
    /// two swapped. Changing the last three units of s_player therefore changes this list too. It
    /// must stay below s_player, because static fields are initialised in the order of the text.
    /// </summary>
    private static readonly eHUDUnitType[] s_friend = [.. s_player[..^3], eHUDUnitType.Dynamic, eHUDUnitType.DropOwn, eHUDUnitType.CombatUI];
    /// <summary>
    /// Leaves out name, faction, VIP and titles, which is what keeps the fighters anonymous.
    /// </summary>
    private static readonly eHUDUnitType[] s_nameless =
    [
        eHUDUnitType.HolyShield, eHUDUnitType.LBar, eHUDUnitType.Buff, eHUDUnitType.CampMarked, eHUDUnitType.Dynamic, eHUDUnitType.CombatUI,
        eHUDUnitType.Emoji,
    ];

    /// <summary>
    /// The key is the whole mask, for example Self | Player. The scheme objects are reused from map
    /// to map, so a scheme fetched earlier changes its content when Init runs again.
    /// </summary>
    private readonly Dictionary<eHUDHostType, HUDScheme> hudSchemeMap = [];
    private Character? m_self;
    private EMapAI m_mapAI = EMapAI.Undefine;

    public override void Uninitialize() => hudSchemeMap.Clear();

    /// <summary>Called for every map, once the player has been created.</summary>
    public void Init()
    {
        (m_self, m_mapAI) = (HUDSys.SelfPlayer, HUDSys.MapAI);
        // Has to come first. It resets every entry that the cases below may have changed on the
        // previous map, and it creates the Pet entry that they index directly, which would throw
        // if it were absent.
        BuildCommon();
        switch (m_mapAI)
        {
            case EMapAI.NormalMain:
                var scene = GameSceneManager.Instance;
                var guide = scene.IsYanMoGuide || scene.IsBattleFieldGuide || scene.IsPvPGuide || scene.IsDemonSquareGuid;
                // In a guide the eleven units of s_self lose the final CombatUI and gain CombatUI
                // and Emoji, which makes twelve. Elsewhere on this map the own character has only
                // those two, and so neither name nor bar.
                Set(eHUDHostType.Self | eHUDHostType.Player, Own, [.. guide ? s_self[..^1] : [], eHUDUnitType.CombatUI, eHUDUnitType.Emoji]);
                // The entry is emptied, not removed: lookups return a scheme without units, and
                // the next BuildCommon fills it again.
                hudSchemeMap[eHUDHostType.Pet].ResetAll();
                break;
            case EMapAI.Arena3v3 or EMapAI.GuildContendHegemony:
                // Team members aren't included, so they keep the layout from BuildCommon.
                SetPlayers(eHUDUnitType.HolyShield, eHUDUnitType.LBar, eHUDUnitType.Buff, eHUDUnitType.Faction, eHUDUnitType.Name,
                    eHUDUnitType.Honour,
                    eHUDUnitType.CampMarked, eHUDUnitType.AchiTitle, eHUDUnitType.Dynamic, eHUDUnitType.CombatUI);
                break;
            // The fighters on this map are anonymous.
            case EMapAI.Melee:
                SetPlayers(s_nameless);
                hudSchemeMap[eHUDHostType.Pet].ResetAll();
                break;
            case EMapAI.Bloody:
                SetPlayers(Without(eHUDUnitType.CampMarked, s_nameless));
                // Must follow SetPlayers, which has just given the own character the same list
                // with Emoji still in it.
                Set(eHUDHostType.Self | eHUDHostType.Player, Own, Without(eHUDUnitType.CampMarked | eHUDUnitType.Emoji, s_nameless));
                hudSchemeMap[eHUDHostType.Pet].ResetAll();
                break;
        }
    }

    /// <summary>Null for hosts that show nothing, and before the first map.</summary>
    public HUDScheme? GetHUDScheme(eHUDHostType mask) => hudSchemeMap.GetValueOrDefault(mask);

    public HUDScheme? GetHUDScheme(Character character) => GetHUDScheme(JudgeHostType(character));

    /// <summary>
    /// The first match wins, so the special kinds are tested before the general ones. Doors, NPCs,
    /// pets, most machines and wedding carts return without a relation and look the same whoever
    /// they belong to.
    /// </summary>
    public eHUDHostType JudgeHostType(Character character)
    {
        if (character is TransferDoor) return eHUDHostType.Teleport;
        if (character.IsNpc()) return eHUDHostType.NPC;
        if (character.IsPet()) return eHUDHostType.Pet;
        // A Glory is let through to the tests below, so that its relation to the player counts.
        if (character is Dungeon machine and not Glory)
            return machine is BossCemetery ? eHUDHostType.RunTimeDungeon : eHUDHostType.Dungeon | eHUDHostType.Mutative;

        // The carts of a parade have no health.
        if (character.IsWeddingCar()) return eHUDHostType.Carrier;
        var relation = RelationOf(character);
        if (character.IsCarrier()) return relation | eHUDHostType.Carrier;
        if (character.IsPlayer()) return relation | eHUDHostType.Player;
        if (character.IsMonsterBoss()) return relation | eHUDHostType.MonsterBoss;
        if (character.IsDungeon()) return relation | eHUDHostType.Monster;
        // A monster without base data gets the bare relation. No scheme is set for that, so it
        // shows nothing.
        if (character is not Monster { MonsterBaseData: not null } monster) return relation;
        return relation | (monster.IsMonsterGoblin ? eHUDHostType.MonsterElite : eHUDHostType.Monster);
    }

    /// <summary>
    /// Tested from the closest relation outwards. The player's own carrier counts as Self; robots
    /// and neutral characters count as Friend, and whatever is left is an Enemy.
    /// </summary>
    private eHUDHostType RelationOf(Character character)
    {
        if (character.IsLocalPlayer() || character.IsLocalCarrier()) return eHUDHostType.Self;
        if (CombatUtils.GetRelation(m_self, character) == (int)Force.Team) return eHUDHostType.Team;
        return character.IsRobotEntity() || CombatUtils.IsFriend(m_self, character) || CombatUtils.IsNeutrality(m_self, character)
            ? eHUDHostType.Friend : eHUDHostType.Enemy;
    }

    private void BuildCommon()
    {
        // The picture name may be empty here because Set loads a bar picture only for lists with
        // Bar or LBar.
        Set(eHUDHostType.NPC, "", eHUDUnitType.Name, eHUDUnitType.Title);
        Set(eHUDHostType.Pet, "", eHUDUnitType.Name, eHUDUnitType.Title, eHUDUnitType.PetStar);
        Set(eHUDHostType.Self | eHUDHostType.Player, Own, s_self);
        Set(eHUDHostType.Team | eHUDHostType.Player, Team, Without(eHUDUnitType.CampMarked, s_player));
        Set(eHUDHostType.Enemy | eHUDHostType.Player, Hostile, s_player);
        Set(eHUDHostType.Friend | eHUDHostType.Player, Own, s_friend);
        Set(eHUDHostType.Self | eHUDHostType.Monster, Wild, s_monster);
        Set(eHUDHostType.Friend | eHUDHostType.Monster, Tame, s_monster);
        Set(eHUDHostType.Enemy | eHUDHostType.Monster, Wild, s_monster);
        Set(eHUDHostType.Enemy | eHUDHostType.MonsterElite, Wild, s_monster);
        Set(eHUDHostType.Enemy | eHUDHostType.MonsterBoss, Hostile, s_boss);
        Set(eHUDHostType.Friend | eHUDHostType.MonsterBoss, Own, s_boss);
        Set(eHUDHostType.Item, "", eHUDUnitType.SpecName);
        Set(eHUDHostType.Money, "", eHUDUnitType.NameEx);
        Set(eHUDHostType.Trigger, "", eHUDUnitType.Name);
        Set(eHUDHostType.ObjectInstance, "", eHUDUnitType.Faction, eHUDUnitType.Name, eHUDUnitType.AchiTitle);
        Set(eHUDHostType.Dungeon | eHUDHostType.Mutative, "", eHUDUnitType.SpecName);
        Set(eHUDHostType.RunTimeDungeon, "", eHUDUnitType.Title, eHUDUnitType.SpecName);
        Set(eHUDHostType.Teleport, "", eHUDUnitType.Name);
        // The bare Carrier is the mask of wedding carts. Other carriers have a relation in their
        // mask and use the entries below.
        Set(eHUDHostType.Carrier, "", eHUDUnitType.Name);
        Set(eHUDHostType.Self | eHUDHostType.Carrier, Own, s_carrier);
        Set(eHUDHostType.Friend | eHUDHostType.Carrier, Team, s_carrier);
        Set(eHUDHostType.Team | eHUDHostType.Carrier, Team, s_carrier);
        Set(eHUDHostType.Enemy | eHUDHostType.Carrier, Hostile, s_carrier);
    }

    /// <summary>
    /// The first argument may combine several units: leaving CampMarked | Emoji out of the seven in
    /// s_nameless yields five. The result is a new array, so the shared lists stay as they are.
    /// </summary>
    private static eHUDUnitType[] Without(eHUDUnitType left, eHUDUnitType[] units) => Array.FindAll(units, unit => (unit & left) == 0);

    /// <summary>All players but those of the own team.</summary>
    private void SetPlayers(params eHUDUnitType[] units)
    {
        Set(eHUDHostType.Self | eHUDHostType.Player, Own, units);
        Set(eHUDHostType.Friend | eHUDHostType.Player, Own, units);
        Set(eHUDHostType.Enemy | eHUDHostType.Player, Hostile, units);
    }

    private void Set(eHUDHostType mask, string bar, params eHUDUnitType[] units)
    {
        // Reuses an existing scheme and empties it, so a second call for the same mask replaces
        // the first and adds nothing to it.
        if (!hudSchemeMap.TryGetValue(mask, out var scheme)) hudSchemeMap.Add(mask, scheme = new());
        scheme.ResetAll();
        // Copies the units, so a later ResetAll doesn't touch the static arrays.
        scheme.hudUnits.AddRange(units);
        // The unit and the picture's element have different names: Bar uses HP, LBar uses LHP. A
        // list with Level gets the boss icon, whatever bar was passed.
        if (units.Contains(eHUDUnitType.Bar)) scheme.hudResMap[eHUDElementType.HP] = Picture(bar);
        if (units.Contains(eHUDUnitType.Level)) scheme.hudResMap[eHUDElementType.Level] = Picture(BossIcon);
        if (units.Contains(eHUDUnitType.LBar)) scheme.hudResMap[eHUDElementType.LHP] = Picture(bar);
    }

    private static sHUDRes Picture(string name) => new(KivoUtils.LoadSprite(HUDSpriteResPath + name));
}
