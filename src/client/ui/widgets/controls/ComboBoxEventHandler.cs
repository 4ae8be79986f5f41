namespace Mirad;

public static class ComboBoxEventHandler
{
    /// <summary>The handler gets the index of each selected entry.</summary>
    public static void addSelectionHandler(ComboBox comboBox, Action<int> handler) => comboBox.OnItemSelected += handler;
}
