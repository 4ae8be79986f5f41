namespace Mirad;

/// <summary>The shapes of mesh layers. <see cref="ProgramMeshes"/> documents their four parameters.</summary>
public enum MeshType { MT_PATCH = 0, MT_CYLINDER = 1, MT_CUSTOM = 2, MT_CIRCLE_PATCH = 3, MT_FAN_PATCH = 4, MT_RECT_PATCH = 5 }
