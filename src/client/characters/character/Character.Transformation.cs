using Common;
using Mirad;
using ZuzOzidi;

namespace VeRazov;

// Transformations: for a while a character has another body, other skills and other properties.
public partial class Character
{
    protected partial class Life
    {
        /// <summary>The battle properties from before a transformation.</summary>
        public DataTable? OwnAttributes;
        public int Gravestone;
        /// <summary>Reached it after its death; 0 for none.</summary>
        public uint NextShape;
    }

    protected const float ShapeSeconds = 0.2f;
    protected const int NoEquipment = -1;
    // Entries of a shape's properties that derive its health from the character's own.
    private const int FlatHP = 1, RateHP = 2;
    // A shape of this type has its own health.
    private const int OwnLife = 2;

    /// <summary>0 while the character isn't transformed. The dead change into a new shape when they are revived.</summary>
    public uint TransformID
    {
        get => Number(CharacterBaseAttribute.TransformID);
        set
        {
            var waits = value != 0 && value != TransformID && m_code != 0 && IsDead();
            _life.NextShape = waits ? value : 0;
            if (!waits) SetBaseProp(CharacterBaseAttribute.TransformID, value);
        }
    }

    /// <summary>Death ends the shape in which it came.</summary>
    protected void EndShape() => SetBaseProp(CharacterBaseAttribute.TransformID, 0u);

    private TransformModelData? Shape => TransformID == 0 ? null : TransformModelData.Get((int)TransformID);

    public bool IsXPTransform() => Shape?.IsXP == 1;

    /// <summary>The model under which a dead character lies until it is revived, whatever it wears; 0 for none.</summary>
    public int Gravestone => _life.Gravestone;

    /// <summary>Is what it wears seen, and not another shape or a gravestone?</summary>
    public bool ShowsOwnBody => TransformID == 0 && _life.Gravestone == 0;

    /// <summary>Changes into the shape that the properties name, or back into the character's own.</summary>
    public virtual void UpdateTransformBody()
    {
        if (characterSkin == null || _life.Gravestone != 0) return;
        if (Shape is { } shape)
        {
            Dress(shape.Model, NoEquipment, NoEquipment);
            SetBodyScale(ShapeSeconds, shape.ModelScal, Holder.Shape);
        }
        else if (TransformID == 0)
        {
            Dress(FashionBodyId >= 1 ? FashionBodyId : EquipmentBodyId, FashionWeaponId >= 1 ? FashionWeaponId : EquipmentWeaponId, WingId);
            SetBodyScale(ShapeSeconds, 1, Holder.Shape);
        }
    }

    protected void Dress(int body, int weapon, int wing)
    {
        characterSkin!.EquipWithType(EquipmentType.Clothing, body);
        characterSkin.EquipWithType(EquipmentType.Weapon, weapon);
        characterSkin.EquipWithType(EquipmentType.Offhand, weapon);
        characterSkin.EquipWithType(EquipmentType.Wing, wing);
    }

    public void InitTransformSkill(List<int> skillDatas, sbyte transType)
    {
        if (skillComponent == null) return;
        skillComponent.InitializeTransform(skillDatas, transType);
        InitPrivateCinematic("");
    }

    /// <summary>Applies the attributes of the current shape. <see cref="ResetAttribute"/> restores the old ones.</summary>
    public void InitTransformAttribute()
    {
        if (Shape is not { } shape) return;
        if (shape.Type == OwnLife) TakeLife(shape);
        if (shape.PlayerAttrMode != 0) return;
        Remember(CharacterBattleAttribute.Speed);
        SetBattleProp(CharacterBattleAttribute.Speed, shape.BattleSpeed);
    }

    /// <summary>The character's own value, without buffs, which would otherwise become permanent, and without an earlier shape.</summary>
    private long Remember(CharacterBattleAttribute type)
    {
        _life.OwnAttributes ??= new DataTable();
        if (!_life.OwnAttributes.TryGet((int)type, out long own))
            _life.OwnAttributes.Set((int)type, own = GetBattleProp(type, false));
        return own;
    }

    /// <summary>Takes a value that the server tells. If a shape lends the character another one, it applies from the end of the shape on.</summary>
    public void TakeBattleProp(CharacterBattleAttribute type, long value)
    {
        if (_life.OwnAttributes?.TryGet((int)type, out long _) == true)
        {
            _life.OwnAttributes.Set((int)type, value);
            return;
        }
        SetBattleProp(type, value);
        if (type == CharacterBattleAttribute.Speed) OnBaseSpeedChanged();
    }

    private void TakeLife(TransformModelData shape)
    {
        long most = Remember(CharacterBattleAttribute.MaxHp), flat = 0, rate = 0;
        Remember(CharacterBattleAttribute.CurrentHP);
        foreach (var entry in shape.AttrBase ?? [])
        {
            if (entry is not [var id, var value, ..]) continue;
            if (id == FlatHP) flat = value;
            else if (id == RateHP) rate = value;
            else if (id is > 0 and < (int)CharacterBattleAttribute.AllCount)
                SetBattleProp((CharacterBattleAttribute)id, Remember((CharacterBattleAttribute)id) + value);
        }
        if (rate < 1 && flat < 1) return;
        var life = Math.Max(1, most * rate / 10000 + flat);
        MaxHP = life;
        SetBattleHP(life, HPUpdateType.Normal);
    }

    /// <summary>Converts the character's own damage into that of its shape.</summary>
    public ulong GetTransformDamage(ulong damage)
    {
        if (Shape is not { } shape) return damage;
        var changed = (ulong)(damage * (shape.DamageCorr / 10000f));
        if (shape.MinRangeDamage != 0) changed = Math.Max(changed, (ulong)shape.MinRangeDamage);
        return shape.MaxRangeDamage != 0 ? Math.Min(changed, (ulong)shape.MaxRangeDamage) : changed;
    }

    /// <summary>Leaves a gravestone, on maps where dead players can be rescued.</summary>
    public void DeadTransformBody()
    {
        if (characterSkin == null || GameSceneManager.Instance.currentMapAI != EMapAI.Heavy) return;
        var friend = CombatUtils.GetRelation(GameSceneManager.Instance.localPlayer, this) == (int)Force.Team;
        if (globalSetupData.Get(friend ? "HeavenTomb2" : "Heaven_Tomb") is not { } grave) return;
        _life.Gravestone = grave.Param;
        DirtyAllSkin();
    }
}
