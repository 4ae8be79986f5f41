/*
 * Plays a skill's cut-in animation while the other characters are hidden and the battle is paused.
 * Play filters the request, moves the owner beside a boss if needed, picks the targets and passes
 * two callbacks to PlayCinematic. No instance is created: the callbacks share the local lists of
 * hidden characters and shown targets, and the second one uses them to restore the scene. Begin
 * and End change the battle, while Stage switches the numbers, the bubbles and the pet by one
 * flag.
 */
using Common;
using VeRazov;

namespace Mirad;

/// <summary>The film of a great skill: everybody else steps aside, and the fight waits for its end.</summary>
static class SkillFilm
{
    const int HiddenPanels = 20;
    const float BesideBoss = 5;

    public static void Play(Character owner, Skill skill, bool hideBattleUI)
    {
        if (skill.SkillDef is not { m_animations: [var film, ..] } proto || !IsWanted(proto)) return;
        // Comes before the target check, so AdvanceCheckAttack runs with the owner already in its
        // new place.
        if (proto.m_showType == SkillShowType.XPSkill && skill.Target is { } boss && boss.IsMonsterBoss()) StepBeside(owner, skill, boss);
        var shown = new List<ulong>();
        foreach (var target in skill.allTargets ?? [])
            if (target != owner && !target.IsDead() && !target.IsDungeon() && skill.CurState?.AdvanceCheckAttack(target) == true) shown.Add(target.code);
        // Without a fitting target this is an empty list, not null.
        skill.RealTarget = shown;
        // Taken out of the skill now, so that the first callback doesn't have to read the skill
        // when it runs.
        var (id, showType) = (skill.SkillID, proto.m_showType);
        var hidden = new List<Character>();
        owner.PlayCinematic(film, () =>
        {
            Begin(owner, hidden, id, showType, hideBattleUI);
            Stage(owner, shown, true);
        }, () =>
        {
            // Checked when the animation ends: if the skill has another owner by then, its targets
            // and effects aren't touched.
            if (skill.Owner == owner) ResetHightLight(owner, skill);
            End(owner, hidden);
            Stage(owner, shown, false);
        }, true);
    }

    static bool IsWanted(SkillProtoClient proto)
    {
        var (scene, settings) = (GameSceneManager.Instance, GameSettingManager.Instance);
        // Each hide setting is tied to one show type by &&; only OpenCinematic refuses regardless
        // of the type.
        if (!settings.OpenCinematic || settings.HidePetCinematic && proto.m_showType == SkillShowType.ReforceSkill
            || settings.HidePursuitCinematic && proto.m_showType == SkillShowType.XPSkill) return false;
        // An open stop-task panel prevents the film, except in a guide scene, which still has to
        // pass the map check below.
        if (UIManager.Instance.IsHaveStopTaskPanel() && !scene.IsGuideScene) return false;
        return scene.currentMapAI == EMapAI.NormalMain && !scene.IsPvPGuide && !scene.IsBattleFieldGuide && !scene.IsYanMoGuide && !scene.IsDemonSquareGuid;
    }

    // Twelve places around the boss, the one that it looks at first.
    static void StepBeside(Character owner, Skill skill, Character boss)
    {
        // Without a navigator no place can be checked, so the owner isn't moved.
        if (GameSceneManager.Instance.navigator is not { } navigator) return;
        var facing = boss.GetFacingDirection();
        for (int degrees = 0; degrees < 360; degrees += 30)
        {
            // The distance grows with the boss: a collide radius of 1.5 gives 1.5 + 5 = 6.5 times
            // the turned facing vector.
            var place = boss.position + Quaternion.AngleAxis(degrees, Vector3.Up) * facing * (boss.CollideRadius + BesideBoss);
            var ground = place.ToVector2();
            // The first place that is free and directly reachable wins; if all are refused, the
            // loop runs out and the owner keeps its position.
            if (navigator.IsBlocked(ground.x, ground.y, true) || !navigator.CanGoDirect(owner.position2d, ground, true)) continue;
            owner.SetPosition(place.GetTerrainPosition(), true);
            skill.CurState?.FaceToDir((boss.position2d - owner.position2d).Normalized);
            return;
        }
    }

    static void Begin(Character owner, List<Character> hidden, uint skill, SkillShowType showType, bool hideBattleUI)
    {
        var scene = GameSceneManager.Instance;
        CameraManager.Instance.StopAllCameraShake();
        scene.ClosePhotoPanel();
        BattleManager.Instance.Pause = true;
        if (hideBattleUI)
        {
            UIManager.Instance.HideTopScene(HiddenPanels, false, "");
            if (!scene.IsGuideScene) BattleUIManager.Instance.ShowSpecSkillUI(owner, skill, showType);
        }
        owner.SetFlag(ECharacterFlag.ReforceAnim, true);
        foreach (var other in scene.FindAll<Character>())
        {
            if (other == owner || other.IsDead()) continue;
            other.BreakSkill();
            // Skills are broken for unrendered characters too, but only rendered ones are hidden
            // and noted, so End shows just what was hidden here.
            if (!other.HasFlag(ECharacterFlag.Render)) continue;
            other.actionCmdController?.StopAction();
            other.SetRender(false, -1);
            hidden.Add(other);
        }
        scene.SetCombatWait(true);
    }

    // Only the numbers over the targets stay; the pet and everybody's bubbles leave the picture.
    static void Stage(Character owner, List<ulong> shown, bool on)
    {
        HUDHelper.EnableReforceCameraHUD(shown, on);
        SinglePanelManger.Instance.popDialogPanel.OrNull()?.Open(!on);
        // The numbers and bubbles above are switched for any owner, the pet only for a
        // LocalPlayer.
        if (owner is not LocalPlayer player) return;
        if (on) player.SetHidePet();
        else player.SetShowPet();
    }

    // The film has put the targets and the cast's effects into its own light.
    static void ResetHightLight(Character owner, Skill skill)
    {
        // Codes are looked up again at this point, and one that no longer leads to a character is
        // skipped.
        foreach (ulong code in skill.RealTarget ?? [])
            if (GameSceneManager.Instance.FindEntity(code) is Character target) Common.KivoUtils.SetLayer(target.transform, LayerOf(target));
        foreach (var effect in skill.VFXs.Concat(skill.MissileVFXs))
            Common.KivoUtils.SetLayer(ZuzOzidi.VFXManager.Instance.Get(effect.m_vfxID)?.transform, LayerOf(owner));

        static int LayerOf(Character who) => who.IsLocalPlayer() ? LayerUtils.LocalPlayer : LayerUtils.RemotePlayer;
    }

    static void End(Character owner, List<Character> hidden)
    {
        // Whoever has died while hidden isn't shown again.
        foreach (var other in hidden)
            if (!other.IsDead()) other.SetRender(true, -1);
        if (!GameSceneManager.Instance.IsGuideScene) BattleUIManager.Instance.HideSpecSkillUI();
        // While RequestServer is true, the combat wait and the hidden screen are left as they are;
        // the pause and the flag below are lifted in both cases.
        if (!BattleManager.Instance.RequestServer)
        {
            GameSceneManager.Instance.SetCombatWait(false);
            UIManager.Instance.ShowBeHideScene(false);
        }
        BattleManager.Instance.Pause = false;
        owner.SetFlag(ECharacterFlag.ReforceAnim, false);
    }
}
