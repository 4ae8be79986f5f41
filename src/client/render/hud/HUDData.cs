/*
 * Connects one character with one HUDObject, in two steps: Read or ReadHost copies the character's
 * state into fields, and Send passes a field to the display. The constructor and the Refrash
 * without arguments do this for the whole display, the other Refrash only for the given elements.
 * A changed field is therefore invisible until its element is sent. Update reads none of these
 * fields; it advances the display and moves it. Emojis skip the fields: ShowEmoji starts one, and
 * EndEmoji restores what it covered.
 */
using Mirad;
using VeRazov;

namespace HUD.NHUD;

/// <summary>Shows a character's state on its display. Changes are read when they happen; each frame only updates the position.</summary>
public sealed partial class HUDData
{
    private const float DefaultBossHeight = 2;
    /// <summary>
    /// ShowEmoji hides these units and EndEmoji shows them again, so both must use the same set.
    /// </summary>
    private const eHUDUnitType UnderEmoji = eHUDUnitType.AchiTitle | eHUDUnitType.DropOwn;

    // Limits the height, since numbers over a tall boss would be off the screen.
    private static float m_maxCombatHUDHeight = -1;

    private HUDBarData hpData, holyShieldData;
    private string name = "", titleName = "", guildName = "";
    private Color nameColor = Color.White, titleColor = Color.White, guildColor = Color.White;
    private int level;
    private DynamicHUDType dynamicType;
    private string dynamicText = "";
    private Sprite? achiTitle;
    private int achiTitleEffectType;
    private string titleNameStr = "", outlineColor = "";
    private Sprite? dropOwn, vipBgSprite, buffSprite, petStarSprite, campMarkedSprite;
    private string campMarkedText = "";
    /// <summary>
    /// Can be replaced through HostCharacter, which reads nothing by itself, so a call of Refrash
    /// has to follow, as in AddHUD.
    /// </summary>
    private Character character;
    private readonly HUDObject hudObject;

    public HUDData(Character character, HUDObject hudObject)
    {
        (this.character, this.hudObject) = (character, hudObject);
        // With 0 of 500 this gives a full bar. ReadHost reads health again for players, monsters
        // and dungeons, and the shield again for players; elsewhere these first values stay until
        // they are refreshed.
        hpData = HUDBarData.AtFirst(character.BattleHp, character.MaxHP);
        holyShieldData = HUDBarData.AtFirst(character.BattleHolyShield, character.MaxHolyShield);
        ReadHost();
        RefrashWholeUI();
        // Read once and shared by all displays; a negative value means that it isn't known yet.
        // The table holds hundredths, so 250 becomes 2.5.
        if (m_maxCombatHUDHeight < 0)
            m_maxCombatHUDHeight = globalSetupData.Get("BossDamageHUD") is { } row ? row.Param / 100f : DefaultBossHeight;
    }

    /// <summary>Set when the same character was created again.</summary>
    public Character HostCharacter { get => character; set => character = value; }

    public HUDObject HUDObject => hudObject;

    /// <summary>Updates all elements.</summary>
    public void Refrash()
    {
        // A host with code 0 isn't read, and the display keeps its last content.
        if (character.code == 0) return;
        ReadHost();
        RefrashWholeUI();
    }

    public void Refrash(eHUDElementType elements)
    {
        // Takes the flags one by one, from the lowest: rest & -rest isolates it, and rest & (rest
        // - 1) removes it. For example, binary 1010 gives 0010, then 1000, then ends. With 0
        // nothing happens.
        for (var rest = (int)elements; rest != 0; rest &= rest - 1)
        {
            var element = (eHUDElementType)(rest & -rest);
            Read(element);
            Send(element);
        }
    }

    /// <summary>Updates the maximum of the health. The bar is redrawn with its next value.</summary>
    public void RefrashMaxHMA() => hpData = HUDBarData.Of(hpData.current, character.MaxHP);

    public void Update(float deltaTime)
    {
        hudObject.Update(deltaTime);
        RefrashHUDLocation();
    }

    /// <summary>Moves the display above the character's head. The numbers of a last blow are also shown in its cinematic.</summary>
    public void RefrashHUDLocation()
    {
        var head = HUDTool.ComputeHeadLocationCha(character);
        // In crowds only the bodies are left out, but a photo is to show nothing of those who aren't in it.
        var isUnnamed = HUDTool.HidesLabels || character.IsHiddenBy(Holder.Photo);
        // The first place is for the labels, which are hidden by moving them away, and the second
        // is for the combat numbers, which stay at the character. A boss's numbers use the limited
        // height.
        hudObject.SetLocation(isUnnamed ? HUDTool.HUDImpossableLocation : head,
            character.IsMonsterBoss() ? HUDTool.ComputeHeadLocationCha(character, m_maxCombatHUDHeight) : head);
    }

