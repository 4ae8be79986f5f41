/*
 * Selects an area's shape; SkillConfigReader casts stored integers to it.
 */
namespace Mirad;

public enum TargetSearchType { SelfCircle = 1, SelfSector = 2, SelfRectangle = 3, TargetCircle = 4 }
