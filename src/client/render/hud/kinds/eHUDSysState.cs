/*
 * Names four exclusive display modes with consecutive values, not flags.
 */
namespace HUD.NHUD;

public enum eHUDSysState { Undefine = 0, NormalMode = 1, StroyMove = 2, ReforceCameraMode = 3 }
