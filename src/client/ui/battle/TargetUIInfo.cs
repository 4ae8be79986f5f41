/*
 * Shows one boss at a time, held in m_curTarget; reports about any other character are ignored.
 * ShowTarget picks the boss and ShowBoss fills the whole panel. UpdateHP and HitBoss only store
 * new health and the time of the event, and UpdateUI turns these into moving bars, a floating
 * number and a shake each frame. SecondUpdate refreshes buffs and invincibility. BossDead empties
 * the place for the next boss.
 */
using VeRazov;

namespace Mirad;

/// <summary>The boss that the player fights: its name, its health in several bars, and what it loses.</summary>
public sealed class TargetUIInfo : BattleUIScene
{
    private const string Bar = "Panel/bossUI/bossHp";
    private const float BleedSeconds = 1, ShakeSeconds = 0.25f;

    private static readonly Color32[] HPColorPath =
    [
        new(255, 186, 0, 255), new(28, 220, 55, 255), new(239, 51, 31, 255), new(31, 134, 239, 255),
        new(168, 31, 239, 255), new(250, 122, 45, 255), new(51, 230, 228, 255), new(250, 47, 200, 255),
    ];

    private static readonly Color32 FriendColorPath = new(28, 220, 55, 255);

    [Child("Panel/bossUI")] private readonly GameObject m_bossUI = null!;
    [Child("Panel/bossUI/BossText")] private readonly Text m_bossName = null!;
    [Child("Panel/bossUI/Text")] private readonly Text m_bossLevel = null!;
    [Child("Panel/bossUI/Mask (1)/icon")] private readonly RawImage m_bossHead = null!;
    [Child("Panel/bossUI/bleedText")] private readonly Text m_bleedText = null!;
    [Child("Panel/bossUI/BuffShow_Btn")] private readonly Button m_buffShowBtn = null!;
    [Child("Panel/bossUI/BuffShow_Btn/Buff_Text")] private readonly Text m_buffCountText = null!;
    [Child("Panel/bossUI/BuffShow_Btn/BuffSwitch_Image")] private readonly GameObject m_buffSwitchImage = null!;
    [Child(Bar)] private readonly Image m_bossHPBottom = null!;
    [Child(Bar + "/ImageAnim")] private readonly Image m_bossHPAnim = null!;
    [Child(Bar + "/ImageAnim/bleedVfx")] private readonly RectTransform m_bleedVFXF = null!;
    [Child(Bar + "/ImageAnim/Image")] private readonly Image m_bossHP = null!;
    [Child(Bar + "/ImageAnim/Image/hpFold")] private readonly Text m_bossHPFold = null!;
    [Child(Bar + "/ImageAnim/Image/Invincible")] private readonly Text m_invincibleText = null!;

    private readonly BossHealth _health = new();
    private Character? m_curTarget;
    /// <summary>
    /// Null while the effect isn't running; the ??= assignments rely on that to start it only once.
    /// </summary>
    private VFXBase? m_rageVFX, m_invincible;
    /// <summary>
    /// Both start one full duration in the past, so that at clock 0 neither the number nor the
    /// shake counts as running.
    /// </summary>
    private float m_bleedTime = -BleedSeconds, m_hitTime = -ShakeSeconds;
    /// <summary>
    /// The resting place, read once before any shake. Offsets are added to it and not to the
    /// current position, so they can't pile up.
    /// </summary>
    private Vector3 _bossPlace;
    /// <summary>
    /// The fold count for which colours and label were last written. -1 matches no count and so
    /// forces ShowBars to write them again.
    /// </summary>
    private int _shownFolds = -1;

    private static GameSceneManager Scene => GameSceneManager.Instance;

    protected override void InitBattleUI()
    {
        _bossPlace = m_bossUI.Transform.LocalPosition;
        m_bleedText.Value = "";
        m_bossUI.SetActive(false);
        m_invincibleText.GameObject.SetActive(false);
        m_buffShowBtn.Clicked.Add(OnBuffShowBtn);
    }

