using VeRazov;

namespace Mirad;

/// <summary>The interface of a map: skills, targets, tips.</summary>
public partial class BattleUIManager : Singleton<BattleUIManager>
{
    public override void Uninitialize() => Unbuilt.Report();
    public void OnScreenChange() => Unbuilt.Report();
    public override void Initialize() => Unbuilt.Report();
    public void PreCreateUI() => Unbuilt.Report();
    public void EnableBattleUI(bool enable) => Unbuilt.Report();
    public void InitSkill() => Unbuilt.Report();
    public void SetLine(int line) => Unbuilt.Report();
    public void ShowCountDown(int seconds) => Unbuilt.Report();
    public void StopBattleTip() => Unbuilt.Report();
    public void ShowEffectTip(string path) => Unbuilt.Report();
    public void ShowSpecTips(string text, string icon = "") => Unbuilt.Report();
    public void SetTaskType(TaskTargetType type) => Unbuilt.Report();
    public void EnterTaskType(TaskTargetType type) => Unbuilt.Report();
    public void CharacterCampChange(Character character) => Unbuilt.Report();
    public void OnCollectionEntityInite(Character point) => Unbuilt.Report();
    public void OnBossDead(Character boss) => Unbuilt.Report();
    public void KillEnemy(string name) => Unbuilt.Report();
    public void LocalPlayerDead() => Unbuilt.Report();
    public void LocalPlayerRevive() => Unbuilt.Report();
    public void RefeshBeatBackPanel() => Unbuilt.Report();
    public void ResetCurrSelect(ulong player) => Unbuilt.Report();
    public void SafeTriggerTip(bool safe) => Unbuilt.Report();
    public void ShowBossSkillTip() => Unbuilt.Report();
    public void ShowCollectionProcess(float seconds, bool collecting) => Unbuilt.Report();
    public void HideCollectionProcess() => Unbuilt.Report();
    public void ShowBossTranProcess(float seconds, string text) => Unbuilt.Report();
    public void HideBossTranProcess() => Unbuilt.Report();
    public void ShowPKType() => Unbuilt.Report();
    public void ChangePKMode(PKFlag mode) => Unbuilt.Report();
    public void CloseWorldMap() => Unbuilt.Report();
    public void ShowPointProcess(int area) => Unbuilt.Report();
    public void HidePointProcess() => Unbuilt.Report();
    public void UpdateGuideSkill(uint skill) => Unbuilt.Report();
    public void SetLocalMoveTarget(int point, Action? done) => Unbuilt.Report();
    public void BuyItemFail(int item) => Unbuilt.Report();
    public void ChangeRollSprite(bool mounted) => Unbuilt.Report();
    public void PlayAutoFightingVFX(int level) => Unbuilt.Report();
}
