/*
 * Plays one floating number from Start to Over. The owner sets mUIType and mCombatType, calls
 * Start, which picks the curves and the clock, and then Pin, which fixes the place the curves
 * count from. Each Refrash works out the share of time that has passed, reads the four curves
 * there and writes place, size and tint. KeepAbove pushes an older number up when a later one
 * would cover it. Once over, it ignores all of these calls until the next Start.
 */
using Mirad;

namespace HUD.NHUD;

/// <summary>Moves a number along the curves for its kind of hit: to the right, up, its size and how much of it shows.</summary>
public sealed class HUDCurveAnim(Text text, Image? mark) : IHUDAnimObject
{
    // Curves move by hundreds of canvas units.
    private const float CurveUnit = 100;
    /// <summary>
    /// Counted in stay times, like runTime: with a stay time of 2 seconds, the number would end
    /// after 1 second.
    /// </summary>
    private const float EndWithoutCurves = 0.5f;

    // Numbers further apart than this don't cover each other.
    private const float Width = 110;

    /// <summary>
    /// In this order: x, y, size, alpha. Null until a Start has found a full set of four.
    /// </summary>
    private Curve[]? _curves;
    private float controlTimeC = EndWithoutCurves;
    private float beginTime;
    /// <summary>
    /// Null from Start until Pin; Refrash draws nothing in that time.
    /// </summary>
    private Vector3? basePosition;

    // How far later numbers have pushed it up.
    private Vector3 stayOffset;
    /// <summary>
    /// Where the number was last put, pushes included. KeepAbove compares these, not the places
    /// that were pinned.
    /// </summary>
    private Vector3 _place;
    /// <summary>
    /// The font size times the size from the curve, so a number that swells needs more room.
    /// </summary>
    private float _height;

    public eHUDCombatType mCombatType { get; set; } = eHUDCombatType.Hit;
    public eHUDCombatUIType mUIType { get; set; }

    /// <summary>Whether the sign of a follower stands before it.</summary>
    public bool IsMarked { get; set; }

    public bool IsOver { get; private set; } = true;

    /// <summary>
    /// Reads mUIType and mCombatType, so both have to be set before this call.
    /// </summary>
    public void Start(bool boss)
    {
        IsOver = false;
        // Time counts from here and not from Pin, so a number pinned late joins its curves midway.
        beginTime = Clock.Time;
        (basePosition, stayOffset) = (null, Vector3.Zero);
        // Without a set for this hit, the last one does.
        if (CurvesOf(GameConfigManager.Instance, mUIType, mCombatType, boss) is not { Length: 4 } curves) return;
        _curves = curves;
        // The x curve alone says how long the number lives; the other three are read over the same
        // span.
        controlTimeC = curves[0].Length;
    }

    /// <summary>The first place that it is told is kept.</summary>
    public void Pin(Vector3 location)
    {
        if (IsOver || basePosition != null) return;
        basePosition = location;
        // Draws at once, so that the number has a place before the next refresh.
        Refrash();
    }

    /// <summary>
    /// Lifts this number until its lower edge meets the upper edge of the later one. With both 40
    /// high, the later at y 100 and this at y 120, lack is 100 + 40 - 120 = 20, and this one moves
    /// to 140. A number that is high enough already is left alone, so it is never pulled down.
    /// </summary>
    public void KeepAbove(HUDCurveAnim later)
    {
        if (IsOver || later.IsOver || MathF.Abs(_place.x - later._place.x) > Width) return;
        var lack = later._place.y + (later._height + _height) / 2 - _place.y;
        if (lack <= 0) return;
        // Kept in stayOffset too, because the next Refrash computes the place anew and would drop
        // the push otherwise.
        stayOffset.y += lack;
        _place.y += lack;
        text.RectTransform.LocalPosition = _place;
    }

    /// <summary>
    /// Hides the number by its tint alone; the text object stays where it is for the next Start.
    /// </summary>
    public void Over()
    {
        IsOver = true;
        basePosition = null;
        Fade(0);
    }

    public void Refrash()
    {
        if (IsOver) return;
        var runTime = (Clock.Time - beginTime) / HUDTool.GetCombatUIStayTime();
        // Checked before the place, so a number that was never pinned also comes to its end.
        if (runTime > controlTimeC)
        {
            Over();
            return;
        }
        if (basePosition is not { } place) return;
        float x = 0, y = 0, size = 1, alpha = 1;
        if (_curves != null) (x, y, size, alpha) = (At(0), At(1), At(2), At(3));
        (_place, _height) = (place + stayOffset + new Vector3(x * CurveUnit, y * CurveUnit, 0), text.Size * size);
        text.RectTransform.LocalPosition = _place;
        text.RectTransform.LocalScale = new Vector3(size, size, size);
        Fade(alpha);

        float At(int curve) => _curves[curve].Evaluate(runTime);
    }

    // As a tint, because another colour would have the letters laid out anew.
    private void Fade(float alpha)
    {
        text.Tint = new Color(1, 1, 1, alpha);
        if (IsMarked && mark != null) mark.Tint = text.Tint;
    }

    /// <summary>
    /// The first matching arm wins. Recover and the two shield types are settled before the other
    /// kinds, and boss matters only for PlayerDamage: a Crit there falls to its general arm and
    /// gets HitBoss_2 against a boss, set 2 otherwise. Null for a pair that no arm names.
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
