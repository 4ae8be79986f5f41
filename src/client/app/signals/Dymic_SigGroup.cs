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

    public GameSigDef.TalkEnd emit_OnTalkEnd => _onTalkEnd;
    public event GameSigDef.TalkEnd slot_OnTalkEnd { add => _onTalkEnd += value; remove => _onTalkEnd = (_onTalkEnd - value)!; }

    public GameSigDef.CinematicEnd emit_OnCinematicEnd => _onCinematicEnd;
    public event GameSigDef.CinematicEnd slot_OnCinematicEnd
    {
        add => _onCinematicEnd += value;
        remove => _onCinematicEnd = (_onCinematicEnd - value)!;
    }

    public GameSigDef.VideoEnd emit_OnVideoEnd => _onVideoEnd;
    public event GameSigDef.VideoEnd slot_OnVideoEnd { add => _onVideoEnd += value; remove => _onVideoEnd = (_onVideoEnd - value)!; }

    public GameSigDef.FeatureEnd emit_OnFeatureEnd => _onFeatureEnd;
    public event GameSigDef.FeatureEnd slot_OnFeatureEnd { add => _onFeatureEnd += value; remove => _onFeatureEnd = (_onFeatureEnd - value)!; }

    public GameSigDef.BlockerChange emit_OnBlockerChange => _onBlockerChange;
    public event GameSigDef.BlockerChange slot_OnBlockChange
    {
        add => _onBlockerChange += value;
        remove => _onBlockerChange = (_onBlockerChange - value)!;
    }

    public GameSigDef.MonsterCounterAttackEnd emit_MonsterCounterAttackEnd => _onMonsterCounterAttackEnd;
    public event GameSigDef.MonsterCounterAttackEnd slot_MonsterCounterAttackEnd
    {
        add => _onMonsterCounterAttackEnd += value;
        remove => _onMonsterCounterAttackEnd = (_onMonsterCounterAttackEnd - value)!;
    }

    public GameSigDef.MonsterUseSkill emit_MonsterUseSkill => _onMonsterUseSkill;
    public event GameSigDef.MonsterUseSkill slot_MonsterUseSkill
    {
        add => _onMonsterUseSkill += value;
        remove => _onMonsterUseSkill = (_onMonsterUseSkill - value)!;
    }

    public GameSigDef.BossTalkEnd emit_BossTalkEnd => _onBossTalkEnd;
    public event GameSigDef.BossTalkEnd slot_BossTalkEnd { add => _onBossTalkEnd += value; remove => _onBossTalkEnd = (_onBossTalkEnd - value)!; }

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
