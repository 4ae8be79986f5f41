using Mirad;
using Mirad.Engine;
using ZuzOzidi;

namespace VeRazov;

/// <summary>A character's skin: loads the body and what the character wears.</summary>
public partial class CharacterSkin(IEntitySkinPlugin? plugin) : EntitySkin(plugin)
{
    public Character? Host => m_plugin as Character;

    /// <param name="modelId">-1 for what the character wears by default.</param>
    public bool EquipWithType(EquipmentType type, int modelId) => SetEquipData((int)type, modelId);

    public bool Dirty(EquipmentType type) => Dirty((int)type);

    public bool IsAsyncLoading(EquipmentType type) => Get(type)!.IsBusy;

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
        base.Reset(trimPool, placeHolderPath);
    }

    public override void SetupComponents(ModelComponent components, bool doImpletmentComponent)
    {
        m_modelComponentMask = components;
        if (doImpletmentComponent) PostResetComponent();
    }

    public override void PostResetComponent()
    {
        m_collider = null;
        if (Root.OrNull() is not { } root || (m_modelComponentMask & ModelComponent.Collider) == 0) return;
        var body = root.GameObject.GetOrAdd<CapsuleCollider>();
        (body.Center, body.Radius, body.Height) = (Character.DefaultBodyCenter, Character.DefaultBodyRadius, Character.DefaultBodyHeight);
        // Others walk through the triggers of a map unnoticed.
        body.Enabled = Host is { } host && (host.IsMonster() || host.IsLocalPlayer());
        m_collider = body;
    }

    public void EnableFastShadow(bool enable) => Unbuilt.Report();
}
