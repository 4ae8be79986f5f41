/*
 * Gives a character typed access to its base and battle properties, which are stored in a
 * RolePropertyComponent. Reads and writes go through GetBaseProp, SetBaseProp, GetBattleProp and
 * SetBattleProp; the named properties further down are thin wrappers that add conversions, limits
 * or notifications. While props is null, reads give a default and writes are dropped without an
 * error. Battle reads add the effects of buffs by default, but writes store the bare value. Code
 * that changes health, rage, shield or speed should use the dedicated member, because a bare
 * SetBattleProp skips the signals, triggers and speed update made there.
 */
using Mirad;
using Mirad.Engine;
using ZuzOzidi;

namespace VeRazov;

public partial class Character
{
    protected partial class Life
    {
        /// <summary>
        /// The neutral factor. At 0 the Speed getter would compute 0 and fall back to
        /// BaseMoveSpeed, so 0 doesn't stop a character.
        /// </summary>
        public float BaseSpeed = 1;
        /// <summary>Units a second; 0 until the derived class sets it.</summary>
        public float WalkSpeed;
    }

    /// <summary>
    /// Keeps the result of casting m_props, so the cast is made once. While it is set, props
    /// doesn't look at m_props again; a null result isn't kept, and the cast is tried anew at the
    /// next read.
    /// </summary>
    private RolePropertyComponent? m_propsEx;

    /// <summary>Null before the character is set up.</summary>
    public RolePropertyComponent? props => m_propsEx ??= m_props as RolePropertyComponent;

    /// <summary>
    /// Without props a number comes back as 0 and a string as null, so a caller can't tell a
    /// missing component from a stored 0.
    /// </summary>
    public T? GetBaseProp<T>(CharacterBaseAttribute type) => props is { } own ? own.GetBaseProp<T>(type) : default;

    public T? GetBaseProp<T>(int type) => props is { } own ? own.GetBaseProp<T>(type) : default;

    /// <summary>
    /// The static type of the argument picks the overload, which is why the properties below cast
    /// before they call.
    /// </summary>
    public void SetBaseProp(CharacterBaseAttribute type, uint value) => props?.SetBaseProp(type, value);
    public void SetBaseProp(CharacterBaseAttribute type, float value) => props?.SetBaseProp(type, value);
    public void SetBaseProp(CharacterBaseAttribute type, ulong value) => props?.SetBaseProp(type, value);
    public void SetBaseProp(CharacterBaseAttribute type, string? value) => props?.SetBaseProp(type, value);

    public void SetBattleProp(CharacterBattleAttribute type, long value) => props?.SetBattleProp(type, value);
    public void SetBattleProp(CharacterBattleAttribute type, uint value) => props?.SetBattleProp(type, value);
    public void SetBattleProp(CharacterBattleAttribute type, float value) => props?.SetBattleProp(type, value);
    public void SetBattleProp(CharacterBattleAttribute type, ulong value) => props?.SetBattleProp(type, value);
    public void SetBattleProp(CharacterBattleAttribute type, string? value) => props?.SetBattleProp(type, value);

    /// <param name="checkBuff">Include the effects of buffs.</param>
    public long GetBattleProp(CharacterBattleAttribute type, bool checkBuff = true)
    {
        // Buffs are left out too while there is no component, so the result is 0 whatever
        // GetBuffAttribute would give.
        if (props == null) return 0;
        return props.GetBattleProp(type) + (checkBuff ? GetBuffAttribute(type) : 0);
    }

    /// <param name="attrParam">
    /// The corrections of a skill, each [whose property, property, amount, rate in ten-thousandths].
    /// </param>
    public long GetBattleProp(CharacterBattleAttribute type, AttributeParamType userType, List<List<int>>? attrParam)
    {
        // Buffs are included here, so the rates below also apply to what buffs add.
        var value = GetBattleProp(type);
        if (attrParam == null) return value;
        var corrected = value;
        // Each rate is taken from the uncorrected value, so corrections add up instead of
        // compounding, and their order doesn't matter. With a value of 1000, an amount of 50 at
        // rate 1000 adds 50 + 100, and an amount of 0 at rate 500 adds 50, giving 1200. The cast
        // drops the fraction of each correction separately. A matching entry must have four
        // elements.
        foreach (var correction in attrParam)
            if (correction[0] == (int)userType && correction[1] == (int)type)
                corrected += (long)(correction[2] + (float)(value * correction[3]) / 10000);
        return corrected;
    }

