/*
 * Translates the state of a character into texts, colours, sprites and bars on its HUDObject.
 * Callers pass Refrash a set of element flags, and each flagged element is read from the character
 * and written to the display. Update runs per frame and only advances the display and moves it to
 * the character's head. What a line says and how it is coloured depends on the character's class,
 * chosen in the switch methods below. An emoji is the one element that changes other elements,
 * hiding two of them while it shows.
 */
using Mirad;
using VeRazov;

namespace HUD.NHUD;

/// <summary>Shows a character's state on its display. A change is read by itself; each frame only moves the display.</summary>
public sealed class HUDData
{
    private const float UsualBossHeight = 2;

    // Numbers over a tall boss would leave the screen.
    private static float m_maxCombatHUDHeight = -1;

    private readonly HUDObject hudObject;

    public HUDData(Character character, HUDObject hudObject)
    {
        (this.character, this.hudObject) = (character, hudObject);
        // Read once and shared by all displays, with -1 meaning not read yet. The table holds
        // hundredths, so 250 gives a height of 2.5; without a row it is 2.
        if (m_maxCombatHUDHeight < 0) m_maxCombatHUDHeight = globalSetupData.Get("BossDamageHUD") is { } row ? row.Param / 100f : UsualBossHeight;
        // Must come before the health below, since it writes the health bar too and would
        // overwrite the first value.
        Refrash();
        // Their first values may still be on the way.
        if (character.IsPlayer() || character.IsMonster() || character.IsDungeon()) return;
        // With 0 of 500 this shows a full bar, where Refrash has just shown an empty one. If the
        // maximum is 0 as well, the bar stays empty.
        ShowHealth(HUDBarData.AtFirst(character.BattleHp, character.MaxHP));
    }

    /// <summary>
    /// Assigning another character redraws nothing by itself; Refrash has to follow.
    /// </summary>
    public Character character { get; set; }
    public HUDObject HUDObject => hudObject;

    /// <summary>Reads everything anew.</summary>
    public void Refrash()
    {
        // A character with code 0 is not shown, and its display keeps whatever it had.
        if (character.code == 0) return;
        hudObject.SetVisible(true);
        // All bits set, so every element below is read.
        Refrash((eHUDElementType)~0);
    }

    public void Refrash(eHUDElementType elements)
    {
        if (Has(eHUDElementType.Name)) hudObject.SetString(NameLine(), NameColor(), eHUDElementType.Name);
        // A changed name also redraws the title, because for NPCs, cars and doors TitleColor falls
        // back to NameColor.
        if (Has(eHUDElementType.Name | eHUDElementType.Title)) ShowTitle();
        // The title of a married player stands in the line of its guild.
        if (Has(eHUDElementType.Faction) || Has(eHUDElementType.Title) && character is Player) ShowGuild();
        if (Has(eHUDElementType.HP | eHUDElementType.LHP)) ShowHealth(HUDBarData.Of(character.BattleHp, character.MaxHP));
        if (Has(eHUDElementType.HolyShield)) ShowShield();
        if (Has(eHUDElementType.Level)) hudObject.SetInt(ShownLevel(), eHUDElementType.Level);
        if (Has(eHUDElementType.AchiTitle)) ShowAchievementTitle();
        if (Has(eHUDElementType.CampMarked)) ShowCamp();
        if (Has(eHUDElementType.Dynamic))
        {
            var type = HUDHelper.GetDynamicHUDType(character, out var text);
            hudObject.SetDynamicType(type, text, GameColorDefine.NpcNameColor, eHUDElementType.Dynamic);
        }
        if (Has(eHUDElementType.VIP)) hudObject.SetSprite(HUDResManager.GetCountrySprite(character), eHUDElementType.VIP);
        if (Has(eHUDElementType.Buff)) hudObject.SetSprite(HUDResManager.GetBuffSprite(character), eHUDElementType.Buff);
        if (Has(eHUDElementType.DropOwn)) hudObject.SetSprite(HUDResManager.GetDropOwnSprite(character), eHUDElementType.DropOwn);
        if (Has(eHUDElementType.PetStar)) hudObject.SetSprite(HUDResManager.GetPetStarSprite(character), eHUDElementType.PetStar);
        if (Has(eHUDElementType.Emoji)) ShowEmoji();

        // True if any one of the given flags is requested, so a combination such as HP | LHP means
        // either of them.
        bool Has(eHUDElementType element) => (elements & element) != 0;
    }

    public void Update(float deltaTime)
    {
        // The character can be set to null from outside; the display then stands still.
        if (character == null) return;
        hudObject.Update(deltaTime);
        RefrashHUDLocation();
    }

    /// <summary>Puts the display over the character's head.</summary>
    public void RefrashHUDLocation()
    {
        var head = HUDTool.ComputeHeadLocationCha(character);
        // The second location differs only for bosses, where it is computed with the height limit
        // instead of the plain head position.
        hudObject.SetLocation(head, character.IsMonsterBoss() ? HUDTool.ComputeHeadLocationCha(character, m_maxCombatHUDHeight) : head);
    }

    /// <summary>
    /// Both bar elements get the same fraction from 0 to 1, so they have to be requested and
    /// written together.
    /// </summary>
    private void ShowHealth(HUDBarData health) => hudObject.SetFloat(health.value, eHUDElementType.HP | eHUDElementType.LHP);

    private void ShowShield()
    {
        hudObject.SetFloat(HUDBarData.Of(character.BattleHolyShield, character.MaxHolyShield).value, eHUDElementType.HolyShield);
        // Without a maximum the shield bar is taken away altogether, rather than shown empty.
        hudObject.SetPresent(character.MaxHolyShield > 0, eHUDElementType.HolyShield);
    }

