using VeRazov;

namespace Mirad;

// What the fight tells the interface.
public partial class BattleUIManager
{
    public void AddSkillTip(string path, string png, Character user)
    {
        if (path.Length + png.Length > 0) Unbuilt.Report();
    }

    public void StartReady(uint skill) => Unbuilt.Report();
    public void LengthChange(int stage) => Unbuilt.Report();
    public void EndReady() => Unbuilt.Report();
    public void PressBaseSkill() => Unbuilt.Report();
    public void SimulatePressBaseSkillBtn() => Unbuilt.Report();
    public void UseXPSkill() => Unbuilt.Report();
    public void ShowSpecSkillUI(Character user, uint skill, SkillShowType showType) => Unbuilt.Report();
    public void HideSpecSkillUI() => Unbuilt.Report();
    public void OnPlayerTargetChanged(ulong target) => Unbuilt.Report();
    public void SkillHit(uint value) => Unbuilt.Report();
    public void SkillCure(uint value) => Unbuilt.Report();
    /// <summary>Shows a boss that was hit on the target panel.</summary>
    public void HitBoss(Character hit) => Unbuilt.Report();
    public void BossTalk(int talk) => Unbuilt.Report();
    public void OnAddBuff(BuffInstance buff) => Unbuilt.Report();
    public void OnDeleteBuff(BuffInstance buff) => Unbuilt.Report();
    public void UpdateComboNum(int count) => Unbuilt.Report();
    public void UpdateMonsterWave(int wave, int waves) => Unbuilt.Report();
    public void UpdateStarInfo() => Unbuilt.Report();
    /// <summary>Draws the player's way on the maps.</summary>
    public void UpdateWorldMap(List<Vector2> path) => Unbuilt.Report();
    public void ClearMapPoint() => Unbuilt.Report();
    public void UpdateUI(float dt) => Unbuilt.Report();
    public void UpdateBattleDamage(ulong code) => Unbuilt.Report();
    public void UpdateTheOmenRank(ulong damage, ushort rank, List<Network.Messages.demonRankInfo> ranking) => Unbuilt.Report();
    public void StageUpAnim(int difficulty) => Unbuilt.Report();
    public void RefreshStagePanel() => Unbuilt.Report();
    public void ShowTargetBlood(Character target) => Unbuilt.Report();
    public void SystemTip(string text, int head) => Unbuilt.Report();
    public void RefreshExpBuff() => Unbuilt.Report();
    public void StartEscape(Monster monster) => Unbuilt.Report();
}
