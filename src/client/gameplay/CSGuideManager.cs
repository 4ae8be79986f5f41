/*
 * Gives access to the guide through one shared instance; its methods call Unbuilt.Report and pass
 * on the result if they have one, while IsSpeaking answers false.
 */
namespace Mirad;

/// <summary>Leads a newcomer through the interface.</summary>
public partial class CSGuideManager
{
    public static CSGuideManager Instance { get; } = new();

    public bool IsSpeaking()
    {
        Unbuilt.Report();
        return false;
    }

    public void CloseGuide() => Unbuilt.Report();
    public void FinishCur() => Unbuilt.Report();

    public bool Working => Unbuilt.Report<bool>();
    public void ShowGuide(int id) => Unbuilt.Report();
    public void ShowGuideAfterCinematic(string name) => Unbuilt.Report();
}
