/*
 * Puts 3D models such as pets, mounts, dragons and dressed players into the panel. The methods
 * that create one have GameSceneManager build it, choose a ModelPlacement for it and pass both to
 * InitUIPatternObject, which attaches, places and scales the model and puts it on the model layer.
 * They return null if the parent yields no transform or the scene yields no model. Models created
 * with autoRelease are kept in m_uiPatternObjects until ReleasePatternObjects hands them back; the
 * others remain the caller's to release.
 */
using Common;
using VeRazov;
using ZuzOzidi;

namespace Mirad;

// Models in the panel, rendered by its layer's second camera.
public partial class UIScene
{
    /// <summary>
    /// Holds just the models created with autoRelease. InitUIPatternObject adds them, and
    /// ReleasePatternObjects empties the list.
    /// </summary>
    private readonly List<Character> m_uiPatternObjects = [];

    /// <param name="cfgid">The pet's id in its own table; the same holds for the methods below.</param>
    /// <param name="useBaseConfig">If true, the pet's own table has its position and scale, not the table of models.</param>
    /// <param name="autoRelease">If true, the model is removed when the panel is disabled.</param>
    public UIPatternObject? CreatePatternPet(int cfgid, EngineObject? parent, float scaleFactor, bool useBaseConfig, bool autoRelease = true) =>
        CreatePatternObject(cfgid, UIPatternObjectType.Pet, parent, scaleFactor, useBaseConfig, autoRelease);

    /// <summary>
    /// Has no useBaseConfig choice: it passes false, so the placement comes from the model's own
    /// id.
    /// </summary>
    public UIPatternObject? CreatePatternTalisman(int cfgid, EngineObject? parent, float scaleFactor, bool autoRelease = true) =>
        CreatePatternObject(cfgid, UIPatternObjectType.Talisman, parent, scaleFactor, false, autoRelease);

    public UIPatternObject? CreatePatternWing(int cfgid, EngineObject? parent, float scaleFactor, bool useBaseConfig, bool autoRelease = true) =>
        CreatePatternObject(cfgid, UIPatternObjectType.Wing, parent, scaleFactor, useBaseConfig, autoRelease);

    public UIPatternObject? CreatePatternMout(int cfgid, EngineObject? parent, float scaleFactor, bool useBaseConfig, bool autoRelease = true) =>
        CreatePatternObject(cfgid, UIPatternObjectType.Mount, parent, scaleFactor, useBaseConfig, autoRelease);

    /// <param name="modelControl">If true, it plays its other clips from time to time.</param>
    public UIPatternObject? CreatePatternMonster(int cfgid, EngineObject? parent, float scaleFactor, bool modelControl = false, UIMask? mask = null,
        bool autoRelease = true)
    {
        var monster = CreatePatternObject(cfgid, UIPatternObjectType.Monster, parent, scaleFactor, false, autoRelease);
        // Without modelControl, the components stay as the scene set them up. A missing model or
        // skin skips this step.
        if (modelControl) monster?.skin?.SetupComponents(ModelComponent.ModelControl | ModelComponent.VFXPlayer, true);
        monster?.SetUIMask(mask);
        return monster;
    }

    /// <summary>Always in the size of the design tables.</summary>
    public UIPatternObject? CreatePatternNPC(int cfgid, EngineObject? parent, float scaleFactor = 1, bool autoRelease = true,
        bool isUseBaseConfig = false) =>
        CreatePatternObject(cfgid, UIPatternObjectType.Npc, parent, 1, isUseBaseConfig, autoRelease);

    public UIPatternObject? CreatePatternGuard(int cfgid, EngineObject? parent, float scaleFactor, bool useBaseConfig, bool autoRelease = true) =>
        CreatePatternObject(cfgid, UIPatternObjectType.Guard, parent, scaleFactor, useBaseConfig, autoRelease);

    public UIPatternObject? CreatePatternHorcux(int cfgid, EngineObject? parent, float scaleFactor, bool useBaseConfig, bool autoRelease = true) =>
        CreatePatternObject(cfgid, UIPatternObjectType.Horcux, parent, scaleFactor, useBaseConfig, autoRelease);

    public UIPatternObject? CreatePatternModel(int cfgid, EngineObject? parent, float scaleFactor, bool autoRelease = true) =>
        CreatePatternObject(cfgid, UIPatternObjectType.Model, parent, scaleFactor, false, autoRelease);

    /// <summary>
    /// The cast relies on CreatePatternObject calling CreateUIPatternGodWeapon for this type. Keep
    /// the two in step, because a model of another class would turn into null here after it was
    /// already placed in the panel.
    /// </summary>
    public UIPatternGodWeapon? CreatePatternGodWeapon(int cfgid, EngineObject? parent, float scaleFactor, bool useBaseConfig,
        bool autoRelease = true) =>
        CreatePatternObject(cfgid, UIPatternObjectType.GodWeapon, parent, scaleFactor, useBaseConfig, autoRelease) as UIPatternGodWeapon;

