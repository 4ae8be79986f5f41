/*
 * Manages a character's equipment slots and the helper components on its body: model control,
 * shadow, effects player and collider. UnEquip returns a worn model and cancels its load, and both
 * OnDestroy and Reset do this for the equipment before the base class runs. SetupComponents
 * records the wanted components in m_modelComponentMask, and PostResetComponent reads that mask to
 * build them anew on a new body.
 */
using Mirad;
using Mirad.Engine;
using ZuzOzidi;

namespace VeRazov;

/// <summary>A character's skin: loads its body and its equipment.</summary>
public partial class CharacterSkin(IEntitySkinPlugin? plugin) : EntitySkin(plugin)
{
    public Character? Host => m_plugin as Character;

    /// <param name="modelId">-1 for the character's default.</param>
    public bool EquipWithType(EquipmentType type, int modelId) => SetEquipData((int)type, modelId);

    public bool Dirty(EquipmentType type) => Dirty((int)type);

    /// <summary>Is it shown in a panel, or without a host?</summary>
    public bool IsUIModel() => Host is not { } host || host.IsPatternEntity() && host.GetCharacterType() == (int)CharacterType.PatternEntity;

    /// <summary>
    /// Also true for a slot that is only marked for refresh and hasn't begun to load.
    /// </summary>
    public bool IsAsyncLoading(EquipmentType type) => Get(type)!.IsBusy;

    /// <summary>
    /// Unloads the worn model and makes a load in progress stale, since Request compares ids when
    /// the model arrives. The rest of the slot, such as modelId and res, is left alone.
    /// </summary>
    public void UnEquip(EquipmentType type, bool trimPool)
    {
        if (TryGet(type) is not { } worn) return;
        if (worn.equip != null) GameAssetsLoader.Unload(ref worn.equip, trimPool);
        worn.asyncId = 0;
    }

    public void UnEquipAll()
    {
        UnEquip(EquipmentType.Weapon, false);
        UnEquip(EquipmentType.Offhand, false);
        UnEquip(EquipmentType.Mount, false);
        UnEquip(EquipmentType.Wing, false);
    }

    protected override bool OnDestroy(bool trimPool)
    {
        UnEquipAll();
        return base.OnDestroy(trimPool);
    }

    public override void Reset(bool trimPool, string placeHolderPath)
    {
        UnEquipAll();
        // Discards a body that is still loading: it was for the previous use of this skin.
        if (TryGet(EquipmentType.Clothing) is { } body) body.asyncId = 0;
        base.Reset(trimPool, placeHolderPath);
    }

    /// <param name="doImpletmentComponent">Creates the components at once; otherwise they follow with the next body.</param>
    public override void SetupComponents(ModelComponent components, bool doImpletmentComponent)
    {
        // Stored before the early return, so that PostResetComponent finds it even if there is no
        // body yet.
        m_modelComponentMask = components;
        var root = Root;
        if (!doImpletmentComponent || root == null) return;
        SetUpModelControl(root);
        if (Has(ModelComponent.FastShadow)) SetUpShadow(root);
        else m_shadowSimple?.Destroy();
        if (Has(ModelComponent.VFXPlayer)) (m_vfxPlayer ??= new VFXPlayer()).Init(root);
        else m_vfxPlayer?.StopAllBinded();
        SetUpCollider(root);
        animPlayer?.SetCullingType(CullingType.AlwaysAnimate);
    }

    /// <summary>Recreates the components, which have to be on the new body.</summary>
    public override void PostResetComponent()
    {
        m_modelControl = null;
        var root = Root;
        if (root == null) return;
        if (Has(ModelComponent.FastShadow)) SetUpShadow(root).Update();
        SetUpModelControl(root);
        SetUpCollider(root);
        if (Has(ModelComponent.VFXPlayer))
        {
            m_vfxPlayer ??= new VFXPlayer();
            m_vfxPlayer.StopAllBinded();
            m_vfxPlayer.Init(root);
        }
        animPlayer?.SetCullingType(CullingType.AlwaysAnimate);
    }

    private bool Has(ModelComponent part) => (m_modelComponentMask & part) != 0;

    private void SetUpModelControl(Transform root)
    {
        if (Has(ModelComponent.ModelControl)) (m_modelControl = new ModelControl()).Init(root);
    }

    private KD_ShadowSimpleEx SetUpShadow(Transform root)
    {
        m_shadowSimple ??= new KD_ShadowSimpleEx();
        // One shadow object serves successive bodies, so it has to let go of the previous one
        // before Init.
        m_shadowSimple.Destroy();
        m_shadowSimple.Init(root);
        return m_shadowSimple;
    }

    private void SetUpCollider(Transform root)
    {
        if (!Has(ModelComponent.Collider)) return;
        // A body may already carry a collider from an earlier setup; that one is reused, so no
        // second one is added.
        var body = root.GameObject.GetOrAdd<CapsuleCollider>();
        (body.Center, body.Radius, body.Height) = (Character.DefaultBodyCenter, Character.DefaultBodyRadius, Character.DefaultBodyHeight);
        // Other characters must not fire the map's triggers.
        body.Enabled = Host is { } host && (host.IsMonster() || host.IsLocalPlayer());
        m_collider = body;
    }

    public void EnableFastShadow(bool enable)
    {
        var root = Root;
        // A missing shadow is created even when enable is false, and then switched off below. The
        // flag goes into the mask too, so the next body also gets a shadow. Without a root the
        // mask stays as it is.
        if (!Has(ModelComponent.FastShadow) && root != null)
        {
            m_modelComponentMask |= ModelComponent.FastShadow;
            SetUpShadow(root);
        }
        if (m_shadowSimple != null) m_shadowSimple.Enabled = enable;
    }
}