    private void ShowTitle() => hudObject.SetString(TitleLine(), TitleColor(), eHUDElementType.Title);

    private void ShowAchievementTitle()
    {
        var sprite = HUDResManager.GetAhiTitleSprite(character, out var effect, out var name, out var outline);
        hudObject.SetSpriteWithMaterialParam(sprite, effect, eHUDElementType.AchiTitle, name, outline);
    }

    private void ShowGuild() => hudObject.SetString(
        HUDResManager.GetGuildNameTitleOrMarryedInfo(character), HUDStringColor.GetFactionColor(character), eHUDElementType.Faction);

    private void ShowCamp()
    {
        hudObject.SetSprite(HUDHelper.GetCampMarkedSprite(character), eHUDElementType.CampMarked);
        // The place depends on the map's mode, so it is set again with each refresh of the mark.
        var place = HUDSys.MapAI == EMapAI.Melee ? eHUDUnitLocationType.Strict : eHUDUnitLocationType.OnLeftOfLast;
        hudObject.SetLocationType(place, eHUDElementType.CampMarked);
    }

    /// <summary>
    /// A pet carries its owner's name here and its own name in the title line. An NPC with a name
    /// of two or more characters falls through to the last case.
    /// </summary>
    private string NameLine() => character switch
    {
        Pet pet => pet.Owner?.Name ?? "",
        Player => HUDTool.DealPlayerNameInGuild(character, HUDTool.GetName(character)),
        // A single letter is a placeholder of the table.
        Npc { NpcData.name: not { Length: > 1 } } => "",
        ConvoyCar car => $"<{car.hostName}>",
        WeddingCar car => Text(car.carBaseData?.NameString),
        TransferDoor door => HUDTool.GetDoorName(door),
        _ => HUDTool.GetName(character),
    };

    /// <summary>
    /// Reinforcement info takes precedence over a monster's title from the table. A convoy car
    /// shows its own name here, since its name line holds the host's, and switches to NameChange
    /// once destroyed.
    /// </summary>
    private string TitleLine() => character switch
    {
        Pet => HUDTool.GetName(character),
        Monster monster => HUDResManager.GetReinforceInfo(monster) is { Length: > 0 } reinforced ? reinforced : Text(monster.MonsterBaseData?.Title),
        Npc npc => Text(npc.NpcData?.title),
        ConvoyCar car => Text(car.IsDestoryed ? car.carBaseData?.NameChange : car.carBaseData?.NameString),
        Dungeon => character.HUDExtInfo ?? "",
        _ => "",
    };

    private static string Text(string? key) => TextManager.Instance.GetStringByName(key);

    /// <summary>
    /// A carrier is coloured by its relation to the own player: friendly and neutral ones share a
    /// colour, the rest count as enemies.
    /// </summary>
    private Color NameColor() => character switch
    {
        Pet pet => HUDStringColor.GetPetNameColor(pet.Owner),
        Player => HUDStringColor.GetPlayerNameColor(character),
        Monster or Dungeon => HUDStringColor.GetMonsterNameColor(character),
        Npc => HUDStringColor.GetNPCNameColor(),
        Carrier => CombatUtils.IsFriend(HUDSys.SelfPlayer, character) || CombatUtils.IsNeutrality(HUDSys.SelfPlayer, character)
            ? GameColorDefine.SelfName : GameColorDefine.EnemyName,
        _ => GameColorDefine.DefaultColor,
    };

    /// <summary>
    /// Pets, monsters and players have title colours of their own; the others reuse the name's
    /// colour, so the two lines match.
    /// </summary>
    private Color TitleColor() => character switch
    {
        Pet pet => HUDStringColor.GetPetTitleColor(pet.Owner),
        Monster => HUDStringColor.GetMonsterTitleColor(character),
        Player => GameColorDefine.DefaultColor,
        _ => NameColor(),
    };

    /// <summary>
    /// Bosses yield 0 like NPCs and other kinds without a level, although a boss is a Monster.
    /// </summary>
    private int ShownLevel() => character switch
    {
        Monster => character.IsMonsterBoss() ? 0 : HUDResManager.GetMonsterLevel(character),
        Player => character.Level,
        _ => 0,
    };

    private void ShowEmoji()
    {
        // An id of 0 means no emoji, and passing null clears an effect that may still be set.
        if (character.EmojiID == 0)
        {
            hudObject.SetVFX(null, 0, eHUDElementType.Emoji, null);
            return;
        }
        var effect = HUDHelper.GetEmojiVFX(character.EmojiID, out var milliseconds);
        // An emoji without an effect or duration can't be shown. Its id is reset, so the next
        // refresh takes the clearing branch instead of trying again.
        if (effect == null || milliseconds < 1)
        {
            HUDResManager.RemoveVfx(effect);
            character.EmojiID = 0;
            return;
        }
        // These two kinds are hidden before the emoji starts, and only the callback shows them
        // again.
        const eHUDUnitType inTheWay = eHUDUnitType.AchiTitle | eHUDUnitType.DropOwn;
        hudObject.EnableHUDKivoType(inTheWay, false);
        // The duration is passed in seconds, so 2500 becomes 2.5. The callback resets the id
        // first, so that a later refresh doesn't start the same emoji again.
        hudObject.SetVFX(effect, milliseconds / 1000f, eHUDElementType.Emoji, () =>
        {
            character.EmojiID = 0;
            hudObject.EnableHUDKivoType(inTheWay, true);
            hudObject.EnableHUDKivoType(eHUDUnitType.Emoji, false);
        });
    }
}
