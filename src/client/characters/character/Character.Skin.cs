using Common;
using Mirad;
using ZuzOzidi;

namespace VeRazov;

// How a character gets its body.
public partial class Character
{
    /// <summary>Creates a skin from a loaded body; null when there is none.</summary>
    protected EntitySkin? MakeSkin(EntityInitInfo info, ResHolder model)
    {
        if (model.IsNull()) return null;
        var skin = new CharacterSkin(this);
        skin.Initialize(info.m_dataId, model);
        // Needed for a body that is loaded already; one that replaces a placeholder later brings its own animation player.
        skin.InitAnimationPlayer(CullingType.AlwaysAnimate);
        KivoUtils.SetLayer(model.transform, DefaultLayer, recursive: true);
        return skin;
    }

    /// <summary>Starts with a placeholder. The real body is loaded in the background once it is requested and near enough to be visible.</summary>
    protected EntitySkin? LoadModelSkin(EntityInitInfo info) =>
        MakeSkin(info, EquipUtils.LoadModelSync(info.GetResourcePath() ?? CharacterUtils.EntityInfo.Placeholder, true, ModelLODLevel.Hide,
            EquipmentType.Clothing));

    /// <summary>Starts with the record's own model, for objects that don't change it. A placeholder is used while it is missing.</summary>
    protected EntitySkin? LoadWholeSkin(EntityInitInfo info)
    {
        var path = info.GetResourcePath();
        if (MakeSkin(info, EquipUtils.LoadModelOrPlaceholder(path)) is not CharacterSkin made) return null;
        if (string.IsNullOrEmpty(path)) return made;
        var body = made.Get(EquipmentType.Clothing)!;
        var load = EntitySkin.GenAsyncId();
        if (DownLoadAssetHelper.ModelNeedsDownload(path, Take)) body.asyncId = load;
        return made;

        void Take()
        {
            if (body.asyncId == load) made.TakeBody(GameAssetsLoader.LoadModelFromFile(path));
        }
    }

    /// <summary>Leaves a copy of the character behind that fades out.</summary>
    public CharacterSkinPhantom CreatePhantom()
    {
        var phantom = new CharacterSkinPhantom();
        if (phantom.Create(this)) GameSceneManager.Instance.entities?.Add(phantom, true);
        return phantom;
    }
}
