/*
 * Carries signals about things that finish or change on a map from the code that raises them to
 * the subscribers. Each signal has a private delegate field that starts with an empty handler;
 * slot_X adds to it or removes from it, and emit_X passes it to Listeners.Tell with a lambda that
 * makes the actual call. Clear puts the empty handlers back. GameSig.Clear leaves this group out,
 * so its subscriptions last until Clear is called here.
 */
using VeRazov;

namespace Mirad;

/// <summary>Ends of talks, cinematics and fights that a map waits for. The world state clears the handlers on each change of map.</summary>
public sealed class Dymic_SigGroup
{
    private GameSigDef.TalkEnd _onTalkEnd = GameSigDef.dummy_handle_TalkEnd;
    private GameSigDef.CinematicEnd _onCinematicEnd = GameSigDef.dummy_handle_CinematicEnd;
    private GameSigDef.VideoEnd _onVideoEnd = GameSigDef.dummy_handle_VideoEnd;
    private GameSigDef.FeatureEnd _onFeatureEnd = GameSigDef.dummy_handle_FeatureEnd;
    private GameSigDef.BlockerChange _onBlockerChange = GameSigDef.dummy_handle_BlockerChange;
    private GameSigDef.MonsterCounterAttackEnd _onMonsterCounterAttackEnd = GameSigDef.dummy_handle_MonsterCounterAttackEnd;
    private GameSigDef.MonsterUseSkill _onMonsterUseSkill = GameSigDef.dummy_handle_MonsterUseSkill;
    private GameSigDef.BossTalkEnd _onBossTalkEnd = GameSigDef.dummy_handle_BossTalkEnd;

    public void emit_OnTalkEnd(uint id) => Listeners.Tell(_onTalkEnd, id, static (l, id) => l(id));
    /// <summary>
    /// Subtracting takes out the last matching entry; a handler that isn't in the chain, for
    /// instance after Clear, leaves it as it was.
    /// </summary>
    public event GameSigDef.TalkEnd slot_OnTalkEnd { add => _onTalkEnd += value; remove => _onTalkEnd = (_onTalkEnd - value)!; }

    public void emit_OnCinematicEnd(string name) => Listeners.Tell(_onCinematicEnd, name, static (l, name) => l(name));
    public event GameSigDef.CinematicEnd slot_OnCinematicEnd
    {
        add => _onCinematicEnd += value;
        remove => _onCinematicEnd = (_onCinematicEnd - value)!;
    }

    public void emit_OnVideoEnd() => Listeners.Tell(_onVideoEnd, static l => l());
    public event GameSigDef.VideoEnd slot_OnVideoEnd { add => _onVideoEnd += value; remove => _onVideoEnd = (_onVideoEnd - value)!; }

    public void emit_OnFeatureEnd() => Listeners.Tell(_onFeatureEnd, static l => l());
    public event GameSigDef.FeatureEnd slot_OnFeatureEnd { add => _onFeatureEnd += value; remove => _onFeatureEnd = (_onFeatureEnd - value)!; }

    /// <summary>
    /// Tell takes one value besides the chain and the lambda, so id and open travel as a tuple,
    /// which the static lambda unpacks without capturing anything.
    /// </summary>
    public void emit_OnBlockerChange(int id, bool open) => Listeners.Tell(_onBlockerChange, (id, open), static (l, e) => l(e.id, e.open));
    /// <summary>
    /// Pairs with emit_OnBlockerChange in spite of the shorter name.
    /// </summary>
    public event GameSigDef.BlockerChange slot_OnBlockChange
    {
        add => _onBlockerChange += value;
        remove => _onBlockerChange = (_onBlockerChange - value)!;
    }

    public void emit_MonsterCounterAttackEnd(Monster monster, int point) =>
        Listeners.Tell(_onMonsterCounterAttackEnd, (monster, point), static (l, e) => l(e.monster, e.point));
    public event GameSigDef.MonsterCounterAttackEnd slot_MonsterCounterAttackEnd
    {
        add => _onMonsterCounterAttackEnd += value;
        remove => _onMonsterCounterAttackEnd = (_onMonsterCounterAttackEnd - value)!;
    }

    public void emit_MonsterUseSkill(Monster monster, int skill) =>
        Listeners.Tell(_onMonsterUseSkill, (monster, skill), static (l, e) => l(e.monster, e.skill));
    public event GameSigDef.MonsterUseSkill slot_MonsterUseSkill
    {
        add => _onMonsterUseSkill += value;
        remove => _onMonsterUseSkill = (_onMonsterUseSkill - value)!;
    }

    /// <summary>
    /// The id is an int here but a uint in emit_OnTalkEnd, so one method can't handle both signals.
    /// </summary>
    public void emit_BossTalkEnd(int id) => Listeners.Tell(_onBossTalkEnd, id, static (l, id) => l(id));
    public event GameSigDef.BossTalkEnd slot_BossTalkEnd { add => _onBossTalkEnd += value; remove => _onBossTalkEnd = (_onBossTalkEnd - value)!; }

    /// <summary>
    /// Drops the handlers of the whole group at once. A signal that is added to the class needs a
    /// line here too, or its handlers outlive the map.
    /// </summary>
    public void Clear()
    {
        _onTalkEnd = GameSigDef.dummy_handle_TalkEnd;
        _onCinematicEnd = GameSigDef.dummy_handle_CinematicEnd;
        _onVideoEnd = GameSigDef.dummy_handle_VideoEnd;
        _onFeatureEnd = GameSigDef.dummy_handle_FeatureEnd;
        _onBlockerChange = GameSigDef.dummy_handle_BlockerChange;
        _onMonsterCounterAttackEnd = GameSigDef.dummy_handle_MonsterCounterAttackEnd;
        _onMonsterUseSkill = GameSigDef.dummy_handle_MonsterUseSkill;
        _onBossTalkEnd = GameSigDef.dummy_handle_BossTalkEnd;
    }
}
