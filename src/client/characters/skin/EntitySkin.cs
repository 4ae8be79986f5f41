using Common;
using Mirad;
using Mirad.Engine;

namespace ZuzOzidi;

/// <summary>
/// An entity's visuals: its body and up to seven slots with other models. At most one slot is refreshed per frame,
/// and none while the body loads, so that changing equipment doesn't cause a stutter.
/// </summary>
public partial class EntitySkin
{
    public const int MaxEquipCount = 7;
    public const int BodyEquipTypeId = 0;
    private static uint s_asyncId;

    /// <summary>A clip that was requested while there was only a placeholder, which has none.</summary>
    private readonly record struct AwaitedClip(string Name, WrapMode Wrap, float Speed, float Time);

    public bool m_enablePlaceholder = true;
    protected ModelLODLevel m_userModelLOD;
    protected EquipInfo?[] m_skinInfo = [];
    protected KD_ShadowSimpleEx? m_shadowSimple;
    protected ModelControl? m_modelControl;
    protected Collider? m_collider;
    protected VFXPlayer? m_vfxPlayer;
    protected AnimationPlayer? m_ownerAnimPlayer;
    protected ModelComponent m_modelComponentMask;
    protected Transform? m_owner;
    protected IEntitySkinPlugin? m_plugin;
    private bool m_active = true;
    private AwaitedClip? _awaited;
    private int m_lastGameFrame = -1;

    public EntitySkin(IEntitySkinPlugin? plugin) => m_plugin = plugin;

    /// <summary>Does it have a model?</summary>
    public bool IsUsable => m_owner != null;

    public virtual Transform? Root => m_owner;
    public Transform? owner => m_owner;
    public Entity? character => m_plugin as Entity;
    public ModelControl? modelControl => m_modelControl;
    public KD_ShadowSimpleEx? ShadowSimple { get => m_shadowSimple; set => m_shadowSimple = value; }
    public Collider? Controller => m_collider;
    public AnimationPlayer? animPlayer => m_ownerAnimPlayer;
    public VFXPlayer? vfxPlayer => m_vfxPlayer;
    /// <summary>Only an active skin is updated.</summary>
    public bool active { get => m_active; set => m_active = value; }

    public void PinPlugin(IEntitySkinPlugin plugin) => m_plugin = plugin;

    public void UnpinPlugin() => m_plugin = null;

    /// <summary>Initialises the skin with a body, which may still be a placeholder.</summary>
    public bool Initialize(int dataId, ResHolder initModel)
    {
        m_owner = initModel.transform;
        var body = Get(BodyEquipTypeId)!;
        body.modelId = -1;
        body.dataId = dataId;
        body.lod = initModel.lod;
        body.res = initModel.prefabPath;
        body.equip = m_owner;
        body.asyncId = 0;
        if (initModel.async)
        {
            body.asyncId = GenAsyncId();
            body.MakeDirty();
        }
        return OnInitialize();
    }

    protected virtual bool OnInitialize()
    {
        if (m_owner == null) return true;
        InitializeRenders();
        KivoUtils.Reset(m_owner);
        return true;
    }

    public virtual void InitializeRenders() { }

    public virtual void SetupComponents(ModelComponent components, bool doImpletmentComponent) { }

    public virtual void PostResetComponent() { }

    public virtual bool Update()
    {
        if (!m_active) return true;
        m_vfxPlayer?.Update();
        m_modelControl?.Update();
        // An entity may be updated more than once a frame.
        if (m_shadowSimple != null && m_lastGameFrame != Clock.Frame)
        {
            m_lastGameFrame = Clock.Frame;
            m_shadowSimple.IsInCreateGeometryList &= m_shadowSimple.IsStatic;
            m_shadowSimple.Update();
        }
        Reflush();
        return true;
    }

    /// <summary>Refreshes the first slot that needs it; none while the body loads.</summary>
    public bool Reflush()
    {
        if (m_skinInfo.Length == 0 || TryGet(BodyEquipTypeId) is { asyncId: not 0 }) return false;
        foreach (var slot in m_skinInfo)
        {
            if (slot is not { dirty: true }) continue;
            Reflush(slot);
            break;
        }
        return true;
    }

