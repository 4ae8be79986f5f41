namespace Mirad;

/// <summary>Short notices that rise to the middle of the screen and fade.</summary>
public sealed class UpFloatTextPanel : UIScene
{
    public void ShowText(string str) => Unbuilt.Report();

    public void ShowText(string str, Vector3 beginPosition) => Unbuilt.Report();

    public void ShowTextLimitNum(string str) => Unbuilt.Report();

    public void ClearAllChache() => Unbuilt.Report();

    public void Clear() => Unbuilt.Report();

    public void EnableText(bool enable) => Unbuilt.Report();
}
