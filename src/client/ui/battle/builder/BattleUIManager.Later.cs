using Network.Messages;
using VeRazov;

namespace Mirad;

// The panels for these are still to come.
public sealed partial class BattleUIManager
{
    // Of activities and bosses.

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
    public void BossTalk(int talk) => Unbuilt.Report();
    public void SystemTip(string text, int head) => Unbuilt.Report();
}
