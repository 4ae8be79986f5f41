namespace ZuzOzidi;

/// <summary>Hears what happens to a skin; normally the entity that wears it.</summary>
public interface IEntitySkinPlugin
{
    /// <summary>A model was put in place.</summary>
    void OnEquipVisualChanged(EntitySkin.EquipInfo info);
    /// <summary>A slot got other data; its model follows later.</summary>
    void OnEquipChanged(EntitySkin.EquipInfo info);
    string GetEquipResourcePath(EntitySkin.EquipInfo info);
}
