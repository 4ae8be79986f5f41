/*
 * Turns changes in the health of m_curTarget into two moving bars, a fold counter, a floating
 * number and a shake. UpdateHP and HitBoss store the change and its start time; UpdateUI then
 * moves the bars and plays both animations from the time elapsed. The values of the bars live in
 * _health, and ShowBars copies them to the images. InitBossHP starts _health anew for another boss
 * or another maximum, while a plain change goes through SetBossHP. The curves and _bossPlace must
 * have been set by InitBattleUI before the first animation.
 */
using VeRazov;

namespace Mirad;

// The health bars, the number for lost health, and the shake after a hit.
public sealed partial class TargetUIInfo
{
    private const string Bar = "Panel/bossUI/bossHp";
    private const float BleedSeconds = 1, ShakeSeconds = 0.25f;

    /// <summary>
    /// Indexed by the number of folds left, modulo 8. The bar beneath takes the entry one lower,
    /// which is the colour the front bar gets once a fold is lost: with 9 folds the front has entry
    /// 1 and the bottom entry 0, with 8 folds the front has entry 0.
    /// </summary>
    private static readonly Color32[] HPColorPath =
    [
        new(255, 186, 0, 255), new(28, 220, 55, 255), new(239, 51, 31, 255), new(31, 134, 239, 255),
        new(168, 31, 239, 255), new(250, 122, 45, 255), new(51, 230, 228, 255), new(250, 47, 200, 255),
    ];

    private static readonly Color32 FriendColorPath = new(28, 220, 55, 255);

    [Child("Panel/bossUI/bleedText")] private readonly Text m_bleedText = null!;
    [Child(Bar)] private readonly Image m_bossHPBottom = null!;
    [Child(Bar + "/ImageAnim")] private readonly Image m_bossHPAnim = null!;
    [Child(Bar + "/ImageAnim/bleedVfx")] private readonly RectTransform m_bleedVFXF = null!;
    [Child(Bar + "/ImageAnim/Image")] private readonly Image m_bossHP = null!;
    [Child(Bar + "/ImageAnim/Image/hpFold")] private readonly Text m_bossHPFold = null!;

    private readonly BossHealth _health = new();
    private VFXBase? m_bleedVFX;
    private float m_bleedTime, m_hitTime;
    private bool m_bleedUpdate, m_hitUpdate;
    private Curve[]? m_animCurve, m_hitCurve;
    private Vector3 _bossPlace;
    /// <summary>
    /// The fold count last painted; UpdateUI repaints the colours only when _health differs from
    /// it.
    /// </summary>
    private int _shownFolds;
    private long _shownMax;

    /// <summary>True if the health is shown in percent, as for gates and pillars in a manor war.</summary>
    private bool ShowsPercent => IsBuilding && Scene.currentMapAI == EMapAI.Manor;

    public void UpdateHP(Character target, long value, long old)
    {
        if (target != m_curTarget || value == old) return;
        // Goes before the new value is handed to _health, because SetBleed places its effect by
        // the current Fill.
        SetBleed(value - old);
        // Another shape has a life of its own.
        if (target.MaxHP != _shownMax) InitBossHP(target);
        else _health.SetBossHP(value);
        UpdatePercentageHp(target);
    }

    public void HitBoss(Character target)
    {
        // A further hit during a shake starts it again from the beginning.
        if (target == m_curTarget) (m_hitUpdate, m_hitTime) = (true, Clock.Time);
    }

    /// <summary>Updates the colour of the bar, which is green for a boss that isn't an enemy.</summary>
    public void UpdateBossState()
    {
        _shownFolds = _health.m_foldCount;
        m_bossHP.Color = HPColorPath[_shownFolds % HPColorPath.Length];
        // Without Math.Max, zero folds would give the index -1, as % keeps the sign in C#, and the
        // access would throw.
        m_bossHPBottom.Color = HPColorPath[Math.Max(_shownFolds - 1, 0) % HPColorPath.Length];
        m_bossHPBottom.FillAmount = _shownFolds > 0 ? 1 : 0;
        // In percent mode the same label belongs to UpdatePercentageHp, so it is left alone here.
        if (!ShowsPercent) m_bossHPFold.Value = _shownFolds > 0 ? $"X{_shownFolds}" : "";
        if (m_curTarget != null && !CombatUtils.IsEnemy(Scene.localPlayer, m_curTarget))
            (_shownFolds < 1 ? m_bossHP : m_bossHPBottom).Color = FriendColorPath;
    }

