using Common;
using Mirad;
using Mirad.Engine;
using Mirad.Maths;
using Network;
using ZuzOzidi;

namespace VeRazov;

// Mounts.
public partial class Player
{
    private sealed partial class PlayerLife
    {
        /// <summary>The last requested state; retried until it is reached.</summary>
        public int WantedMount;
        public bool AwaitsMount;
    }

    private const string Saddle = "slot_zuoqi";
    private const float MountedRadius = 1.2f, CameraSeconds = 0.5f;

    public MountBaseNewData? MountBaseData => _mount.Row;

    public override bool IsOnMount() =>
        _mount.Skin != null && _mount.Player != null && _mount.Row != null && MountState > 0 && TransformID == 0;

    public override bool IsTryOnMount() => MountState > 0;

    // A mount that comes while the player sits at the bonfire, jumps, lies dead or has another shape has to wait.
    // So do the mounts of all others while the local player rides in a parade.
    private void UpdateMount()
    {
        if (_playerLife.WantedMount != MountState) SyncMountState(_playerLife.WantedMount);
    }

    /// <summary>Mounts for a state above 0, otherwise dismounts.</summary>
    public virtual void SyncMountState(int state)
    {
        _playerLife.AwaitsMount = false;
        _playerLife.WantedMount = state;
        if (state == MountState || state > 0 && MarryCruiseManager.Instance.IsLocalPlayerCurising()) return;
        if (state > 0) OnMount();
        else
        {
            UnMount();
            BBQSate?.PlayerSitdown();
        }
    }

    public void HandleMount() => SyncMountState(0);

    /// <summary>Leaves its mount because of what it does now, which the server has to hear.</summary>
    public void GetOff()
    {
        if (IsLocalPlayer() && _playerLife.WantedMount > 0) NetSender.Instance.SendMountChangeStatus(false);
        SyncMountState(0);
    }

    /// <summary>Summons the mount. The player sits on it once its model is loaded.</summary>
    public override void OnMount()
    {
        if (TransformID != 0 || IsDead() || IsInState(EntityState.Bonfire | EntityState.SceneJump)) return;
        SyncMountData();
        if (_mount.Row is not { } mount || props == null) return;
        MountState = _playerLife.WantedMount = 1;
        if (IsLocalPlayer())
        {
            SFXManager.Instance.Play2DSound(mount.UpSound);
            BattleUIManager.Instance.InitSkill();
        }
        PlayMountEffect(mount.UpSpecial);
    }

    private void PlayMountEffect(string? path)
    {
        if (!string.IsNullOrEmpty(path)) VFXManager.Instance.Play(path, position, async: true);
    }

    public override void UnMount()
    {
        if (MountState == 0 && _mount.Skin == null || animation?.animationState == null) return;
        try
        {
            StepOff();
            if (m_stateAutomat?.currentState is not { } state) return;
            if (IsInState(EntityState.HardControl)) state.Refresh(true);
            else if (!IsDead()) PlayAnimation(IsInState(EntityState.Move) ? "run" : "idle", WrapMode.Loop);
            if (!IsLocalPlayer()) return;
            SFXManager.Instance.Play2DSound(_mount.Row?.DownSound);
            EnaleMountRunSound(false);
            state.Refresh(true);
            PlayMountEffect(_mount.Row?.DownSpecial);
            SyncMountCamera();
        }
        catch (Exception e)
        {
            ULogFile.sharedInstance.LogExceptionEx(LogFile.UnHandleException, e);
        }
        finally
        {
            _mount.Row = null;
        }
    }

    private void StepOff()
    {
        UnEquip(EquipmentType.Mount);
        MountState = _playerLife.WantedMount = 0;
        _mount.Skin = null;
        _mount.Scale = 1;
        _mount.Player?.Reset();
        _mount.Player = null;
        CastFineShadow(true);
        (m_bodyInfoHeightScale, m_bodyInfoRadius) = (1, -1);
        UpdateBodyInfo(0, 1, 0);
        ScaleRoot();
        StandOnGround();
    }

    public override void AwaitMount()
    {
        UnMount();
        _playerLife.AwaitsMount = true;
    }

