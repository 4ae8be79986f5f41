using Mirad;
using Mirad.Engine;

namespace VeRazov;

// Mounts, cars and the wedding parade.
public partial class Player
{
    public enum ECarrierActionState { None = 0, CheckCarrier = 1, SoulballMoveTo = 2, MoveTo = 3, OnCarrier = 4 }

    protected MountBaseNewData? m_mountBaseData;
    public MountBaseNewData? MountBaseData => m_mountBaseData;
    protected float m_mountScale = 1;
    /// <summary>What was asked for last; tried again until it is so.</summary>
    protected int m_cachedMountState;
    protected ECarrierActionState m_carrierActionState;
    protected EMarryCruiseState m_cruiseState;

    public EMarryCruiseState cruiseState => m_cruiseState;

    public override bool IsOnMount() =>
        m_mountSkin != null && m_mountPlayer != null && m_mountBaseData != null && MountState > 0 && TransformID == 0;

    public override bool IsTryOnMount() => MountState > 0;

    void UpdateMount()
    {
        if (m_cachedMountState != MountState) SyncMountState(m_cachedMountState);
    }

    /// <summary>Mounts for a state above 0, else dismounts.</summary>
    public virtual void SyncMountState(int state)
    {
        if (state == MountState) return;
        m_cachedMountState = state;
        Unbuilt.Report();
    }

    public void HandleMount() => SyncMountState(0);

    protected void SyncMountData() => m_mountBaseData = MountBaseNewData.Get(MountId);

    /// <summary>Points the camera at the player as its mount or shape asks for.</summary>
    public void SyncMountCamera() => Unbuilt.Report();

    void ReleaseMount()
    {
        m_mountScale = 1;
        m_mountBaseData = null;
        m_mountSkin = null;
        m_cachedMountState = 0;
    }

    public bool IsOnConvoyCar() => m_carrierActionState >= ECarrierActionState.SoulballMoveTo;

    public bool IsMarryCruiseState() => m_cruiseState != EMarryCruiseState.None;

    public void TryOnConvoyCar(bool force) => Unbuilt.Report();

    /// <summary>Leaves whatever carries the player.</summary>
    public void ResetCarrierAction() => ReleaseCarrier();

    void ReleaseCarrier()
    {
        m_curCarrier = null;
        m_cruiseState = EMarryCruiseState.None;
        m_carrierActionState = ECarrierActionState.None;
    }

    void UpdateWeddingCruise()
    {
        if (m_cruiseState != EMarryCruiseState.None) Unbuilt.Report();
    }

    /// <summary>What a record says of somebody who rides.</summary>
    public const int DefaultOnCarrierAttributeState = 0, DefaultUnCarrierAttributeState = 1;
    public ConvoyCar? LocalConvoyCar => m_curCarrier as ConvoyCar;
    public void CheckCameraOffset() => Unbuilt.Report();
}
