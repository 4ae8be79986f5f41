/*
 * Turns a character and an equipment type into a model id, and the id into an asset path.
 * GetModelId prefers a gravestone, then the worn piece, then the default that GetDefaultModelId
 * reads from the table for the character's career. GetModelPathFromData applies its own overrides
 * to an id and hands the row to GetModelName, which picks a quality variant by memory, character
 * flags and scene detail. GetResourcePath adds the folder to such a name. A missing row gives -1
 * as an id and an empty string as a name or path.
 */
using Common;
using VeRazov;
using ZuzOzidi;
using static Mirad.CharacterDefine;

namespace Mirad;

/// <summary>Finds the models for a character's equipment.</summary>
public static partial class EquipUtils
{
    /// <summary>
    /// Ids are tested with &gt;= 1, so a 0 from a table row counts as no model too.
    /// </summary>
    private const int NoModel = -1;
    /// <summary>
    /// Compared with EquipBaseData.Part. Clothing has two numbers because full and lower detail use
    /// different pieces.
    /// </summary>
    private const int WeaponPart = 1, ClothPart = 5, LowClothPart = 7;
    private const int FashionWeapon = 1, FashionBody = 2;

    public static int GetModelId(Character? character, EquipmentType type)
    {
        // The skin is checked first, so a character without one gets -1 even if it has a
        // gravestone.
        if (character?.characterSkin is not { } skin) return NoModel;
        if (type == EquipmentType.Clothing && character.Gravestone != 0) return character.Gravestone;
        // A worn piece whose modelId is below 1 is treated like an empty slot.
        return skin.TryGet(type) is { modelId: >= 1 } worn ? worn.modelId : GetDefaultModelId(character, type);
    }

    /// <summary>The model of the character's own row; -1 for none.</summary>
    public static int GetDefaultModelId(Character? character, EquipmentType type)
    {
        if (character == null) return NoModel;
        var id = character.dataId;
        // The order of the arms matters: a transformed player gets the transformation's model for
        // whichever type is asked, and -1 if that row is missing. The type only counts for a
        // player who isn't transformed. For StormDCCharacter the distance of the id from Sword is
        // a list index, and an index outside the list gives -1.
        return character.CurrentCareer switch
        {
            Career.Monster or Career.Summon => MonsterBaseData.Get(id)?.Model ?? NoModel,
            Career.Npc => NpcData.Get(id)?.modelid ?? NoModel,
            Career.Collection => CollectionData.Get(id)?.Model ?? NoModel,
            Career.Carrier => CarBaseData.Get(id)?.ModelBase ?? NoModel,
            Career.Player or Career.MirrorPlayer when character.TransformID != 0 =>
                TransformModelData.Get((int)character.TransformID)?.Model ?? NoModel,
            Career.Player or Career.MirrorPlayer when id > 0 => GetPlayerDefaultModelId(type, id, character.ModelLod),
            Career.Hero => PetBaseData.Get(id)?.Model ?? NoModel,
            Career.Character => id,
            Career.UIPatternObject when character is UIPatternObject model => model.GetModelID(),
            Career.StormDCCharacter =>
                globalSetupTextData.Get("Proid")?.Param2?.ElementAtOrDefault(id - Sword) is { Count: > 1 } models ? models[1] : NoModel,
            _ => NoModel,
        };
    }

    public static int GetPlayerDefaultModelId(EquipmentType type, int dataID, int lod)
    {
        var full = lod == SceneModelL0D.LOD0;
        // The detail level affects both the part and the column. Clothing below LOD0 looks for
        // part 7 and returns its LowModel; a weapon looks for part 1 at either level and only the
        // column changes. Part 0 skips the lookup and gives -1.
        var part = type switch
        {
            EquipmentType.Weapon or EquipmentType.Offhand => WeaponPart,
            EquipmentType.Clothing => full ? ClothPart : LowClothPart,
            _ => 0,
        };
        return part != 0 && GetPlayerDefaultEquipBase(part, dataID) is { } piece ? full ? piece.Model : piece.LowModel : NoModel;
    }

    /// <summary>A career's initial item.</summary>
    public static EquipBaseData? GetPlayerDefaultEquipBase(int part, int dataId)
    {
        var suit = CharacterSwitchData.Get(dataId)?.EquipSuitIndex is { Length: > 0 } key ? EquipSuitData.Get(key) : null;
        // Items without a row are passed over, and if two pieces have the same part, the first in
        // the suit's list wins.
        return suit?.Item?.Select(item => EquipBaseData.Get((int)item)).FirstOrDefault(piece => piece?.Part == part);
    }

    public static int GetWingModelId(Character character) => WingBaseNewData.Get(character.WingId)?.Model ?? NoModel;

    /// <summary>
    /// A MountId alone isn't enough: while MountState is 0 or below, the result is -1. The
    /// character must not be null.
    /// </summary>
    public static int GetMountModelId(Character character) =>
        character.MountState > 0 ? MountBaseNewData.Get((int)character.MountId)?.Model ?? NoModel : NoModel;

    public static int GetFashionBaseAttributeId(int fashionType) => fashionType switch
    {
        FashionBody => (int)CharacterBaseAttribute.FashionBody,
        FashionWeapon => (int)CharacterBaseAttribute.FashionWeapon,
        _ => 0,
    };

    /// <summary>Relative to the template folder; empty for an unknown career.</summary>
    public static string GetPlayerSkeletonModel(int careerId) => CharacterSwitchData.Get(careerId)?.SkinModel ?? "";

