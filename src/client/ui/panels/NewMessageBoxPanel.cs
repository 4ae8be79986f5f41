namespace Mirad;

/// <summary>A message with a title, pictures in its text and a check box, whose state the buttons' actions get.</summary>
public sealed class NewMessageBoxPanel : UIScene
{
    /// <summary>Does nothing while the box is open. An empty cancel label leaves one button.</summary>
    public void Open(string content, string okLabel, string noLabel, Action<bool>? okCallback, Action<bool>? noCallback,
        bool showToggle, string toggleText, bool toggleIsOn) => Unbuilt.Report();

    public bool IsOpening() => GameObject.ActiveSelf;
}
