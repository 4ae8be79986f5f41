/*
 * Decoded from a trigger entry's fourth number; as a filter, None admits all.
 */
namespace Mirad;

public enum ESkillTriggerEffect { None = 0, Skill = 1, Buff = 2 }
