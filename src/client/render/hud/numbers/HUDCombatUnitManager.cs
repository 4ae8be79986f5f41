/*
 * Pools the floating numbers of a fight, with one Look, a template and its units, for each style.
 * BorrowCombatUnit lets LookOf choose the style from outcome and kind, then takes the first free
 * unit or clones another. A unit goes back through its own Repay, which only marks it as free, so
 * the pools grow with the busiest moment of a fight until Clear shrinks them again.
 */
using Mirad;

namespace HUD.NHUD;

/// <summary>Lends the numbers and words over heads. Each kind of hit has its own template.</summary>
public sealed class HUDCombatUnitManager
{
    private const int MadeInAdvance = 10;

    /// <summary>
    /// Floaters is handed to the units themselves, which remove themselves from it when they are
    /// destroyed.
    /// </summary>
    private sealed record Look(Transform? Template, List<sCombatUnitSaved> Floaters);

    private readonly List<Look> _looks = [];
    private readonly Look m_hudCombatPlayerHitList, m_hudCombatHeroHitList, m_hudCombatHalidomHitList, m_hudCombatCritHitList,
        m_hudCombatDeadlyHitList, m_hudCombatKnowingHitList, m_hudCombatExcellentHitList, m_hudCombatBloodHitList, m_hudCombatShieldList,
        m_hudCombatHurtList, m_hudCombatCureList;
    private readonly Transform? m_combatTransform;

    public HUDCombatUnitManager(Transform? library, Transform runtimeRoot)
    {
        // Has to be set before the calls of InitCombatUnit, which would otherwise find no canvas
        // and make no units in advance.
        m_combatTransform = runtimeRoot.Find("CombatValueCanvas");
        var templates = new sHUDCombatUITypeLib(library);
        m_hudCombatPlayerHitList = InitCombatUnit(templates.hudCombatUIPlayerHit);
        m_hudCombatHeroHitList = InitCombatUnit(templates.hudCombatUIHeroHit);
        m_hudCombatHalidomHitList = InitCombatUnit(templates.hudCombatUIHalidomHit);
        m_hudCombatCritHitList = InitCombatUnit(templates.hudCombatUICritHit);
        m_hudCombatDeadlyHitList = InitCombatUnit(templates.hudCombatUIDeadlyHit);
        m_hudCombatKnowingHitList = InitCombatUnit(templates.hudCombatUIKnowingHit);
        m_hudCombatExcellentHitList = InitCombatUnit(templates.hudCombatUIExcellentHit);
        m_hudCombatBloodHitList = InitCombatUnit(templates.hudCombatUIBloodHit);
        m_hudCombatShieldList = InitCombatUnit(templates.hudCombatUIShield);
        m_hudCombatHurtList = InitCombatUnit(templates.hudCombatUIHurt);
        m_hudCombatCureList = InitCombatUnit(templates.hudCombatUICure);
    }

    public Transform? combatTransform => m_combatTransform;

    /// <summary>Null for a hit that shows nothing.</summary>
    public sCombatUnitSaved? BorrowCombatUnit(eHUDCombatType type, eHUDCombatUIType kind) =>
        LookOf(type, kind) is { } look ? BorrowCombatUI(type, kind, look) : null;

