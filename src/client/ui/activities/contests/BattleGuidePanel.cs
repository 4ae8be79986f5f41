/*
 * Lists places in one of two groups of rows and sends the local player to the one that is clicked.
 * In the arena, UpdateArea makes a FightAreaObject for each area the server names and passes it
 * every later state, while UpdateFightState reveals the group once the fight runs. In a heaven,
 * InitHeavyGuide builds its rows from the map's teleport triggers and reveals them at once. Both
 * groups are hidden by InitBattleUI, which must come first because it also creates the row lists.
 * All walking goes through WalkTo.
 */
using Network.Messages;
using ZuzOzidi;

namespace Mirad;

/// <summary>Buttons that walk to a place: the areas of the arena with their owners, or the gates of a heaven.</summary>
public sealed class BattleGuidePanel : FightAreaPanel
{
    [Child("Panel")] private readonly GameObject m_uiPanel = null!;
    [Child("Panel/Fight")] private readonly Transform m_fightMap = null!;
    [Child("Panel/Fight/panel/ObjectGroup/Item")] private readonly Transform m_fightItem = null!;
    [Child("Panel/Heavy")] private readonly GameObject m_heavy = null!;
    [Child("Panel/Heavy/ObjectGroup/Item")] private readonly Transform m_heavyItem = null!;

    /// <summary>
    /// Keyed by the area's m_dataID, so a later list updates the existing rows, whatever its order.
    /// An area that is absent from a later list keeps its row.
    /// </summary>
    private readonly Dictionary<int, FightAreaObject> m_fight = [];
    private RowList m_fightGroup = null!, m_heavyGroup = null!;
    private List<CroFightRingArea>? m_areas;

    protected override void InitBattleUI()
    {
        Captions("Panel/Fight/panel/", ("Text (2)", "BranchAuto2853"), ("Name/Text", "BranchAuto2440"), ("Des", "KF_Text48"));
        (m_fightGroup, m_heavyGroup) = (new(m_fightItem), new(m_heavyItem));
        Scripts.CallPushWithVoid("CommonUI.BattInfoSwitch", m_fightMap.At("switchBtn"), m_fightMap.At("panel"));
        m_fightMap.Show(false);
        m_heavy.SetActive(false);
        m_uiPanel.SetActive(false);
    }

    public void UpdateFightState(EFightState state)
    {
        // Other states change nothing, so the panel stays visible after the fight has ended.
        if (state != EFightState.Fight) return;
        m_fightMap.Show(true);
        m_uiPanel.SetActive(true);
    }

    public void UpdateArea(List<CroFightRingArea>? areas)
    {
        // Kept before the checks, since PlayerMoveToFight looks up its index in this list. A null
        // list turns that method off.
        m_areas = areas;
        if (areas == null || Scene.currentMapAI != EMapAI.Arena3v3) return;
        foreach (var area in areas)
        {
            if (!m_fight.TryGetValue(area.m_dataID, out var fightObj))
                m_fight[area.m_dataID] = fightObj = new FightAreaObject(this, m_fightGroup.Add(), area.m_dataID);
            fightObj.Show(area);
        }
    }

    /// <param name="index">The index in the server's last list; the first area if it is out of range.</param>
    public void PlayerMoveToFight(int index)
    {
        // With three areas, index 5 or -1 finds nothing and falls back to the first. A null or
        // empty list does not match the pattern, so the player stays put.
        if (m_uiPanel.ActiveSelf && m_areas is [var first, ..])
            WalkTo(FightRing.GetAreaPos((m_areas.ElementAtOrDefault(index) ?? first).m_dataID));
    }

    public void InitHeavyGuide()
    {
        // A repeated call would otherwise add the same gates again.
        m_heavyGroup.Clear();
        foreach (var gate in Scene.GetTeleportTrigger().Where(trigger => trigger.InMsgId == MessageId.Teleport))
        {
            var row = m_heavyGroup.Add();
            // Read once, while the row is built. The variable belongs to this pass of the loop, so
            // each button keeps its own gate.
            var place = gate.Transform.Position;
            // Only the part before the first comma of the first argument counts: "2,7" gives "2"
            // and so BranchAuto1404.
            row.Write("Object/Label", Text(gate.m_inArgs?.FirstOrDefault()?.Split(',')[0].Trim() switch
            {
                "1" => "BranchAuto1403",
                "2" => "BranchAuto1404",
                "3" => "BranchAuto1405",
                _ => "",
            }));
            // Targets lie on the ground plane, so the height y is dropped and z becomes the second
            // coordinate.
            row.At<Button>("Object").Clicked.Add(() => WalkTo(new Vector2(place.x, place.z)));
        }
        m_heavy.SetActive(true);
        m_uiPanel.SetActive(true);
    }

    private static void WalkTo(Vector2 place) => Scene.localPlayer?.SetMoveTarget(place, null);

    /// <summary>An area's row; also updates the area on the ground and on the maps.</summary>
    private sealed class FightAreaObject
    {
        private readonly Transform _row;
        private readonly CaptureBar _bar;
        /// <summary>
        /// No camp has the number -1, so the first Show finds a change and draws even an unowned
        /// area with no progress.
        /// </summary>
        private int m_ownerCamp = -1, m_progressCamp = -1;
        private uint m_progress;

        public FightAreaObject(BattleGuidePanel panel, Transform row, int area)
        {
            _row = row;
            _bar = new CaptureBar(panel, row.At<Image>("Object/Hp/heroHp"), ["Atlas03/03_KF_Back003", "Atlas03/03_KF_Back002"]);
            row.Write("Object/Label", FightRing.GetDragonName(area));
            row.At<Button>("Object").Clicked.Add(() => WalkTo(FightRing.GetAreaPos(area)));
        }

        public void Show(CroFightRingArea area)
        {
            // Both comparisons need the values of the previous call, so the fields are overwritten
            // only at the end. The owner's icon, label and map mark are redrawn only when the
            // owner changes.
            if (area.m_groupID != m_ownerCamp) UpdateGuideUI(area.m_dataID, area.m_groupID);
            if (area.m_progress != m_progress || area.m_progressGroupID != m_progressCamp)
                FightRing.UpdateFillSceneVFX(area);
            _bar.Show(area);
            (m_ownerCamp, m_progressCamp, m_progress) = (area.m_groupID, area.m_progressGroupID, area.m_progress);
        }

        private void UpdateGuideUI(int area, int group)
        {
            var side = FightRing.SideOf(group);
            FightRing.ShowOwner(_row.At<Image>("Object"), side, area);
            // Group 0 is tested first, so an unowned area is never labelled as the player's own.
            // Without a local player, an owned area gets the label of the other camp.
            _row.Write("Object/Image/Label", Text(group == 0 ? "BranchAuto1400" : Scene.localPlayer?.CampId == group ? "BranchAuto1401"
                : "BranchAuto1402"));
            Manager.FillMapFightArea(area, FightRing.GetAreaPos(area), (int)side);
            if (group == 0) FightRing.ShowUnowned(area);
        }
    }
}
