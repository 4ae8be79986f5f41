/*
 * Keeps a running record of the fight for each participant. InitDamageInfo must admit a character
 * first; after that UpdateDamageInfo and UpdateKillNumInfo add to its record, and calls for other
 * codes leave the records unchanged. The getters serve single records, a sorted list and the
 * highest value of a kind, and the settlement request sums the damage from the same dictionary.
 */
using VeRazov;

namespace Mirad;

/// <summary>
/// Chooses the total that GetMaxDamage compares.
/// </summary>
public enum DamageInfoType { Hurt = 0, HurtBoss = 1, Bruise = 2, Treat = 3, HurtPlayer = 4 }

// Damage dealt, damage taken and healing of each participant.
public sealed partial class BattleManager
{
    private sealed partial class OfMap
    {
        public readonly Dictionary<ulong, DamageSaveInfo> Damages = [];
    }

    /// <summary>
    /// May be called repeatedly, as an existing record is kept. In cities nothing is recorded.
    /// </summary>
    public void InitDamageInfo(ulong code)
    {
        if (Scene.IsCityScene || _map.Damages.ContainsKey(code) || Scene.FindEntity(code) is not Character character)
            return;
        // Admits players, mirror monsters and friendly monsters; enemy monsters get no record.
        if (!character.IsPlayer() && character.GetCharacterType() != (int)CharacterType.MirrorMonster && !CombatUtils.IsFriendMonster(character))
            return;
        _map.Damages[code] = new DamageSaveInfo
        {
            m_code = code, m_name = character.Name ?? "", m_isSelf = character.IsLocalPlayer(), m_isFriend = character.IsMonster(),
        };
    }

    /// <summary>Adds to a participant's record. The rankings of the guides also include characters without one.</summary>
    public void UpdateDamageInfo(ulong code, uint hurt = 0, uint hurtBoss = 0, uint bruise = 0, uint treat = 0, uint hurtPlayer = 0)
    {
        if (_map.Damages.TryGetValue(code, out var record))
        {
            record.Hurt += hurt;
            record.HurtBoss += hurtBoss;
            record.Bruise += bruise;
            record.Treat += treat;
            record.HurtPlayer += hurtPlayer;
            // The largest single amount, not a total: hits of 300, 500 and 200 give a Hurt of 1000
            // and a MaxHurt of 500.
            record.MaxHurt = Math.Max(record.MaxHurt, hurt);
            BattleUIManager.Instance.UpdateBattleDamage(code);
        }
        if (hurtBoss == 0) return;
        FillTheOmenDamage(code, hurtBoss);
        FillYanMoGuideDamage(code, hurtBoss);
    }

    public void UpdateKillNumInfo(ulong code)
    {
        if (!_map.Damages.TryGetValue(code, out var record)) return;
        record.KillNum++;
        UpdateStarCondition(EStarType.SelfScore, 0);
    }

    /// <summary>
    /// An unknown code gets a new, empty record that isn't stored, so changes to it are lost.
    /// </summary>
    public DamageSaveInfo GetDamageInfo(ulong code) => _map.Damages.GetValueOrDefault(code) ?? new DamageSaveInfo();

    /// <summary>Sorted by damage dealt, the highest first.</summary>
    public List<DamageSaveInfo> GetDamageList() => [.. _map.Damages.Values.OrderByDescending(record => record.Hurt)];

    /// <summary>
    /// DefaultIfEmpty supplies a 0 when there are no records; Max would throw on an empty sequence.
    /// </summary>
    public uint GetMaxDamage(DamageInfoType type) => _map.Damages.Values.Select(record => type switch
    {
        DamageInfoType.Hurt => record.Hurt,
        DamageInfoType.HurtBoss => record.HurtBoss,
        DamageInfoType.Bruise => record.Bruise,
        DamageInfoType.Treat => record.Treat,
        DamageInfoType.HurtPlayer => record.HurtPlayer,
        _ => 0u,
    }).DefaultIfEmpty().Max();
}
