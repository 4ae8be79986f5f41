/*
 * Builds its text from the current stage's table row and the battle state, in one of two layouts:
 * a sea fight has a boss icon and name, other maps a difficulty label. RefreshPanel redraws all of
 * it, and SecondUpdate repeats that while the stage's finish time lies ahead, which keeps the
 * seconds current. StageUp only announces a new difficulty with a clip.
 */
namespace Mirad;

/// <summary>The objective of the current stage with the seconds left, and the difficulty reached.</summary>
public sealed class BattleStagePanel : ActivityPanel
{
    private const string NoHigherGrade = "SHJDText150";
    private const int LastsUntil = 1, HoldsUntil = 4;

    [Child("panel")] private readonly GameObject m_panel = null!;
    [Child("panel/Text")] private readonly Text m_contentText = null!;
    [Child("panel/Sprite")] private readonly GameObject m_spriteNode = null!;
    [Child("panel/Sprite/Text")] private readonly Text m_spriteTitleText = null!;
    [Child("panel/UpAnim")] private readonly ClipPlayer m_animation = null!;
    [Child("panel/UpAnim/Image/Text")] private readonly Text m_upText = null!;
    [Child("panel/SeaFight")] private readonly GameObject m_seaFightNode = null!;
    [Child("panel/SeaFight/Raw_BossIcon")] private readonly RawImage m_seaBossIcon = null!;
    [Child("panel/SeaFight/Text_Name")] private readonly Text m_seaBossName = null!;

    // The boss of each grade of a sea fight.
    private List<int>? m_bossIdList;
    /// <summary>
    /// Keeps the repeated refresh from loading the same icon again.
    /// </summary>
    private int _shownBoss;

    private static BattleManager Battle => BattleManager.Instance;
    private static bool IsSeaFight => Scene.currentMapAI == EMapAI.SeaFight;
    private static MapStageData? Stage => MapStageData.Get((int)Battle.CurMapStage);
    private static bool HasFailed => Battle.FailStageList?.Contains(Battle.CurMapStage) == true;
    private static int m_difficultyCount => HaidouGradeNewData.Count;
    private static bool IsLastGrade => Battle.CurrRealStage >= m_difficultyCount;

    /// <summary>Only maps whose stages have a time limit have this panel.</summary>
    internal static bool BelongsOn(GameSceneManager scene) =>
        scene.mapsettingData?.MapStage is [var first, ..] && MapStageData.Get(first)?.StageTarget is [[var kind, ..], ..]
        && kind == (scene.currentMapAI == EMapAI.SeaFight ? HoldsUntil : LastsUntil);

    protected override void InitBattleUI() => RefreshPanel();

    public void RefreshPanel()
    {
        m_panel.SetActive(Stage != null);
        if (Stage is not { } stage) return;
        m_seaFightNode.SetActive(IsSeaFight);
        m_spriteNode.SetActive(!IsSeaFight);
        if (IsSeaFight) ShowSeaBoss(stage);
        else m_spriteTitleText.Value = GetDifText(Battle.Difficulty);
        // Aim gives null when the next grade has no row, and the earlier text then stays.
        m_contentText.Value = Aim(stage) ?? m_contentText.Value;
    }

    public void StageUp(int stage)
    {
        if (!IsSeaFight) m_upText.Value = Format("StageDifUp", GetDifText(stage));
        else if (HaidouGradeNewData.Get(Battle.Difficulty) is { } grade) m_upText.Value = Text("SHJDText129") + Text(grade.TitleName);
        m_animation.Play("BattleStageAnim");
    }

    public override void SecondUpdate()
    {
        // After the finish time only a sea fight still changes its text. It takes the stage's
        // second text if a higher grade remains and the boss list reaches the current difficulty,
        // and NoHigherGrade otherwise. A failed stage below the last grade keeps the text it has.
        if (Battle.StageFinishTime > Scripts.serverTime) RefreshPanel();
        else if (IsSeaFight && (IsLastGrade || !HasFailed))
            m_contentText.Value = Text(!IsLastGrade && m_bossIdList?.Count >= Battle.Difficulty && Stage is { } stage ? stage.STRING2
                : NoHigherGrade);
    }

    /// <summary>
    /// The keys run one behind: difficulty 3 reads StageTarget_nandu2.
    /// </summary>
    private static string GetDifText(int difficulty) => Text($"StageTarget_nandu{difficulty - 1}");

    private static string? Aim(MapStageData stage)
    {
        // The order matters: the last grade of a sea fight wins over a failure, and a failure over
        // the countdown.
        if (IsSeaFight && IsLastGrade) return Text(NoHigherGrade);
        if (HasFailed) return Text(stage.STRING2);
        if (stage.StageTargetSuccessTo == null) return Text(stage.STRING1);
        var left = (int)Math.Max(Battle.StageFinishTime - Scripts.serverTime, 0);
        return IsSeaFight ? SeaObjective(stage, left) : Format(stage.STRING1, left, GetDifText(Battle.Difficulty + 1));
    }

    /// <summary>The waves of this stage and the next grade. Null if the table lacks that grade.</summary>
    private static string? SeaObjective(MapStageData stage, int left)
    {
        if (stage.StageTarget is not [[_, var lastWave, ..], ..] || m_difficultyCount <= Battle.Difficulty)
            return Text(NoHigherGrade);
        // The first stage starts at wave 1, later ones after the last wave of the row before: with
        // 5 there and 10 here, the text gets 6 and 10. Without that row both numbers are 0.
        var (from, to) = Battle.CurrRealStage == 1 ? (1, lastWave)
            : LuaCallCS.MapStageTarget(stage.ID - 1) is [[_, var before, ..], ..] ? (before + 1, lastWave)
            : (0, 0);
        return HaidouGradeNewData.Get(Battle.Difficulty + 1) is { } next ? Format(stage.STRING1, left, from, to, Text(next.BattleGradeName)) : null;
    }

    private void ShowSeaBoss(MapStageData stage)
    {
        // Built once and then kept. A grade without a boss is entered as 0, so that grade n stays
        // at index n - 1.
        if (stage.StageTargetFailTo is [_, var born, ..])
            m_bossIdList ??= [.. Enumerable.Range(1, m_difficultyCount).Select(grade => BossOf(born, grade))];
        var boss = m_bossIdList?.ElementAtOrDefault(Battle.Difficulty - 1) ?? 0;
        // A boss without a table row is not remembered, so the next refresh tries it again.
        if (boss == _shownBoss || MonsterBaseData.Get(boss) is not { } row) return;
        _shownBoss = boss;
        m_seaBossName.Value = LuaCallCS.GetMonsterName(boss);
        SetTextureToArray(m_seaBossIcon, ItemIcons + row.Icon);
    }

    private static int BossOf(int born, int grade) => LuaCallCS.GetMapMonsterList(Scene.mapId, born, grade) is [[_, var boss, ..], ..] ? boss : 0;
}
