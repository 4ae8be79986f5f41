/*
 * Runs the cut-in animation of a skill while the rest of the battle is held. Play decides whether
 * the skill gets one, picks the targets, may move the owner next to a boss, and hands Begin and
 * End to PlayCinematic as callbacks. Begin fills activeList with the characters that it hides, and
 * End walks that list to show them again, so both must belong to the same instance. End also lifts
 * the flag, the hold and the pause that Begin has set.
 */
using Common;
using VeRazov;
using ZuzOzidi;

namespace Mirad;

/// <summary>The cinematic of a great skill: everybody else steps aside, and the fight is paused until its end.</summary>
internal sealed class SkillCinematic(Character owner, Skill skill, SkillProtoClient proto, bool hideBattleUI)
{
    private const int HiddenPanels = 20;
    private const float BesideBoss = 5;

    // Stored as codes, since a pooled character may become another one before the cinematic ends.
    private readonly List<ulong> allTargets = [], activeList = [];

    /// <summary>
    /// Read when Play creates the instance, before the animation starts; End compares it with the
    /// value at that time to see whether the fight finished in between.
    /// </summary>
    private readonly bool _beganInFight = !BattleManager.Instance.RequestServer;

    private static GameSceneManager Scene => GameSceneManager.Instance;

    public static void Play(Character owner, Skill skill, bool hideBattleUI)
    {
        // A skill without a definition or without any animation name is left alone; only the first
        // name is used.
        if (skill.SkillDef is not { m_animations: [var name, ..] } proto || !IsWanted(proto)) return;
        var cinematic = new SkillCinematic(owner, skill, proto, hideBattleUI);
        cinematic.FillRealTarget();
        // The targets are already chosen here, so moving the owner no longer changes the list.
        if (proto.m_showType == SkillShowType.XPSkill && skill.Target is { } boss && boss.IsMonsterBoss())
            cinematic.StepBeside(boss);
        owner.PlayCinematic(name, cinematic.Begin, cinematic.End, true);
    }

    private static bool IsWanted(SkillProtoClient proto)
    {
        var settings = GameSettingManager.Instance;
        // && binds tighter than ||, so each hide setting blocks only its own show type, while
        // OpenCinematic being off blocks them all.
        if (!settings.OpenCinematic || settings.HidePetCinematic && proto.m_showType == SkillShowType.ReforceSkill
            || settings.HidePursuitCinematic && proto.m_showType == SkillShowType.XPSkill) return false;
        if (UIManager.Instance.IsHaveStopTaskPanel() && !Scene.IsGuideScene) return false;
        return Scene is
        {
            currentMapAI: EMapAI.NormalMain, IsPvPGuide: false, IsBattleFieldGuide: false, IsYanMoGuide: false,
            IsDemonSquareGuid: false
        };
    }

    private void FillRealTarget()
    {
        // A null target list counts as empty. Without a current state the check yields null, which
        // isn't true, so no target passes.
        foreach (var target in skill.allTargets ?? [])
            if (target != owner && !target.IsDead() && !target.IsDungeon() && skill.CurState?.AdvanceCheckAttack(target) == true)
                allTargets.Add(target.code);
        // A separate list, so that later changes to the skill's targets leave the one that End
        // needs untouched.
        skill.RealTarget = [.. allTargets];
    }

    // Tries twelve positions around the boss, starting with the one in front of it.
    private void StepBeside(Character boss)
    {
        if (Scene.navigator is not { } navigator) return;
        var facing = boss.GetFacingDirection();
        for (var degrees = 0; degrees < 360; degrees += 30)
        {
            // The facing vector is turned by 0, 30, ... 330 degrees and scaled: a collide radius
            // of 2 gives 2 + 5 = 7.
            var place = boss.position + Quaternion.AngleAxis(degrees, Vector3.Up) * facing * (boss.CollideRadius + BesideBoss);
            var ground = place.ToVector2();
            // A place must be free and directly reachable from the owner; if none of the twelve
            // is, the owner stays where it was.
            if (navigator.IsBlocked(ground.x, ground.y, true) || !navigator.CanGoDirect(owner.position2d, ground, true))
                continue;
            owner.SetPosition(place.GetTerrainPosition(), true);
            // Worked out after the move, so that the direction is taken from the new place.
            skill.CurState?.FaceToDir((boss.position2d - owner.position2d).Normalized);
            return;
        }
    }