    public virtual void OnBasePropertyChanged(CharacterBaseAttribute type) { }

    /// <summary>
    /// The division is between whole numbers: 500 to 999 gives BaseRotationSpeed once, 1000 gives
    /// it twice. A value of 0 is handled apart, as the product would be 0.
    /// </summary>
    public virtual void OnBattlePropertyChanged(CharacterBattleAttribute type, long value)
    {
        // A character that runs much faster also turns faster, in whole steps.
        if (type == CharacterBattleAttribute.Speed)
            SetRotationSpeed(value == 0 ? BaseRotationSpeed : value / 500 * BaseRotationSpeed);
    }

    public virtual void SetBattleHP(long value, HPUpdateType type)
    {
        // Listeners are told before the value is stored and even if it is unchanged, so one that
        // reads BattleHp still sees the old health. The scene signal differs: it goes out after
        // the store, and only on a change.
        Listeners.Tell(_listeners.HPUpdate, (value, type), static (l, e) => l(e.value, e.type));
        var before = BattleHp;
        SetBattleProp(CharacterBattleAttribute.CurrentHP, value);
        if (value != before) GameSig.Scene.emit_CharacterHPUpdate(this, value, before, type);
    }

    public virtual void SetBattleHolyShield(long value)
    {
        // Must come before the store, because the test compares the new value with the old shield.
        // The skill triggers when the shield falls from above 0 to 0 or less; setting 0 again
        // doesn't repeat it.
        if (value <= 0 && BattleHolyShield > 0) OnTriggerSkill(ETriggerSkillType.HolyShieldInjure);
        SetBattleProp(CharacterBattleAttribute.CurrentHolyShield, value);
    }

    /// <summary>Restores the battle properties from before a transformation.</summary>
    public void ResetAttribute()
    {
        // The saved attributes exist only between a transformation and its reset, so a second call
        // ends here. If the row below isn't found, they are kept.
        if (props == null || _life.OwnAttributes == null) return;
        if (TransformModelData.Get((int)TransformID) is not { } row) return;
        if (row.Type == OwnLife)
        {
            // The health follows by SetBattleHP, which tells of a change. The bars of the dead stay empty.
            for (var id = 1; id < (int)CharacterBattleAttribute.AllCount; id++)
                if ((id != (int)CharacterBattleAttribute.CurrentHP || IsDead()) && _life.OwnAttributes.TryGet(id, out long value))
                    SetBattleProp((CharacterBattleAttribute)id, value);
            // The loop may have stored the maximum already, but the MaxHP setter also refreshes
            // the local player's display. It comes before the health, so whoever is told of that
            // finds the restored maximum.
            MaxHP = Saved(CharacterBattleAttribute.MaxHp);
            // For a dead character the loop has stored the health already. SetBattleHP then finds
            // no difference, unless a buff adds to the health, and emits no scene signal.
            SetBattleHP(Saved(CharacterBattleAttribute.CurrentHP), HPUpdateType.Normal);
        }
        // Uses the setter rather than SetBattleProp so that OnBaseSpeedChanged runs. The saved
        // value is in hundredths, as the setter expects.
        if (row.PlayerAttrMode == 0) Speed = Saved(CharacterBattleAttribute.Speed);
        // Has to come last, since Saved reads this field at each call.
        _life.OwnAttributes = null;

        long Saved(CharacterBattleAttribute type) => _life.OwnAttributes.Get<long>((int)type);
    }

    public string? Name { get => Text(CharacterBaseAttribute.Name); set => SetBaseProp(CharacterBaseAttribute.Name, value); }
    public uint Sex => Number(CharacterBaseAttribute.Sex);

    /// <summary>The id of the character's row in its table; for a player, its career.</summary>
    public int dataId { get => (int)Number(CharacterBaseAttribute.Career); set => SetBaseProp(CharacterBaseAttribute.Career, (uint)value); }