    /// <param name="birth">It has just come: it doesn't take the place of another one that is dying.</param>
    public void ShowTarget(Character target, bool birth)
    {
        // A newborn boss is turned away only while the current one is dying; with no current boss
        // the comparison with true fails and it is shown. A call without birth replaces even a
        // dying boss.
        if (target == m_curTarget || birth && m_curTarget?.IsDead() == true || !target.IsMonsterBoss()) return;
        m_curTarget = target;
        ShowBoss();
    }

    public void UpdateHP(Character target, long value, long old)
    {
        // Equal values are dropped, or a "+0" would float up.
        if (target != m_curTarget || value == old) return;
        _health.Change(value);
        m_bleedText.Value = value < old ? $"-{old - value}" : $"+{value - old}";
        m_bleedTime = Clock.Time;
        // Puts the effect at the right edge of the visible bar: a width of 400 filled to 0.25
        // gives 100. The bar is redrawn only in the next UpdateUI, so this is the edge from before
        // the change.
        m_bleedVFXF.AnchoredPosition = new Vector2(m_bossHP.RectTransform.Rect.Width * m_bossHP.FillAmount, 0);
    }

    public void HitBoss(Character target)
    {
        if (target == m_curTarget) m_hitTime = Clock.Time;
    }

    public void BossDead(Character target)
    {
        if (target != m_curTarget) return;
        m_curTarget = null;
        StopVFX(ref m_rageVFX);
        StopVFX(ref m_invincible);
        m_bossUI.SetActive(false);
    }

    /// <summary>An altar that is shown has changed hands.</summary>
    public void UpdateHolyAltarBlood(Character target)
    {
        if (target == m_curTarget) ShowBoss();
    }

    public void BossRageChange(Monster monster)
    {
        if (monster != m_curTarget) return;
        // A monster without Rage data counts as calm.
        if (monster.Rage?.m_isRage != true) StopVFX(ref m_rageVFX);
        else m_rageVFX ??= PlayVFX("Prefabs/VFX/UI/UI_bossbaozhou", m_bossHP.Transform, new Vector3(0, -6, 0));
    }

    /// <summary>A boss on the player's side has a green bar.</summary>
    public void UpdateBossState() => _shownFolds = -1;

    public override void UpdateUI(float dt)
    {
        if (m_curTarget == null || !m_bossUI.ActiveSelf) return;
        // Moved before drawing, so that the frame shows the new values.
        _health.Move();
        ShowBars();
        MoveBleed();
        Shake();
    }

    public override void SecondUpdate()
    {
        if (m_curTarget == null) return;
        ShowInvincible(m_curTarget);
        var buffs = 0;
        foreach (var buff in m_curTarget.BuffList)
        {
            if (buff.m_canBeenVisable) buffs++;
        }
        m_buffShowBtn.GameObject.SetActive(buffs > 0);
        m_buffCountText.Value = $"{buffs}";
    }

    private void ShowBoss()
    {
        if (m_curTarget is not Monster { MonsterBaseData: { } row } boss) return;
        var altar = boss.IsHolyWarAltar();
        // An altar outside its struggle stays hidden, but is filled all the same.
        // UpdateHolyAltarBlood comes back here and decides anew.
        m_bossUI.SetActive(!altar || BattleManager.Instance.HolyWarAltarInStruggle);
        m_bossName.Value = altar && !string.IsNullOrEmpty(boss.GuildName)
            ? LuaCallCS.String2("ManWarPillar_GuildName1", Text(row.Name ?? ""), boss.GuildName) : Text(row.Name ?? "");
        m_bossLevel.Value = $"{(Scene.currentMapAI == EMapAI.NormalMain ? CombatUtils.GetMonsterLevel((int)boss.dataId) : boss.Level)}";
        SetRawImageTexture(m_bossHead, $"Textures/png/itemicon/{row.Icon}", false, true);
        // With 1000 health in 4 folds one bar holds 250, so 900 health is 3.6 bars: three full
        // ones below a visible one filled to 0.6.
        _health.Set(boss.BattleHp, boss.MaxHP, boss.FoldCount);
        // The new boss may have the same fold count as the last but stand on the other side, so
        // the colours must be written again.
        _shownFolds = -1;
        ShowBars();
        // Called directly, so that buffs and invincibility of the former boss don't stay until the
        // next second.
        SecondUpdate();
        // Also stops the rage effect left by a former boss if this one is calm.
        BossRageChange(boss);
    }

