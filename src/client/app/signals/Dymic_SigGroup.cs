namespace Mirad;

/// <summary>Ends of talks, films and fights that a map waits for. The world state clears these with every map.</summary>
public sealed class Dymic_SigGroup
{
    public event GameSigDef.TalkEnd slot_OnTalkEnd = GameSigDef.dummy_handle_TalkEnd;
    public GameSigDef.TalkEnd emit_OnTalkEnd => slot_OnTalkEnd;

    public event GameSigDef.CinematicEnd slot_OnCinematicEnd = GameSigDef.dummy_handle_CinematicEnd;
    public GameSigDef.CinematicEnd emit_OnCinematicEnd => slot_OnCinematicEnd;

    public event GameSigDef.VideoEnd slot_OnVideoEnd = GameSigDef.dummy_handle_VideoEnd;
    public GameSigDef.VideoEnd emit_OnVideoEnd => slot_OnVideoEnd;

    public event GameSigDef.FeatureEnd slot_OnFeatureEnd = GameSigDef.dummy_handle_FeatureEnd;
    public GameSigDef.FeatureEnd emit_OnFeatureEnd => slot_OnFeatureEnd;

    public event GameSigDef.BlockerChange slot_OnBlockChange = GameSigDef.dummy_handle_BlockerChange;
    public GameSigDef.BlockerChange emit_OnBlockerChange => slot_OnBlockChange;

    public event GameSigDef.MonsterCounterAttackEnd slot_MonsterCounterAttackEnd = GameSigDef.dummy_handle_MonsterCounterAttackEnd;
    public GameSigDef.MonsterCounterAttackEnd emit_MonsterCounterAttackEnd => slot_MonsterCounterAttackEnd;

    public event GameSigDef.MonsterUseSkill slot_MonsterUseSkill = GameSigDef.dummy_handle_MonsterUseSkill;
    public GameSigDef.MonsterUseSkill emit_MonsterUseSkill => slot_MonsterUseSkill;

    public event GameSigDef.BossTalkEnd slot_BossTalkEnd = GameSigDef.dummy_handle_BossTalkEnd;
    public GameSigDef.BossTalkEnd emit_BossTalkEnd => slot_BossTalkEnd;

    public void Clear()
    {
        slot_OnTalkEnd = GameSigDef.dummy_handle_TalkEnd;
        slot_OnCinematicEnd = GameSigDef.dummy_handle_CinematicEnd;
        slot_OnVideoEnd = GameSigDef.dummy_handle_VideoEnd;
        slot_OnFeatureEnd = GameSigDef.dummy_handle_FeatureEnd;
        slot_OnBlockChange = GameSigDef.dummy_handle_BlockerChange;
        slot_MonsterCounterAttackEnd = GameSigDef.dummy_handle_MonsterCounterAttackEnd;
        slot_MonsterUseSkill = GameSigDef.dummy_handle_MonsterUseSkill;
        slot_BossTalkEnd = GameSigDef.dummy_handle_BossTalkEnd;
    }
}
