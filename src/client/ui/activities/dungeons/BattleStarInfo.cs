/*
 * Ties a StarList to the grid: the callback given at creation picks the bright or grey sprite for
 * a star, and UpdateData passes the refresh on. InitBattleUI must have run before, as it creates
 * the list.
 */
namespace Mirad;

/// <summary>Shows only the stars of a dungeon. Added by templates.</summary>
public sealed class BattleStarInfo : ActivityPanel
{
    private const string STAR_LIGHT_RESPATH = "GongYongUI/GY_FBStar1", STAR_GREY_RESPATH = "GongYongUI/GY_FBStar2";

    [Child("BattleStarInfo/GradeInfo")] private readonly Button m_gradeInfoDetailButton = null!;
    [Child("BattleStarInfo/GradeInfo/m_grid")] private readonly Transform _grid = null!;

    private StarList _stars = null!;

    protected override void InitBattleUI() => _stars = new StarList(_grid, false, Color.White,
        (star, lit) => SpriteLoader.SetSprite(StarList.Picture(_grid, star), lit ? STAR_LIGHT_RESPATH : STAR_GREY_RESPATH));

    public void UpdateData() => _stars.UpdateData();

    protected override void OnDisabled()
    {
        base.OnDisabled();
        // Handlers on this button last only until the panel is disabled.
        m_gradeInfoDetailButton.Clicked.Clear();
    }
}