    public static string GetModelPathFromData(Character? character, EquipmentType type, int modelId)
    {
        if (character == null) return "";
        // Only one override applies. An id below 1 becomes the default, which handles a player's
        // transformation itself. A valid id gives way to the transformation's model, weapons
        // included, but is kept if the transformation has no row.
        if (type == EquipmentType.Clothing && character.Gravestone != 0) modelId = character.Gravestone;
        else if (modelId < 1) modelId = GetDefaultModelId(character, type);
        else if (character.TransformID != 0 && TransformModelData.Get((int)character.TransformID) is { } shape) modelId = shape.Model;
        // Checked again, because the overrides above can produce -1 or 0.
        return modelId >= 1 && ModelData.Get(modelId) is { } model ? GetModelName(character, model, type) : "";
    }

    /// <summary>The path of the model at the quality that this character currently gets.</summary>
    public static string GetModelName(Character character, ModelData md, EquipmentType type)
    {
        // Low memory comes before the high-quality flag. Heavier variants are still tried if the
        // light one has no name.
        if (OptimizeManager.Instance.OnLowMemory()) return First(md.ModelLow, md.Model, md.ModelHigh);
        if (character.IsPatternEntity() || character.HasFlag(ECharacterFlag.UseHighQualityModel))
            return First(md.ModelHigh, md.Model, md.ModelLow);
        var full = GameSceneManager.Instance.SceneModelLod == SceneModelL0D.LOD0;
        if (character.IsPlayer())
        {
            // Relies on the numeric order of EquipmentType: values after Offhand take this branch
            // whatever the scene's detail level.
            if (type > EquipmentType.Offhand)
                return First(character.HasFlag(ECharacterFlag.InPhotoState) ? md.ModelHigh : md.ModelLow, md.Model);
            if (character.HasFlag(ECharacterFlag.UsePerformanceCheck))
                return First(full ? md.Model : md.ModelLow, md.Model);
            // Without the performance flag, only the local player gets the full model, and only at
            // LOD0; other players get the low one.
            return character.IsLocalPlayer() && full ? First(md.Model, md.ModelLow) : First(md.ModelLow, md.Model);
        }
        // The test for followed objects stands first, so it also decides for their weapons. The
        // two hand columns have no fallback and may give an empty name.
        return type switch
        {
            _ when character.IsFollowObject() => First(md.ModelLow, md.Model),
            EquipmentType.Offhand => md.Weaponl ?? "",
            EquipmentType.Weapon => md.Weaponr ?? "",
            _ => First(md.Model, md.ModelLow),
        };
    }

    /// <summary>
    /// The order of the arguments is the order of preference; null and empty names are skipped.
    /// </summary>
    private static string First(params ReadOnlySpan<string?> names)
    {
        foreach (var name in names)
        {
            if (!string.IsNullOrEmpty(name)) return name;
        }
        return "";
    }

    public static string GetAvatarModelName(ModelData md, bool useHighModel) => useHighModel ? First(md.ModelHigh, md.Model) : md.Model ?? "";

    public static string GetResourcePath(string modelName, EquipmentType type, Character? host)
    {
        if (host == null || type is < EquipmentType.Clothing or > EquipmentType.Mount) return "";
        // With an avatar controller the body is built on its skeleton, so modelName is ignored.
        return type == EquipmentType.Clothing && host.UseAvatarController() && host.AvatarController is { } avatar
            ? avatar.SkeletonPath
            : "Prefabs/" + modelName;
    }

    /// <summary>A simpler model for characters that are far away or over the limit.</summary>
    public static string GetModelRealPath(string path, bool enablePlacehoder, ModelLODLevel userLod, EquipmentType type) =>
        enablePlacehoder ? First(AssetsPathManager.GetPlaceHolderPath(path, out _, userLod, (int)type), path) : path;

    public static EquipmentType GetPlayerWeaponEquimentType(Player? player) => player?.dataId == Bow ? EquipmentType.Offhand : EquipmentType.Weapon;

    /// <summary>
    /// Killer passes for both hands, Bow only for the offhand. A null player passes for neither.
    /// </summary>
    public static bool IsPlayerWeaponType(Player? player, EquipmentType type) => type switch
    {
        EquipmentType.Offhand => player?.dataId is Bow or Killer,
        EquipmentType.Weapon => player?.dataId is Sword or Staff or Killer,
        _ => false,
    };

    /// <summary>How a rider sits on its mount.</summary>
    public static void GetMountHeightAndScale(Character character, MountBaseNewData? data, out float scale, out float height,
        out float fastShadowSize)
    {
        (scale, height, fastShadowSize) = (1, 0, 1);
        // A seat row is the rider's dataId, scale and height: for dataId 2, the row 2, 1.1, 0.3
        // gives scale 1.1 and height 0.3. Shorter rows are skipped, a later match replaces an
        // earlier one, and without a match the scale stays 1 and the height 0.
        foreach (var seat in data?.ModleData ?? [])
        {
            if (seat.Count >= 3 && (int)seat[0] == character.dataId) (scale, height) = (seat[1], seat[2]);
        }
        var model = GetModelId(character, EquipmentType.Mount);
        if (model >= 1 && ModelData.Get(model) is { } row) fastShadowSize = row.Semidiameter;
    }

    /// <summary>Sets the layer for the character's kind.</summary>
    public static void MakeSuit(Character? character)
    {
        if (character?.transform is { } root)
            KivoUtils.SetLayer(root, character.IsLocalPlayer() ? LayerUtils.LocalPlayer : LayerUtils.RemotePlayer, recursive: true);
    }
}
