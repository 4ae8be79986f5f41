/*
 * Numbers the modes explicitly, so reordering the names changes no value.
 */
namespace Mirad;

public enum SkillMissileSfxMode { Normal = 0, Pierce = 1 }
