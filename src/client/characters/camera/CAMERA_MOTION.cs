namespace Mirad;

/// <summary>The ways in which the camera can move. Each has its own switch; the first one that is on is used.</summary>
public enum CAMERA_MOTION { NONE = 0, STOP = 1, SIMPLE_FOLLOW = 2, ANIMATION_FOLLOW = 3, ANIMATION_CURVE = 4, END = 5 }
