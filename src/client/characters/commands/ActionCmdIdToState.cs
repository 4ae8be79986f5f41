using Mirad;

namespace ZuzOzidi;

/// <summary>The states that a command leads to.</summary>
public static class ActionCmdIdToState
{
    public static uint GetTargetState(int id) => (EActionCmdId)id switch
    {
        EActionCmdId.UnDefine or EActionCmdId.Idle => (uint)EntityState.Idle,
        EActionCmdId.Birth => (uint)EntityState.Begin,
        EActionCmdId.Move => (uint)(EntityState.Move | EntityState.MoveWithSkill),
        EActionCmdId.BeAttacked => (uint)EntityState.BeAttacked,
        EActionCmdId.UseSkill => (uint)EntityState.UseSkill,
        EActionCmdId.Bonfire => (uint)EntityState.Bonfire,
        EActionCmdId.MoveBreak => (uint)EntityState.MoveBreak,
        EActionCmdId.SceneJump => (uint)EntityState.SceneJump,
        _ => 0,
    };
}