    /// <param name="slot">The rider, if any.</param>
    /// <param name="dragonShape">If true, shows the dragon's own body instead of its human shape.</param>
    public UIPatternDragon? CreatePatternDragon(int dataId, float scaleFactor, GeneralPlayer? slot, EngineObject? parent, bool active = true,
        bool useBaseConfig = true, bool dragonShape = true, bool autoRelease = false)
    {
        // Both lookups come before the creation, so a missing parent or an unknown dragon leaves
        // no model behind without a place.
        if (LuaCallCS.GetTranformType(parent) is not { } stand || DragonBaseNewData.Get(dataId) is not { } row)
            return null;
        var modelId = dragonShape ? row.Mode1 : row.Mode2;
        if (GameSceneManager.Instance.CreateUIPatternDragon(modelId, ModelLayer, slot, dragonShape) is not { } dragon)
            return null;
        // OfModel gets the id of the shape that is shown, so the two shapes can be placed
        // differently. The position is used as it stands, whereas CreatePatternObject multiplies
        // it by scaleFactor.
        InitUIPatternObject(dragon, stand, useBaseConfig ? ModelPlacement.OfDragon(row) : ModelPlacement.OfModel(modelId), scaleFactor, autoRelease);
        return dragon;
    }

    /// <summary>Creates a player with the ornaments of a script's list.</summary>
    public UIOrnamentPlayer? CreateOrnamentPlayer(LuaTable? playerInfo, float scaleFactor, EngineObject? parent, bool autoRelease = false)
    {
        if (playerInfo is null || LuaCallCS.GetTranformType(parent) is not { } stand) return null;
        if (GameSceneManager.Instance.CreateUIOrnamentPlayer(new CharacterUtils.PlayerInitInfo()) is not { } player)
            return null;
        // A missing m_isEquiped reads as 0, so that ornament is passed on as not equipped.
        foreach (var ornament in Entries(playerInfo))
            player.EquipWithOrnamentEquipment(Number(ornament, "m_cfg_id"), Number(ornament, "m_isEquiped") != 0);
        // Scale in percent, position, angles.
        var placement = globalSetupTextData.Get("Seagod_modelPosition")?.Param2 is [{ Count: >= 7 } n, ..]
            ? new ModelPlacement(n[0] / 100f, new Vector3(n[1], n[2], n[3]), new Vector3(n[4], n[5], n[6]))
            : ModelPlacement.Plain with { Scale = scaleFactor * UIManager.Instance.GetCanvasScaleFactor() };
        // Only the first row of the setting counts, and only if it has at least seven numbers. A
        // first number of 80 gives a scale of 0.8, which a scaleFactor of 1.5 turns into 1.2
        // before the canvas's scale is applied.
        InitUIPatternObject(player, stand, placement, scaleFactor, autoRelease);
        return player;
    }

    /// <summary>Creates a model of the local player.</summary>
    public UIPatternPlayer? CreateLocalPatternPlayer(float scaleFactor, EngineObject? parent, bool autoRelease = false)
    {
        if (GameSceneManager.Instance.localPlayer is not { } local) return null;
        // Fails with null if the parent has no transform, which is why the next two calls are
        // conditional.
        var player = CreatePatternPlayer(local.dataId, 0, (int)local.QualityId, scaleFactor, parent, autoRelease);
        player?.DressLike(local);
        player?.EquipWithWing((uint)local.WingId);
        return player;
    }

    /// <param name="dataId">The career.</param>
    public UIPatternPlayer? CreatePatternPlayer(int dataId, int fateLevel, int quality, float scaleFactor, EngineObject? parent,
        bool autoRelease = false)
    {
        if (LuaCallCS.GetTranformType(parent) is not { } stand) return null;
        var record = new CharacterUtils.PlayerInitInfo { m_dataId = dataId, m_fateLevel = (uint)fateLevel, m_quality = quality };
        if (GameSceneManager.Instance.CreateUIPatternPlayer(record) is not { } player) return null;
        InitUIPatternObject(player, stand, ModelPlacement.Plain, scaleFactor, autoRelease);
        return player;
    }

