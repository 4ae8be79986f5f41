using Mirad;
using Mirad.Maths;
using ZuzOzidi;

namespace VeRazov;

/// <summary>A floating treasure. <see cref="RelicManager"/> tells which of a player's is shown.</summary>
public sealed class Relic : Follower
{
    public override bool IsRelic() => true;
    protected override bool IsHiddenByUser => GameSettingManager.Instance.HideSelfRelic;
    protected override int ModelOf(EntityInitInfo record) => record is CharacterUtils.RelicInitInfo relic ? relic.ModelID() : NoModel;
    public override Vector3 GetFinalPosition() => BesideOwner(Vector3.Zero);
    protected override void BackToPool() => GameSceneManager.Instance.PushRelic(this);
}
