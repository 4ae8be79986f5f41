namespace Mirad;

/// <summary>Speech bubbles over characters.</summary>
public partial class PopDialogManager : Singleton<PopDialogManager>
{
    public override void Initialize() => Unbuilt.Report();
    public void CreateEntryPopTextInstance() => Unbuilt.Report();
    public void Update(float dt) => Unbuilt.Report();
    public void Sweep() => Unbuilt.Report();
    /// <summary>A speech bubble.</summary>
    public void TryGetFreeText(GameObject owner, ulong code, string text, Color color, float seconds) => Unbuilt.Report();
}
