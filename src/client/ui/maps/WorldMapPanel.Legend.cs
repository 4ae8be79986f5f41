/*
 * Chooses the legend for the current type of map when the panel is set up. InitMapDesc, called
 * from InitBattleUI, walks s_legends and hides each group whose type doesn't match. The matching
 * group gets its own rows followed by those of s_sides; a type without an entry shows neither a
 * group nor the title.
 */
namespace Mirad;

// The legend, on the types of maps that have one.
public sealed partial class WorldMapPanel
{
    private static readonly (string Row, string Key)[] s_sides = [("YourenLogo", "BranchAuto2281"), ("DirenLogo", "BranchAuto1475"),
        ("ZijiLogo", "BranchAuto1462")];
    private static readonly (string Row, string Key) s_team = ("Duiyou", "BranchAuto2284"), s_teamInTheWild = ("Monster", "BranchAuto2284");

    /// <summary>
    /// Static fields are initialised in the order of the text, so s_team and s_teamInTheWild must
    /// stay above this table; below it, their rows would be copied in with null names.
    /// </summary>
    private static readonly (EMapAI Map, string Group, (string Row, string Key)[] Rows)[] s_legends =
    [
        (EMapAI.BattleField, "BattleField", [("BossLogo", "BranchAuto2279"), ("XGLogo", "BranchAuto1461"), s_team]),
        (EMapAI.Manor, "Manor", [("CM", "BranchAuto2285"), ("ZHUZI", "BranchAuto2286"), s_team]),
        (EMapAI.WildMap, "WildAuto", [("BossLogo", "BranchAuto2287"), ("XGLogo", "BranchAuto2288"), s_teamInTheWild]),
        (EMapAI.Melee, "Melee", [s_teamInTheWild]),
        (EMapAI.Arena3v3, "Fight", [("Tianlong", "BranchAuto2289"), ("Fenghuang", "bounty10065"), ("Qilin", "BranchAuto2291")]),
        (EMapAI.Heavy, "Heavy", [("XGLogo", "BranchAuto1461"), s_team]),
    ];

    [Child(Box + "Desc")] private readonly Transform _legends = null!;
    [Child(Box + "ExampleTitle")] private readonly GameObject m_exampleTitle = null!;
    [Child(Box + "ExampleTitle")] private readonly Text m_exampleTitleText = null!;

    private void InitMapDesc()
    {
        m_exampleTitle.SetActive(s_legends.Any(static legend => legend.Map == Scene.currentMapAI));
        foreach (var (map, group, rows) in s_legends)
        {
            _legends.At(group).Show(map == Scene.currentMapAI);
            if (map != Scene.currentMapAI) continue;
            // In a melee, for instance, this writes Melee/Monster/Text and then the texts of the
            // three sides.
            foreach (var (row, key) in rows.Concat(s_sides)) _legends.Write($"{group}/{row}/Text", Text(key));
        }
    }
}
