namespace Mirad;

/// <summary>The message box of maps.</summary>
public partial class StandardMessageBox : UIScene
{
    public void OpenConfirmBox(string content, string button, Action action) => Unbuilt.Report();
}
