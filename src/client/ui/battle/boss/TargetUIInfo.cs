/*
 * Shows one boss at a time, held in m_curTarget, with its name, level, head, buffs, rage and
 * invincibility. ShowTarget picks the boss and ShowBoss fills the panel from its table row, then
 * sets up the health bars, buffs and rage. Reports about other characters are dropped by comparing
 * them with m_curTarget. SecondUpdate reads the buff list again, which keeps the counter and the
 * invincibility countdown current between reports. BossDead clears the target, stops the effects
 * and hides the panel.
 */
using VeRazov;

namespace Mirad;

/// <summary>The boss that the player fights: its name, health bars and buffs.</summary>
public sealed partial class TargetUIInfo : BattleUIScene
{
    private const string KBVFXPath = "Prefabs/VFX/UI/UI_bossbaozhou", InvincibleBuffVFX = "Prefabs/VFX/UI/Fight/UI_XPluqi002";
    private const int EffectOrder = 127;

    private static readonly Vector3 s_rageSize = new(380, 400, 400);

    [Child("Panel")] private readonly RectTransform m_uiPanel = null!;
    [Child("Panel/bossUI")] private readonly GameObject m_bossUI = null!;
    [Child("Panel/bossUI/BossText")] private readonly Text m_bossName = null!;
    [Child("Panel/bossUI/Text")] private readonly Text m_bossLevel = null!;
    [Child("Panel/bossUI/Mask (1)/icon")] private readonly RawImage m_bossHead = null!;
    [Child("Panel/bossUI/BuffShow_Btn")] private readonly Button m_buffShowBtn = null!;
    [Child("Panel/bossUI/BuffShow_Btn/Buff_Text")] private readonly Text m_buffCountText = null!;
    [Child("Panel/bossUI/BuffShow_Btn/BuffSwitch_Image")] private readonly RectTransform m_buffSwitchImage = null!;
    [Child(Bar + "/ImageAnim/Image/Invincible")] private readonly Text m_invincibleText = null!;

    private Character? m_curTarget;
    /// <summary>
    /// Set by ShowBoss before anything else there, since IsBuilding, ShowsPercent and NameOf depend
    /// on it.
    /// </summary>
    private EMonsterType m_curTargetType;
    private VFXBase? m_rageVFX, m_invincible;
    /// <summary>
    /// Starts at -1, which no count can equal, so the first refresh writes the label even for 0
    /// buffs.
    /// </summary>
    private int _shownBuffs = -1;

    private static GameSceneManager Scene => GameSceneManager.Instance;

    protected override void InitBattleUI()
    {
        // Must be read before any shake, which moves the panel relative to this place.
        _bossPlace = m_bossUI.Transform.LocalPosition;
        (m_animCurve, m_hitCurve) = (GameConfigManager.Instance.m_BossUITextCurve, GameConfigManager.Instance.m_TargetUIHit);
        m_bleedText.Value = "";
        m_bossUI.SetActive(false);
        m_invincibleText.GameObject.SetActive(false);
        m_buffShowBtn.Clicked.Add(OnBuffShowBtn);
        // On these maps, the position is taken by other panels, so the bar is moved.
        m_uiPanel.AnchoredPosition += Scene.currentMapAI switch
        {
            >= EMapAI.TranslateTheOmen and <= EMapAI.WorldGoldHouseTheOmen => new Vector2(-35, 0),
            EMapAI.GuildContendHegemony => new Vector2(0, -50),
            _ => Vector2.Zero,
        };
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        // Fills the panel again from the boss's present data; without a target ShowBoss returns at
        // once.
        ShowBoss();
    }

    public override void DestroyUI() => DisposeAllTexture();

    /// <param name="birth">True if it has just appeared; then it doesn't replace a dying boss.</param>
    public void ShowTarget(Character target, bool birth)
    {
        // && binds more tightly than ||, so birth matters only for the dying boss: a target that
        // hasn't just appeared replaces it, a newborn one doesn't.
        if (target == m_curTarget || birth && m_curTarget?.IsDead() == true || !target.IsMonsterBoss()) return;
        StopEffects();
        m_curTarget = target;
        ShowBoss();
    }

    /// <summary>Called when the boss has died or left.</summary>
    public void BossDead(Character target)
    {
        // A late report about an earlier boss must not hide the present one.
        if (target != m_curTarget) return;
        m_curTarget = null;
        StopEffects();
        m_bossUI.SetActive(false);
    }

    /// <summary>Called when the displayed altar has changed its owner.</summary>
    public void UpdateHolyAltarBlood(Character target)
    {
        if (target == m_curTarget) ShowBoss();
    }

    public void BossRageChange(Monster monster)
    {
        if (monster != m_curTarget) return;
        // A monster without rage data is treated like one that isn't raging: both stop the effect.
        if (monster.Rage?.m_isRage != true) StopVFX(ref m_rageVFX);
        else m_rageVFX ??= PlayVFX(KBVFXPath, m_bossHP.Transform, new Vector3(0, -6, 0), EffectOrder);
        if (m_rageVFX?.transform.OrNull() is { } rage) rage.LocalScale = s_rageSize;
    }

    /// <param name="target">The character with the new buff.</param>
    public void AddBuff(ulong target)
    {
        // Without a target the right side is null and equals no code, so nothing is refreshed.
        if (target == m_curTarget?.code) SecondUpdate();
    }

    public void DeleteBuff(int buffID) => DeleteBuffItem(buffID);

    public override void SecondUpdate()
    {
        if (m_curTarget == null) return;
        UpdateInvincibleText(m_curTarget);
        RefreshBossBuff(m_curTarget);
    }

