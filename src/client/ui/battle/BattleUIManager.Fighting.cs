/*
 * Passes reports about the fight to the panels that show them, finding each panel by its class
 * through Panel. Calls that must not be lost while the panels are still being opened ask TooEarly
 * first: it stores them until Finish runs them again. The others reach their panel only if it is
 * already open. Buffs also go to BattleManager, and the player's death and revival to script
 * hooks.
 */
using Network.Messages;
using VeRazov;

namespace Mirad;

// What the fight tells the interface. Without its panel a call does nothing.
public sealed partial class BattleUIManager
{
    /// <summary>
    /// The method hands itself to TooEarly, so the stored call enters again from the top; by then
    /// m_initFinish is true and it goes through to the panel.
    /// </summary>
    public void InitSkill()
    {
        if (!TooEarly(InitSkill)) Panel<UseSkillPanel>()?.InitSkill();
    }

    /// <summary>
    /// The lambda keeps the argument for the later call. Stored calls run in the order they came,
    /// so after several changes the last one decides what is shown.
    /// </summary>
    public void ChangeRollSprite(bool mounted)
    {
        if (!TooEarly(() => ChangeRollSprite(mounted))) Panel<UseSkillPanel>()?.ChangeRollSprite(mounted);
    }

    public void PlayAutoFightingVFX(int level)
    {
        // Leaving before either panel is told keeps the two in step: both get the level on the
        // later call, rather than one now and both again then.
        if (TooEarly(() => PlayAutoFightingVFX(level))) return;
        Panel<BattleTipPanel>()?.PlayAutoFightingVFX(level);
        Panel<UseSkillPanel>()?.SetAutoFightState(level);
    }

    /// <summary>A base attack can be followed by the next one.</summary>
    public void PressBaseSkill() => Panel<UseSkillPanel>()?.PressBase();

    public void SimulatePressBaseSkillBtn() => Panel<UseSkillPanel>()?.SimulatePressBase();
    public void UseXPSkill() => Panel<UseSkillPanel>()?.UseXPSkill();
    public void ShowUseSkillPanel() => Panel<UseSkillPanel>()?.Show();
    public void HideUseSkillPanel() => Panel<UseSkillPanel>()?.Hide();
    public void SetUseSkillPanelShow(bool isShow, bool isForce) => Panel<UseSkillPanel>()?.SetSwitchShow(isShow, isForce);
    /// <summary>
    /// Vector3.Zero is the answer when there is no skill panel.
    /// </summary>
    public Vector3 GetUseSkillNormalSkillPos(int index) => Panel<UseSkillPanel>()?.GetNormalSkillPos(index) ?? Vector3.Zero;
    /// <summary>
    /// Does the same as InitSkill, including the wait for the panels; the skill id plays no part in
    /// it.
    /// </summary>
    public void UpdateGuideSkill(uint skill) => InitSkill();

    public void ShowSkillAnim()
    {
        if (!TooEarly(InitSkill)) Panel<UseSkillPanel>()?.ShowGuideAnim();
    }

    public void StartReady(uint skill) => Panel<ReadySkillPanel>()?.StartReady(skill);
    public void LengthChange(int stage) => Panel<ReadySkillPanel>()?.LengthChange(stage);
    public void EndReady() => Panel<ReadySkillPanel>()?.EndReady();

    /// <summary>
    /// A tip that comes before the panels are complete is dropped, where calls guarded by TooEarly
    /// would be kept and shown later.
    /// </summary>
    public void AddSkillTip(string path, string png, Character user)
    {
        if (m_initFinish) Panel<BattleTipPanel>()?.AddSkillTip(path, png, user);
    }

    public void ShowBossSkillTip() => Panel<BattleTipPanel>()?.ShowBossSkillTip();

    /// <param name="hide">Of the sign that the player fights by itself.</param>
    public void HideAutoAttackPanel(bool hide) => Panel<BattleTipPanel>()?.HideOrShowAutoNode(!hide);

    public void UpdateComboNum(int count) => Panel<ComboNumInfo>()?.UpdateComboNum(count);

    /// <summary>
    /// A code that matches no character, or one that is not a boss, leaves the target display as it
    /// was.
    /// </summary>
    public void OnPlayerTargetChanged(ulong target)
    {
        if (GameSceneManager.Instance.FindEntity(target) is Character boss && boss.IsMonsterBoss()) Panel<TargetUIInfo>()?.ShowTarget(boss, false);
    }

    /// <summary>Shakes the bar of a boss that was hit.</summary>
    public void HitBoss(Character hit)
    {
        if (hit.IsMonsterBoss()) Panel<TargetUIInfo>()?.HitBoss(hit);
    }

    public void UpdateBossState() => Panel<TargetUIInfo>()?.UpdateBossState();

    /// <summary>
    /// Null is ignored and does not clear the display.
    /// </summary>
    public void ShowTargetBlood(Character? target)
    {
        if (target != null) Panel<TargetUIInfo>()?.UpdateHolyAltarBlood(target);
    }

