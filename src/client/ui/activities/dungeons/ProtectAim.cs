namespace Mirad;

/// <summary>The number of living enemies, and the maximum that the map allows.</summary>
internal sealed class ProtectAim : DungeonAim
{
    private readonly Text targetText;
    private readonly int m_maxMonsterNum;

    public ProtectAim(Transform page, MapsettingData map) : base(page)
    {
        (targetText, m_maxMonsterNum) = (page.At<Text>("target"), map.MonsterMax);
        Caption("target/Text", "Commonfb_Desc16");
        RefreshMonsterNumText();
    }

    /// <param name="leaving">The code of a monster that is about to be removed.</param>
    public void RefreshMonsterNumText(ulong leaving = 0)
    {
        var enemies = Scene.monsters.Count(monster =>
            monster.code != leaving && !monster.IsDead() && CombatUtils.IsEnemy(Scene.localPlayer, monster));
        targetText.Value = LuaCallCS.String2("Commonfb_Desc17", enemies, m_maxMonsterNum);
    }
}
