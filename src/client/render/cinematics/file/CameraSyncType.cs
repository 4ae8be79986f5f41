namespace UniCinematic;

/// <summary>How the camera returns from the cinematic to the game.</summary>
public enum CameraSyncType { Undefine = -1, ShotCut = 0, SmoothMove = 1, Keep = 2, ToLocalPlayer = 3 }