    private void Begin()
    {
        // Listed once up front, so that breaking skills and hiding work on the same characters.
        var others = Scene.FindAll<Character>().Where(other => other != owner && !other.IsDead()).ToList();
        CameraManager.Instance.StopAllCameraShake();
        others.ForEach(static other => other.BreakSkill());
        Scene.ClosePhotoPanel();
        BattleManager.Instance.Pause = true;
        if (hideBattleUI)
        {
            UIManager.Instance.ClearScreen(Holder.GreatSkill, HiddenPanels);
            if (!Scene.IsGuideScene) BattleUIManager.Instance.ShowSpecSkillUI(owner, proto.m_id, proto.m_showType);
        }
        owner.SetFlag(ECharacterFlag.ReforceAnim, true);
        SetCharacterHide(others);
        Scene.FightHold.Set(Holder.GreatSkill, true);
        ShowOnlyNumbers(true);
    }

    private void End()
    {
        ResetHightLight();
        SetCharacterActive();
        ShowOnlyNumbers(false);
        if (!Scene.IsGuideScene) BattleUIManager.Instance.HideSpecSkillUI();
        // True only if RequestServer was false at the start and is true now; a cinematic started
        // after the fight takes the other branch.
        if (_beganInFight && BattleManager.Instance.RequestServer)
        {
            // The fight is over: nothing is shown between the last blow and the cheers.
            Scene.FightHold.Set(Holder.GameEnd, true);
            UIManager.Instance.HandScreenOver(Holder.GreatSkill, Holder.GameEnd);
        }
        else UIManager.Instance.GiveScreenBack(Holder.GreatSkill);
        // Released only after GameEnd may have set its own hold, so that no gap opens between the
        // two.
        Scene.FightHold.Set(Holder.GreatSkill, false);
        BattleManager.Instance.Pause = false;
        owner.SetFlag(ECharacterFlag.ReforceAnim, false);
    }

    private void SetCharacterHide(List<Character> targetList)
    {
        foreach (var other in targetList)
        {
            // Characters that aren't rendered now stay out of activeList, so End doesn't reveal
            // what something else has hidden.
            if (!other.HasFlag(ECharacterFlag.Render)) continue;
            other.actionCmdController?.StopAction();
            other.SetRender(false, -1);
            activeList.Add(other.code);
        }
        (owner as LocalPlayer)?.SetHidePet();
    }

    private void SetCharacterActive()
    {
        // Those that have reached DeadFinish in the meantime stay hidden.
        foreach (var other in Characters(activeList))
            if (!other.HasFlag(ECharacterFlag.DeadFinish)) other.SetRender(true, -1);
        (owner as LocalPlayer)?.SetShowPet();
    }

    // Hides all speech bubbles; only the damage numbers stay visible.
    private void ShowOnlyNumbers(bool on)
    {
        HUDHelper.EnableReforceCameraHUD(allTargets, on);
        SinglePanelManger.Instance.popDialogPanel.OrNull()?.Open(!on);
    }

    /// <summary>Moves characters to the cinematic's highlight layer.</summary>
    public static void SetHightLight(List<ulong> allTargets)
    {
        foreach (var target in Characters(allTargets))
            KivoUtils.SetLayer(target.transform, LayerUtils.HightLightPlayer, recursive: true);
    }

    // Moves the targets and the effects of the cast back from the highlight layer.
    private void ResetHightLight()
    {
        foreach (var target in Characters(allTargets)) target.ReturnToLayer();
        // The pooled skill may belong to another character once the cast has ended.
        if (skill.Owner != owner) return;
        var layer = owner.IsLocalPlayer() ? LayerUtils.LocalPlayer : LayerUtils.RemotePlayer;
        foreach (var effect in skill.VFXs.Concat(skill.MissileVFXs))
            KivoUtils.SetLayer(VFXManager.Instance.Get(effect.m_vfxID)?.transform, layer, recursive: true);
    }

    /// <summary>
    /// The lookup happens when the result is enumerated; OfType drops nulls and entities that
    /// aren't characters.
    /// </summary>
    private static IEnumerable<Character> Characters(List<ulong> codes) => codes.Select(code => Scene.FindEntity(code)).OfType<Character>();
}
