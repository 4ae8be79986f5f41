/*
 * Hands each method call to Unbuilt.Report; only NeedCancel holds a value, which nothing here
 * reads.
 */
namespace Mirad;

/// <summary>Voice messages.</summary>
public partial class VoIPManager : Singleton<VoIPManager>
{
    public override void Initialize() => Unbuilt.Report();
    public bool NeedCancel { get; set; }
    public void FinishRecord() => Unbuilt.Report();
    public void Update(float deltaTime) => Unbuilt.Report();
}
