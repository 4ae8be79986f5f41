namespace Mirad;

/// <summary>The stick that the player walks with.</summary>
public sealed class ControlPadInput : UIScene
{
    public bool isJoystickDragging => Unbuilt.Report<bool>();
    public void ChangeScene() => Unbuilt.Report();
    public void UpdateButtonEffect(float dt) => Unbuilt.Report();
    public void ShowPad(bool show) => Unbuilt.Report();
}
