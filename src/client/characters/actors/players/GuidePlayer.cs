using Mirad;
using ZuzOzidi;

namespace VeRazov;

/// <summary>The companion of a new player on a guide map.</summary>
public sealed class GuidePlayer : TreePlayer
{
    // The buff that every fighter has in the fire demon's guide.
    private const int YanMoBuff = 30008;

    public AIPlayerBaseData? m_aiPlayerBaseData { get; private set; }

    protected override bool Aims => true;

    public override bool IsGuidePlayer() => true;

    public void SetBaseData(int id) => m_aiPlayerBaseData = AIPlayerBaseData.Get(id);

    public override bool SetDead()
    {
        BattleManager.Instance.GuidePlayerDead(m_code);
        return base.SetDead();
    }

    public override void OnRevive()
    {
        base.OnRevive();
        if (m_aiPlayerBaseData?.AIResurrection is [var x, var z, ..]) RayCastToGroundXOZ(new Vector2(x, z) / 100);
        if (GameSceneManager.Instance.IsYanMoGuide) BuffManager.Instance.AddLocalBuff(m_code, m_code, YanMoBuff);
    }
}
