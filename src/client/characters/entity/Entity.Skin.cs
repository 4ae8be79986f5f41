using Mirad;
using Mirad.Engine;

namespace ZuzOzidi;

// Members that read from the entity's skin, with defaults while there is none.
public partial class Entity
{
    public Transform? Model => transform;

    public AnimationPlayer? animation => m_skin?.animPlayer;

    public VFXPlayer? VfxPlayer => m_skin?.vfxPlayer;

    public Collider? Controller => m_skin?.Controller;

    public int Layer
    {
        get
        {
            var root = transform;
            return root == null ? LayerUtils.RemotePlayer : root.GameObject.Layer;
        }
    }

    public virtual float cameraOffY => 0;

    public ModelLODLevel BodyLOD => m_skin?.Get(EntitySkin.BodyEquipTypeId)?.lod ?? ModelLODLevel.Hide;

    public ModelLODLevel UserModelLOD
    {
        get => m_skin?.UserModelLOD ?? ModelLODLevel.Hide;
        set
        {
            if (m_skin != null) m_skin.UserModelLOD = value;
        }
    }

    public bool skinAllRefreshDone => m_skin?.IsAllRefreshDone() ?? false;

    public bool skinDirty => m_skin?.IsDirty() ?? false;

    /// <summary>Reloads the body and all equipment.</summary>
    public void ReflushVisual() => m_skin?.DirtyAll(true);

    public bool IsAnimationEnd() => animation?.IsPlayEnd() ?? false;

    /// <returns>False when the model doesn't have that clip. A model that is still loading plays it later.</returns>
    public virtual bool PlayAnimation(string anim, WrapMode wrapMode = WrapMode.Default, bool isCrossFade = true,
        float crossFadeTime = AnimationPlayer.DefaultCrossFadeTime, float speed = 1, float normalizedTime = 0) =>
        m_skin?.Play(anim, wrapMode, isCrossFade, crossFadeTime, speed, normalizedTime) ?? false;

    public virtual void OnEquipVisualChanged(EntitySkin.EquipInfo equip) => m_skin?.InitializeRenders();

    public virtual void OnEquipVisualChangeJustDone() { }

    public virtual void OnEquipChanged(EntitySkin.EquipInfo equip) { }

    public virtual string GetEquipResourcePath(EntitySkin.EquipInfo equip) => "";

    /// <summary>Called when a body has been loaded in the background.</summary>
    public virtual void BodyModelAsyncCall(ResHolder rh) { }
}
