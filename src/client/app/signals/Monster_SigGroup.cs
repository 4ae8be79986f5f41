/*
 * Passes a Monster from the code that raises a signal to its subscribers, through one delegate
 * chain for initialisation and one for rage. Subscribers join and leave with slot_X, and emit_X
 * gives the chain to Listeners.Tell.
 */
using VeRazov;

namespace Mirad;

/// <summary>Events of monsters only.</summary>
public sealed class Monster_SigGroup
{
    private GameSigDef.MonsterEntityInited _onMonsterEntityInited = GameSigDef.dummy_handle_MonsterEntityInited;
    private GameSigDef.MonsterRageChange _onMonsterRageChange = GameSigDef.dummy_handle_MonsterRageChange;

    public void emit_MonsterEntityInited(Monster monster) => Listeners.Tell(_onMonsterEntityInited, monster, static (l, monster) => l(monster));
    public event GameSigDef.MonsterEntityInited slot_MonsterEntityInited
    {
        add => _onMonsterEntityInited += value;
        remove => _onMonsterEntityInited = (_onMonsterEntityInited - value)!;
    }

    public void emit_MonsterRageChange(Monster monster) => Listeners.Tell(_onMonsterRageChange, monster, static (l, monster) => l(monster));
    public event GameSigDef.MonsterRageChange slot_MonsterRageChange
    {
        add => _onMonsterRageChange += value;
        remove => _onMonsterRageChange = (_onMonsterRageChange - value)!;
    }

    /// <summary>
    /// GameSig.Clear calls this along with other groups, so handlers that are still wanted
    /// afterwards must be added again.
    /// </summary>
    public void Clear()
    {
        _onMonsterEntityInited = GameSigDef.dummy_handle_MonsterEntityInited;
        _onMonsterRageChange = GameSigDef.dummy_handle_MonsterRageChange;
    }
}
