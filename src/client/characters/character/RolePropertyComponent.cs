using Common;
using Mirad;
using ZuzOzidi;

namespace VeRazov;

/// <summary>A character's properties. Its owner is notified when the value of a base property or of a 64-bit battle property changes.</summary>
public sealed class RolePropertyComponent : EntityPropertySet
{
    // Values other than numbers are only stored for known ids.
    private const CharacterBaseAttribute LastBase = CharacterBaseAttribute.HitParameter;
    private const CharacterBattleAttribute BattleEnd = CharacterBattleAttribute.AllCount;

    public Dictionary<int, DataTable.Value> baseProps => m_props;
    public Dictionary<int, DataTable.Value> battleProps => m_battleProps;

    public T? GetBaseProp<T>(CharacterBaseAttribute type) => GetBasePropsValue<T>((int)type);

    public T? GetBaseProp<T>(int type) => GetBasePropsValue<T>(type);

    public long GetBaseProp(CharacterBaseAttribute type) => GetBasePropsValue<long>((int)type);

    public T? GetBattleProp<T>(CharacterBattleAttribute type) => GetBattlePropsValue<T>((int)type);

    public T? GetBattleProp<T>(int type) => GetBattlePropsValue<T>(type);

    public long GetBattleProp(CharacterBattleAttribute type) => GetBattlePropsValue<long>((int)type);

    /// <summary>Current health can't be set above the maximum.</summary>
    public void SetBaseProp(CharacterBaseAttribute type, uint value)
    {
        if (type == CharacterBaseAttribute.Hp)
        {
            var most = GetBattleProp<ulong>(CharacterBattleAttribute.MaxHp);
            if (most != 0 && most < value) value = (uint)most;
        }
        if (GetBaseProp<uint>(type) == value) return;
        SetBasePropsValue((int)type, value);
        OnBasePropertyChangeCallBack(type);
    }

    public void SetBaseProp(CharacterBaseAttribute type, float value) => ChangeBase(type, value);

    public void SetBaseProp(CharacterBaseAttribute type, ulong value) => ChangeBase(type, value);

    public void SetBaseProp(CharacterBaseAttribute type, string? value) => ChangeBase(type, value);

    public void SetBaseProp(int type, string? value) => ChangeBase((CharacterBaseAttribute)type, value);

    private void ChangeBase<T>(CharacterBaseAttribute type, T value)
    {
        if (type > LastBase || IsSame(GetBaseProp<T>(type), value)) return;
        SetBasePropsValue((int)type, value);
        OnBasePropertyChangeCallBack(type);
    }

    // A text that is set for the first time always counts as changed.
    private static bool IsSame<T>(T? before, T value) => before != null && EqualityComparer<T>.Default.Equals(before, value);

    public void OnBasePropertyChangeCallBack(CharacterBaseAttribute type)
    {
        if (m_owner == null) return;
        try
        {
            m_owner.OnBasePropertyChanged(type);
            GameSig.Propery.emit_BasePropChange(m_owner, type);
        }
        catch (Exception e)
        {
            ULogFile.sharedInstance.LogExceptionEx("Exception", e);
        }
    }

    /// <summary>The owner is notified before the new value is stored, so that it can still read the old one.</summary>
    public void SetBattleProp(CharacterBattleAttribute type, long value)
    {
        if (GetBattleProp(type) == value) return;
        m_owner?.OnBattlePropertyChanged(type, value);
        SetBattlePropsValue((int)type, value);
        if (m_owner != null) GameSig.Propery.emit_BattlePropChange(m_owner, type);
    }

    public void SetBattleProp(CharacterBattleAttribute type, uint value)
    {
        if (GetBattleProp<uint>(type) != value) SetBattlePropsValue((int)type, value);
    }

    public void SetBattleProp(CharacterBattleAttribute type, float value) => StoreBattle(type, value);

    public void SetBattleProp(CharacterBattleAttribute type, ulong value) => StoreBattle(type, value);

    public void SetBattleProp(CharacterBattleAttribute type, string? value) => StoreBattle(type, value);

    public void SetBattleProp(int type, string? value) => StoreBattle((CharacterBattleAttribute)type, value);

    public void SetBattleProp(int type, ulong value) => StoreBattle((CharacterBattleAttribute)type, value);

    private void StoreBattle<T>(CharacterBattleAttribute type, T value)
    {
        if (type < BattleEnd && !IsSame(GetBattleProp<T>(type), value)) SetBattlePropsValue((int)type, value);
    }

    /// <summary>Resets every value to its default, but keeps the allocated cells for the next use.</summary>
    public void Clear()
    {
        foreach (var value in m_props.Values) value.SetDefault();
        foreach (var value in m_battleProps.Values) value.SetDefault();
    }
}
