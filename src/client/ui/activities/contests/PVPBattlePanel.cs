/*
 * Gives each fighter a head with portrait, name, level and health in one of two columns.
 * InitBattleUI adds the local player first, which also settles the sides, then the characters
 * already in the scene; PlayerInit and MonsterInit add further ones. CreateHeadInfo files each
 * health bar under the character's code in m_playerList, where CharacterHpUpdate finds it.
 * SecondUpdate writes the battle time and, on Athletics maps, ends the hold set at the start.
 */
using VeRazov;

namespace Mirad;

/// <summary>The portraits and health of both sides of a duel, and the time left.</summary>
public sealed class PVPBattlePanel : ActivityPanel
{
    private const string Top = "Panel/CenterTop/";
    private const string PlainHead = ItemIcons + "21204";
    private const int HeldSeconds = 4;
    private const float NearTheStart = 1;

    [Child(Top + "FriendGrid/item")] private readonly Transform m_friendItem = null!;
    [Child(Top + "EnemyGrid/item")] private readonly Transform m_enemyItem = null!;
    [Child(Top + "Time/Text")] private readonly Text m_timeText = null!;

    private readonly Dictionary<ulong, PVPItem> m_playerList = [];
    private RowList m_friendGrid = null!, m_enemyGrid = null!;
    private int m_countDownTime;
    /// <summary>
    /// Keeps this value outside duels and when the map has no default start point.
    /// </summary>
    private bool m_localPlayerOnLeft = true;

    /// <summary>In a duel of two players, each head is shown on the side on which its player starts.</summary>
    private static bool IsDuel => Scene.currentMapAI == EMapAI.Arena1v1;

    protected override void InitBattleUI()
    {
        Captions(Top, ("FriendGrid/item/Fighting/text", "BranchAuto3003"), ("EnemyGrid/item/Fighting/text", "BranchAuto3003"));
        (m_friendGrid, m_enemyGrid) = (new(m_friendItem), new(m_enemyItem));
        if (Scene.currentMapAI == EMapAI.Athletics)
        {
            // Held until UpdateCountDown releases it, on the fourth SecondUpdate after
            // InitCountDown.
            Scene.FightHold.Set(Holder.Duel, true);
            InitCountDown();
        }
        if (Scene.localPlayer is { } self) InitHeadInfo(self);
    }

    public static Texture2D? LoadLocalHeadIcon() => TextureLoader.SyncloadTexture(PlainHead);

    /// <summary>The same icon for all players; the scripts draw the real portraits.</summary>
    public static Texture2D? LoadPlayerHeadIcon(int headid) => LoadLocalHeadIcon();

    public void InitCountDown() => m_countDownTime = HeldSeconds;

    public void PlayerInit(Character player) => FillPlayer(player);

    public void MonsterInit(Character monster) => FillMonster(monster);

    private void FillPlayer(Character player)
    {
        // Guards against a second head, as both the scene's lists and PlayerInit can bring the
        // same character.
        if (m_playerList.ContainsKey(player.code)) return;
        // With the local player on the right, the flag is false, so a remote player's false equals
        // it and puts that player on the left.
        var isLeft = IsDuel ? player.IsLocalPlayer() == m_localPlayerOnLeft : CombatUtils.IsFriend(Scene.localPlayer, player);
        ShowPortrait(CreateHeadInfo(player, isLeft ? m_friendGrid : m_enemyGrid), player, player.HeadId);
    }

    private void FillMonster(Character monster)
    {
        // Without a table row there is no icon to load, so the monster gets no head.
        if (m_playerList.ContainsKey(monster.code) || MonsterBaseData.Get(monster.dataId) is not { } row) return;
        var head = CreateHeadInfo(monster, CombatUtils.IsFriend(Scene.localPlayer, monster) ? m_friendGrid : m_enemyGrid);
        LoadHeadIcon(head.At<RawImage>("headIcon/RawImage"), row.Icon);
    }

    public void CharacterHpUpdate(Character character, long value)
    {
        // Updates for characters without a head are dropped, and a maximum of zero is skipped to
        // avoid the division.
        if (character.MaxHP > 0)
            m_playerList.GetValueOrDefault(character.code)?.Show(Numbers.Clamp01((float)value / character.MaxHP));
    }

