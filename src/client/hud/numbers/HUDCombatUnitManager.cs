/*
 * Keeps a pool of floating numbers for each template name and lends them out. BorrowCombatUnit
 * turns the kind of hit into a name with TemplateOf, takes a free floater from that pool or makes
 * one more, and hands it the hit. The floaters made in the constructor are permanent; those added
 * later last until Clear destroys them. Both the templates and the canvas that holds the clones
 * are looked up once, at construction.
 */
using Common;
using Mirad;

namespace HUD.NHUD;

/// <summary>Lends numbers and words over heads. Each kind of hit has a look of its own, drawn after its template.</summary>
public sealed class HUDCombatUnitManager
{
    /// <summary>
    /// For each template name, not for all of them together.
    /// </summary>
    private const int MadeInAdvance = 10;

    /// <summary>
    /// Has a list for each entry of Templates from construction on. BorrowCombatUnit and Make index
    /// it without a check, so a name that TemplateOf returns must also stand in Templates.
    /// </summary>
    private readonly Dictionary<string, List<sCombatUnitSaved>> _floaters = [];
    private readonly Transform? _templates;
    private readonly Transform? m_combatTransform;

    public HUDCombatUnitManager(Transform unitTypeLib, Transform runtimeRoot)
    {
        _templates = unitTypeLib.Find("BattleDataUnit");
        m_combatTransform = runtimeRoot.Find("CombatValueCanvas");
        foreach (var name in Templates)
        {
            // The list must exist before Make, which adds the new floater to it.
            _floaters.Add(name, []);
            for (var i = 0; i < MadeInAdvance; i++) Make(name, true);
        }
    }

    /// <summary>The names that the templates have to have. One ends with a blank.</summary>
    public static IReadOnlyList<string> Templates { get; } =
        ["PlayerHit", "HeroHit", "HalidomHit", "CritHit", "DeadlyHit", "KnowingHit", "ExcellentHit", "BloodHit", "ShieldWithstand ", "Hurt", "Recove"];

    /// <summary>
    /// Null when the hit has no look or when no floater could be made. In TemplateOf the first
    /// matching arm wins: a Crit as PlayerDamage gives CritHit, but a Crit as PlayerHurt gives
    /// Hurt, since the general PlayerHurt arm stands above the one for Crit.
    /// </summary>
    public sCombatUnitSaved? BorrowCombatUnit(eHUDCombatType type, eHUDCombatUIType kind)
    {
        if (TemplateOf(type, kind) is not { } name) return null;
        // Making one more when the whole pool is lent means that a long fight enlarges it. The new
        // one isn't permanent, so Clear can take it away.
        var floater = _floaters[name].Find(floater => !floater.isBeBorrow) ?? Make(name, false);
        floater?.Borrow(type, kind);
        return floater;
    }

    /// <summary>The look of a hit; null when it shows none.</summary>
    public static string? TemplateOf(eHUDCombatType type, eHUDCombatUIType kind) => (kind, type) switch
    {
        (eHUDCombatUIType.Recover, _) => "Recove",
        (eHUDCombatUIType.FriendMonsterHurt, _) => "Hurt",
        (eHUDCombatUIType.PlayerHurt, eHUDCombatType.Immune or eHUDCombatType.PursueImmune or eHUDCombatType.Miss) => "PlayerHit",
        (_, eHUDCombatType.AbsolutMiss) => "BloodHit",
        (_, eHUDCombatType.DamageAbsorb or eHUDCombatType.HolyShieldWithstand) => "ShieldWithstand ",
        (eHUDCombatUIType.PlayerHurt, _) => "Hurt",
        (_, eHUDCombatType.Blood) => "BloodHit",
        (_, eHUDCombatType.Knowing) => "KnowingHit",
        (_, eHUDCombatType.Excellent) => "ExcellentHit",
        (_, eHUDCombatType.Crit) => "CritHit",
        (_, eHUDCombatType.Deadly) => "DeadlyHit",
        (eHUDCombatUIType.PlayerDamage or eHUDCombatUIType.FriendMonsterDamage, _) => "PlayerHit",
        (eHUDCombatUIType.HeroDamage, _) => "HeroHit",
        (eHUDCombatUIType.HalidomDamage, _) => "HalidomHit",
        _ => null,
    };

    /// <summary>How the names of the sprites begin that mark a follower's hit.</summary>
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

    /// <summary>Takes apart what a long fight has added.</summary>
    public void Clear()
    {
        foreach (var floaters in _floaters.Values)
        {
            // Backwards, because entries are removed on the way.
            for (var i = floaters.Count - 1; i >= 0; i--)
            {
                // Repays each floater, lent or not, so nobody may go on using a borrowed one after
                // Clear. Permanent ones stay in the pool for the next fight.
                floaters[i].Repay();
                if (floaters[i].permanent) continue;
                KivoUtils.DestroyObject(floaters[i].Floater);
                floaters.RemoveAt(i);
            }
        }
    }

    private sCombatUnitSaved? Make(string name, bool permanent)
    {
        // Without the canvas or the template nothing is made and the list stays as it was, so
        // borrowing gives null rather than failing.
        if (m_combatTransform == null || _templates.OrNull()?.Find(name) is not { } template) return null;
        var clone = EngineObject.Clone(template.GameObject, m_combatTransform);
        clone.SetActive(true);
        var floater = new sCombatUnitSaved(clone, permanent);
        _floaters[name].Add(floater);
        return floater;
    }
}
