namespace Mirad;

/// <summary>The ids of a character's states.</summary>
[Flags]
public enum EntityState : uint
{
    Undefined = 0, Begin = 1, Idle = 2, Move = 4, MoveWithSkill = 8, UseSkill = 16, Dead = 32, BeAttacked = 64,
    Bonfire = 1024, SceneJump = 2048, HardControl = 4096, MoveBreak = 8192,
}
