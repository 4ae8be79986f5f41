using Common;
using Mirad;
using Mirad.Maths;
using Network.Messages;
using ZuzOzidi;

namespace VeRazov;

/// <summary>Creates move commands from paths, and checks whether characters block each other.</summary>
public static class NetCmdUtils
{
    /// <summary>Seconds.</summary>
    public const float MaxMoveToPeriod = 60, MaxActionPeriod = 30;
    /// <summary>The squared distance below which two points of a path count as one.</summary>
    public const float Epsilon_DisSq = 1e-7f;

    /// <summary>The path from a message; the list comes from the pool of paths, and the caller has to return it.</summary>
    public static List<Vector2> GetMoveInfoPathList(GS2U_MoveInfo msg)
    {
        var path = Path2dPool.sharedInstance.Allocate(msg.m_posInfos?.Count ?? 0)!;
        foreach (var point in msg.m_posInfos ?? []) path.Add(new Vector2(point.m_x / 100f, point.m_y / 100f));
        return CheckPath(ref path, true);
    }

    /// <summary>The path without consecutive duplicate points.</summary>
    /// <param name="usePool">Both lists belong to the pool of paths.</param>
    public static List<Vector2> CheckPath(ref List<Vector2>? path, bool usePool)
    {
        var cleaned = usePool ? Path2dPool.sharedInstance.Allocate(path!.Count)! : new List<Vector2>(path!.Count);
        cleaned.Add(path[0]);
        for (var i = 1; i < path.Count; i++)
            if ((path[i] - path[i - 1]).LengthSquared >= Epsilon_DisSq) cleaned.Add(path[i]);
        if (usePool) Path2dPool.sharedInstance.Free(ref path);
        return cleaned;
    }

    public static ActionCmd CreateMoveAction(List<Vector2> pos)
    {
        var action = ActionCmd.New();
        ActionCmdEx.SetId(action, EActionCmdId.Move);
        action.m_period = action.m_overTime = MaxMoveToPeriod;
        WritePath(action, pos, 0);
        return action;
    }

    /// <summary>Writes the arguments of a move: the number of points, the points, and the height above the ground.</summary>
    public static void WritePath(DataPayload payload, List<Vector2> path, float height)
    {
        var data = payload.CreateWriter().Write(path.Count);
        foreach (var point in path) data.Write(point);
        data.Write(height);
    }

    /// <summary>Puts the entity on the ground there.</summary>
    public static void InitStartPose(Entity entity, float startX, float startZ) => entity.RayCastToGroundXOZ(new Vector2(startX, startZ));

    public static bool IsMovingAction(EActionCmdId id) => id == EActionCmdId.Move;

    public static bool IsMoveAction(ActionCmd action) => IsMovingAction(ActionCmdEx.GetId(action));

    /// <summary>The first living enemy in the way, one step ahead. On crowded maps nobody blocks anybody.</summary>
    /// <param name="containNormal">Include ordinary monsters, not only bosses and goblins.</param>
    public static Character? CheckCollide(Character owner, Vector2 dir, bool containNormal, float offset)
    {
        if (CombatUtils.IsMutilMap()) return null;
        foreach (var code in owner.GetTargetList((int)Force.Enemy))
        {
            if (GameSceneManager.Instance.FindEntity(code) is not Character enemy || enemy.IsDead()) continue;
            if (!containNormal && enemy.IsMonster() && !enemy.IsMonsterBoss() && enemy is not Monster { IsMonsterGoblin: true })
                continue;
            if (CheckCollide(owner, enemy, dir, offset)) return enemy;
        }
        return null;
    }

    public static bool CheckCollide(Character owner, Character? tar, Vector2 dir, float offset) =>
        tar != null && !tar.IsDead() && Meet(owner, owner.position2d + dir * offset, tar, tar.position2d);

    /// <summary>Is each point outside the other's radius?</summary>
    public static bool CheckCollide(float ownerRadius, Vector2 pos, float tarRadius, Vector2 tarPos)
    {
        var distance = Vector2.Distance(pos, tarPos);
        return distance > tarRadius && distance > ownerRadius;
    }

    /// <summary>Would both fit there without touching?</summary>
    public static bool CheckCollide(Character owner, Vector2 pos, Character tar, Vector2 tarPos) =>
        CombatUtils.IsMutilMap() || !Meet(owner, pos, tar, tarPos);

    private static bool Meet(Character owner, Vector2 pos, Character tar, Vector2 tarPos) =>
        Math2d.CollisionTest(new Math2d.Circle(tarPos, tar.CollideRadius), new Math2d.Circle(pos, owner.CollideRadius));
}
