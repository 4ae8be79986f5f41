using Mirad;

namespace VeRazov;

/// <summary>The control pad and the touches of the local player. Control pad input takes effect in the next frame.</summary>
public sealed partial class PlayerInput
{
    private enum JoystickState { Begin, Dragging, End }

    private readonly record struct JoystickCmd(JoystickState state, int degree);

    // The two grid axes next to each quadrant, clockwise from +z.
    private static readonly Vector2[] _dirRemapX = [Vector2.Right, Vector2.Right, Vector2.Left, Vector2.Left];
    private static readonly Vector2[] _dirRemapZ = [Vector2.Up, Vector2.Down, Vector2.Down, Vector2.Up];

    private readonly List<JoystickCmd> m_joystickCmdList = [];
    private bool m_joystickOn;
    private bool m_enableHoldDrag;
    private Vector2 m_curJoystickDir2d;
    private ControlPadInput? m_controlPad;
    private PlayerController? m_controller;
    private LocalPlayer? m_owner;

    public Vector2 JoystickDirection => m_curJoystickDir2d;

    public void Initialize()
    {
        InitControlPad();
        SetGameFingerAction();
        InitAutoBattle();
        m_ResetMainMenuPanel = ScriptTables.Find("MainMenuManager", "OnResetMainmenuPanel");
    }

    public void SetController(PlayerController controller) => (m_controller, m_owner) = (controller, controller.host as LocalPlayer);

    public void Uninitialize()
    {
        if (m_controlPad != null)
            m_controlPad.onJoystickDragBegin = m_controlPad.onJoystickDrag = m_controlPad.onJoystickDragEnd = null;
        m_controlPad = null;
        m_controller = null;
        m_owner = null;
        m_joystickCmdList.Clear();
        VFX.MoveTouch.StopAll();
    }

    private void InitControlPad()
    {
        if (m_controlPad != null) return;
        m_controlPad = SinglePanelManger.Instance.inputControlPanel;
        if (m_controlPad == null) return;
        m_controlPad.onJoystickDragBegin = JoystickDragBegin;
        m_controlPad.onJoystickDrag = JoystickDrag;
        m_controlPad.onJoystickDragEnd = JoystickDragEnd;
    }

    public void JoystickDragBegin(int degree) => Note(JoystickState.Begin, degree);

    /// <summary>Ignored until the beginning of the drag has been processed.</summary>
    public void JoystickDrag(int degree)
    {
        if (m_enableHoldDrag) Note(JoystickState.Dragging, degree);
    }

    public void JoystickDragEnd(int degree) => Note(JoystickState.End, degree);

    private void Note(JoystickState state, int degree)
    {
        if (m_controller != null) m_joystickCmdList.Add(new(state, degree));
    }

    public void Update(float dt)
    {
        m_controller?.ClearCtrlCmd();
        UpdateJoystick();
    }

    public void ClearInput()
    {
        m_enableHoldDrag = m_joystickOn = false;
        m_curJoystickDir2d = default;
        ClearCmdList();
    }

    public void ClearCmdList() => m_joystickCmdList.Clear();

    private void UpdateJoystick()
    {
        var changed = m_joystickCmdList.Count > 0;
        // There are several after a time in which the player couldn't act. Only the pad's current state counts then.
        foreach (var (state, degree) in m_joystickCmdList)
        {
            if (state != JoystickState.Dragging) m_enableHoldDrag = m_joystickOn = state == JoystickState.Begin;
            m_curJoystickDir2d = state == JoystickState.End ? default : JoystickDegreeToDirection(degree);
        }
        ClearCmdList();
        if (m_joystickOn) OnJoystick();
        else if (changed) Stop();
    }

    private void Stop()
    {
        // Something else may have stopped the player before the pad was released. Then an automatic walk that has begun since goes on.
        if (m_controller?.IsHeld == true) OnJoystick();
        PlayerControlManager.Instance.Erase_JoystickCmd();
    }

    private void OnJoystick()
    {
        InitControlPad();
        if (m_owner is not { transform: not null } player || GameSceneManager.Instance.IsCombatWait || m_controlPad is not { active: true })
            return;
        // The pad's directions would turn with the camera of the player's own cinematic. After it, only the result is there.
        if (!player.IsCinematicEnd() || m_controlPad.IsHiddenBy(Holder.GameEnd)) return;
        if (!AdjustDraggingAngle(player, m_curJoystickDir2d, out var direction)) return;
        PlayerControlManager.Instance.CloseAI();
        PlayerControlManager.Instance.Write_JoystickCmd(direction, false);
    }

    /// <summary>0 is the camera's right, 90 its forward direction.</summary>
    private static float JoystickDegreeToYaw(int degree)
    {
        var view = CameraManager.Instance.mainCamera.OrNull()?.Transform.Rotation ?? Quaternion.Identity;
        var (sin, cos) = MathF.SinCos(float.DegreesToRadians(degree));
        var world = view * new Vector3(cos, 0, sin);
        return YawOf(new Vector2(world.x, world.z));
    }

    private static Vector2 JoystickDegreeToDirection(int degree)
    {
        var (sin, cos) = MathF.SinCos(JoystickDegreeToYaw(degree));
        return new Vector2(sin, cos);
    }

    // Radians from +z towards +x, never negative.
    private static float YawOf(Vector2 direction) => MathLib.NormalizeRadian(MathF.Atan2(direction.x, direction.y));

    /// <summary>Leads the player around an obstacle. False when there is no way.</summary>
    private static bool AdjustDraggingAngle(LocalPlayer player, Vector2 wanted, out Vector2 direction)
    {
        direction = wanted;
        var from = player.position2d;
        if (CheckCollide(player, ref direction) || !IsBlocked(from, from + wanted)) return true;
        // Usually one of the grid's axes is free.
        var quarter = (int)(YawOf(wanted) / (MathF.PI / 2)) % _dirRemapX.Length;
        var axis = IsBlocked(from, from + _dirRemapX[quarter]) ? _dirRemapZ[quarter] : _dirRemapX[quarter];
        if (IsBlocked(from, from + axis)) return false;
        direction = AlongWall(from, wanted, axis);
        return true;
    }

    // Along a slanting wall the axes are free in turn, and the player would flip between them.
    private static Vector2 AlongWall(Vector2 from, Vector2 wanted, Vector2 axis)
    {
        for (var tenths = 1; tenths < 10; tenths++)
        {
            var direction = Vector2.Lerp(wanted, axis, tenths / 10f).Normalized;
            var ahead = from + direction * 2;
            if (!IsBlocked(from, ahead) && !IsBlocked(ahead, ahead + axis)) return direction;
        }
        return axis;
    }

    /// <summary>Turns the direction aside if it leads into an enemy.</summary>
    private static bool CheckCollide(LocalPlayer player, ref Vector2 direction)
    {
        const float BodyAhead = 0.1f;
        if (NetCmdUtils.CheckCollide(player, direction, false, BodyAhead) is not { } enemy) return false;
        var towards = (enemy.position2d - player.position2d).Normalized;
        if (Vector2.Dot(towards, direction) <= 0) return false;
        direction = Beside(towards, direction);
        return true;
    }

    private static Vector2 Beside(Vector2 towards, Vector2 wanted)
    {
        var right = new Vector2(towards.y, -towards.x);
        var difference = Vector2.Dot(right, wanted) * 2;
        return difference > 0 || difference == 0 && towards.x * towards.y > 0 ? right : -right;
    }

    private static bool IsBlocked(Vector2 start, Vector2 end) => GameSceneManager.Instance.navigator?.Raycast2d(start, end, out _, true) == true;
}
