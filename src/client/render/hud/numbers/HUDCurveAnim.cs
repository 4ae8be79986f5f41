/*
 * Moves, scales and fades a number along four curves that Start picks by kind, outcome and whether
 * the target is a boss. Pin, in the base class, fixes the starting point once; from then on
 * Refrash turns the elapsed time into runTime and Place evaluates the curves there. KeepAbove
 * pushes an older number up out of the way of a later one. The kind and outcome have to be set
 * before Start, since the curves are not chosen again.
 */
using Mirad;
using VeRazov;

namespace HUD.NHUD;

/// <summary>Animates a number with the curves for its kind of hit: x, y, size and alpha.</summary>
public sealed class HUDCurveAnim(Text text, Image? mark) : HUDCurveAnimBase(text, mark)
{
    // One unit of a curve is 100 canvas units.
    private const float CurveUnit = 100;
    private const float EndWithoutCurves = 0.5f;

    // Numbers further apart than this don't overlap.
    private const float Width = 110;

    private Curve? m_xCurve, m_yCurve, m_sCurve, m_aCurve;
    private float controlTimeC = EndWithoutCurves;

    // How far later numbers have pushed this one up.
    private Vector3 stayOffset;
    /// <summary>
    /// The position and height last shown, which KeepAbove compares; they are valid only once Place
    /// has run.
    /// </summary>
    private Vector3 _place;
    private float _height;

    public override void Start(Character target)
    {
        // Sets the target first, because LoadDamageCurve asks it whether it is a boss.
        base.Start(target);
        stayOffset = Vector3.Zero;
        LoadDamageCurve();
    }

    public void KeepAbove(HUDCurveAnim later)
    {
        if (!IsShown || !later.IsShown || MathF.Abs(_place.x - later._place.x) > Width) return;
        // The distance missing until the two just touch, measured between their centres. If the
        // later one is at y 100 and this one at 110, both 40 high, the lack is 100 + 40 - 110 =
        // 30, and this one moves to 140.
        var lack = later._place.y + (later._height + _height) / 2 - _place.y;
        if (lack <= 0) return;
        // stayOffset keeps the push for the next Place, which computes the position anew; _place
        // takes it too, so that further comparisons before then see the new position.
        stayOffset.y += lack;
        _place.y += lack;
        rectTransform.LocalPosition = _place;
    }

    public override void Refrash()
    {
        if (IsOver) return;
        runTime = (Clock.Time - beginTime) / animTime;
        // The end is in units of animTime: with an animTime of 2 and an end at 0.5, the number is
        // over after 1 second. Hidden numbers age as well, so they end too.
        if (runTime > controlTimeC) Over();
        else if (IsShown) Place();
    }

    protected override void Place()
    {
        // A missing curve counts as size 1, no movement or full alpha.
        var size = m_sCurve?.Evaluate(runTime) ?? 1;
        var flown = new Vector3(m_xCurve?.Evaluate(runTime) ?? 0, m_yCurve?.Evaluate(runTime) ?? 0, 0) * CurveUnit;
        (_place, _height) = (basePosition + stayOffset + flown, text.Size * size);
        rectTransform.LocalPosition = _place;
        rectTransform.LocalScale = new Vector3(size, size, size);
        Fade(m_aCurve?.Evaluate(runTime) ?? 1);
    }

    // If there are no curves for this hit, the previous ones are kept.
    private void LoadDamageCurve()
    {
        // Needs exactly four curves in this order.
        if (CurvesOf(GameConfigManager.Instance, mUIType, mCombatType, target?.IsMonsterBoss() == true) is not [var x, var y, var size, var alpha])
            return;
        (m_xCurve, m_yCurve, m_sCurve, m_aCurve) = (x, y, size, alpha);
        // What flies straight up may have a single key there.
        controlTimeC = x is { Length: > 0 } ? x.Length : Math.Max(y?.Length ?? 0, alpha?.Length ?? 0);
    }

    /// <summary>
    /// The first matching arm wins, and only those for PlayerDamage have separate curves for
    /// bosses.
    /// </summary>
    private static Curve[]? CurvesOf(GameConfigManager config, eHUDCombatUIType kind, eHUDCombatType type, bool boss) => (kind, type) switch
    {
        (eHUDCombatUIType.Recover, _) => config.m_hudFontCurves_9,
        (_, eHUDCombatType.DamageAbsorb) => config.m_hudFontCurves_16,
        (_, eHUDCombatType.HolyShieldWithstand) => config.m_hudFontCurves_17,
        (eHUDCombatUIType.PlayerDamage, eHUDCombatType.Hit or eHUDCombatType.Parry or eHUDCombatType.Miss) =>
            boss ? config.m_hudFontCurves_HitBoss_1 : config.m_hudFontCurves_1,
        (eHUDCombatUIType.PlayerDamage, eHUDCombatType.AbsolutMiss) => boss ? config.m_hudFontCurves_HitBoss_1 : config.m_hudFontCurves_2,
        (eHUDCombatUIType.PlayerDamage, eHUDCombatType.Blood) => boss ? config.m_hudFontCurves_HitBoss_13 : config.m_hudFontCurves_12,
        (eHUDCombatUIType.PlayerDamage, _) => boss ? config.m_hudFontCurves_HitBoss_2 : config.m_hudFontCurves_2,
        (eHUDCombatUIType.HeroDamage, eHUDCombatType.Hit or eHUDCombatType.AbsolutMiss) => config.m_hudFontCurves_5,
        (eHUDCombatUIType.HeroDamage, eHUDCombatType.Blood) => config.m_hudFontCurves_14,
        (eHUDCombatUIType.HeroDamage, _) => config.m_hudFontCurves_6,
        (eHUDCombatUIType.HalidomDamage, eHUDCombatType.Hit or eHUDCombatType.AbsolutMiss) => config.m_hudFontCurves_7,
        (eHUDCombatUIType.HalidomDamage, eHUDCombatType.Blood) => config.m_hudFontCurves_15,
        (eHUDCombatUIType.HalidomDamage, _) => config.m_hudFontCurves_8,
        (eHUDCombatUIType.FriendMonsterDamage, _) => config.m_hudFontCurves_7,
        (eHUDCombatUIType.PlayerHurt, eHUDCombatType.Hit) => config.m_hudFontCurves_3,
        (eHUDCombatUIType.PlayerHurt or eHUDCombatUIType.FriendMonsterHurt, _) => config.m_hudFontCurves_4,
        _ => null,
    };
}
