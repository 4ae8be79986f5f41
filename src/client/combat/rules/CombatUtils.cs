using VeRazov;

namespace Mirad;

/// <summary>Relations, targets and damage. Only one search or formula can run at a time, because they share their lists.</summary>
public static partial class CombatUtils
{
    /// <summary>Several players meet on the map.</summary>
    public static bool IsMutilMap() => BattleManager.Instance.IsMutilMap;

    // The type of a result: the outcome in bits 0 to 3, extras in 4 and 5, damage or healing in 6 and 7.
    public static DamageBaseType GetDamageBaseType(byte type) => (DamageBaseType)(type >> 6);
    public static DamageExType GetDamageExType(byte type) => (DamageExType)(type >> 4 & 3);
    public static DamageType GetDamageType(byte type) => (DamageType)(type & 0xF);
    public static void SetDamageBaseType(ref byte type, DamageBaseType value) => type |= (byte)((int)value << 6);
    /// <param name="value">Already shifted to its bits.</param>
    public static void SetDamageExType(ref byte type, int value) => type |= (byte)(value & 0x30);
    public static void SetDamageType(ref byte type, DamageType value) => type |= (byte)((int)value & 0xF);
    public static void SetDamageResultType(ref byte type, DamageType value) => type = (byte)((int)value & 0xF);
    public static void SetCureResultType(ref byte type, DamageType value) => type = (byte)((int)value & 0xF | (int)DamageBaseType.Cure << 6);

    /// <summary>Whole points, none below 0.</summary>
    public static uint ToDamage(double value) => value > 0 ? (uint)Math.Min(value, uint.MaxValue) : 0;

    /// <summary>Followers stand for their owner.</summary>
    public static Character GetCheckTarget(Character user) => user is Follower { Owner: { } owner } && !user.IsHolyShield() ? owner : user;
}
