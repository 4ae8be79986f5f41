namespace Mirad;

/// <summary>Controls that shrink while they are pressed.</summary>
public sealed class UIClickEffect : Singleton<UIClickEffect>
{
    public override void Initialize() => Unbuilt.Report();
    public void Update() => Unbuilt.Report();
    public void OnFingerDown(int finger, Vector2 position) => Unbuilt.Report();
    public void OnFingerUp(int finger, Vector2 position, float held) => Unbuilt.Report();
}