    private void ShowBoss()
    {
        // Without a target, or for one that isn't a monster or has no table row, the panel stays
        // as it was.
        if (m_curTarget is not Monster { MonsterBaseData: { } row } boss) return;
        m_curTargetType = (EMonsterType)row.MonsterType;
        // An altar in this map is hidden while it isn't fought over. It remains the target, so
        // UpdateHolyAltarBlood can bring the panel back.
        var isIdleAltar = m_curTargetType == EMonsterType.ManorPillar && Scene.currentMapAI == EMapAI.HolyWarRelics
            && !BattleManager.Instance.HolyWarAltarInStruggle;
        m_bossUI.SetActive(!isIdleAltar);
        if (isIdleAltar) return;
        m_bossName.Value = NameOf(boss, row) + NameEnding(row.ID);
        // On NormalMain the level is looked up by the monster's ID; buildings there, and bosses on
        // other maps, show their own level.
        m_bossLevel.Value = $"{(Scene.currentMapAI == EMapAI.NormalMain && !IsBuilding ? CombatUtils.GetMonsterLevel(row.ID) : boss.Level)}";
        SetBossHead(row.Icon);
        InitBossHP(boss);
        SecondUpdate();
        // Needed for a boss that is already raging when it is first shown.
        BossRageChange(boss);
    }

    private void SetBossHead(int iconId) => SetRawImageTexture(m_bossHead, ItemIcons + iconId, false, true);

    private bool IsBuilding => m_curTargetType is EMonsterType.ManorDoor or EMonsterType.ManorPillar;

    private string NameOf(Monster boss, MonsterBaseData row)
    {
        var name = LuaCallCS.String0(row.Name);
        var isHeld = m_curTargetType == EMonsterType.ManorPillar && !string.IsNullOrEmpty(boss.GuildName);
        return isHeld ? LuaCallCS.String2("ManWarPillar_GuildName1", name, boss.GuildName) : name;
    }

    /// <summary>On two types of maps, the boss's name is followed by its price or reward.</summary>
    private static string NameEnding(int monster)
    {
        // Joins two tables by place: MonsterBorn gives the place where this monster appears,
        // CurseBoss the strength for that place. For monster 50, the rows [3, 50] and [3, 20] give
        // 20. If either row is missing, the name gets no ending.
        if (Scene.currentMapAI == EMapAI.ExorcismTheOmen && DemonLimitData.Get(Scene.mapId) is { } omen
            && omen.MonsterBorn?.Find(born => born is [_, var id, ..] && id == monster) is [var place, ..]
            && omen.CurseBoss?.Find(curse => curse is [var at, _, ..] && at == place) is [_, var strength, ..])
            return LuaCallCS.String1("BranchAuto1397", strength);
        const int Points = 7;
        // Requires at least 8 entries, so that both born[1] and relic[Points] exist.
        if (Scene.currentMapAI == EMapAI.HolyWarRelics
            && HolyWarRelicData.Get(Scene.mapId)?.BossBorn?.Find(born => born.Count > Points && born[1] == monster) is { } relic)
            return LuaCallCS.String1("SZYJText61", relic[Points]);
        return "";
    }

    private void UpdateInvincibleText(Character boss)
    {
        // The longest time among the invincibility buffs counts: 3 and 7 give 7. The cast drops
        // any fraction, so text and effect vanish as soon as less than 1 is left.
        var seconds = 0;
        foreach (var buff in boss.BuffList)
        {
            // Buffs without an icon are not shown to the player.
            if (buff is { m_effectType: EBuffEffectType.Invincible, m_iconId.Length: > 0 }) seconds = Math.Max(seconds, (int)buff.m_lifeTime);
        }
        m_invincibleText.GameObject.SetActive(seconds > 0);
        if (seconds <= 0)
        {
            StopVFX(ref m_invincible);
            return;
        }
        m_invincibleText.Value = LuaCallCS.String1("WorldBoss_text3", seconds);
        // The text changes at each call, but the effect is started only once and runs on.
        if (m_invincible != null) return;
        m_invincible = PlayVFX(InvincibleBuffVFX, m_bossHP.Transform, order: EffectOrder);
        // One above the effect's own order, 128 over 127, so that the effect doesn't cover the
        // text.
        LuaCallCS.SetDepth(m_invincibleText.GameObject, true, EffectOrder + 1);
    }

    private void RefreshBossBuff(Character boss)
    {
        var buffs = 0;
        foreach (var buff in boss.BuffList)
        {
            if (buff.m_canBeenVisable) buffs++;
        }
        // Only buffs marked as visible are counted, and the label is written only when the count
        // differs from the last one.
        if (buffs != _shownBuffs) m_buffCountText.Value = $"BUFF*{buffs}";
        _shownBuffs = buffs;
    }

    private void OnBuffShowBtn()
    {
        if (m_curTarget == null) return;
        if (m_curTarget.BuffList.Count == 0) LuaCallCS.ShowFloatTextByName("CheckBUFF_Desc1");
        else ScriptTables.Tell("BuffShowManager", "OpenMainPanel", m_curTarget.BuffList, m_buffShowBtn.Transform, m_buffSwitchImage);
    }

    /// <summary>
    /// The effects hang on the bars and not on the character, so they would carry over to the next
    /// boss if they weren't stopped when the target changes.
    /// </summary>
    private void StopEffects()
    {
        StopVFX(ref m_rageVFX);
        StopVFX(ref m_invincible);
        StopVFX(ref m_bleedVFX);
    }
}
