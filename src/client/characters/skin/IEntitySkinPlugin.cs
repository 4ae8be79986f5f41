namespace ZuzOzidi;

/// <summary>Receives a skin's events; normally the entity that owns it.</summary>
public interface IEntitySkinPlugin
{
    /// <summary>A model was put in place.</summary>
    void OnEquipVisualChanged(EntitySkin.EquipInfo info);
    /// <summary>A slot's data has changed; its model follows later.</summary>
    void OnEquipChanged(EntitySkin.EquipInfo info);
    string GetEquipResourcePath(EntitySkin.EquipInfo info);
}
