namespace Mirad;

public static class ComboBoxEventHandler
{
    /// <summary>The handler gets the index of every entry that is chosen.</summary>
    public static void addSelectionHandler(ComboBox comboBox, Action<int> handler) => comboBox.OnItemSelected += handler;
}