    /// <summary>Shows what the slot should show and clears its dirty flag. The derived skins know how.</summary>
    protected virtual bool Reflush(EquipInfo info) => true;

    public static uint GenAsyncId() => ++s_asyncId;

    protected virtual bool OnDestroy(bool trimPool)
    {
        DropComponents();
        m_plugin = null;
        return true;
    }

    private void DropComponents()
    {
        m_shadowSimple?.Destroy();
        m_shadowSimple = null;
        m_vfxPlayer?.StopAll();
        m_vfxPlayer = null;
        // The next one who gets this body from the pool would begin with the last clip.
        m_ownerAnimPlayer?.animation.OrNull()?.Stop();
        m_ownerAnimPlayer?.Reset();
        m_ownerAnimPlayer = null;
        m_modelControl = null;
        _awaited = null;
        DropCollider();
    }

    // The next one who gets this body may be a player who must not fire the map's triggers.
    private void DropCollider()
    {
        if (m_collider != null) m_collider.Enabled = false;
        m_collider = null;
    }

    public bool Destroy(bool trimPool)
    {
        try
        {
            return OnDestroy(trimPool);
        }
        finally
        {
            foreach (var slot in m_skinInfo) slot?.Reset(false);
            m_skinInfo = [];
            m_plugin = null;
            if (m_owner != null) GameAssetsLoader.Unload(ref m_owner, trimPool);
            m_owner = null;
        }
    }

    /// <summary>Replaces the model with a placeholder.</summary>
    public virtual void Reset(bool trimPool, string placeHolderPath)
    {
        try
        {
            foreach (var slot in m_skinInfo) slot?.Reset(false);
            DropComponents();
        }
        finally
        {
            if (m_owner != null)
            {
                var parent = m_owner.Parent;
                GameAssetsLoader.Unload(ref m_owner, trimPool);
                m_owner = GameAssetsLoader.LoadModelFromFile(placeHolderPath).transform;
                if (m_owner != null) m_owner.SetParent(parent, false);
            }
        }
    }

    /// <summary>Null for a type that no slot has.</summary>
    public EquipInfo? Get(int type)
    {
        if (type is < 0 or >= MaxEquipCount) return null;
        if (type >= m_skinInfo.Length) Array.Resize(ref m_skinInfo, type + 1);
        return m_skinInfo[type] ??= new EquipInfo { type = (EquipmentType)type };
    }

    public EquipInfo? Get(EquipmentType type) => Get((int)type);

    /// <summary>The slot if it was ever used.</summary>
    public EquipInfo? TryGet(int type) => type >= 0 && type < m_skinInfo.Length ? m_skinInfo[type] : null;

    public EquipInfo? TryGet(EquipmentType type) => TryGet((int)type);

    public bool SetEquipData(int type, int modelId)
    {
        if (Get(type) is not { } slot) return true;
        slot.modelId = modelId;
        slot.model = "";
        slot.asyncId = 0;
        slot.MakeDirty();
        m_plugin?.OnEquipChanged(slot);
        return true;
    }

    public bool Dirty(int type)
    {
        if (Get(type) is not { } slot) return false;
        slot.MakeDirty();
        return true;
    }

    /// <param name="reload">Reload models that are already loaded.</param>
    public bool DirtyAll(bool reload)
    {
        foreach (var slot in m_skinInfo)
        {
            if (slot == null) continue;
            slot.MakeDirty();
            slot.asyncId = 0;
            if (reload) slot.res = "";
        }
        return m_skinInfo.Length > 0 && !m_skinInfo.Contains(null);
    }

    /// <summary>Orders slots by their type.</summary>
    public static int Comparison(EquipInfo a, EquipInfo b) => (int)a.type - (int)b.type;

    public bool IsDirty()
    {
        foreach (var slot in m_skinInfo)
            if (slot is { dirty: true }) return true;
        return false;
    }

    public bool IsDirty(int i) => TryGet(i) is { dirty: true };

