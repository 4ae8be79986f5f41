namespace Common;

/// <summary>The purpose of a daily action of <see cref="GameTime"/>.</summary>
public enum ActionType
{
    UnDefine = 0,
    CheckIn = 1,
    Count = 2,
}