    /// <summary>
    /// Written as float but read back as int, so it relies on the component converting between
    /// number types. A float holds whole numbers exactly up to 16,777,216.
    /// </summary>
    public virtual int Level { get => Whole(CharacterBaseAttribute.Level); set => SetBaseProp(CharacterBaseAttribute.Level, (float)value); }
    public uint QualityId { get => Number(CharacterBaseAttribute.Quality); set => SetBaseProp(CharacterBaseAttribute.Quality, value); }
    public virtual uint Reinforce { get => Number(CharacterBaseAttribute.Reinforce); set => SetBaseProp(CharacterBaseAttribute.Reinforce, value); }
    public int HonourLevel { get => Whole(CharacterBaseAttribute.HonourLevel); set => SetBaseProp(CharacterBaseAttribute.HonourLevel, (float)value); }
    public ushort Enchantlevel
    {
        get => (ushort)Number(CharacterBaseAttribute.Enchantlevel);
        set => SetBaseProp(CharacterBaseAttribute.Enchantlevel, (uint)value);
    }
    public ushort RefineLevel
    {
        get => (ushort)Number(CharacterBaseAttribute.RefineLevel);
        set => SetBaseProp(CharacterBaseAttribute.RefineLevel, (uint)value);
    }
    public uint Vip => Number(CharacterBaseAttribute.Vip);
    public uint AchiTitle { get => Number(CharacterBaseAttribute.AchiTitle); set => SetBaseProp(CharacterBaseAttribute.AchiTitle, value); }
    public int HeadId => Whole(CharacterBaseAttribute.HeadID);
    public uint ServerId => Number(CharacterBaseAttribute.ServerID);
    public string? HUDExtInfo { get => Text(CharacterBaseAttribute.HUDExtInfo); set => SetBaseProp(CharacterBaseAttribute.HUDExtInfo, value); }
    public string? ServerName => Text(CharacterBaseAttribute.ServerName);
    public int CountryId { get => Whole(CharacterBaseAttribute.CountryId); set => SetBaseProp(CharacterBaseAttribute.CountryId, (float)value); }
    public uint GuildTitle { get => Number(CharacterBaseAttribute.GuildTitle); set => SetBaseProp(CharacterBaseAttribute.GuildTitle, value); }
    public uint MeleeQuality { get => Number(CharacterBaseAttribute.MeleeQuality); set => SetBaseProp(CharacterBaseAttribute.MeleeQuality, value); }
    /// <summary>
    /// Stored as 1 or 0; when read, anything but 0 counts as true.
    /// </summary>
    public bool HudVipHide { get => Flag(CharacterBaseAttribute.HUDVIPHide); set => SetBaseProp(CharacterBaseAttribute.HUDVIPHide, value ? 1u : 0u); }
    public bool ChatVipHide
    {
        get => Flag(CharacterBaseAttribute.ChatVIPHide);
        set => SetBaseProp(CharacterBaseAttribute.ChatVIPHide, value ? 1u : 0u);
    }
    public uint WeddingState => Number(CharacterBaseAttribute.WeddingState);
    public string? WeddingPlayerName => Text(CharacterBaseAttribute.WeddingPlayerName);
    public bool HideNotice { get => Flag(CharacterBaseAttribute.HideNotice); set => SetBaseProp(CharacterBaseAttribute.HideNotice, value ? 1u : 0u); }
    public uint AutoDungeonID
    {
        get => Number(CharacterBaseAttribute.AutoDungeonID);
        set => SetBaseProp(CharacterBaseAttribute.AutoDungeonID, value);
    }
    public int PetStar { get => Whole(CharacterBaseAttribute.PetStar); set => SetBaseProp(CharacterBaseAttribute.PetStar, (float)value); }
    public string? GuildName { get => Text(CharacterBaseAttribute.GuildName); set => SetBaseProp(CharacterBaseAttribute.GuildName, value); }
    public uint EmojiID { get => Number(CharacterBaseAttribute.EmojiID); set => SetBaseProp(CharacterBaseAttribute.EmojiID, value); }

    /// <summary>Also set on the character's vehicle. 0 is ignored.</summary>
    public ulong GuildId
    {
        get => GetBaseProp<ulong>(CharacterBaseAttribute.GuildID);
        set
        {
            if (value != 0) SetWithCarriers(CharacterBaseAttribute.GuildID, value);
        }
    }

    /// <summary>Also set on what the character rides.</summary>
    public ulong TeamId
    {
        get => GetBaseProp<ulong>(CharacterBaseAttribute.TeamID);
        // Unlike GuildId, this passes 0 on, so a team can be cleared this way, on the carriers
        // too.
        set => SetWithCarriers(CharacterBaseAttribute.TeamID, value);
    }

