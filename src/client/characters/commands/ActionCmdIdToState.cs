using Mirad;

namespace ZuzOzidi;

/// <summary>The states that a command leads to.</summary>
public static class ActionCmdIdToState
{
    /// <param name="targetState">Bits of <see cref="EntityState"/>; 0 for a command that doesn't change the state.</param>
    public readonly record struct ActionDesc(int id, uint targetState);

    public static ActionDesc Get(int id) => new(id, (uint)StatesOf((EActionCmdId)id));

    public static uint GetTargetState(int id) => Get(id).targetState;

    private static EntityState StatesOf(EActionCmdId id) => id switch
    {
        EActionCmdId.UnDefine or EActionCmdId.Idle => EntityState.Idle,
        EActionCmdId.Birth => EntityState.Begin,
        EActionCmdId.Move => EntityState.Move | EntityState.MoveWithSkill,
        EActionCmdId.BeAttacked => EntityState.BeAttacked,
        EActionCmdId.UseSkill => EntityState.UseSkill,
        EActionCmdId.Bonfire => EntityState.Bonfire,
        EActionCmdId.MoveBreak => EntityState.MoveBreak,
        EActionCmdId.SceneJump => EntityState.SceneJump,
        _ => 0,
    };
}
