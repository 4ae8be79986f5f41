namespace Mirad;

/// <summary>Controls that shrink while they are pressed.</summary>
public sealed class UIClickEffect : Singleton<UIClickEffect>
{
    public override void Initialize() => Unbuilt.Report();
    public void Update() => Unbuilt.Report();
    public void OnFingerDown(RectTransform? pressed) => Unbuilt.Report();
    public void OnFingerUp() => Unbuilt.Report();

    /// <summary>Is the finger over a control, and over which?</summary>
    public bool CheckHitUI(int finger, out GameObject? pressed)
    {
        pressed = EventSystem.Current?.IsOverInterface(finger) == true ? EventSystem.Current.Selected : null;
        return pressed != null || EventSystem.Current?.IsOverInterface(finger) == true;
    }
}