    private void SetWithCarriers(CharacterBaseAttribute type, ulong value)
    {
        // Starts with the character itself and follows Carrier until it is null: a rider on a car
        // that rides nothing makes two writes. The chain must not lead back to itself, or the loop
        // wouldn't end.
        for (var character = this; character != null; character = character._life.Carrier)
            character.SetBaseProp(type, value);
    }

    public virtual long BattleHp => GetBattleProp(CharacterBattleAttribute.CurrentHP);

    public virtual long MaxHP
    {
        get => GetBattleProp(CharacterBattleAttribute.MaxHp);
        set
        {
            SetBattleProp(CharacterBattleAttribute.MaxHp, value);
            // Sent after the store, so a script that reads the maximum gets the new one.
            if (IsLocalPlayer()) ScriptTables.Tell("PlayerInfo", "RefreshPlayerHP");
        }
    }

    public virtual long BattleHolyShield => GetBattleProp(CharacterBattleAttribute.CurrentHolyShield);

    public virtual long MaxHolyShield
    {
        get => GetBattleProp(CharacterBattleAttribute.MaxHolyShield);
        set => SetBattleProp(CharacterBattleAttribute.MaxHolyShield, value);
    }

    public uint MaxRage
    {
        get => (uint)GetBattleProp(CharacterBattleAttribute.Rage);
        set => SetBattleProp(CharacterBattleAttribute.Rage, value);
    }

    /// <summary>Cut at <see cref="MaxRage"/>.</summary>
    public uint CurrentRage
    {
        get => (uint)GetBattleProp(CharacterBattleAttribute.CurrentRage);
        set
        {
            // Set MaxRage first when both change, or the new rage is cut at the old maximum. With
            // a maximum of 100, 130 becomes 100.
            value = Math.Min(value, MaxRage);
            // The comparison needs the old rage, so it precedes the store. A handler must use the
            // value it is passed, because CurrentRage still returns the old one.
            if (value != CurrentRage) GameSig.Scene.emit_characterRageUpdate(this, value);
            SetBattleProp(CharacterBattleAttribute.CurrentRage, value);
        }
    }

    /// <summary>How many bars the health is shown in, at least 1.</summary>
    public int FoldCount
    {
        // GetBattleProp would give 0 without a component, hence the separate case.
        get => props == null ? 1 : (int)GetBattleProp(CharacterBattleAttribute.FoldCount);
        set => SetBattleProp(CharacterBattleAttribute.FoldCount, (long)Math.Max(value, 1));
    }

    /// <summary>Returns metres a second, or the usual speed if the value isn't above 0; is set in hundredths of that.</summary>
    public virtual float Speed
    {
        get
        {
            // A stored 450 gives 4.5 with a factor of 1, and 5.4 with 1.2.
            var speed = _life.BaseSpeed * GetBattleProp(CharacterBattleAttribute.Speed) / 100;
            // The fallback isn't multiplied by the factor.
            return speed > 0 ? speed : BaseMoveSpeed;
        }
        set
        {
            // The fraction is dropped. Getter and setter use different units, so don't write back
            // a value that was read: 4.5 would be stored as 4, which reads as 0.04.
            SetBattleProp(CharacterBattleAttribute.Speed, (long)value);
            OnBaseSpeedChanged();
        }
    }

    /// <summary>A factor on <see cref="Speed"/>.</summary>
    public float BaseSpeed
    {
        get => _life.BaseSpeed;
        set
        {
            if (value == _life.BaseSpeed) return;
            _life.BaseSpeed = value;
            // The stored property stays the same, but the result of Speed changes with the factor,
            // so dependants must be told here as well.
            OnBaseSpeedChanged();
        }
    }

    public float WalkSpeed => _life.WalkSpeed;

    private uint Number(CharacterBaseAttribute type) => GetBaseProp<uint>(type);
    private int Whole(CharacterBaseAttribute type) => GetBaseProp<int>(type);
    private bool Flag(CharacterBaseAttribute type) => GetBaseProp<uint>(type) != 0;
    private string? Text(CharacterBaseAttribute type) => GetBaseProp<string>(type);
}