    /// <summary>
    /// The first matching arm wins, so their order is the rule. A Miss with PlayerHurt takes the
    /// look of the player's hits, because that arm stands before the general one for PlayerHurt,
    /// while a Crit with PlayerHurt takes the hurt look. With PlayerDamage, Crit gets its own look
    /// and Dodge falls through to the player's. Types are compared as whole values, so a
    /// combination such as Crit and Deadly, 72, matches neither and is decided by the kind alone.
    /// </summary>
    private Look? LookOf(eHUDCombatType type, eHUDCombatUIType kind) => (kind, type) switch
    {
        (eHUDCombatUIType.Recover, _) => m_hudCombatCureList,
        (eHUDCombatUIType.FriendMonsterHurt, _) => m_hudCombatHurtList,
        (eHUDCombatUIType.PlayerHurt, eHUDCombatType.Immune or eHUDCombatType.PursueImmune or eHUDCombatType.Miss) => m_hudCombatPlayerHitList,
        (_, eHUDCombatType.AbsolutMiss) => m_hudCombatBloodHitList,
        (_, eHUDCombatType.DamageAbsorb or eHUDCombatType.HolyShieldWithstand) => m_hudCombatShieldList,
        (eHUDCombatUIType.PlayerHurt, _) => m_hudCombatHurtList,
        (_, eHUDCombatType.Blood) => m_hudCombatBloodHitList,
        (_, eHUDCombatType.Knowing) => m_hudCombatKnowingHitList,
        (_, eHUDCombatType.Excellent) => m_hudCombatExcellentHitList,
        (_, eHUDCombatType.Crit) => m_hudCombatCritHitList,
        (_, eHUDCombatType.Deadly) => m_hudCombatDeadlyHitList,
        (eHUDCombatUIType.PlayerDamage or eHUDCombatUIType.FriendMonsterDamage, _) => m_hudCombatPlayerHitList,
        (eHUDCombatUIType.HeroDamage, _) => m_hudCombatHeroHitList,
        (eHUDCombatUIType.HalidomDamage, _) => m_hudCombatHalidomHitList,
        _ => null,
    };

    /// <summary>The prefix of the sprites that mark a follower's hit.</summary>
    public static string GetCombatImage(eHUDCombatType type, eHUDCombatUIType kind) => (kind, type) switch
    {
        (eHUDCombatUIType.Recover, _) => "Atlas993/Green_",
        (eHUDCombatUIType.FriendMonsterHurt, _) => "Atlas993/Red_",
        (eHUDCombatUIType.PlayerHurt, eHUDCombatType.Immune or eHUDCombatType.PursueImmune or eHUDCombatType.Miss) => "",
        (_, eHUDCombatType.AbsolutMiss) => "Atlas993/RedPurple_",
        (eHUDCombatUIType.PlayerHurt, _) => "Atlas993/Red_",
        (_, eHUDCombatType.Blood) => "Atlas993/RedPurple_",
        (_, eHUDCombatType.Knowing) => "Atlas993/TintPurple_",
        (_, eHUDCombatType.Excellent) => "Atlas993/DeepPurple_",
        (_, eHUDCombatType.Crit) => "Atlas993/Yellow_",
        (_, eHUDCombatType.Deadly) => "Atlas993/Orange_",
        (eHUDCombatUIType.HeroDamage, _) => "Atlas993/TintOrange_",
        (eHUDCombatUIType.HalidomDamage, _) => "Atlas993/TintBlue_",
        _ => "",
    };

    /// <summary>Destroys the units that were added during a long fight.</summary>
    public void Clear()
    {
        foreach (var (_, floaters) in _looks)
        {
            // Runs backwards, because Clear takes a unit that isn't permanent out of this very
            // list. Permanent ones stay and are only repaid, even if they are still on screen.
            for (var i = floaters.Count - 1; i >= 0; i--) floaters[i].Clear();
        }
    }

    /// <summary>
    /// A look has to be created here to get into _looks; otherwise Clear would not reach its units.
    /// </summary>
    private Look InitCombatUnit(Transform? template)
    {
        var look = new Look(template, []);
        _looks.Add(look);
        for (var i = 0; i < MadeInAdvance; i++) InstantiateCombatUnit(look, true);
        return look;
    }

    private sCombatUnitSaved? BorrowCombatUI(eHUDCombatType type, eHUDCombatUIType kind, Look look)
    {
        // With the 10 units made in advance all in use, an eleventh is cloned. It is reused like
        // the others, but destroyed by Clear.
        var floater = look.Floaters.Find(floater => !floater.isBeBorrow) ?? InstantiateCombatUnit(look, false);
        floater?.Borrow(type, kind);
        return floater;
    }

    private sCombatUnitSaved? InstantiateCombatUnit(Look look, bool permanent)
    {
        // Without a canvas or template the look stays empty, and borrowing from it gives null, as
        // for a hit that shows nothing.
        if (m_combatTransform == null || look.Template == null) return null;
        look.Floaters.Add(new(EngineObject.Clone(look.Template.GameObject, m_combatTransform), look.Floaters, permanent));
        return look.Floaters[^1];
    }
}