    public override void SecondUpdate()
    {
        // Rounds up, so 0.2 seconds left still count as 1.
        m_timeText.Value = CovertTimeToStringEx((int)MathF.Ceiling(BattleManager.Instance.CountDown));
        UpdateCountDown();
    }

    private void UpdateCountDown()
    {
        if (m_countDownTime != 0 && --m_countDownTime == 0) Scene.FightHold.Set(Holder.Duel, false);
    }

    private void InitHeadInfo(LocalPlayer self)
    {
        // Must come before any head is created, since the flag picks the column here and in
        // FillPlayer. A player within one unit of the default start point counts as left.
        if (IsDuel && Scene.FindDefualtStartPoint() is { } start)
            m_localPlayerOnLeft = Vector2.Distance(new Vector2(start.x, start.z), self.position2d) <= NearTheStart;
        using var info = LuaConfigManager.Instance.GetCfg("PlayerInfo");
        // The player's own portrait has the colours of a friend on either side.
        var own = CreateHeadInfo(self, m_localPlayerOnLeft ? m_friendGrid : m_enemyGrid, m_friendItem);
        // A missing or unreadable headID becomes 0.
        ShowPortrait(own, self, int.TryParse($"{info?["headID"]}", out var head) ? head : 0);
        foreach (var player in Scene.remotePlayers.Concat(Scene.mirrorPlayers)) FillPlayer(player);
        foreach (var monster in Scene.mirrorMonster) FillMonster(monster);
    }

    private Transform CreateHeadInfo(Character character, RowList column, Transform? item = null)
    {
        var head = column.Add(item);
        head.Write("level/text", $"{character.Level}");
        head.Write("Name", character.Name);
        head.Write("Fighting/Num", $"{character.GetBaseProp<ulong>(CharacterBaseAttribute.BattleValue)}");
        var health = m_playerList[character.code] = new PVPItem(head.At<Image>("hpReduceAnim/hp"), head.At<Text>("hpReduceAnim/hp/health"));
        // A maximum of zero shows a full bar instead of dividing by it.
        health.Show(character.MaxHP > 0 ? Numbers.Clamp01((float)character.BattleHp / character.MaxHP) : 1);
        if (IsDuel) ShowOffice(head, character);
        return head;
    }

    private static void ShowOffice(Transform head, Character character)
    {
        // The script gets 0 for the local player and 1 for the other. Without a first value, or a
        // table row for it, the head keeps its fighting value.
        if (Scripts.CallPushWithArrays("Fight1V1Manager.GetPlayerOffice", character.IsLocalPlayer() ? 0 : 1) is not [{ } id, ..])
            return;
        if (Fight1V1BaseData.Get(Convert.ToInt32(id)) is not { } office) return;
        head.At("Fighting").Show(false);
        head.Write("Office", Text(office.Name));
    }

    private static void ShowPortrait(Transform head, Character player, int headid)
    {
        var holder = head.At("headIcon");
        // The script's head takes the place of this image, which FillMonster uses for monsters
        // instead.
        holder.At("RawImage").Show(false);
        // These templates have their own frame, so the portrait is scaled up to fill it.
        var isFramed = LuaCallCS.UseKoreanPrefab();
        var scale = isFramed ? 0.94f : 0.78f;
        Scripts.CallPushWithArrays("HeadManager.CreateHead", holder, headid, player.dataId, 0, scale);
        if (holder.Find("HeadItem(Clone)") is not { } portrait) return;
        portrait.Show(true);
        portrait.LocalScale = Vector3.One * scale;
        if (!isFramed) return;
        portrait.Find("Frame").OrNull()?.Show(false);
        portrait.Find("Frame_Gif").OrNull()?.Show(false);
    }

    private sealed class PVPItem(Image m_hp, Text m_hpText)
    {
        /// <summary>
        /// The cast cuts off decimals: a share of 0.756 reads 75%.
        /// </summary>
        public void Show(float share) => (m_hp.FillAmount, m_hpText.Value) = (share, $"{(int)(share * 100)}%");
    }
}