    public override void OnMountArrived()
    {
        if (!_playerLife.AwaitsMount) return;
        _playerLife.AwaitsMount = false;
        DirtyAllSkin();
        OnMount();
    }

    protected void SyncMountData()
    {
        var row = MountBaseNewData.Get(MountId);
        if (_mount.Row != null && _mount.Row != row && IsInState(EntityState.Move))
            SFXManager.Instance.StopSound(_mount.Row.RunSound);
        _mount.Row = row;
    }

    /// <summary>Attaches the mount in place of the player, and the player to its saddle.</summary>
    protected override void SyncEquipMountVisual(EntitySkin.EquipInfo info)
    {
        if (info.equip.OrNull() is not { } mount) return;
        _mount.Skin = mount;
        try
        {
            TakeSeat(info, mount);
        }
        catch (Exception e)
        {
            ULogFile.sharedInstance.LogErrorEx(LogFile.Exception,
                $"SyncEquipMountVisual Error MountId {MountId}  transform {transform != null}  StackTrace: {e}");
        }
    }

    private void TakeSeat(EntitySkin.EquipInfo info, Transform mount)
    {
        var seat = KivoUtils.SearchHierarchy(mount, Saddle);
        var root = transform;
        if (seat == null || root == null)
        {
            // A distant mount is only a placeholder, which can't carry the player, so the player keeps its own transform.
            (_mount.Player, _mount.Scale) = (null, 1);
            return;
        }
        SyncMountData();
        if (_mount.Row == null) return;
        // Even a mount without clips carries its rider.
        _mount.Player = info.GetAnimationPlayer() ?? EntitySkin.CreateAnimPlayer(mount);
        FitToMount();
        // When a mount is only refreshed, the player already sits on it.
        if (root.Parent != seat)
        {
            KivoUtils.SwitchParent(root, mount);
            if (IsPatternEntity()) mount.LocalScale = root.LocalScale;
            root.SetParent(seat);
        }
        KivoUtils.Reset(root);
        if (_mount.Scale > 0 && !IsPatternEntity())
        {
            mount.LocalScale = Vector3.One * _mount.Scale;
            ScaleRoot();
        }
        else _mount.Scale = 1;
        CastFineShadow(false);
        PlayOnMountEffect();
        if (!IsPatternEntity()) StandOnGround();
        KivoUtils.SetLayer(mount, root.GameObject.Layer, recursive: true);
        if (IsLocalPlayer()) SyncMountCamera();
    }

    // The shadow map only includes the local player's body, so a rider gets the simple round shadow that everybody else has.
    private void CastFineShadow(bool fine)
    {
        if (!IsLocalPlayer() || CombatUtils.IsMutilMap() || !Root.SupportFeatureHighPerformance) return;
        ShadowManager.Instance.EnableRenderShadowMap(fine, -1);
        TryEnableSimpleShadow(!fine || !ShadowManager.Instance.IsRendering);
    }

    private void FitToMount()
    {
        EquipUtils.GetMountHeightAndScale(this, _mount.Row, out _mount.Scale, out m_bodyInfoHeightScale, out m_bodyInfoRadius);
        UpdateBodyInfo(MountedRadius, m_bodyInfoHeightScale, _mount.Row!.ModelOffset);
    }

    public override void PlayOnMountEffect()
    {
        if (IsMoveState() || IsInState(EntityState.HardControl)) m_stateAutomat!.currentState!.Refresh(true);
        else PlayAnimation("idle", WrapMode.Loop);
        if (IsLocalPlayer() && m_stateAutomat?.currentState != null && _mount.Row != null)
            KivoUtils.PlayShowSoundByModelID(_mount.Row.Model);
    }

    /// <summary>Adjusts the camera to the player's mount or shape.</summary>
    public void SyncMountCamera()
    {
        if (GameSceneManager.Instance.mapsettingData == null) return;
        CameraManager.Instance.SetCameraControl(MountState >= 1 ? CameraControlModifyType.OnMount
            : IsTransformDragonState() ? CameraControlModifyType.OnDragon : CameraControlModifyType.None, CameraSeconds);
    }
}
