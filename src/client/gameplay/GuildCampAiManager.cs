/*
 * Passes the start, the frame update, leaving the scene and cancelling the barbecue on to
 * Unbuilt.Report.
 */
namespace Mirad;

/// <summary>The party at the guild's bonfire.</summary>
public partial class GuildCampAiManager : Singleton<GuildCampAiManager>
{
    public override void Initialize() => Unbuilt.Report();
    public void Update(float dt) => Unbuilt.Report();
    public void ExitScene() => Unbuilt.Report();
    public void CancelBBQ() => Unbuilt.Report();
}
