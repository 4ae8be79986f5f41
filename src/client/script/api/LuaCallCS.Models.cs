/*
 * Places and releases models shown in panels, and reads or changes the state of guarded buildings.
 * A platform is loaded from the path in its table row, put under a parent, then given its
 * position, rotation, camera layer and scale; the script that created it hands it back through
 * ReleaseCommonFootPlatform. Models and equipment have their own unload methods, which also unload
 * materials. Buildings are found by their id as characters in the scene, and a missing one gives
 * default values.
 */
using HUD.NHUD;
using VeRazov;
using ZuzOzidi;

namespace Mirad;

/// <summary>Models in panels, and the state of guarded buildings.</summary>
public static partial class LuaCallCS
{
    /// <summary>
    /// Applies to solid platforms, those of type 1. With a table scale of 1 and a canvas factor of
    /// 0.5 they get 180, others 0.5.
    /// </summary>
    private const float UnitsOfPanelModels = 360;

    /// <summary>The platform below a model in a panel. Null if this type has none.</summary>
    /// <param name="chainIndex">The camera layer of the panel.</param>
    public static Transform? CreateCommonFootPlatform(short platformType, Transform? parent, short chainIndex)
    {
        // All checks come before loading, so a refused call leaves no model that would need
        // releasing. The layer must be below 4 because it selects a pair in UILayers.
        if (parent == null || chainIndex >= 4 || ShowPlatformData.Get(platformType) is not { } row) return null;
        var platform = GameAssetsLoader.LoadModelFromFile(row.TypePara ?? "").transform;
        if (platform == null) return null;
        var isSolid = row.Type == 1;
        platform.SetParent(parent, false);
        platform.LocalPosition = new(row.ModelUIPositionX, row.ModelUIPositionY, row.ModelUIPositionZ);
        platform.LocalEulerAngles = new(row.ModelUIRotationX, row.ModelUIRotationY, row.ModelUIRotationZ);
        // Each camera layer has two entries in UILayers, the second for solid platforms: layer 2
        // gives index 4, or 5 if solid. The children get the same layer.
        Common.KivoUtils.SetLayer(platform, LayerUtils.UILayers[2 * chainIndex + (isSolid ? 1 : 0)], recursive: true);
        var units = (isSolid ? UnitsOfPanelModels : 1) * UIManager.Instance.GetCanvasScaleFactor();
        platform.LocalScale = new Vector3(row.ModelUIScaleX, row.ModelUIScaleY, row.ModelUIScaleZ) * units;
        return platform;
    }

    /// <summary>
    /// Accepts the null that CreateCommonFootPlatform returns for types without a platform.
    /// </summary>
    public static void ReleaseCommonFootPlatform(Transform? platform)
    {
        if (platform != null) GameAssetsLoader.Release(platform);
    }

    public static void SetModelPosition(Character? modelChar, float x, float y, float z)
    {
        // Without a loaded skin nothing moves and the position isn't remembered, so call this
        // again once the model is there.
        if (modelChar?.skin?.Root is { } root) SetPosition(root, x, y, z);
    }

    public static void UnloadModel(GameObject? modelObject)
    {
        if (modelObject == null) return;
        // The materials go first, while the model is still held; after Release the object must not
        // be used.
        EquipUtils.UnloadCharacterMatieral(modelObject.Transform);
        GameAssetsLoader.Release(modelObject.Transform);
    }

    public static void UnLoadEquipModel(Transform? equipTrans)
    {
        if (equipTrans == null) return;
        EquipUtils.UnloadCharacterMatieral(equipTrans);
        // The ref reaches just the local parameter. The caller's own variable keeps its old value,
        // so the caller must drop it.
        EquipUtils.UnloadEquip(ref equipTrans, false);
    }

    /// <summary>Does nothing, but scripts still call it: models are loaded with their characters.</summary>
    public static GameObject? LoadModelFromFile(int modelID) => null;

    /// <summary>Does nothing, but scripts still call it: suits have no levels.</summary>
    public static void SetCharaSuitLevel(int level) { }

    public static int GetModelId(Character? character, int type) => EquipUtils.GetModelId(character, (EquipmentType)type);

    /// <summary>The position of the player's name.</summary>
    public static Vector3 GetPlayerHeadPosition(ulong playerid) =>
        GameSceneManager.Instance.FindEntity(playerid) is Character character ? HUDTool.ComputeHeadLocationCha(character) : Vector3.Zero;

    /// <summary>
    /// The building is looked up inside the callback, by id, so no reference to it is kept. If it
    /// isn't a character in the scene at that moment, nothing is set.
    /// </summary>
    public static void SetGuardGuildBuildHUD(ulong uid, int value) => Scene.Tell(uid,
        percent => (Scene.FindEntity(uid) as Character)?.SetBaseProp(CharacterBaseAttribute.Reinforce, (float)percent), value, isInRecord: false);

    /// <summary>
    /// Fractions are cut off: 0.9 HP gives 0, the same as a missing building.
    /// </summary>
    public static long GetGuardGuildBuildHP(ulong uid) => (long)((GameSceneManager.Instance.FindEntity(uid) as Character)?.BattleHp ?? 0);
    /// <summary>
    /// A missing building gives 1 and not 0, so a script that divides HP by maximum HP gets 0
    /// instead of dividing by zero.
    /// </summary>
    public static long GetGuardGuildBuildMaxHP(ulong uid) => (long)((GameSceneManager.Instance.FindEntity(uid) as Character)?.MaxHP ?? 1);
}
