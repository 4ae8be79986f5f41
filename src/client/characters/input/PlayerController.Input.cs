using Mirad;

namespace VeRazov;

/// <summary>Processes the player's input before the command queue, unless it is frozen.</summary>
public partial class PlayerController
{
    /// <summary>The only input object; null before the local player exists.</summary>
    public static PlayerInput? m_inputer { get; set; }

    /// <summary>The direction of the control pad on the ground; zero when idle.</summary>
    public static Vector2 curDir => m_inputer?.JoystickDirection ?? default;

    public override void Initialize()
    {
        SetActionCmdTranslator(base.host);
        m_inputer = new();
        m_inputer.Initialize();
        m_inputer.SetController(this);
    }

    public override void Uninitialize()
    {
        m_inputer?.Uninitialize();
        m_inputer = null;
    }

    public override bool Update(float deltaTime)
    {
        PlayerControlManager.Instance.CheckDisplaySelected();
        if (base.host is LocalPlayer { InputHold.IsHeld: false } player && !player.IsJumpState()) m_inputer?.Update(deltaTime);
        base.Update(deltaTime);
        return true;
    }

    public void ClearCtrlCmd()
    {
        if (!IsHeld) GetCmd().Clear();
    }

    public void ClearInput() => m_inputer?.ClearInput();
    public void ResetAction() => m_inputer?.SetGameFingerAction();
    public void SetInputLuaCallback(string path) => m_inputer?.SetLuaCallback(path);
}
