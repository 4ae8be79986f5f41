namespace Mirad;

/// <summary>The party at the guild's bonfire.</summary>
public partial class GuildCampAiManager : Singleton<GuildCampAiManager>
{
    public override void Initialize() => Unbuilt.Report();
}
