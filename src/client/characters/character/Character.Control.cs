using Mirad;
using Network;
using ZuzOzidi;

namespace VeRazov;

// What the character may do: its flags, and the control that the server, buffs and skills have over it.
public partial class Character
{
    protected partial class Life
    {
        public ECharacterFlag Flags;
        public EServerFlag ServerFlags;
        public EHardControlType HardControl;
        public ESoftControlType SoftControl;
        public EMoveBreakType MoveBreak;
        public ulong HelpedID;
    }

    public void SetFlag(ECharacterFlag flag, bool set)
    {
        OnCharacterFlagSetting(flag, set);
        _life.Flags = set ? _life.Flags | flag : _life.Flags & ~flag;
    }

    /// <summary>Is any of the flags set?</summary>
    public bool HasFlag(ECharacterFlag flag) => (_life.Flags & flag) != 0;

    /// <summary>Runs before a flag changes.</summary>
    protected virtual void OnCharacterFlagSetting(ECharacterFlag flag, bool set) { }

    /// <summary>If the character is under hard control afterwards, its current skill is interrupted.</summary>
    public void SetHardControl(EHardControlType flag, bool set)
    {
        _life.HardControl = set ? _life.HardControl | flag : _life.HardControl & ~flag;
        // Whoever sets a hit's stun again also ends it.
        if ((flag & EHardControlType.Dizzy) != 0) _life.StunLeft = 0;
        if (HasHardControl()) BreakSkill();
    }

    public void ResetHardControl() => _life.HardControl = EHardControlType.None;

    public bool HasHardControl(EHardControlType flag) => (_life.HardControl & flag) != 0;

    public bool HasHardControl() => _life.HardControl != 0;

    public void SetSoftControl(ESoftControlType flag, bool set) => _life.SoftControl = set ? _life.SoftControl | flag : _life.SoftControl & ~flag;

    public bool HasSoftControl(ESoftControlType flag) => (_life.SoftControl & flag) != 0;

    public bool HasSoftControl() => _life.SoftControl != 0;

    public void SetMoveBreak(EMoveBreakType flag, bool set) => _life.MoveBreak = set ? _life.MoveBreak | flag : _life.MoveBreak & ~flag;

    public EMoveBreakType GetMoveBreak() => _life.MoveBreak;

    public bool HasMoveBreak() => _life.MoveBreak != 0;

    public bool HasMoveBreak(EMoveBreakType flag) => (_life.MoveBreak & flag) != 0;

    public bool HasServerFlag(EServerFlag flag) => (_life.ServerFlags & flag) != 0;

    /// <summary>Applies the server's flags. Bits set by buffs and skills stay, unless the server controls them.</summary>
    public void UpdateFlag(EServerFlag flag)
    {
        _life.ServerFlags = flag;
        SetFlag(ECharacterFlag.Invincible, Has(EServerFlag.Invincible));

        _life.SoftControl &= ESoftControlType.Silence;
        if (Has(EServerFlag.DisableMove)) _life.SoftControl |= ESoftControlType.NoMove;
        if (Has(EServerFlag.Imprison)) _life.SoftControl |= ESoftControlType.Imprison;
        if (Has(EServerFlag.Miss)) _life.SoftControl |= ESoftControlType.Miss;

        SetHardControl(EHardControlType.Dizzy, Has(EServerFlag.Dizzy));
        SetHardControl(EHardControlType.Ice, Has(EServerFlag.Ice));
        if (IsLocal())
        {
            // These two move the character, so they only apply on the client that controls it.
            SetHardControl(EHardControlType.Fear, Has(EServerFlag.Fear));
            SetHardControl(EHardControlType.Charm, Has(EServerFlag.Charm));
        }

        if (Has(EServerFlag.Help)) StartHelpPlayer(0);
        else BreakHelpState();

        bool Has(EServerFlag bit) => (flag & bit) != 0;
    }

    /// <summary>Whom the character rescues; 0 while only the server's flag tells of it.</summary>
    public ulong HelpedID => _life.HelpedID;

    /// <summary>Starts to rescue the player with that code. If the local player is walking, it sends a request to the server instead.</summary>
    /// <param name="target">0 for somebody whom the server names separately.</param>
    public void StartHelpPlayer(ulong target)
    {
        if (IsLocalPlayer() && IsMoveState())
        {
            NetSender.Instance.SendThreeHeavenRescueEvent(m_code, 2, target);
            return;
        }
        var helps = HasMoveBreak(EMoveBreakType.HelpPlayer);
        if (target != 0 || !helps) _life.HelpedID = target;
        if (!helps) StartMoveBreak(EMoveBreakType.HelpPlayer, target, 0);
    }

    // For another break. Otherwise the character would go on with the present one.
    private void EndMoveBreak()
    {
        if (!IsInState(EntityState.MoveBreak)) return;
        InitStateAutomat();
        _life.MoveBreak = EMoveBreakType.None;
    }

    /// <summary>Replaces the character's current action by a break with these arguments.</summary>
    protected void StartMoveBreak(EMoveBreakType reason, ulong target, int value, float period = 60)
    {
        EndMoveBreak();
        var action = ActionCmd.New();
        ActionCmdEx.SetId(action, EActionCmdId.MoveBreak);
        action.m_period = period;
        action.CreateWriter().Write(target).Write(value);
        m_actionController?.StopAction();
        QueueActionCmdController?.QueueActionImmediately(action);
        SetMoveBreak(reason, true);
    }

    public void BreakHelpState() => SetMoveBreak(EMoveBreakType.HelpPlayer, false);

    /// <summary>Clears the flags that death and the protection after it have set.</summary>
    public void ResetFlag()
    {
        SetFlag(ECharacterFlag.Dead, false);
        SetFlag(ECharacterFlag.WillDead, false);
        SetFlag(ECharacterFlag.DeadFinish, false);
        SetFlag(ECharacterFlag.PKProtect, false);
        SetFlag(ECharacterFlag.FaceToCamera, false);
        ResetHardControl();
    }
}