    public void OnAddBuff(BuffInstance buff)
    {
        // TooEarly has to come first, so that the other checks are made when the buff is really
        // shown. A target that left the scene while the call was stored is then caught by IsHere.
        if (TooEarly(() => OnAddBuff(buff)) || buff.m_target is not { } target || !IsHere(target)) return;
        if (target.IsLocalPlayer())
        {
            // The setting holds back the buff's tip and the script call for invincibility.
            // BattleManager below is told of the buff either way.
            if (!GameSettingManager.Instance.HideBuffInfo)
            {
                Panel<SpecTipPanel>()?.AddBuff(buff.m_buffId);
                TellInvincible(buff, true);
            }
            BattleManager.Instance.OnUseExpBuffBack(buff.m_buffId);
        }
        // Ordinary monsters get no battle tip, whoever cast the buff.
        if (target.IsMonster() && !target.IsMonsterBoss()) return;
        if (GameSceneManager.Instance.FindEntity(buff.m_casterId) is not Character caster) return;
        // The && binds before the ||, so a tip needs the local player as caster or target, or a
        // boss on both sides. A boss that buffs itself passes; a boss that buffs another player
        // does not.
        if (caster.IsLocalPlayer() || target.IsLocalPlayer() || caster.IsMonsterBoss() && target.IsMonsterBoss())
            Panel<BattleTipPanel>()?.AddBuff(buff.m_buffId, target);
    }

    public void OnDeleteBuff(BuffInstance buff)
    {
        // Comparing with true also ends the method for a null target. OnAddBuff reports only the
        // local player's buffs to BattleManager, so those of others have nothing to take back
        // there.
        if (buff.m_target?.IsLocalPlayer() != true) return;
        TellInvincible(buff, false);
        BattleManager.Instance.DeleteExpBuff(buff.m_buffId);
    }

    /// <summary>
    /// While the panels are opening the whole death is stored, hook included, so scripts hear of it
    /// only when the death panel can be told too. The world map is closed last.
    /// </summary>
    public void LocalPlayerDead()
    {
        if (TooEarly(LocalPlayerDead)) return;
        Call("OnLocalPlayerDead");
        Panel<LocalDeadPanel>()?.LocalPlayerDead();
        CloseWorldMap();
    }

    public void LocalPlayerRevive()
    {
        Call("OnLocalPlayerRevive");
        Panel<LocalDeadPanel>()?.LocalPlayerReborn();
    }

    public void OpenDeadPanel() => Panel<LocalDeadPanel>()?.OpenDeadPanel();
    public void ShowRebornButton(bool show) => Panel<BattleBasePanel>()?.ShowRebornButton(show);

    /// <summary>Those who attack the player have changed.</summary>
    public void RefeshBeatBackPanel() => Panel<BeatBackPanel>()?.ShowUI();

    public void ResetCurrSelect(ulong player) => Panel<BeatBackPanel>()?.ResetCurrSelect(player);
    public void ClearFightBackShowList() => Panel<BeatBackPanel>()?.ClearFightBackShowList();

    /// <summary>
    /// The call carries no values, so one that was stored makes the panel refresh at the time it is
    /// replayed.
    /// </summary>
    public void RefreshExpBuff()
    {
        if (!TooEarly(RefreshExpBuff)) Panel<BattleBasePanel>()?.ExpBuffRefresh();
    }

    public void RefreshInspire()
    {
        if (!TooEarly(RefreshInspire)) Panel<BattleBasePanel>()?.InspireRefresh();
    }

    public void UpdateMonsterWave(int current, int total)
    {
        if (!TooEarly(() => UpdateMonsterWave(current, total))) Panel<BattleBasePanel>()?.UpdateMonsterWave(current, total);
    }

    // The panels for these are still to come.
    public void ShowSpecSkillUI(Character user, uint skill, SkillShowType showType) => Unbuilt.Report();
    public void HideSpecSkillUI() => Unbuilt.Report();
    public void SkillHit(uint value) => Unbuilt.Report();
    public void SkillCure(uint value) => Unbuilt.Report();
    public void UpdateStarInfo() => Unbuilt.Report();
    public void UpdateBattleDamage(ulong code) => Unbuilt.Report();
    public void UpdateTheOmenRank(ulong damage, ushort rank, List<demonRankInfo> ranking) => Unbuilt.Report();
    public void StageUpAnim(int difficulty) => Unbuilt.Report();
    public void RefreshStagePanel() => Unbuilt.Report();
    public void StartEscape(Monster monster) => Unbuilt.Report();
    public void EscapeSuccess() => Unbuilt.Report();
    /// <param name="point">The place in its route where a fleeing monster makes a stand; from 1.</param>
    public void StartCounterAttack(int point) => Unbuilt.Report();
    /// <param name="parent">The share of its health, in hundredths, at which the monster gives up.</param>
    public void StartCompared(Monster monster, int parent) => Unbuilt.Report();
    public void OnBossDead(Character boss) => Unbuilt.Report();
    public void KillEnemy(string name) => Unbuilt.Report();
    public void ShowBossTranProcess(float seconds, string text) => Unbuilt.Report();
    public void HideBossTranProcess() => Unbuilt.Report();
    public void ShowPointProcess(int area) => Unbuilt.Report();
    public void HidePointProcess() => Unbuilt.Report();

    /// <summary>
    /// OnAddBuff calls this with true and OnDeleteBuff with false; buffs with another effect type
    /// end at the first check.
    /// </summary>
    private static void TellInvincible(BuffInstance buff, bool invincible)
    {
        if (buff.m_effectType != EBuffEffectType.Invincible) return;
        // The script table is released when the method ends. If the table or its function is
        // missing, the call does nothing.
        using var script = LuaConfigManager.Instance.GetCfg("PlayerInfo");
        script?.Get<LuaFunction>("PlayerGetInvincibleBuff")?.CallWithO_V(invincible);
    }
}
