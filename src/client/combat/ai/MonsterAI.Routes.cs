/*
 * Walks monsters along the way points their configuration lists. No progress is stored: each step
 * takes the point nearest to the monster, so a walk resumes by itself after a fight. StartWalk
 * sets the walking speed, finds that point and lets the monster speak, then WalkOn picks the goal.
 * Escape sets the flag that turns EscapeCombat off and EscapeToWayPoint on.
 */
using MapElement;
using VeRazov;

namespace Mirad;

// Monsters that follow a route: guides, escorted monsters and fleeing ones.
public sealed partial class MonsterAI
{
    private List<int>? Route => cfgData?.WayPoint;

    private WayPointNode? GetWayPoint(Character? who) => who == null ? null : Scene.FindMonsterNearestWayPointDoNotStart(who.position, Route);

    /// <summary>The index of a way point in the route; -1 if it isn't part of it.</summary>
    private int GetCurIndex(int index) => Route?.IndexOf(index) ?? -1;

    /// <summary>The way point after this one; -1 at the end.</summary>
    private int GetNextIndex(int index) => GetCurIndex(index) + 1 is > 0 and var next && next < Route!.Count ? Route[next] : -1;

    private bool NomalToWayPoint(float dt)
    {
        if (Holds) return true;
        if (IsCanCombat()) return false;
        FriendToWayPoint();
        return true;
    }

    private bool PassivityToWayPoint(float dt)
    {
        if (Holds) return true;
        if (IsCanCombat()) return false;
        PassivityToWay();
        return true;
    }

    /// <summary>
    /// Doesn't look for enemies: after Escape(true) the monster walks on past them.
    /// </summary>
    private bool EscapeToWayPoint(float dt)
    {
        if (Holds) return true;
        if (!m_startEscape) return false;
        EscapeToWay();
        return true;
    }

    // Leads the player, and waits when the player falls behind.
    private void FriendToWayPoint()
    {
        if (StartWalk() is not { } here || GetWayPoint(Scene.localPlayer) is not { } players) return;
        // Both must hold: with the monster at point 5, the player nearest to point 4 and a radius
        // of 8, it waits at a distance of 10 but not at 7.
        if (players.index < here.index && Owner.GetDistance2d(Scene.localPlayer!.position) > cfgData!.WatchRadius)
            return;
        WalkOn(here, AtLeadersPoint, false);
    }

    private void PassivityToWay() => WalkOn(StartWalk(), AtPoint, true);

    private void EscapeToWay() => WalkOn(StartWalk(), AtPoint, false);

    private WayPointNode? StartWalk()
    {
        SetSpeed(cfgData?.SpeedRadius ?? 0);
        var here = GetWayPoint(Owner);
        if (here != null) CheckChat(here);
        return here;
    }

    private void WalkOn(WayPointNode? here, float near, bool passivity)
    {
        if (here == null) return;
        var arrived = Owner.GetDistance2d(here.pos) <= near;
        // On arrival the next point is ordered even while the monster still moves, so it needn't
        // stop. Between points it isn't near enough to either, and the running move is left alone;
        // a monster that stands is sent to the nearest point.
        if (arrived && Scene.FindMonsterWayPointById(GetNextIndex(here.index)) is { } next) MoveToPoint(next.pos, passivity);
        else if (!Owner.IsMoveState()) MoveToPoint(here.pos, passivity);
    }

    /// <param name="passivity">Monsters out of sight are moved to the point at once.</param>
    private void MoveToPoint(Vector3 point, bool passivity)
    {
        var jumps = passivity && !CameraManager.Instance.GetViewFrustum().IntersectsWithoutBoxTest(Owner.LogicBodyBounds);
        if (jumps) Owner.SetPosition(point.GetTerrainPosition(), true);
        else CreateMoveAction(point);
    }

    private void CheckChat(WayPointNode point)
    {
        var place = GetCurIndex(point.index) + 1;
        // Add comes last, so a place is used up only once the monster is close. A place of 0 means
        // the point isn't in the route.
        if (place < 1 || Owner.GetDistance2d(point.pos) >= TalkDistance || !m_chated.Add(place)) return;
        // At the second point of its route, a monster with dataId 1203 looks for the row 1203_2.
        if (MonsterChatData.Get($"{Owner.dataId}_{place}") is not { } row || Owner.transform.OrNull() is not { } body)
            return;
        var line = TextManager.Instance.GetStringByName(row.StringID);
        PopDialogManager.Instance.TryGetFreeText(body.GameObject, Owner.code, line, Color.White, TalkSeconds);
    }

    /// <summary>Flees along its route, or stops fleeing.</summary>
    public void Escape(bool start)
    {
        m_startEscape = start;
        Owner.BaseSpeed = 1;
        if (!start || cfgData is not { } row) return;
        BattleUIManager.Instance.StartEscape((Monster)Owner);
        SetSpeed(row.SpeedRadius);
    }
}
