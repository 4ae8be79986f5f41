/*
 * Copies the state of the host character into the fields of HUDData, and changes nothing on the
 * display; Send does that afterwards. ReadHost reads all that a kind of host shows, while Read
 * fetches a single element, either for ReadHost or for a partial refresh. Name, title and their
 * colors depend on the kind of host, so ReadName decides them together and the methods for players
 * and monsters then override parts of its result.
 */
using Mirad;
using VeRazov;

namespace HUD.NHUD;

// What each kind of host has to show.
public sealed partial class HUDData
{
    /// <summary>
    /// The row of the country table that is used when the character's own country has none.
    /// </summary>
    private const int DefaultCountry = 999;

    private void ReadHost()
    {
        switch (character)
        {
            case Player: ReadPlayer(); break;
            case Monster monster: ReadMonster(monster); break;
            case Npc npc: ReadNpc(npc); break;
            case Pet:
                ReadName();
                Read(eHUDElementType.PetStar);
                break;
            case Dungeon:
                ReadName();
                Read(eHUDElementType.HP);
                break;
            // Other kinds, such as doors and carriers, are told apart in ReadName.
            default: ReadName(); break;
        }
    }

    private void ReadPlayer()
    {
        ReadName();
        // Takes the name that ReadName has just stored, so it must come second.
        name = HUDTool.DealPlayerNameInGuild(character, name);
        titleColor = Color.White;
        ReadOnlySpan<eHUDElementType> elements =
        [
            eHUDElementType.Level, eHUDElementType.Faction, eHUDElementType.VIP, eHUDElementType.HP, eHUDElementType.HolyShield,
            eHUDElementType.CampMarked, eHUDElementType.AchiTitle, eHUDElementType.Buff, eHUDElementType.DropOwn, eHUDElementType.Dynamic,
        ];
        foreach (var element in elements) Read(element);
    }

    private void ReadMonster(Monster monster)
    {
        ReadName();
        Read(eHUDElementType.HP);
        // A boss gets level 0 instead of its own.
        level = monster.IsMonsterBoss() ? 0 : HUDResManager.GetMonsterLevel(monster);
        // Replaces the title that ReadName took from the table, but only if there is a
        // reinforcement text; otherwise the table's title stays.
        if (HUDResManager.GetReinforceInfo(monster) is { Length: > 0 } reinforced) titleName = reinforced;
        titleColor = HUDStringColor.GetMonsterTitleColor(monster);
    }

    private void ReadNpc(Npc npc)
    {
        // A single letter in the table is a placeholder.
        name = npc.NpcData?.name is { Length: > 1 } key ? Text(key) : "";
        titleName = Text(npc.NpcData?.title);
        titleColor = nameColor = HUDStringColor.GetNPCNameColor();
    }

    /// <summary>
    /// Expects exactly one flag: a combination matches no case and reads nothing, which is why
    /// Refrash splits its argument first. Emoji has no case, because ShowEmoji takes it directly
    /// from the character.
    /// </summary>
    private void Read(eHUDElementType element)
    {
        switch (element)
        {
            // Both health elements share one value. For example, 50 of 200 gives 0.25, and a
            // health of 0 gives an empty bar here, unlike with AtFirst.
            case eHUDElementType.HP or eHUDElementType.LHP: hpData = HUDBarData.Of(character.BattleHp, character.MaxHP); break;
            case eHUDElementType.HolyShield: holyShieldData = HUDBarData.Of(character.BattleHolyShield, character.MaxHolyShield); break;
            case eHUDElementType.Level: level = character.Level; break;
            case eHUDElementType.Name: ReadName(); break;
            case eHUDElementType.Title: ReadTitle(); break;
            case eHUDElementType.Dynamic: dynamicType = HUDHelper.GetDynamicHUDType(character, out dynamicText); break;
            // Despite the element's name, this slot holds the flag of the country.
            case eHUDElementType.VIP: SetCountryHud(); break;
            case eHUDElementType.Buff: buffSprite = HUDResManager.GetBuffSprite(character); break;
            case eHUDElementType.CampMarked: campMarkedSprite = HUDHelper.GetCampMarkedSprite(character, out campMarkedText); break;
            case eHUDElementType.DropOwn: dropOwn = HUDResManager.GetDropOwnSprite(character); break;
            case eHUDElementType.PetStar: petStarSprite = HUDResManager.GetPetStarSprite(character); break;
            case eHUDElementType.AchiTitle:
                achiTitle = HUDResManager.GetAhiTitleSprite(character, out achiTitleEffectType, out titleNameStr, out outlineColor);
                break;
            case eHUDElementType.Faction:
                guildName = HUDResManager.GetGuildNameTitleOrMarryedInfo(character);
                guildColor = HUDStringColor.GetFactionColor(character);
                break;
        }
    }

