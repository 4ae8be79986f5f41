/*
 * Cuts a boss's route into sections that end at its fighting places and at the last way point, and
 * moves a slider along them. Each StartEscape enters the next section, and the first one also
 * reads the route and places the dots. Update then follows the boss until StartCounterAttack or
 * EscapeSuccess stops it. The calls must keep the order of the route, as m_index simply counts
 * them.
 */
using MapElement;
using VeRazov;

namespace Mirad;

/// <summary>A fleeing boss: a progress bar for its route, with a dot for each place where it stops to fight.</summary>
internal sealed class EscapeAim : DungeonAim
{
    private const float BarWidth = 236, MinShown = 0.05f;
    private const string State = "Panel/Panel/BossHead/Text";

    private readonly Slider m_proSlider;
    private readonly RowList m_pointGrid;

    // The ends of the route's sections.
    private readonly List<Vector2> m_pointList = [];
    /// <summary>
    /// Where the current section began: the route's start at first, then the place of the last
    /// counterattack.
    /// </summary>
    private Vector2 m_curCounterAttackPos;
    private int m_index = -1;
    private Monster? m_curBoss;
    private bool m_startUpdate;

    public EscapeAim(Transform page) : base(page)
    {
        m_proSlider = page.At<Slider>("Panel/Background/Slider");
        m_pointGrid = new RowList(page.At("Panel/PointGrid/Node"));
        Caption("target", "Commonfb_Desc9");
        Caption("target/Text", "Commonfb_Desc12");
        page.At("Panel").Show(false);
    }

    /// <summary>The boss starts the next section of its route.</summary>
    public void StartEscape(Monster monster)
    {
        if (MonsterBaseData.Get(monster.dataId) is not { } data) return;
        if (++m_index == 0) InitData(monster, data);
        Caption(State, "Commonfb_Desc18");
        SetHeadPos();
        m_startUpdate = true;
    }

    public void StartCounterAttack(int point)
    {
        if (Place(point) is not { } place) return;
        Caption(State, "Commonfb_Desc19");
        (m_curCounterAttackPos, m_startUpdate) = (place, false);
    }

    public void EscapeSuccess()
    {
        SetHeadPos();
        Caption(State, "Commonfb_Desc20");
        m_startUpdate = false;
    }

    public override void Update()
    {
        if (m_startUpdate) SetHeadPos();
    }

    private static Vector2? Place(int wayPoint) =>
        Scene.FindMonsterWayPointById(wayPoint) is { } point ? new Vector2(point.pos.x, point.pos.z) : null;

    private void InitData(Monster monster, MonsterBaseData data)
    {
        Page.Write("target/Text", LuaCallCS.String1("Commonfb_Desc10", LuaCallCS.String0(data.Name)));
        Caption("Panel/Panel/Text", "Commonfb_Desc12");
        // Without a route or a known first place, the panel stays hidden and m_curBoss null, which
        // makes SetHeadPos do nothing.
        if (data.WayPoint is not [var first, ..] route || Place(first) is not { } start) return;
        (m_curBoss, m_curCounterAttackPos) = (monster, start);
        FillPoint(monster, route[^1]);
        // The last point is the route's end and gets no dot. Without points the count is -1 and
        // FillNode returns.
        FillNode(m_pointList.Count - 1);
        BattleUIScene.LoadHeadIcon(Page.At<RawImage>("Panel/Panel/BossHead/Mask/Head"), data.Icon);
        Page.At("Panel").Show(true);
    }

    /// <summary>
    /// Way points that the scene doesn't know are dropped. The order of the AI rules becomes the
    /// order of the sections.
    /// </summary>
    private void FillPoint(Monster monster, int lastWayPoint) =>
        m_pointList.AddRange(Stands(monster).Append(lastWayPoint).Select(Place).OfType<Vector2>());

    /// <summary>The way points at which the boss's AI rules make it fight.</summary>
    private static IEnumerable<int> Stands(Monster boss)
    {
        foreach (var rules in Scene.GetSceneObject?.OfType<AITrigger>() ?? [])
        {
            if (CharacterUtils.GenerateCode(rules.m_characterID, ObjectType.Monster) != boss.code) continue;
            foreach (var rule in rules.m_data)
            {
                if (rule.type == EAITriggerType.WayPointInBattle && int.TryParse(rule.active, out var point))
                    yield return point;
            }
        }
    }

    private void FillNode(int count)
    {
        if (count < 0) return;
        for (var i = 0; i < count; i++) m_pointGrid.Add();
        var grid = Page.At<GridLayoutGroup>("Panel/PointGrid");
        // Three dots make four sections of 236 / 4 = 59. The cell's own width is taken off, as
        // spacing is the gap between cells.
        grid.Spacing = new Vector2(BarWidth / (count + 1) - grid.CellSize.x, 0);
    }

    private void SetHeadPos()
    {
        if (m_curBoss == null || m_curBoss.IsDead() || m_index >= m_pointList.Count) return;
        var target = m_pointList[m_index];
        var leg = Vector2.Distance(m_curCounterAttackPos, target);
        // With a leg of 40 and 10 to go, covered is 0.75, and in the second of four sections the
        // slider gets 1.75 / 4, about 0.44. Min holds covered at 0 while the boss is farther from
        // the target than the leg is long.
        var covered = leg > 0 ? 1 - Math.Min(leg, Vector2.Distance(m_curBoss.position2d, target)) / leg : 1;
        m_proSlider.Value = Math.Max(MinShown, (m_index + covered) / m_pointList.Count);
    }
}
