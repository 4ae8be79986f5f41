/*
 * Gives animation events explicit numbers from 0 to 32, so lines can be reordered without changing
 * a value; the timeline switch in Skill works with SkillEventID, a separate enum with names of its
 * own.
 */
namespace Mirad;

/// <summary>Events in animations.</summary>
public enum AnimEventId
{
    Undefine = 0, VFX = 1, Hit = 2, Missile = 3, AnimationFollow = 4, PlaySFX = 5, AnimationTimeScale = 6, HitShake = 7, StartPostProcess = 8,
    EndPostProcess = 9, HideHandStart = 10, HideHandEnd = 11, ChangeSkillPoint = 12, PlayBossEarly = 13, StartSuction = 14, EndSuction = 15,
    HideBodyStart = 16, HideBodyEnd = 17, BodyScale = 18, AddBuff = 19, PlaySpeak = 20, ActivateSkill = 21, StartHit = 22, EndHit = 23,
    StopVFX = 24, ChangeDirction = 25, FaceToBehind = 26, PlaySpecVFX = 27, OnLimitSfx = 28, OnStartHitLight = 29, OnEndHitLight = 30,
    OnAttackableStart = 31, OnAttackableEnd = 32,
}
