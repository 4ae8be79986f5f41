using Common;
using Mirad;
using Mirad.Engine;
using Mirad.Maths;

namespace VeRazov;

// The player's direction when entering a map, and its automatic walks.
public partial class LocalPlayer
{
    private List<short>? m_curAutoWayList;

    /// <summary>Walks without the control pad.</summary>
    internal bool IsLed { get; private set; }

    /// <summary>Index of the next point in the current route.</summary>
    public int CurAutoWayIndex;
    public bool isInCircleState;

    /// <summary>The map's route for automatic players.</summary>
    public List<short>? CurAutoWayList
    {
        get => m_curAutoWayList ?? GameSceneManager.Instance.mapsettingData?.AutoWayPoints;
        set => m_curAutoWayList = value;
    }

    public override void EnterSceneInit()
    {
        SetFlag(ECharacterFlag.UseHighQualityModel, false);
        InitPlayerDirection();
        DirtyAllSkin();
        if (GameSceneManager.Instance.mapsettingData?.AutoWayPoints != null)
        {
            ReachWayPoint -= AutoMoveWayPoint;
            ReachWayPoint += AutoMoveWayPoint;
            AutoMoveWayPoint(-1);
        }
        if (!IsOnMount()) InitStateAutomat((uint)EntityState.Begin);
        m_guard?.EnterSceneInit();
        m_pet?.EnterSceneInit();
        ActiveMaterials(_life.VisualType, true);
    }

    /// <summary>Faces along the route, or the camera in a city.</summary>
    public override void InitPlayerDirection()
    {
        var scene = GameSceneManager.Instance;
        if (scene.navigator == null || scene.mapsettingData == null) return;
        if (scene.mapsettingData.Type != (int)ESceneMapType.GamePlay) FaceCamera();
        else base.InitPlayerDirection();
    }

    public void FaceCamera()
    {
        var camera = CameraManager.Instance.mainCamera;
        if (camera != null) LookAtPosition(camera.Transform.Position);
    }

    /// <summary>False for the dead, and for those who are being driven.</summary>
    public bool CanWalk => !IsDead() && !IsDriven;

    public bool IsDriven => IsOnConvoyCar() || MarryCruiseManager.Instance.IsLocalPlayerCurising();

    /// <summary>Walks to a ground point. A newer target replaces this one, and its callback is then never called.</summary>
    /// <param name="callback">Called once when the walk ends, whether or not it succeeded.</param>
    public bool SetMoveTarget(Vector2 target, Action? callback)
    {
        if (!CanWalk)
        {
            LuaConfigManager.Instance.ShowPopupText(LuaCallCS.String0("NoRoad1"));
            return false;
        }
        if (IsJumpState()) return false;
        GiveControlPadBack();
        // The player now goes elsewhere than the game was leading it.
        if (HasFlag(ECharacterFlag.PathFinding)) EndPathFinding();
        if (GuildCampAiManager.Instance.IsAwaited) GuildCampAiManager.Instance.CancelBBQ();
        if (LocalAI?.SetMoveTarget(target, callback) == true) return true;
        LuaConfigManager.Instance.ShowPopupText(LuaCallCS.String0("Divizezi_team50"));
        return false;
    }

    /// <summary>Walks to a ground point without the control pad, which comes back when this walk ends or another one replaces it.</summary>
    /// <returns>False when there is no path.</returns>
    public bool LeadTo(Vector2 target)
    {
        actionCmdController?.StopAction();
        if (!SetMoveTarget(target, GiveControlPadBack)) return false;
        IsLed = true;
        ShowControlPad(false);
        return true;
    }

    private void GiveControlPadBack()
    {
        if (!IsLed) return;
        IsLed = false;
        ShowControlPad(true);
    }

    private static void ShowControlPad(bool show) => SinglePanelManger.Instance.inputControlPanel.OrNull()?.GameObject.SetActive(show);

