using Common;
using OBB = Math3d.OBB;
using Mirad;
using Mirad.Engine;
using Mirad.Maths;
using ZuzOzidi;

namespace VeRazov;

// The character's size, its bounds, and its level of detail.
public partial class Character
{
    protected partial class Life
    {
        public int ModelLod;
        public ModelLODLevel RenderSelfLOD;
        public readonly Hold Hidden = new();
        /// <summary>It is seen when nobody hides it.</summary>
        public bool IsShown;
        public float FullScale = 1, HudHeightScale = 1;
        /// <summary>What casts, buffs and shapes make of the full scale.</summary>
        public readonly OverrideStack<float> Size = new(1);
        /// <summary>A gradual change to the size that is now in force: its beginning, its duration, and the time that has passed.</summary>
        public float ScaleFrom, ScaleSeconds, ScaleTime;
        public bool IsScaling;
    }

    private OBB? m_bodyObbBox;

    /// <summary>The usual scale when not above 0.</summary>
    public float BodyScale
    {
        get => GetBaseProp<float>(CharacterBaseAttribute.BodyScale);
        set
        {
            SetBaseProp(CharacterBaseAttribute.BodyScale, value > 0 ? value : DefaultBodyScaleValue);
            OnBodyScaleChanged();
        }
    }

    /// <summary>The scale of the kind.</summary>
    protected virtual float GetBodyScale() => DefaultBodyScaleValue;

    protected virtual void OnBodyScaleChanged()
    {
        FitShadow();
        ScaleRoot();
    }

    // The scale of a mount would also make its rider greater or smaller.
    protected void ScaleRoot()
    {
        var root = transform;
        if (root != null) root.LocalScale = Vector3.One * (BodyScale / _mount.Scale);
    }

    // Whoever appears in another shape has its size from the start.
    private void InitBodyScale()
    {
        BodyScale = GetBodyScale();
        _life.FullScale = BodyScale;
        BodyScale *= _life.Size.Value;
        _life.IsScaling = false;
    }

    /// <summary>Scales the body over some seconds to a multiple of its usual size, as long as nobody else wants another one.</summary>
    /// <param name="value">1 lets go of the size.</param>
    /// <param name="one">Tells those apart who share a name.</param>
    public void SetBodyScale(float time, float value, Holder who = Holder.Script, object? one = null)
    {
        _life.Size.Set(who, value == 0 ? 1 : value, one);
        (_life.ScaleFrom, _life.ScaleSeconds, _life.ScaleTime, _life.IsScaling) = (BodyScale, time, 0, true);
    }

    protected void UpdateBodyScale(float dt)
    {
        if (!_life.IsScaling) return;
        _life.ScaleTime += dt;
        var wanted = _life.FullScale * _life.Size.Value;
        _life.IsScaling = _life.ScaleTime < _life.ScaleSeconds;
        BodyScale = _life.IsScaling ? Numbers.Lerp(_life.ScaleFrom, wanted, _life.ScaleTime / _life.ScaleSeconds) : wanted;
    }

    /// <summary>Reads the body's dimensions from its model's row.</summary>
    /// <param name="infoRadius">The minimum radius.</param>
    /// <param name="modelOffset">The model's height above the ground.</param>
    public void UpdateBodyInfo(float infoRadius, float infoHeightScale, float modelOffset)
    {
        var center = DefaultBodyCenter;
        float radius = DefaultBodyRadius, height = DefaultBodyHeight;
        if (ModelData.Get(ModelId) is { } row)
        {
            if (row.Center is { Count: > 2 } own) center = new Vector3(own[0], own[1], own[2]);
            if (row.Semidiameter != 0) radius = row.Semidiameter;
            if (row.Height != 0) height = row.Height;
        }
        m_bodyInfo = new BodyInfo(center, radius, height * infoHeightScale);
        m_bodyInfo.radius = Math.Max(infoRadius, radius);
        if (Controller is CapsuleCollider body && body != null)
        {
            body.Center = IsOnMount() ? Vector3.Zero : m_bodyInfo.center;
            body.Radius = m_bodyInfo.radius;
            body.Height = m_bodyInfo.height * (IsOnMount() ? 2 : 1);
        }
        FitShadow();
        PositionOffset = modelOffset;
    }

    public float PositionOffset { set => m_bodyInfo.posOffset = new Vector3(0, value, 0); }

    public float HudHeightScale { get => _life.HudHeightScale; set => _life.HudHeightScale = value; }

    /// <summary>The body's axis-aligned bounding box in the world.</summary>
    public Bounds LogicBodyBounds
    {
        get
        {
            var bounds = m_bodyInfo.bounds;
            bounds.Size *= BodyScale;
            var root = transform;
            if (root != null) bounds.Center = root.TransformPoint(bounds.Center);
            return bounds;
        }
    }

