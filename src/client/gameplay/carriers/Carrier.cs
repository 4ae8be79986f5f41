using Mirad;
using ZuzOzidi;

namespace VeRazov;

/// <summary>A vehicle that a player rides or escorts. Its model is set in its row of "CarBase".</summary>
public abstract class Carrier : Character
{
    [Flags]
    public enum ECarrierFlag
    {
        Idle = 0,
        /// <summary>The escort's panel hasn't been told about the car yet.</summary>
        CheckSelfTip = 1,
        /// <summary>Its host is aboard, so it drives.</summary>
        SelfActionEnable = 2,
    }

    public const float defaultAboadMinDistance = 10, defaultAboadMaxDistance = 20;

    // When the car is this close to the point it steers for, that point moves further along the route.
    private const float NotePathModifyThreshold = 0.5f, LookAhead = 1;

    /// <summary>The owner's code, used while that player isn't in the scene.</summary>
    protected ulong m_hostCode;

    protected string m_hostName = "";

    private ECarrierFlag m_carrierFlag;
    private CarBaseData? m_carBaseData;

    protected Carrier() => Animal = new(this);

    public Player? host { get; private set; }
    public ulong hostCode => host?.code ?? m_hostCode;
    public string hostName => m_hostName;
    public CarBaseData? carBaseData => m_carBaseData ??= CarBaseData.Get(dataId);
    public float sqrDistanceHost => host == null ? 0 : GetSqrDistance2d(host.position);

    /// <summary>It shows its last stage of damage.</summary>
    public virtual bool IsDestoryed => false;

    private protected DraughtAnimal Animal { get; }

    /// <summary>The speed from its row in centimetres a second; null when there is none.</summary>
    protected int? TableSpeed => carBaseData?.Attribute?.Find(entry => entry is [(int)CharacterBattleAttribute.Speed, _, ..])?[1];

    public override bool IsCarrier() => true;
    public override int GetCharacterType() => (int)CharacterType.Carrier;
    public abstract ECarrierType GetCarrierType();

    public bool HasCarrierFlag(ECarrierFlag flag) => (m_carrierFlag & flag) != 0;
    public void SetCarrierFlag(ECarrierFlag flag, bool set) => m_carrierFlag = set ? m_carrierFlag | flag : m_carrierFlag & ~flag;
    public virtual void EnableAction(bool enbale) => SetCarrierFlag(ECarrierFlag.SelfActionEnable, enbale);

    /// <summary>Null keeps the current host.</summary>
    public virtual void SetHost(Player? player)
    {
        if (player == null) return;
        host = player;
        player.SetCarrier(this);
    }

    /// <summary>The host leaves the scene, and its pooled object may soon be another player.</summary>
    internal void LoseHost()
    {
        SetHost(null);
        (m_hostCode, host) = (hostCode, null);
    }

    /// <summary>The distance from which a player flies aboard, and the distance from which it first walks closer.</summary>
    public (float Min, float Max) GetAboardRange() =>
        carBaseData?.AboardRange is [var min, var max, ..] ? (min, max) : (defaultAboadMinDistance, defaultAboadMaxDistance);

    /// <summary>Applies a record from the server.</summary>
    public virtual void SyncCarrierInfo(CharacterUtils.CarrierInitInfo initInfo, bool syncPosition)
    {
        m_code = props!.id = initInfo.m_id;
        SetBaseProp(CharacterBaseAttribute.Hp, (uint)initInfo.m_hp);
        SetBaseProp(CharacterBaseAttribute.ID, initInfo.m_id);
        SetBaseProp(CharacterBaseAttribute.Career, (uint)initInfo.m_dataId);
        SetBaseProp(CharacterBaseAttribute.GuildID, initInfo.m_guildId);
        MaxHP = initInfo.m_maxHp;
        SetBattleHP(initInfo.m_hp, HPUpdateType.Normal);
        if (syncPosition) NetCmdUtils.InitStartPose(this, initInfo.m_x, initInfo.m_z);
    }

    /// <summary>The car has moved this many metres.</summary>
    public virtual void UpdateCurrentDistance(float moveDistance) { }

    protected virtual void InitCarrierCustom(CharacterUtils.CarrierInitInfo info) { }

    protected abstract void OnUpdate(float dt);

    protected virtual void OnHPChanged(long value) { }

    protected override EntitySkin? LoadSkin(EntityInitInfo baseInfo) => baseInfo is CharacterUtils.CarrierInitInfo ? LoadModelSkin(baseInfo) : null;

    public override bool InitializeCustom(EntityInitInfo baseInfo)
    {
        var done = base.InitializeCustom(baseInfo);
        characterSkin?.SetupComponents(ModelComponent.FastShadow | ModelComponent.VFXPlayer, true);
        UserModelLOD = ModelLODLevel.Default;
        EnsureController();
        SetCarrierFlag(ECarrierFlag.CheckSelfTip, true);
        return done;
    }

    protected override void InitRelatedAttributes(EntityInitInfo baseInfo)
    {
        if (baseInfo is not CharacterUtils.CarrierInitInfo record || (m_carBaseData = CarBaseData.Get(record.m_dataId)) == null)
            return;
        SyncCarrierInfo(record, true);
        if (TableSpeed is { } speed) _life.WalkSpeed = speed / 100f;
        InitCarrierCustom(record);
    }

    public override bool PlayBirthEffect() => true;
    public override void SwitchModelLod(int lod) => SwitchModelLodInternal(lod);
    protected override float GetBodyScale() => carBaseData is { } row ? row.Scale / 100f : DefaultBodyScaleValue;

    public override void OnBasePropertyChanged(CharacterBaseAttribute type)
    {
        if (type == CharacterBaseAttribute.Career) characterSkin?.EquipWithType(EquipmentType.Clothing, -1);
    }

    public override void SetPosition(Vector3 position, bool checkState)
    {
        base.SetPosition(position, true);
        CheckSafeTrigger(position);
    }

    public override void Update(float dt)
    {
        base.Update(dt);
        OnUpdate(dt);
    }

    /// <summary>The point of the route for which the car steers in this frame; null at the route's end.</summary>
    /// <param name="distance">How far along the route the car is.</param>
    protected Vector3? NextPoint(CCruiseCurvesData route, ref float distance, float dt)
    {
        var next = distance + Speed * dt;
        if (next >= route.totalCruiseDistance) return null;
        var point = route.PointAt(next);
        if (GetDistance2d(point) < NotePathModifyThreshold) distance += LookAhead;
        return point;
    }

    protected void SteerFor(Vector3 point) => CarrierUtils.Write_MoveCmd(this, (new Vector2(point.x, point.z) - position2d).Normalized);

    /// <summary>Stops at once.</summary>
    protected void Halt()
    {
        m_actionController?.StopAction();
        if (!IsEntityState((uint)EntityState.Idle)) m_stateAutomat?.RequestTransitionTo((uint)EntityState.Idle);
    }

    public override void Uninitialize()
    {
        Unload();
        base.Uninitialize();
    }

    protected virtual void Unload()
    {
        // Leaving the move state stops the car's sound.
        m_stateAutomat?.Exit();
        host?.OnConvoyUnloadCallBack();
        host = null;
        Animal.Release();
        (m_carBaseData, m_carrierFlag) = (null, ECarrierFlag.Idle);
    }
}
