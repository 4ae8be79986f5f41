using MapElement;
using VeRazov;

namespace Mirad;

// Monsters that walk a route: to lead the player, to be escorted, or to flee.
public sealed partial class MonsterAI
{
    private List<int>? Route => cfgData?.WayPoint;

    private WayPointNode? NearestOnRoute(Character? who) => who == null ? null : Scene.FindMonsterNearestWayPointDoNotStart(who.position, Route);

    private WayPointNode? After(WayPointNode point)
    {
        int place = Route?.IndexOf(point.index) ?? -1;
        return place >= 0 && place + 1 < Route!.Count ? Scene.FindMonsterWayPointById(Route[place + 1]) : null;
    }

    private bool NomalToWayPoint(float dt)
    {
        if (Holds) return true;
        if (IsCanCombat()) return false;
        if (StartWalk() is not { } here || NearestOnRoute(Scene.localPlayer) is not { } players) return true;
        // It leads, and waits for whoever falls behind.
        if (players.index < here.index && Owner.GetDistance2d(Scene.localPlayer!.position) > cfgData!.WatchRadius) return true;
        WalkOn(here, AtLeadersPoint, false);
        return true;
    }

    private bool PassivityToWayPoint(float dt)
    {
        if (Holds) return true;
        if (IsCanCombat()) return false;
        if (StartWalk() is { } here) WalkOn(here, AtPoint, true);
        return true;
    }

    private bool EscapeToWayPoint(float dt)
    {
        if (Holds) return true;
        if (!m_startEscape) return false;
        if (StartWalk() is { } here) WalkOn(here, AtPoint, false);
        return true;
    }

    private WayPointNode? StartWalk()
    {
        SetSpeed(cfgData?.SpeedRadius ?? 0);
        var here = NearestOnRoute(Owner);
        if (here != null) CheckChat(here);
        return here;
    }

    private void WalkOn(WayPointNode here, float near, bool unseenAtOnce)
    {
        if (Owner.GetDistance2d(here.pos) <= near && After(here) is { } next) MoveToPoint(next.pos, unseenAtOnce);
        else if (!Owner.IsMoveState()) MoveToPoint(here.pos, unseenAtOnce);
    }

    private void MoveToPoint(Vector3 point, bool unseenAtOnce)
    {
        bool jumps = unseenAtOnce && !CameraManager.Instance.GetViewFrustum().IntersectsWithoutBoxTest(Owner.LogicBodyBounds);
        if (jumps) Owner.SetPosition(point.GetTerrainPosition(), true);
        else CreateMoveAction(point);
    }

    private void CheckChat(WayPointNode point)
    {
        int place = (Route?.IndexOf(point.index) ?? -1) + 1;
        if (place < 1 || Owner.GetDistance2d(point.pos) >= TalkDistance || !m_chated.Add(place)) return;
        if (MonsterChatData.Get($"{Owner.dataId}_{place}") is not { } row || Owner.transform.OrNull() is not { } body) return;
        string line = TextManager.Instance.GetStringByName(row.StringID);
        PopDialogManager.Instance.TryGetFreeText(body.GameObject, Owner.code, line, Color.White, TalkSeconds);
    }

    /// <summary>Flees along its route, or stops fleeing.</summary>
    public void Escape(bool start)
    {
        m_startEscape = start;
        Owner.BaseSpeed = 1;
        if (!start || cfgData is not { } row) return;
        BattleUIManager.Instance.StartEscape((Monster)Owner);
        Owner.BaseSpeed = row.SpeedRadius / 100f / Owner.Speed;
    }
}
