/*
 * Holds the path constants for assets and two methods that decide by path or detail level.
 * GetPlaceHolderPath swaps a model's path for a placeholder when the level is above the default,
 * and ClassifyResource derives pool and group from the text of a template's path. Neither touches
 * the disk or checks that the asset exists.
 */
using ZuzOzidi;

namespace Mirad;

/// <summary>The folders of the game's assets, and the placeholders for hidden models.</summary>
public static class AssetsPathManager
{
    /// <summary>
    /// Has no trailing slash, so ClassifyResource accepts any path that begins with these letters.
    /// </summary>
    public const string PrefabLeading = "Prefabs";
    /// <summary>
    /// ClassifyResource looks for this anywhere in the path, so a file name such as
    /// "PlaceHolder_VFXMissile" matches as well.
    /// </summary>
    public const string VFXLeading = "VFX";
    public const string GameConfigPath = "GameConfig/GameConfig";
    public const string CanvasRootPrefabPath = "Default/UI/CanvasRoot";
    public const string ModelPath = "Prefabs/";
    public const string ModelPlayerPath = "Prefabs/Players/";
    public const string VFXPath = "Prefabs/VFX/";
    public const string ItemModelPath = "Prefabs/Items/";
    public const string RainMeshPath = "Effects/RainMesh/";

    /// <summary>Shorter paths are invalid.</summary>
    public const int PathMinLength = 15;

    public const string MatieralPath = "Materials/";
    public const string EmptyHeroModel = "Prefabs/PlaceHolder/PlaceHolder_Character";
    public const string EmptyWeaponModel = "Prefabs/PlaceHolder/PlaceHolder_weapon";
    public const string EmptyVFXModel = "Prefabs/PlaceHolder/PlaceHolder_VFXffect";
    public const string Empty_VFXEffectTraction = "Prefabs/PlaceHolder/PlaceHolder_VFXEffectTraction";
    public const string Empty_VFXffect = "Prefabs/PlaceHolder/PlaceHolder_VFXffect";
    public const string Empty_VFXMissile = "Prefabs/PlaceHolder/PlaceHolder_VFXMissile";
    public const string GlobalShaderVariants = "Assets/Carvane/ShaderVariants/GlobalShaderVariants";
    public const string DefaultLoadingImage = "Textures/png/LoadingImage/firstLoadImage";
    public const string StaticShadow = "Prefabs/Shadow/StaticShadow";
    public const string DefaultLoginScene = "chuangjianjiemian02";
    public const string RainMaterial = "Weather/Rain";
    public const string RainDropMaterial = "Weather/RainDrop";
    public const string ModelHDTexturesPath = "Textures/tga/HD/";
    public const string ViewDirTexturesPath = "Textures/tga/liuguangTexture";
    /// <summary>
    /// The first two arguments are joined without a separator: "a", "b" and "c" give
    /// "Scenes/ab/output/c".
    /// </summary>
    public const string PackageSceneAssetsRootPath = "Scenes/{0}{1}/output/{2}";
    public const string PackageCopySceneAssetsRootPath = "Scenes/{0}{1}/output/Copys/{2}";
    public const string SceneAssetsRootPath = "Assets/Scenes/output/";
    public const string CopySceneAssetsRootPath = "Assets/Scenes/output/Copys/";
    public const string OnEnemySelectedVFXPath = "Common/scene_hongquan";
    public const string OnFriendSelectedVFXPath = "Common/scene_luquan";
    public const string EquipmentHighQualtiyEffect = "Prefabs/VFX/Scenes/Fx_scene_huancai";
    public const string UIPrefabPathBin = "PrefabsInfo/UIPrefabPath.bin";

    public static readonly int PrefabLeadingLen = PrefabLeading.Length;
    public static readonly int VFXLeadingLen = VFXLeading.Length;

    /// <summary>The detail level of other players' effects.</summary>
    public static ModelLODLevel PlayerEffectLODLevel { get; set; } = ModelLODLevel.Default;

    /// <summary>The model to load for a level of detail: the real one, or the placeholder of its part.</summary>
    /// <param name="partKind">1 and 2 are weapons.</param>
    public static string GetPlaceHolderPath(string filePath, out ModelLODLevel level, ModelLODLevel requested, int partKind)
    {
        // Levels below the default are raised to it, so they too get the real model.
        level = (ModelLODLevel)Math.Max((int)ModelLODLevel.Default, (int)requested);
        return level == ModelLODLevel.Default ? filePath : partKind is 1 or 2 ? EmptyWeaponModel : EmptyHeroModel;
    }

    /// <summary>The pool and the group of a template. False if it belongs to no pool.</summary>
    public static bool ClassifyResource(string filePath, out string poolName, out string groupName)
    {
        // VFX is tested first because "Prefabs/VFX/x" also starts with the prefab prefix and would
        // otherwise land in the scene pool. The comparison is case-sensitive.
        poolName = filePath.Contains(VFXLeading, StringComparison.Ordinal) ? nameof(EPoolName.VFX)
            : filePath.StartsWith(PrefabLeading, StringComparison.Ordinal) ? nameof(EPoolName.Scene) : "";
        // The pool test must come first: it proves that the path has at least the 7 characters
        // that the search skips, and a start index beyond the end would throw. In
        // "Prefabs/Weapons/x" the match is at index 7. A weapon path that contains "VFX" stays in
        // the default group.
        var isWeapon = poolName == nameof(EPoolName.Scene) && filePath.IndexOf("/Weapons", PrefabLeadingLen, StringComparison.Ordinal) >= 0;
        // The group is "default" even if the path belongs to no pool, so callers must check the
        // return value.
        groupName = isWeapon ? "Weapon" : "default";
        return poolName.Length > 0;
    }
}
