/*
 * Reports changes in a character's attributes and in the hate information. BasePropChange and
 * BattlePropChange name the owner and the kind of attribute but carry no value. Hate updates give
 * a code and an operation instead of a character, and the clearing signal has no arguments. emit_X
 * passes the chain behind slot_X to Listeners.Tell.
 */
using VeRazov;

namespace Mirad;

/// <summary>Changes of character properties.</summary>
public sealed class Propery_SigGroup
{
    private GameSigDef.AllBattlePropInit _onAllBattlePropInit = GameSigDef.dummy_handle_AllBattlePropInit;
    private GameSigDef.BasePropChange _onBasePropChange = GameSigDef.dummy_handle_BasePropChange;
    private GameSigDef.BattlePropChange _onBattlePropChange = GameSigDef.dummy_handle_BattlePropChange;
    private GameSigDef.UpdateHateInfo _onUpdateHateInfo = GameSigDef.dummy_handle_UpdateHateInfo;
    private GameSigDef.ClearHateInfo _onClearHateInfo = GameSigDef.dummy_handle_ClearHateInfo;

    public void emit_AllBattlePropInit(Character owner) => Listeners.Tell(_onAllBattlePropInit, owner, static (l, owner) => l(owner));
    public event GameSigDef.AllBattlePropInit slot_AllBattlePropInit
    {
        add => _onAllBattlePropInit += value;
        remove => _onAllBattlePropInit = (_onAllBattlePropInit - value)!;
    }

    /// <summary>
    /// Owner and type are packed into a tuple because Tell hands the lambda a single value; being
    /// static, the lambda needs no closure for each emit.
    /// </summary>
    public void emit_BasePropChange(Character owner, CharacterBaseAttribute type) =>
        Listeners.Tell(_onBasePropChange, (owner, type), static (l, e) => l(e.owner, e.type));
    public event GameSigDef.BasePropChange slot_BasePropChange
    {
        add => _onBasePropChange += value;
        remove => _onBasePropChange = (_onBasePropChange - value)!;
    }

    /// <summary>
    /// Base and battle attributes have types of their own, so a change of one kind can't be raised
    /// through the other signal by mistake.
    /// </summary>
    public void emit_BattlePropChange(Character owner, CharacterBattleAttribute type) =>
        Listeners.Tell(_onBattlePropChange, (owner, type), static (l, e) => l(e.owner, e.type));
    public event GameSigDef.BattlePropChange slot_BattlePropChange
    {
        add => _onBattlePropChange += value;
        remove => _onBattlePropChange = (_onBattlePropChange - value)!;
    }

    /// <summary>
    /// opreate goes through unchecked; its meaning is a matter between emitter and handlers.
    /// </summary>
    public void emit_UpdateHateInfo(ulong code, sbyte opreate) =>
        Listeners.Tell(_onUpdateHateInfo, (code, opreate), static (l, e) => l(e.code, e.opreate));
    public event GameSigDef.UpdateHateInfo slot_UpdateHateInfo
    {
        add => _onUpdateHateInfo += value;
        remove => _onUpdateHateInfo = (_onUpdateHateInfo - value)!;
    }

    public void emit_ClearHateInfo() => Listeners.Tell(_onClearHateInfo, static l => l());
    public event GameSigDef.ClearHateInfo slot_ClearHateInfo
    {
        add => _onClearHateInfo += value;
        remove => _onClearHateInfo = (_onClearHateInfo - value)!;
    }

    /// <summary>
    /// Puts the dummies back rather than null, so an emit after this still has a delegate to pass.
    /// </summary>
    public void Clear()
    {
        _onAllBattlePropInit = GameSigDef.dummy_handle_AllBattlePropInit;
        _onBasePropChange = GameSigDef.dummy_handle_BasePropChange;
        _onBattlePropChange = GameSigDef.dummy_handle_BattlePropChange;
        _onUpdateHateInfo = GameSigDef.dummy_handle_UpdateHateInfo;
        _onClearHateInfo = GameSigDef.dummy_handle_ClearHateInfo;
    }
}
