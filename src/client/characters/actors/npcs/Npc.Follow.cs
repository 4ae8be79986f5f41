/*
 * Moves a task NPC through the states of EFollowState. ReFreshTaskNpcState switches between Normal
 * and Follow as the tasks change, OnTaskComplete starts the way back, and WalkBack ends it with
 * Finish. UpdateFollow does the walking, either behind the local player or towards the home that
 * was stored when the task was completed.
 */
using Common;
using MapElement;
using Mirad;
using Mirad.Engine;
using Mirad.Maths;
using ZuzOzidi;

namespace VeRazov;

// Some NPCs follow the player during their task, and walk home afterwards.
public partial class Npc
{
    /// <summary>
    /// The order matters: comparisons with Follow treat Back and Finish as later states that a
    /// change of tasks can't undo.
    /// </summary>
    public enum EFollowState { Normal, Follow, Back, Finish }

    private const int IsHomeAgain = 2;
    private const float FallBehind = 3, CloseEnough = 0.5f, Hurry = 5, TooFar = 8;

    private sealed partial class NpcLife
    {
        public EFollowState Following;
        public bool FallsBehind;
        public Transform? Home;
    }

    private bool IsFollowing => _npcLife.Following is EFollowState.Follow or EFollowState.Back;

    private static Player? Host => GameSceneManager.Instance.localPlayer;

    private void InitFollow()
    {
        if (GameSceneManager.Instance.GetTaskNpcState((uint)dataId) == IsHomeAgain) _npcLife.Following = EFollowState.Finish;
        ReFreshTaskNpcState();
    }

    /// <summary>The tasks have changed.</summary>
    public void ReFreshTaskNpcState()
    {
        if (NpcData is not { type: TaskFollower } row || _npcLife.Following > EFollowState.Follow) return;
        // Falls back to Normal first, so that an NPC whose task is no longer in the list stops
        // following.
        _npcLife.Following = EFollowState.Normal;
        // Comparing with true also covers a row without a list, where the result is null.
        if (row.follow_task?.Contains(TaskManager.Instance.GetCurrentTaskID()) != true) return;
        Speed = row.speed;
        _npcLife.Following = EFollowState.Follow;
        UserModelLOD = ModelLODLevel.Default;
    }

    public void OnTaskComplete(int taskID)
    {
        if (NpcData is not { type: TaskFollower } row || _npcLife.Following > EFollowState.Follow || row.back_task != taskID)
            return;
        _npcLife.Home = GetNpcStubTransform();
        _npcLife.Following = EFollowState.Back;
    }

    private Transform? GetNpcStubTransform()
    {
        foreach (var o in GameSceneManager.Instance.GetSceneObject ?? [])
            if (o != null && o.GetElementType() == ESceneElementType.NpcStub && o.m_dataId == dataId)
                return o.Transform;
        // Without a stub its present place is its home, so WalkBack finds no nearer point and
        // finishes at once.
        return transform;
    }

    private void UpdateFollow()
    {
        if (_npcLife.Following == EFollowState.Back) WalkBack();
        else if (Host is { } host) WalkBehind(host);
    }

    private void WalkBehind(Player host)
    {
        // Two distances keep it from starting and stopping all the time: it sets off when the
        // player is more than 3 away and only stops within 0.5 of its target.
        if (host.GetDistance2d(position) > FallBehind) _npcLife.FallsBehind = true;
        SetSimpleStaticShadowUpdatePosition(true);
        if (!_npcLife.FallsBehind) return;
        var target = GetTargetPos(host);
        var left = GetDistance2d(target);
        // At 6 from the target it hurries at 1.5, and at 4 it walks at 1. Beyond 8 it is put on
        // the ground at the target instead, and the speed stays as it was.
        if (left > TooFar) RayCastToGround(target);
        else BaseSpeed = left > Hurry ? 1.5f : 1;
        CreateMoveAction(target);
        if (GetDistance2d(target) < CloseEnough) _npcLife.FallsBehind = false;
        UpdateSpecial();
    }

    // A gesture that began while walking has ended.
    private void UpdateSpecial()
    {
        if (IsInState(EntityState.Move) && animation is { } clips && !clips.IsLoop() && clips.IsPlayEnd())
            PlayAnimation("run", WrapMode.Loop);
    }

    private void WalkBack()
    {
        var home = _npcLife.Home;
        var root = transform;
        // If either transform is gone, it counts as home, since there is nothing to walk to or to
        // move.
        if (home == null || root == null)
        {
            _npcLife.Following = EFollowState.Finish;
            return;
        }
        // Asked again at each update. When walking brings no gain, the NPC stops and is set
        // exactly on its home.
        if (ComesNearer(home.Position)) return;
        m_actionController?.StopAction();
        m_stateAutomat?.RequestTransitionTo((uint)EntityState.Idle);
        KivoUtils.CopyTransformRT(home, root);
        _npcLife.Following = EFollowState.Finish;
    }

    // Its home may be on blocked ground, such as beside a stall. Then it is there where the way ends.
    private bool ComesNearer(Vector3 home)
    {
        if (!SearchPath(home, 0, true, out var path)) return false;
        // Compares the distance to home now with the distance from the end of the path. At 10 from
        // home, with a path that ends 1 before it, the gain is 9 and it walks; at the end of that
        // path the gain is 0 and it stops.
        var nearer = GetDistance2d(home) - Vector2.Distance(path![^1], new Vector2(home.x, home.z)) > 0.1f;
        if (nearer) MoveTo(path, 0);
        // The path comes from a pool and is returned whether or not it was walked, but only after
        // MoveTo has used it.
        Path2dPool.sharedInstance.Free(ref path);
        return nearer;
    }

    private Vector3 GetTargetPos(Player host)
    {
        // One unit behind the player, in the player's own space.
        var behind = host.transform!.TransformPoint(new Vector3(0, 0, -1));
        var navigator = GameSceneManager.Instance.navigator;
        // Without a navigator the place can't be checked and is taken as it is.
        if (navigator == null || !navigator.IsBlocked(behind.x, behind.z, true)) return behind;
        var spare = host.transform.TransformPoint(host.AIManager?.GetHoleEx(this) ?? Vector3.Zero);
        // If the spare place is blocked too, the NPC's own position is the target, so it stays
        // where it is.
        return navigator.IsBlocked(spare.x, spare.z, true) ? position : spare;
    }

    private void CreateMoveAction(Vector3 target) => WalkTo(target);
}
