namespace Mirad;

/// <summary>What modifies the camera's usual position.</summary>
public enum CameraControlModifyType { None = 0, OnDragon = 1, OnMount = 2, EquipWing = 3 }
