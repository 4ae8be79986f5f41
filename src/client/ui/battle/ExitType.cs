namespace Mirad;

/// <summary>Why a map is left.</summary>
public enum ExitType { Nomal = 0, ImmeExit = 1, ChangeLine = 2, ChangeBoss = 3, WildMap = 4, TheOmen = 5, EnterMain = 6, Border = 7 }
