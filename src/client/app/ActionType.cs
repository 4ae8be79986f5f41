namespace Common;

/// <summary>What a daily action of <see cref="GameTime"/> is for.</summary>
public enum ActionType
{
    UnDefine = 0,
    CheckIn = 1,
    Count = 2,
}
