using VeRazov;

namespace Mirad;

/// <summary>Decides which characters have a display over their heads, and reacts to everything that changes it.</summary>
public sealed class HUDManager : Singleton<HUDManager>
{
    private readonly List<Character> m_listHudChangedCharacters = [];
    private bool m_baseAttributeChangeLocked;

    /// <summary>Set while all players change sides at once; their displays are rebuilt afterwards.</summary>
    public bool BaseAttributeChangeLocked { set => m_baseAttributeChangeLocked = value; }

    /// <summary>Whether names include the player's server, as on maps that several servers share.</summary>
    public bool IsShowServerName => GameSceneManager.Instance is { IsInStormDC: true } or { isWorldServerState: true, mapAISetData.HUDshow: 1 };

    public override void Initialize()
    {
        GameSig.Propery.slot_BasePropChange += OnBaseAttributeChange;
        GameSig.Propery.slot_BattlePropChange += OnBattleAttributeChange;
        GameSig.Player.slot_PlayerEntityInited += OnPlayerEntityInited;
        GameSig.Scene.slot_CharacterRemove += CharacterRemove;
        HUDSys.Create();
    }

    public override void Uninitialize()
    {
        GameSig.Propery.slot_BasePropChange -= OnBaseAttributeChange;
        GameSig.Propery.slot_BattlePropChange -= OnBattleAttributeChange;
        GameSig.Player.slot_PlayerEntityInited -= OnPlayerEntityInited;
        GameSig.Scene.slot_CharacterRemove -= CharacterRemove;
        HUDSys.Destroy();
    }

    public bool HasHUD(Character? character) => HUDSys.HasHUD(character);

    public void AddHUD(Character? character)
    {
        if (character?.props == null) return;
        HUDSys.AddHUD(character);
        if (character is Monster monster) monster.HolyWarEnableHPHUD();
    }

    /// <summary>A machine's label updates its name and health by itself.</summary>
    public void AddHUD(Dungeon? machine) => HUDSys.AddHUD(machine);

    /// <summary>Doors show a name if their row says so.</summary>
    public void AddTeleportHUD(Character door)
    {
        if (door is TransferDoor && Dungeon_TeleportData.Get(door.dataId) is { ShowName: > 0 }) AddHUD(door);
    }

    public void ResetHUD(Character character)
    {
        RemoveHUD(character);
        AddHUD(character);
    }

    public void RemoveHUD(Character? character)
    {
        if (character?.props != null) HUDSys.RemoveHUD(character);
    }

    public void EnableHUD(Character? character, bool enable)
    {
        if (character?.props != null) HUDSys.EnableHUD(character, enable);
    }

    /// <summary>Whether its title is shown on this map.</summary>
    public bool GetTitleState(Character character) =>
        titleData.Get((int)character.AchiTitle) is not { MustShow: 0, NeverShow: { } never }
        || !never.Contains(unchecked((sbyte)GameSceneManager.Instance.currentMapAI));

    /// <summary>Enemies have no display until they are hit, except for bosses.</summary>
    public void OnMonsterEntityInited(Monster monster)
    {
        if (monster.IsMonsterBoss() || HUDStringColor.IsPeaceful(monster)) AddHUD(monster);
    }

    /// <summary>Rebuilds the display of a character that has changed sides, in one of the next frames.</summary>
    public void AddHudChangedCharacters(Character? character)
    {
        if (character == null || character.IsWeddingCar() || character is Monster monster && !monster.IsHolyWarAltar())
            return;
        if (!m_listHudChangedCharacters.Contains(character)) m_listHudChangedCharacters.Add(character);
    }

    public void RemoveHudChangedCharacters(Character character) => m_listHudChangedCharacters.Remove(character);

    /// <summary>The player leaves the map: the characters are gone, or return to their pools.</summary>
    public void ForgetHudChangedCharacters() => m_listHudChangedCharacters.Clear();

    /// <summary>One each frame, because whole crowds change sides at the same time.</summary>
    public void HandleHudChangedCharacters()
    {
        if (m_listHudChangedCharacters.Count == 0) return;
        var character = m_listHudChangedCharacters[0];
        m_listHudChangedCharacters.RemoveAt(0);
        // The car of another player takes its rider's name away again.
        if (character is RemotePlayer rider && rider.IsOnConvoyCar()) rider.RemotePlayerAddHudNotify();
        // Whoever lies dead, or rides unseen itself, has no display to rebuild. Altars get theirs when they are fought over.
        else if (!HasHUD(character) && character.IsPlayer()) return;
        ResetHUD(character);
    }

    private void OnPlayerEntityInited(Player player)
    {
        if (!player.IsOnConvoyCar()) AddHUD(player);
    }

    private void CharacterRemove(ulong code)
    {
        var character = GameSceneManager.Instance.FindEntity(code) as Character;
        HUDSys.RemoveHUD(character);
        // Mines and chests appear and disappear throughout the map, so their labels have to be removed too.
        HUDSys.RemoveHUD(character as Dungeon);
    }

    private void OnBaseAttributeChange(Character owner, CharacterBaseAttribute type)
    {
        if (m_baseAttributeChangeLocked || !HasHUD(owner)) return;
        switch (type)
        {
            case CharacterBaseAttribute.Vip or CharacterBaseAttribute.HUDVIPHide:
                HUDSys.Refresh(owner);
                break;
            // Friends have other units than enemies, so the display has to be rebuilt.
            case CharacterBaseAttribute.GuildID or CharacterBaseAttribute.TeamID:
                ResetHUD(owner);
                break;
            default:
                if (ElementsOf(type) is not 0 and var elements) HUDSys.RefreshHUD(owner, elements);
                break;
        }
    }

    private static eHUDElementType ElementsOf(CharacterBaseAttribute type) => type switch
    {
        CharacterBaseAttribute.Name or CharacterBaseAttribute.Quality => eHUDElementType.Name,
        CharacterBaseAttribute.Level => eHUDElementType.Level,
        CharacterBaseAttribute.Reinforce or CharacterBaseAttribute.HUDExtInfo or CharacterBaseAttribute.Title => eHUDElementType.Title,
        // The spouse's name is shown in the guild's line.
        CharacterBaseAttribute.WeddingState or CharacterBaseAttribute.WeddingPlayerName => eHUDElementType.Title | eHUDElementType.Faction,
        CharacterBaseAttribute.AchiTitle => eHUDElementType.AchiTitle,
        CharacterBaseAttribute.CountryId => eHUDElementType.VIP,
        CharacterBaseAttribute.GuildTitle or CharacterBaseAttribute.GuildName => eHUDElementType.Faction,
        CharacterBaseAttribute.MeleeQuality or CharacterBaseAttribute.Camp or CharacterBaseAttribute.CampMark => eHUDElementType.CampMarked,
        CharacterBaseAttribute.AutoDungeonID => eHUDElementType.AchiTitle | eHUDElementType.Dynamic,
        CharacterBaseAttribute.EmojiID => eHUDElementType.Emoji,
        CharacterBaseAttribute.DropOwn => eHUDElementType.DropOwn,
        _ => 0,
    };

    private void OnBattleAttributeChange(Character owner, CharacterBattleAttribute type)
    {
        if (!HasHUD(owner)) return;
        if (type == CharacterBattleAttribute.MaxHp) HUDSys.RefrashHMAMax(owner);
        if (type is CharacterBattleAttribute.MaxHolyShield or CharacterBattleAttribute.CurrentHolyShield)
            HUDSys.RefreshHUD(owner, eHUDElementType.HolyShield);
    }
}