    public override void UpdateUI(float dt)
    {
        if (!m_bossUI.ActiveSelf) return;
        if (m_bleedUpdate) UpdateBleed();
        if (m_hitUpdate) UpdateHitCurver();
        _health.MoveNowBar();
        _health.MoveMiddleBar();
        ShowBars();
        // Checked after the bars have moved, so that a fold count changed by those calls is
        // painted in the same update.
        if (_shownFolds != _health.m_foldCount) UpdateBossState();
    }

    private void InitBossHP(Character boss)
    {
        _shownMax = boss.MaxHP;
        _health.Set(boss.BattleHp, _shownMax, boss.FoldCount);
        ShowBars();
        UpdateBossState();
        UpdatePercentageHp(boss);
    }

    private void ShowBars() => (m_bossHP.FillAmount, m_bossHPAnim.FillAmount) = (_health.Fill, _health.Lag);

    private void UpdatePercentageHp(Character boss)
    {
        // Rounded up, so a boss that still has health doesn't show 0%: 1 of 5000 is 0.02 and
        // becomes 1%. With a maximum of zero the old text stays, which avoids a division by zero.
        if (ShowsPercent && boss.MaxHP > 0) m_bossHPFold.Value = $"{Math.Ceiling(boss.BattleHp * 100.0 / boss.MaxHP)}%";
    }

    private void SetBleed(long change)
    {
        m_bleedText.Value = change < 0 ? $"-{-change}" : $"+{change}";
        (m_bleedUpdate, m_bleedTime) = (true, Clock.Time);
        // Puts the effect at the end of the filled part: a width of 400 and a fill of 0.25 give x
        // = 100.
        m_bleedVFXF.AnchoredPosition = new Vector2(m_bossHP.RectTransform.Rect.Width * _health.Fill, 0);
        InitBleedVFX();
    }

    // There are many hits per second, so an effect that is still playing isn't restarted.
    private void InitBleedVFX()
    {
        if (m_bleedVFX is { IsFinished: false }) return;
        StopVFX(ref m_bleedVFX);
        m_bleedVFX = PlayVFX("Prefabs/VFX/UI/UI_xuechao", m_bleedVFXF, order: EffectOrder, scale: 1);
    }

    /// <summary>
    /// The curves are read in seconds, in the order right, up, size, fade. If there aren't exactly
    /// four, the number stands still but is still cleared after BleedSeconds.
    /// </summary>
    private void UpdateBleed()
    {
        var time = Clock.Time - m_bleedTime;
        if (time >= BleedSeconds)
        {
            (m_bleedUpdate, m_bleedText.Value) = (false, "");
            StopVFX(ref m_bleedVFX);
        }
        else if (m_animCurve is [var right, var up, var size, var fade])
        {
            m_bleedText.Transform.LocalPosition = new Vector3(right.Evaluate(time), up.Evaluate(time), 0);
            m_bleedText.Transform.LocalScale = Vector3.One * size.Evaluate(time);
            m_bleedText.Tint = new Color(1, 1, 1, fade.Evaluate(time));
        }
    }

    private void UpdateHitCurver()
    {
        // Scaled to 0..1 and capped: 0.3 s after the hit gives 1.2, thus 1. The last update
        // therefore reads the curves exactly at their end, even though m_hitUpdate is already
        // cleared.
        var time = MathF.Min((Clock.Time - m_hitTime) / ShakeSeconds, 1);
        m_hitUpdate = time < 1;
        if (m_hitCurve is not [var right, var up, var size]) return;
        // Added to the resting place and not to the current position, otherwise repeated shakes
        // would make the panel drift.
        m_bossUI.Transform.LocalPosition = _bossPlace + new Vector3(right.Evaluate(time), up.Evaluate(time), 0);
        m_bossUI.Transform.LocalScale = Vector3.One * size.Evaluate(time);
    }
}