    /// <param name="distance">How near the player has to get for the function to be called; 0 for the player's own reach.</param>
    public void SetMoveTargetForLua(Vector3 target, LuaFunction? function, float distance)
    {
        var point = new Vector2(target.x, target.z);
        if (distance == 0) distance = LogicBodyRadius + 2;
        SetMoveTarget(point, () =>
        {
            if (Vector2.Distance(position2d, point) < distance) function?.Tell();
        });
    }

    public void SetMoveTargetForLua(float x, float y, float z, LuaFunction? function, float distance) =>
        SetMoveTargetForLua(new Vector3(x, y, z), function, distance);

    /// <summary>Ends an automatic walk where the player stands. Its callback is never called.</summary>
    public void StopWalk()
    {
        GiveControlPadBack();
        EndPathFinding();
        // Moving to the current position replaces any other movement. On the way into a map that would be its place on the last one.
        if (GameSceneManager.Instance.HasArrived && CanWalk && !IsJumpState()) LocalAI?.SetMoveTarget(position2d, null);
    }

    public void ClearMoveTarget()
    {
        LocalAI?.ClearMoveTarget();
        EndPathFinding();
    }

    /// <summary>The game no longer leads the player; a walk itself goes on.</summary>
    public void EndPathFinding()
    {
        SetFlag(ECharacterFlag.PathFinding, false);
        UIVFXManager.Instance.StopPathFindingVFX();
    }

    public void StartTeleport() => LocalAI?.StartTeleport();

    public void TeleportSuccess() => LocalAI?.TeleportSuccess();

    /// <summary>The player has reached a point of its route; -1 starts the map's route.</summary>
    public void AutoMoveWayPoint(int index)
    {
        var map = GameSceneManager.Instance.mapsettingData;
        if (index == -1)
        {
            // Progress on the last map's route means nothing on this one.
            (m_curAutoWayList, CurAutoWayIndex, isInCircleState) = (map?.AutoWayPoints, 0, false);
            return;
        }
        if (CurAutoWayList is not { Count: > 0 } route || !route.Contains((short)index)) return;
        if (isInCircleState && index == route[^1] && map?.AutoWayPoints != null)
        {
            m_curAutoWayList = route = map.AutoWayPoints;
            (CurAutoWayIndex, isInCircleState) = (0, false);
        }
        // A route may pass a point twice. The player is still beside the last one, or has reached a later one.
        var place = route.IndexOf((short)index, Math.Max(CurAutoWayIndex - 1, 0));
        if (place < 0) place = route.IndexOf((short)index);
        CurAutoWayIndex = Math.Min(place + 1, route.Count - 1);
        CheakStageWayPoint(index);
    }

    // The player circles an area until that stage of the map has been reached.
    private void CheakStageWayPoint(int index)
    {
        if (GameSceneManager.Instance.mapsettingData?.AutoMoveStage is not { } stages) return;
        var stage = stages.FindIndex(pair => pair.Count > 1 && pair[0] == index);
        if (stage >= 0 && !BattleManager.Instance.StageIsReach(stages[stage][1])) SwitchToCirclePoints(stage);
    }

    private void SwitchToCirclePoints(int circle)
    {
        if (GameSceneManager.Instance.mapsettingData?.AreaCirclePoints?.ElementAtOrDefault(circle) is { Count: > 0 } points)
            (m_curAutoWayList, CurAutoWayIndex, isInCircleState) = (points, 0, true);
    }

    private int m_AutoHostState;

    /// <summary>Whether automatic play is on; it only can be while the player stands idle.</summary>
    public int AutoHostState
    {
        get => m_AutoHostState;
        set
        {
            var idle = m_stateAutomat?.currentState as SA_Idle;
            idle?.SetHostState(value);
            m_AutoHostState = idle == null ? 0 : value;
        }
    }

    public void EnterStateAutoHost() => LuaScriptManager.Instance.OrNull()?.CallPushWithVoid("AutohostManager.EnterStateAutoHost");

    public void BreakStateAutoHost() => LuaScriptManager.Instance.OrNull()?.CallPushWithVoid("AutohostManager.BreakStateAutoHost");
}
