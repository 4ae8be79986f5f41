using VeRazov;

namespace Mirad;

/// <summary>What two characters do together.</summary>
public partial class DatingActionManager : Singleton<DatingActionManager>
{
    public override void Initialize() => Unbuilt.Report();
    public bool IsDatingAction => Unbuilt.Report<bool>();
    public float LifeTime => Unbuilt.Report<float>();
    public List<SA_Child.MutilAnimation>? GetAnimations(int career) => Unbuilt.Report<List<SA_Child.MutilAnimation>?>();
    /// <summary>0 when the player is no partner, 1 for a lover.</summary>
    public int GetPlayerRelationship(ulong code) => Unbuilt.Report<int>();
    public void Update(float dt) => Unbuilt.Report();
    public VeRazov.Player? GetPlayerWithSex(int sex) => Unbuilt.Report<VeRazov.Player?>();
    public void Reset() => Unbuilt.Report();
}