    /// <summary>
    /// Only sends what is in the fields, so ReadHost must run before it.
    /// </summary>
    private void RefrashWholeUI()
    {
        hudObject.SetVisible(true);
        // Title isn't listed, because sending Name sends it too.
        ReadOnlySpan<eHUDElementType> elements =
        [
            eHUDElementType.Name, eHUDElementType.Faction, eHUDElementType.HP, eHUDElementType.LHP, eHUDElementType.HolyShield,
            eHUDElementType.Level, eHUDElementType.AchiTitle, eHUDElementType.CampMarked, eHUDElementType.Dynamic, eHUDElementType.VIP,
            eHUDElementType.Buff, eHUDElementType.DropOwn, eHUDElementType.PetStar,
        ];
        foreach (var element in elements) Send(element);
        // Doesn't interrupt an emoji that is being shown.
        if (character.EmojiID == 0) Send(eHUDElementType.Emoji);
    }

    private void Send(eHUDElementType element)
    {
        switch (element)
        {
            case eHUDElementType.Name:
                hudObject.SetString(name, nameColor, element);
                // ReadName changes the title along with the name, so both are sent together.
                Send(eHUDElementType.Title);
                break;
            case eHUDElementType.HolyShield:
                hudObject.SetFloat(holyShieldData.GetValue(), element);
                // Without a maximum the shield bar isn't shown at all, rather than shown empty.
                hudObject.SetPresent(character.MaxHolyShield > 0, element);
                break;
            case eHUDElementType.CampMarked:
                hudObject.SetSpriteWithText(campMarkedSprite, campMarkedText, element);
                hudObject.SetLocationType(HUDSys.MapAI == EMapAI.Melee ? eHUDUnitLocationType.Strict : eHUDUnitLocationType.OnLeftOfLast, element);
                break;
            case eHUDElementType.Title: hudObject.SetString(titleName, titleColor, element); break;
            case eHUDElementType.Faction: hudObject.SetString(guildName, guildColor, element); break;
            case eHUDElementType.HP or eHUDElementType.LHP: hudObject.SetFloat(hpData.GetValue(), element); break;
            case eHUDElementType.Level: hudObject.SetInt(level, element); break;
            case eHUDElementType.AchiTitle:
                hudObject.SetSpriteWithMaterialParam(achiTitle, achiTitleEffectType, element, titleNameStr,
                outlineColor); break;
            case eHUDElementType.Dynamic: hudObject.SetDynamicType(dynamicType, dynamicText, GameColorDefine.NpcNameColor, element); break;
            case eHUDElementType.VIP: hudObject.SetSprite(vipBgSprite, element); break;
            case eHUDElementType.Buff: hudObject.SetSprite(buffSprite, element); break;
            case eHUDElementType.DropOwn: hudObject.SetSprite(dropOwn, element); break;
            case eHUDElementType.PetStar: hudObject.SetSprite(petStarSprite, element); break;
            case eHUDElementType.Emoji: ShowEmoji(); break;
        }
    }

    private void ShowEmoji()
    {
        // No emoji: any effect still on the display is taken off.
        if (character.EmojiID == 0)
        {
            hudObject.SetVFX(null, 0, eHUDElementType.Emoji, null);
            return;
        }
        var effect = HUDHelper.GetEmojiVFX(character.EmojiID, out var milliseconds);
        // Without an effect or a duration of at least 1 ms there is nothing to show. The effect is
        // given back, and the ID is reset so that the next full update doesn't take an emoji to be
        // running.
        if (effect == null || milliseconds < 1)
        {
            HUDResManager.RemoveVfx(effect);
            character.EmojiID = 0;
            return;
        }
        hudObject.HideUnit(UnderEmoji);
        // The display counts in seconds: 2500 ms become 2.5. The division must be in float, or the
        // fraction would be lost.
        hudObject.SetVFX(effect, milliseconds / 1000f, eHUDElementType.Emoji, EndEmoji);
    }

    private void EndEmoji()
    {
        // From here on, RefrashWholeUI may send the emoji element again.
        character.EmojiID = 0;
        hudObject.EnableHUDKivoType(UnderEmoji, true);
        hudObject.HideUnit(eHUDUnitType.Emoji);
    }
}