    private void ShowBars()
    {
        m_bossHP.FillAmount = _health.Fill;
        m_bossHPAnim.FillAmount = _health.Lag;
        // The fills change from frame to frame, the colours and label below only with the fold
        // count.
        if (_shownFolds == _health.Folds) return;
        _shownFolds = _health.Folds;
        var friend = m_curTarget != null && !CombatUtils.IsEnemy(Scene.localPlayer, m_curTarget);
        // The colours repeat after the eighth: fold 9 takes index 1.
        m_bossHP.Color = friend ? FriendColorPath : HPColorPath[_shownFolds % HPColorPath.Length];
        m_bossHPBottom.FillAmount = _shownFolds > 0 ? 1 : 0;
        // The bar beneath has the colour that the visible one will take next. Max keeps the index
        // from becoming -1 on the last bar.
        m_bossHPBottom.Color = HPColorPath[Math.Max(_shownFolds - 1, 0) % HPColorPath.Length];
        // Counts the visible bar too: three full bars below it read "x4", and the last bar has no
        // label.
        m_bossHPFold.Value = _shownFolds > 0 ? $"x{_shownFolds + 1}" : "";
    }

    private void MoveBleed()
    {
        var time = Clock.Time - m_bleedTime;
        if (m_bleedText.Value.Length == 0) return;
        if (time >= BleedSeconds)
        {
            m_bleedText.Value = "";
            return;
        }
        // The curves are x, y, size and opacity, evaluated in seconds. With another number of them
        // the text stands still, but is still cleared after BleedSeconds.
        if (GameConfigManager.Instance.m_BossUITextCurve is not { Length: 4 } curves) return;
        var size = curves[2].Evaluate(time);
        m_bleedText.Transform.LocalPosition = new Vector3(curves[0].Evaluate(time), curves[1].Evaluate(time), 0);
        m_bleedText.Transform.LocalScale = new Vector3(size, size, size);
        m_bleedText.Tint = new Color(1, 1, 1, curves[3].Evaluate(time));
    }

    private void Shake()
    {
        // A share of the duration, unlike the seconds in MoveBleed: 0.1 seconds after the hit is
        // 0.4. A new hit starts it again from 0.
        var time = (Clock.Time - m_hitTime) / ShakeSeconds;
        if (time >= 1)
        {
            if (m_bossUI.Transform.LocalPosition != _bossPlace) m_bossUI.Transform.LocalPosition = _bossPlace;
            return;
        }
        if (GameConfigManager.Instance.m_TargetUIHit is not { Length: 3 } curves) return;
        m_bossUI.Transform.LocalPosition = _bossPlace + new Vector3(curves[0].Evaluate(time), curves[1].Evaluate(time), 0);
    }

    private void ShowInvincible(Character boss)
    {
        // Fractions are cut off, so 3.7 seconds show as 3, and below one second the text and
        // effect already end. No such buff counts as 0.
        var seconds = (int)(boss.GetBuff(EBuffEffectType.Invincible)?.m_lifeTime ?? 0);
        m_invincibleText.GameObject.SetActive(seconds > 0);
        if (seconds <= 0)
        {
            StopVFX(ref m_invincible);
            return;
        }
        m_invincibleText.Value = LuaCallCS.String1("WorldBoss_text3", seconds);
        m_invincible ??= PlayVFX("Prefabs/VFX/UI/Fight/UI_XPluqi002", m_bossHP.Transform);
    }

    private void OnBuffShowBtn()
    {
        if (m_curTarget == null) return;
        using var script = LuaConfigManager.Instance.GetCfg("BuffShowManager");
        script?.Get<LuaFunction>("OpenMainPanel")?.Call(m_curTarget.BuffList, m_buffShowBtn.Transform, m_buffSwitchImage.Transform);
    }
}