    /// <summary>
    /// Also resets the title, so a title from elsewhere must be read after this. Kinds that set no
    /// color below keep the last one, which is white at first.
    /// </summary>
    private void ReadName()
    {
        (name, titleName) = (HUDTool.GetName(character), "");
        switch (character)
        {
            // A pet shows its owner's name, and its own name as a title.
            case Pet pet:
                (name, titleName) = (pet.Owner?.Name ?? "", name);
                (nameColor, titleColor) = (HUDStringColor.GetPetNameColor(pet.Owner), HUDStringColor.GetPetTitleColor(pet.Owner));
                break;
            case Monster monster:
                titleName = Text(monster.MonsterBaseData?.Title);
                titleColor = nameColor = HUDStringColor.GetMonsterNameColor(monster);
                break;
            case Player: nameColor = HUDStringColor.GetPlayerNameColor(character); break;
            case Dungeon: nameColor = HUDStringColor.GetMonsterNameColor(character); break;
            case TransferDoor: name = HUDTool.GetDoorName(character); break;
            // A carrier without a table row doesn't match and keeps its plain name.
            case Carrier { carBaseData: { } row } car: ReadCar(car, row); break;
        }
    }

    /// <summary>
    /// A wedding car is named after its table row, and a convoy car after its host. Other cars keep
    /// the name from ReadName and only get the color.
    /// </summary>
    private void ReadCar(Carrier car, CarBaseData row)
    {
        nameColor = HUDStringColor.IsPeaceful(car) ? GameColorDefine.SelfName : GameColorDefine.EnemyName;
        if (car is WeddingCar) name = Text(row.NameString);
        if (car is not ConvoyCar) return;
        // With a host called Ann, the name is "<Ann>" and the row's text moves to the title. Once
        // the car is destroyed, the title changes to the row's other text.
        name = $"<{car.hostName}>";
        (titleName, titleColor) = (Text(car.IsDestoryed ? row.NameChange : row.NameString), nameColor);
        Read(eHUDElementType.Buff);
    }

    /// <summary>
    /// Reached only when the title itself is refreshed. Monsters and dungeons reuse nameColor as it
    /// stands, so the name has to be read before. Hosts of other kinds, except players, keep their
    /// title.
    /// </summary>
    private void ReadTitle()
    {
        if (character.IsPlayer()) (titleName, titleColor) = (HUDResManager.GetPlayerTitle(character), Color.White);
        else if (character.IsMonster()) (titleName, titleColor) = (HUDResManager.GetReinforceInfo(character), nameColor);
        else if (character.IsDungeon()) (titleName, titleColor) = (character.HUDExtInfo ?? "", nameColor);
    }

    /// <summary>The flag of a player's country, in versions where players choose one.</summary>
    private void SetCountryHud()
    {
        // Cleared first, so that no old flag remains if the feature is off or no row is found.
        vipBgSprite = null;
        if (!ScriptTables.Ask("PlayerInfoManager", "IsOpenSelectCountry", false)) return;
        if ((InternationalData.Get(character.CountryId) ?? InternationalData.Get(DefaultCountry)) is { } country)
            vipBgSprite = LuaCallCS.GetTitleSprite(country.smallPicture ?? "");
    }

    private static string Text(string? key) => TextManager.Instance.GetStringByName(key);
}
