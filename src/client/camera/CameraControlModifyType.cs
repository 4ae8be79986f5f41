namespace Mirad;

/// <summary>What changes the usual place of the camera.</summary>
public enum CameraControlModifyType { None = 0, OnDragon = 1, OnMount = 2, EquipWing = 3 }
