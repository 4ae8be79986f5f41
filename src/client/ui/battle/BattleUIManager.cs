namespace Mirad;

/// <summary>The interface of a map: skills, targets, tips.</summary>
public partial class BattleUIManager : Singleton<BattleUIManager>
{
    public override void Uninitialize() => Unbuilt.Report();
    public void OnScreenChange() => Unbuilt.Report();
}