    /// <summary>Creates a player with the equipment of a script's table.</summary>
    public UIPatternPlayer? CreatePatternPlayer(LuaTable? playerInfo, float scaleFactor, EngineObject? parent, bool autoRelease = false)
    {
        if (playerInfo is null) return null;
        // The other overload checks the parent and places the model. Fate level and quality are 0
        // here, and so is the career if the table lacks it.
        if (CreatePatternPlayer((int)Number(playerInfo, "m_career"), 0, 0, scaleFactor, parent, autoRelease) is not { } player)
            return null;
        // A missing m_eq_list yields no entries, so the player simply gets no equipment from it.
        // Levels must lie between 0 and 255 to fit the byte.
        foreach (var piece in Entries(playerInfo.RawGet("m_eq_list") as LuaTable))
            player.EquipWithEquipmentAndLevel(Number(piece, "m_itemid"), (byte)Number(piece, "m_level"));
        player.EquipWithWing(Number(playerInfo, "m_wingCfgID"));
        player.EquipWithGodWeapon(Number(playerInfo, "m_weapon_id"), Number(playerInfo, "m_weapon_level"), Number(playerInfo, "m_weapon_star"),
            Number(playerInfo, "m_weapon_vfx") != 0);
        player.EquipElderGodEquip(Number(playerInfo, "m_ancient_holy_eq_id"), Number(playerInfo, "m_ancient_holy_eq_enhance_level"), true);
        return player;
    }

    public void ReleasePatternObject(Character? patternObject) => GameSceneManager.Instance.DestoryObject(patternObject);

    /// <summary>
    /// A missing field counts as 0 and a boolean true as 1. Fractions are rounded, not cut off, and
    /// a negative number such as -1 throws an OverflowException.
    /// </summary>
    private static uint Number(LuaTable table, string field) => table.RawGet(field) is { } value ? Convert.ToUInt32(value) : 0;

    /// <summary>
    /// Lua lists start at 1, so a count of 3 reads the indices 1, 2 and 3. A null list has a count
    /// of 0 and is never indexed; entries that aren't tables are skipped.
    /// </summary>
    private static IEnumerable<LuaTable> Entries(LuaTable? list) => Enumerable.Range(1, list?.Count ?? 0).Select(i => list![i]).OfType<LuaTable>();

    private UIPatternObject? CreatePatternObject(int cfgid, UIPatternObjectType type, EngineObject? parent, float scaleFactor, bool useBaseConfig,
        bool autoRelease)
    {
        if (LuaCallCS.GetTranformType(parent) is not { } stand) return null;
        var scene = GameSceneManager.Instance;
        var model = type == UIPatternObjectType.GodWeapon ? scene.CreateUIPatternGodWeapon(0, cfgid, (int)type)
            : scene.CreateUIPatternObject(0, cfgid, (int)type);
        if (model is null) return null;
        // The placement can only be chosen after the creation, because GetModelID needs the
        // finished model.
        var placement = useBaseConfig ? ModelPlacement.OfThing(type, cfgid) : ModelPlacement.OfModel(model.GetModelID());
        // The offset grows with the model: a position of (0, -1, 0) with a scaleFactor of 2
        // becomes (0, -2, 0). The scale is left alone, since InitUIPatternObject multiplies it by
        // scaleFactor itself.
        InitUIPatternObject(model, stand, placement with { Position = placement.Position * scaleFactor }, scaleFactor, autoRelease);
        return model;
    }

    /// <summary>
    /// The model must already have its game object. Position and angles are relative to the parent,
    /// so they are set after attaching.
    /// </summary>
    private void InitUIPatternObject(Character model, Transform parent, ModelPlacement placement, float scaleFactor, bool autoRelease)
    {
        var transform = model.gameObject!.Transform;
        // Cancels the canvas's scale, so that models keep their size in metres.
        KivoUtils.Reset(transform);
        transform.SetParent(parent);
        transform.LocalPosition = placement.Position;
        transform.LocalEulerAngles = placement.Angles;
        // Multiplies instead of assigning, because the local scale already contains the correction
        // for the canvas. A placement scale of 0.5, a scaleFactor of 2 and a canvas scale of 1.5
        // multiply it by 1.5.
        transform.LocalScale *= placement.Scale * scaleFactor * UIManager.Instance.GetCanvasScaleFactor();
        // Has to follow SetParent: PutPartOnLayer checks whether the model is inside the panel. If
        // the panel is hidden by its layer, the model waits on the hidden layer and gets this one
        // when the panel is drawn again.
        PutPartOnLayer(transform, ModelLayer);
        if (autoRelease) m_uiPatternObjects.Add(model);
    }

    /// <summary>
    /// One entry above the panel's own camera depth: a depth of 2 picks UILayers[3]. The array
    /// therefore needs an entry beyond the deepest panel that shows models.
    /// </summary>
    private int ModelLayer => LayerUtils.UILayers[Chain.cameraDepth + 1];

    private void ReleasePatternObjects()
    {
        // ReleasePatternObject must not change the list, because that would make this loop throw.
        foreach (var model in m_uiPatternObjects) ReleasePatternObject(model);
        // Without this, the next call would release the same models again.
        m_uiPatternObjects.Clear();
    }
}
