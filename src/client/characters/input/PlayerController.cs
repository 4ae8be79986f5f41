using Mirad;
using Mirad.Engine;
using ZuzOzidi;

namespace VeRazov;

/// <summary>The local player's command queue. The player's own input comes before it.</summary>
public class PlayerController(LocalPlayer host) : QActionCmdController(host)
{
    /// <summary>The effect that marks the selected character; 0 for none.</summary>
    public static uint selectedVfxId;

    /// <summary>Marks a character as the selected one.</summary>
    public static void Mark(Character selected, bool friend)
    {
        Unmark();
        selectedVfxId = selected.PlayVFX(friend ? "Common/scene_luquan" : "Common/scene_hongquan", true, selected.transform);
    }

    public static void Unmark()
    {
        if (selectedVfxId != 0) VFXManager.Instance.Remove(selectedVfxId);
        selectedVfxId = 0;
    }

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
