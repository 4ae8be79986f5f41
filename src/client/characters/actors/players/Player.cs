using Common;
using Mirad;
using Mirad.Engine;
using Mirad.Maths;
using ZuzOzidi;

namespace VeRazov;

/// <summary>
/// Everything that looks like a player: the local one, the others, robots and the models in panels. Equipment, mounts and
/// followers are in separate files.
/// </summary>
public partial class Player : Character
{
    private static readonly EMapAI[] s_ownTeams =
        [EMapAI.Arena1v1, EMapAI.Arena3v3, EMapAI.LoverFight, EMapAI.Melee, EMapAI.Bloody, EMapAI.Heavy];

    private PlayerLife _playerLife = new();

    public override bool IsPlayer() => true;

    protected override EntitySkin? LoadSkin(EntityInitInfo baseInfo)
    {
        if (baseInfo is not CharacterUtils.PlayerInitInfo) return null;
        return MakeSkin(baseInfo, GameAssetsLoader.LoadModelFromFile(CharacterUtils.EntityInfo.Placeholder));
    }

    public override bool InitializeCustom(EntityInitInfo baseInfo)
    {
        InitAvatarController(baseInfo.m_dataId);
        return base.InitializeCustom(baseInfo);
    }

    public override bool SetupStateAutomat()
    {
        m_actionController = null;
        AddStates(new SA_Idle(), new SA_Move(), new SA_MoveWithSkill(), new SA_UseSkill(), new SA_BeAttacked(), new SA_Dead(),
            new SA_Bonfire(), new SA_MoveBreak(), new SA_HardControl(), new SA_SceneJump(), new SA_Birth());
        return true;
    }

    public override void Uninitialize() => UninitializePlayer();

    /// <summary>Destroys the player for good, including kinds that normally return to a pool.</summary>
    protected void UninitializePlayer()
    {
        Release();
        RemoveAvatarController();
        base.Uninitialize();
    }

    public override void Reset(string placeHolderPath)
    {
        Release();
        RemoveAvatarController();
        base.Reset(placeHolderPath);
    }

    private void Release()
    {
        UnloadFollowObject();
        ReleaseCarrier();
        RemoveRider();
        (_playerLife, _mount) = (new(), new());
        (m_bodyInfoHeightScale, m_bodyInfoRadius) = (1, -1);
    }

    public override void Update(float dt)
    {
        base.Update(dt);
        UpdateMount();
        SyncCarrierState(dt);
        UpdateWeddingCruise();
        UpdateWingState(dt);
        UpdateGodWeaponState(dt);
        UpdateHUDMarryGuildInfo(dt);
        Relics?.Update(dt);
    }

    public override void FrameUpdate(float dt)
    {
        base.FrameUpdate(dt);
        UpdateFollowers(dt);
    }

    public override void SetRender(bool render, int layer)
    {
        render &= !RidesUnseen;
        base.SetRender(render, layer);
        var root = transform;
        if (root == null) return;
        if (IsOnMount() && _mount.Skin != null) KivoUtils.SetLayer(_mount.Skin, root.GameObject.Layer, recursive: true);
        if (!render && IsRemotePlayer()) SetHideRelic();
    }

    /// <summary>Faces a random direction in a city, and along the route elsewhere.</summary>
    public virtual void InitPlayerDirection()
    {
        var scene = GameSceneManager.Instance;
        if (scene.navigator == null || scene.mapsettingData == null) return;
        if (scene.mapsettingData.Type == (int)ESceneMapType.MainCity) ResetDirection(Dice.Range(0, MathF.Tau));
        else if ((scene.FindNearestWayPointDoNotStart(position) ?? scene.FindFarthestWayPoint(position)) is { } point) LookAtPosition(point.pos);
    }

    protected override float GetBodyScale() => CharacterSwitchData.Get(dataId)?.ModelScal ?? DefaultBodyScaleValue;

    public override EInfluence GetInfluence() =>
        GameDataManager.Instance.GetCharacterAmbitData(dataId, (int)QualityId) is { } row ? (EInfluence)row.Influence : base.GetInfluence();

    public override void Dead()
    {
        base.Dead();
        UnloadFollowObject();
    }

    public override bool SetDead()
    {
        base.SetDead();
        GetOff();
        if (GameSceneManager.Instance.currentMapAI == EMapAI.NormalMain)
            GameSceneManager.Instance.TryImplementGameEndEffect(this);
        return true;
    }

    public override void OnRevive()
    {
        // The end of a death does so too, but who is revived at once doesn't get that far.
        UnCarrier();
        base.OnRevive();
        SyncRenderSelfLOD();
        ReCreateFollowObject();
        GameSig.Player.emit_PlayerRevived(this);
    }

    // A player can't be attacked on the way to a car or inside it.
    public override bool IsCanAttack() => !IsOnConvoyCar() && base.IsCanAttack();

    /// <summary>Is it taking part in a couple's animation?</summary>
    public bool IsDating() => HasHardControl(EHardControlType.DatingAnim);

    /// <summary>The bonfire state, while the player is sitting at one.</summary>
    public SA_Bonfire? BBQSate => m_stateAutomat?.currentState as SA_Bonfire;

    public bool IsBBQ() => BBQSate != null;

    /// <summary>Is it in the air, on its way there?</summary>
    public bool IsJumpingTo(Vector2 place) => IsJumpState() && Vector2.Distance(_playerLife.JumpEnd, place) < 0.1f;

    public bool CanJumpState() => !IsAboard && IsInState(EntityState.Idle | EntityState.BeAttacked | EntityState.Move);

    private sealed partial class PlayerLife
    {
        public Vector2 JumpEnd;
    }

    /// <summary>Jumps along one of the map's jump triggers.</summary>
    /// <param name="end">Where the last of several jumps in a row leads.</param>
    public void JumpTo(Vector3 target, Vector3? end = null)
    {
        _playerLife.JumpEnd = (end ?? target).ToVector2();
        var action = ActionCmd.New();
        ActionCmdEx.SetId(action, EActionCmdId.SceneJump);
        action.m_period = action.m_overTime = NetCmdUtils.MaxActionPeriod;
        action.CreateWriter().Write(target);
        if (IsLocalPlayer()) GameSceneManager.Instance.DropLocalOrders();
        m_actionController?.StopAction();
        QueueActionCmdController?.QueueActionImmediately(action);
    }

    /// <summary>Gets the player's team from the scripts; some maps assign their own teams.</summary>
    /// <param name="unknown">The team of somebody for whom the scripts have nil: that of the record while one is applied, later none.</param>
    public void SetTeamID(uint unknown = 0)
    {
        if (Array.IndexOf(s_ownTeams, GameSceneManager.Instance.currentMapAI) >= 0) return;
        using var ask = ScriptTables.Find("BaseTeamManager", "GetPlayerTeamId");
        // Without any value it is no answer.
        if (ask?.AskAll(m_code) is [var team, ..]) TeamId = (uint)ask.Answer(team, team == null ? unknown : (long)TeamId);
    }
}
