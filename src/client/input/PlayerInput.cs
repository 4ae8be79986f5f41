/*
 * Turns stick events into walking commands for the local player. The pad's callbacks only queue
 * events; Update clears the controller's commands and then replays the queue in order, or repeats
 * the last direction while the stick is held still. Each replayed direction is bent around bodies
 * and blocked ground before it is written as a command. SetController has to come first, because
 * events without a controller are dropped.
 */
using Mirad;

namespace VeRazov;

/// <summary>The stick and the finger of the local player. What the stick says takes effect in the next frame.</summary>
public sealed partial class PlayerInput
{
    private enum JoystickState { Begin, Dragging, End }

    private readonly List<(JoystickState State, int Degree)> m_joystickCmdList = [];
    private bool m_joystickOn;
    private bool m_enableHoldDrag;
    /// <summary>
    /// Direction on the ground, with world z in y. It outlasts the frame so that a stick held still
    /// keeps the player walking.
    /// </summary>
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
        m_ResetMainMenuPanel = LuaConfigManager.Instance.GetCfg("MainMenuManager")?.Get<LuaFunction>("OnResetMainmenuPanel");
    }

    /// <summary>
    /// A host that is not a LocalPlayer leaves m_owner null; events are then still queued, but
    /// OnJoystick writes no command.
    /// </summary>
    public void SetController(PlayerController controller) => (m_controller, m_owner) = (controller, controller.host as LocalPlayer);

    public void Uninitialize()
    {
        // The handlers have to go before the reference does, or the pad would keep calling into
        // this object.
        if (m_controlPad != null) m_controlPad.onJoystickDragBegin = m_controlPad.onJoystickDrag = m_controlPad.onJoystickDragEnd = null;
        m_controlPad = null;
        m_controller = null;
        m_owner = null;
        m_joystickCmdList.Clear();
        VFX.MoveTouch.StopAll();
    }

    private void InitControlPad()
    {
        // Returns at once when a pad is already held, so OnJoystick can call this each time.
        if (m_controlPad != null) return;
        m_controlPad = SinglePanelManger.Instance.inputControlPanel;
        if (m_controlPad == null) return;
        m_controlPad.onJoystickDragBegin = degree => Note(JoystickState.Begin, degree);
        m_controlPad.onJoystickDrag = degree =>
        {
            // The flag is set when Begin is replayed, not when it arrives, so drags in the same
            // frame as Begin are dropped. After ClearInput, drags are ignored until another Begin.
            if (m_enableHoldDrag) Note(JoystickState.Dragging, degree);
        };
        m_controlPad.onJoystickDragEnd = degree => Note(JoystickState.End, degree);
    }

    private void Note(JoystickState state, int degree)
    {
        if (m_controller != null) m_joystickCmdList.Add((state, degree));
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
        if (m_joystickCmdList.Count == 0)
        {
            if (m_joystickOn) OnJoystick();
            return;
        }
        // Begin and End can both be waiting in one frame; replaying them in order leaves the stick
        // off.
        foreach (var (state, degree) in m_joystickCmdList)
        {
            if (state == JoystickState.Begin) m_enableHoldDrag = m_joystickOn = true;
            if (state == JoystickState.End) m_enableHoldDrag = m_joystickOn = false;
            m_curJoystickDir2d = state == JoystickState.End ? default : JoystickDegreeToDirection(degree);
            OnJoystick();
            // Erasing comes last, because OnJoystick may just have written a command with the zero
            // direction.
            if (state == JoystickState.End) PlayerControlManager.Instance.Erase_JoystickCmd();
        }
        ClearCmdList();
    }

    private void OnJoystick()
    {
        InitControlPad();
        if (m_owner is not { transform: not null } player || GameSceneManager.Instance.IsCombatWait || m_controlPad is not { active: true }) return;
        if (!AdjustDraggingAngle(player, m_curJoystickDir2d, out var direction)) return;
        PlayerControlManager.Instance.CloseAI();
        PlayerControlManager.Instance.Write_JoystickCmd(direction, false);
    }

    /// <summary>0 is the camera's right, 90 the way it looks.</summary>
    private static Vector2 JoystickDegreeToDirection(int degree)
    {
        var camera = CameraManager.Instance.mainCamera;
        if (camera == null) return default;
        var angle = float.DegreesToRadians(degree);
        var world = camera.Transform.Rotation * new Vector3(MathF.Cos(angle), 0, MathF.Sin(angle));
        // Dropping the height shortens the vector when the camera is tilted; normalising restores
        // length 1, which the one-unit look-ahead in AdjustDraggingAngle relies on.
        return new Vector2(world.x, world.z).Normalized;
    }

    /// <summary>Leads the player along whoever or whatever is in its way. False when there is no way.</summary>
    private static bool AdjustDraggingAngle(LocalPlayer player, Vector2 wanted, out Vector2 direction)
    {
        const float BodyAhead = 0.1f;
        direction = wanted;
        var from = player.position2d;
        if (NetCmdUtils.CheckCollide(player, wanted, false, BodyAhead) is { } enemy)
        {
            var towards = (enemy.position2d - from).Normalized;
            // Only a body in front turns the player aside; when walking away from it, the wanted
            // direction stays.
            if (Vector2.Dot(towards, wanted) > 0) direction = Beside(towards, wanted);
            return true;
        }
        if (!IsBlocked(from, from + wanted)) return true;
        // Along the axes of the grid there is most often a way, and it looks like sliding along the wall.
        var sideways = new Vector2(wanted.x >= 0 ? 1 : -1, 0);
        var ahead = new Vector2(0, wanted.y >= 0 ? 1 : -1);
        // For a wanted (0.6, 0.8), (1, 0) is tried first and then (0, 1). If both are blocked the
        // result is false and no command is written.
        direction = IsBlocked(from, from + sideways) ? ahead : sideways;
        return !IsBlocked(from, from + direction);
    }

    private static Vector2 Beside(Vector2 towards, Vector2 wanted)
    {
        // A quarter turn clockwise: towards (0, 1) gives right (1, 0). A wanted (0.6, 0.8) then
        // has difference 1.2, so the player passes on the right.
        var right = new Vector2(towards.y, -towards.x);
        var difference = Vector2.Dot(right, wanted) * 2;
        // Heading straight at the body gives 0, and the signs of towards break the tie: (0.6, 0.8)
        // goes right, (0, 1) goes left.
        return difference > 0 || difference == 0 && towards.x * towards.y > 0 ? right : -right;
    }

    /// <summary>
    /// Without a navigator nothing counts as blocked.
    /// </summary>
    private static bool IsBlocked(Vector2 start, Vector2 end) => GameSceneManager.Instance.navigator?.Raycast2d(start, end, out _, true) == true;
}
