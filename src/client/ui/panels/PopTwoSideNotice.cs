namespace Mirad;

/// <summary>Notices on two lines: the newest stands below and the one before it moves up.</summary>
public sealed class PopTwoSideNotice : UIScene
{
    public void ShowText(string str) => Unbuilt.Report();

    public void EnableText(bool enable) => Unbuilt.Report();
}