    public bool IsLoading()
    {
        foreach (var slot in m_skinInfo)
            if (slot is { IsBusy: true }) return true;
        return false;
    }

    public bool IsAllRefreshDone() => !IsLoading();

    public ModelLODLevel UserModelLOD
    {
        get => m_userModelLOD;
        set
        {
            if (value == m_userModelLOD) return;
            m_userModelLOD = value;
            DirtyAll(false);
        }
    }

    /// <param name="normalizedTime">Despite its name, the start time within the clip in seconds.</param>
    public virtual bool Play(string anim, WrapMode wrapMode, bool isCrossFade, float crossFadeTime, float speed, float normalizedTime)
    {
        var plays = m_ownerAnimPlayer?.Play(anim, wrapMode, isCrossFade, crossFadeTime, speed, normalizedTime) ?? false;
        _awaited = m_ownerAnimPlayer?.animationState == null ? new(anim, wrapMode, speed, normalizedTime) : null;
        return plays;
    }

    public void InitAnimationPlayer(CullingType cullingType)
    {
        var clips = m_owner == null ? null : m_owner.GameObject.GetInChildren<ClipPlayer>(true);
        if (clips == null) return;
        m_ownerAnimPlayer = new AnimationPlayer();
        m_ownerAnimPlayer.Initialize(clips);
        m_ownerAnimPlayer.SetCullingType(cullingType);
    }

    public static AnimationPlayer? CreateAnimPlayer(Transform? model)
    {
        if (model == null) return null;
        var player = new AnimationPlayer();
        player.Initialize(model.GameObject.GetOrAdd<ClipPlayer>());
        return player;
    }

    /// <summary>Replaces the body with a newly loaded one, which takes over its position, its clip and its effects.</summary>
    public virtual bool DoModelSwitch(EquipInfo info, Transform newModel)
    {
        var old = m_owner;
        if (old != null)
        {
            newModel.SetParent(old.Parent, false);
            newModel.GameObject.Layer = old.GameObject.Layer;
            newModel.LocalScale = old.LocalScale;
            newModel.LocalPosition = old.LocalPosition;
            newModel.LocalRotation = old.LocalRotation;
        }
        m_owner = newModel;
        DropCollider();
        try
        {
            PreResetComponent(old, newModel);
            PostResetComponent();
            newModel.GameObject.SetActive(true);
            m_plugin?.OnEquipVisualChanged(info);
        }
        catch (Exception e)
        {
            ULogFile.sharedInstance.LogExceptionEx(LogFile.Exception, e);
        }
        if (old != null) GameAssetsLoader.Unload(ref old, false);
        return true;
    }

    // A placeholder plays nothing. What the character did before it, or was told meanwhile, is continued by the next real body.
    private void Continue(AnimationPlayer player, bool inPanel)
    {
        if (m_ownerAnimPlayer?.animationState is { } state)
        {
            if (!player.PlayFrom(state, "idle", inPanel ? 0 : -1)) _awaited = new(state.Name, state.Wrap, 1, state.Time);
            return;
        }
        // Outside of panels, a gesture is over by now.
        if (_awaited is { } clip && (inPanel || clip.Wrap is WrapMode.Loop or WrapMode.ClampForever)
            && player.Play(clip.Name, clip.Wrap, false, 0, clip.Speed, clip.Time)
            || player.Play("idle", WrapMode.Loop, true, 0.2f, 1, 0))
            _awaited = null;
    }

    protected virtual void PreResetComponent(Transform? old, Transform newModel)
    {
        try
        {
            if (CreateAnimPlayer(newModel) is { } player)
            {
                var inPanel = character?.IsPatternEntity() ?? false;
                Continue(player, inPanel);
                m_ownerAnimPlayer = player;
                // A body that nobody has seen yet isn't posed by the frame that shows it.
                player.Sample(inPanel ? 0 : player.animationState?.Time ?? 0);
            }
            if (old != null) m_vfxPlayer?.SwitchBindedParent(old, newModel);
        }
        catch (Exception e)
        {
            ULogFile.sharedInstance.LogExceptionEx(LogFile.Exception, e);
        }
    }
}