    /// <summary>The body's oriented bounding box in the world. Always returns the same object.</summary>
    public OBB GetBodyOBB()
    {
        m_bodyObbBox ??= new OBB();
        m_bodyObbBox.Set(m_bodyInfo.bounds.Center, m_bodyInfo.bounds.Size * BodyScale);
        var root = transform;
        if (root != null) m_bodyObbBox.Transform(root.LocalToWorld);
        return m_bodyObbBox;
    }

    public float LogicBodyHeight => m_bodyInfo.height * BodyScale;
    public float LogicBodyRadius => Math.Max(m_bodyInfoRadius, m_bodyInfo.radius) * BodyScale;
    public virtual float CollideRadius => LogicBodyRadius;

    public float hitParameter
    {
        get => GetBaseProp<float>(CharacterBaseAttribute.HitParameter);
        set => SetBaseProp(CharacterBaseAttribute.HitParameter, value < 0 ? DefaultHitParameter : value);
    }

    /// <summary>Does the ray hit a visible part of the body?</summary>
    public bool IntersectRay(Ray ray)
    {
        // Models without bones, such as a coin, have no materials that change.
        if (GetMateiralRender(EquipmentType.Clothing) is not { } body)
            return WornModel(EquipmentType.Clothing) != null && LogicBodyBounds.IntersectRay(ray);
        foreach (var renderer in body.Renderers)
            if (renderer != null && renderer.Bounds.IntersectRay(ray)) return true;
        return false;
    }

    public bool IsInCamera(Camera? camera) => camera != null && KivoUtils.IsPointInCamera(position, camera);

    public int ModelLod => _life.ModelLod;

    /// <summary>Only used by kinds that have models with less detail.</summary>
    public virtual void SwitchModelLod(int lod) => SwitchModelLodInternal(SceneModelL0D.LOD0);

    protected void SwitchModelLodInternal(int lod) => _life.ModelLod = lod;

    /// <summary>The level of detail that the scene has assigned to the character.</summary>
    public ModelLODLevel RenderSelfLOD { get => _life.RenderSelfLOD; set => _life.RenderSelfLOD = value; }

    public void SyncRenderSelfLOD() => SetRender(_life.RenderSelfLOD == ModelLODLevel.Default, -1);

    /// <summary>True while there is a reason to hide the character.</summary>
    public virtual bool IsHidden => _life.Hidden.IsHeld;

    public bool IsHiddenBy(Holder why) => _life.Hidden.IsHeldBy(why);

    /// <summary>Hides the character for this reason, or ends the reason. It is seen when there is none left.</summary>
    public virtual void Hide(Holder why, bool hides)
    {
        if (_life.Hidden.IsHeldBy(why) == hides) return;
        _life.Hidden.Set(why, hides);
        ReturnToLayer();
    }

    /// <summary>Leaves the layer on which somebody else has put it.</summary>
    public void ReturnToLayer() => SetRender(_life.IsShown, -1);

    /// <param name="layer">-1 for the character's usual one.</param>
    public virtual void SetRender(bool render, int layer)
    {
        _life.IsShown = render;
        render &= !IsHidden;
        SetFlag(ECharacterFlag.Render, render);
        var root = transform;
        if (root != null)
        {
            if (!render) layer = LayerUtils.Hide;
            else if (layer == -1) layer = DefaultLayer;
            KivoUtils.SetLayer(root, layer, recursive: true);
            HideParts();
        }
        TryEnableSimpleShadow(render && BodyLOD == ModelLODLevel.Default);
    }

    private int DefaultLayer => IsLocalPlayer() ? LayerUtils.LocalPlayer : LayerUtils.RemotePlayer;

    /// <summary>Only an active character is updated.</summary>
    public virtual void SetActive(bool actived) => SetFlag(ECharacterFlag.Active, actived);

    /// <summary>The layer for effects on the character.</summary>
    public int GetLayer() => HasFlag(ECharacterFlag.ReforceAnim) ? LayerUtils.HightLightPlayer : Layer;

    public void SetSkinMeshRenderUpdateOffScreen(EquipmentType type, bool enable) =>
        SetSkinMeshRenderUpdateOffScreen(GetMateiralRender(type), enable);

    public static void SetSkinMeshRenderUpdateOffScreen(MaterialRender? materialRender, bool enable)
    {
        if (materialRender == null) return;
        foreach (var renderer in materialRender.Renderers)
            if (renderer is SkinnedRenderer skinned && skinned != null) skinned.UpdatesOffScreen = enable;
    }

    /// <summary>While riding, the mount moves and carries the character.</summary>
    public override Transform? MoveTransform => IsOnMount() && _mount.Skin != null ? _mount.Skin : transform;
}
