using Common;
using VeRazov;

namespace Mirad;

// Models that stand in the panel, before its layer's second camera.
public partial class UIScene
{
    private readonly List<Character> m_uiPatternObjects = [];

    /// <param name="cfgid">The pet's number in its own table; in the next operations likewise.</param>
    /// <param name="useBaseConfig">Places it as the pet's own table tells, not as the table of models does.</param>
    /// <param name="autoRelease">Takes the model away when the panel is switched off.</param>
    public UIPatternObject? CreatePatternPet(int cfgid, Transform? parent, float scaleFactor, bool useBaseConfig, bool autoRelease) =>
        CreatePatternObject(cfgid, UIPatternObjectType.Pet, parent, scaleFactor, useBaseConfig, autoRelease);

    public UIPatternObject? CreatePatternTalisman(int cfgid, Transform? parent, float scaleFactor, bool autoRelease) =>
        CreatePatternObject(cfgid, UIPatternObjectType.Talisman, parent, scaleFactor, false, autoRelease);

    public UIPatternObject? CreatePatternWing(int cfgid, Transform? parent, float scaleFactor, bool useBaseConfig, bool autoRelease) =>
        CreatePatternObject(cfgid, UIPatternObjectType.Wing, parent, scaleFactor, useBaseConfig, autoRelease);

    public UIPatternObject? CreatePatternMout(int cfgid, Transform? parent, float scaleFactor, bool useBaseConfig, bool autoRelease) =>
        CreatePatternObject(cfgid, UIPatternObjectType.Mount, parent, scaleFactor, useBaseConfig, autoRelease);

    public UIPatternObject? CreatePatternMonster(int cfgid, Transform? parent, float scaleFactor, bool autoRelease) =>
        CreatePatternObject(cfgid, UIPatternObjectType.Monster, parent, scaleFactor, false, autoRelease);

    /// <summary>Always at the size that the tables give.</summary>
    public UIPatternObject? CreatePatternNPC(int cfgid, Transform? parent, float scaleFactor, bool autoRelease, bool isUseBaseConfig) =>
        CreatePatternObject(cfgid, UIPatternObjectType.Npc, parent, 1, isUseBaseConfig, autoRelease);

    public UIPatternObject? CreatePatternGuard(int cfgid, Transform? parent, float scaleFactor, bool useBaseConfig, bool autoRelease) =>
        CreatePatternObject(cfgid, UIPatternObjectType.Guard, parent, scaleFactor, useBaseConfig, autoRelease);

    public UIPatternObject? CreatePatternHorcux(int cfgid, Transform? parent, float scaleFactor, bool useBaseConfig, bool autoRelease) =>
        CreatePatternObject(cfgid, UIPatternObjectType.Horcux, parent, scaleFactor, useBaseConfig, autoRelease);

    public UIPatternObject? CreatePatternModel(int cfgid, Transform? parent, float scaleFactor, bool autoRelease) =>
        CreatePatternObject(cfgid, UIPatternObjectType.Model, parent, scaleFactor, false, autoRelease);

    public UIPatternGodWeapon? CreatePatternGodWeapon(int cfgid, Transform? parent, float scaleFactor, bool useBaseConfig, bool autoRelease)
    {
        if (parent == null || GameSceneManager.Instance.CreateUIPatternGodWeapon(0, cfgid, (int)UIPatternObjectType.GodWeapon) is not { } weapon) return null;
        Place(weapon, UIPatternObjectType.GodWeapon, cfgid, parent, scaleFactor, useBaseConfig, autoRelease);
        return weapon;
    }

    /// <param name="slot">Sits on the dragon when given.</param>
    /// <param name="dragonShape">Shows the dragon's own body, not the one of its human shape.</param>
    public UIPatternDragon? CreatePatternDragon(int dataId, float scaleFactor, GeneralPlayer? slot, Transform? parent, bool active, bool useBaseConfig,
        bool dragonShape, bool autoRelease)
    {
        if (parent == null || DragonBaseNewData.Get(dataId) is not { } row) return null;
        var modelId = dragonShape ? row.Mode1 : row.Mode2;
        if (GameSceneManager.Instance.CreateUIPatternDragon(modelId, ModelLayer, slot, dragonShape) is not { gameObject: { } thing } dragon) return null;
        var placement = useBaseConfig ? ModelPlacement.OfDragon(row) : ModelPlacement.OfModel(modelId);
        Hang(thing, parent);
        thing.Transform.LocalPosition = placement.Position;
        thing.Transform.LocalEulerAngles = placement.Angles;
        FinishModel(dragon, thing, placement.Scale * scaleFactor, autoRelease);
        return dragon;
    }

    /// <summary>A player with the ornaments of a script's list.</summary>
    public UIOrnamentPlayer? CreateOrnamentPlayer(LuaTable? playerInfo, float scaleFactor, Transform? parent, bool autoRelease)
    {
        if (playerInfo is null || parent == null) return null;
        if (GameSceneManager.Instance.CreateUIOrnamentPlayer(new CharacterUtils.PlayerInitInfo()) is not { gameObject: { } thing } player) return null;
        for (var i = 1; playerInfo[i] is LuaTable ornament; i++)
            player.EquipWithOrnamentEquipment(Number(ornament, "m_cfg_id"), Number(ornament, "m_isEquiped") != 0);
        Hang(thing, parent);
        var placement = new ModelPlacement(scaleFactor, Vector3.Zero, Vector3.Zero);
        // Scale in percent, place, angles.
        if (globalSetupTextData.Get("Seagod_modelPosition")?.Param2 is [{ Count: >= 7 } n, ..])
            placement = new ModelPlacement(n[0] / 100f, new Vector3(n[1], n[2], n[3]), new Vector3(n[4], n[5], n[6]));
        thing.Transform.LocalPosition = placement.Position;
        thing.Transform.LocalEulerAngles = placement.Angles;
        thing.SetActive(true);
        FinishModel(player, thing, placement.Scale * scaleFactor, autoRelease);
        return player;
    }

    /// <summary>The player's own figure.</summary>
    public UIPatternPlayer? CreateLocalPatternPlayer(float scaleFactor, Transform? parent, bool autoRelease)
    {
        if (GameSceneManager.Instance.localPlayer is not { } local) return null;
        var player = CreatePatternPlayer((int)local.dataId, 0, (int)local.QualityId, scaleFactor, parent, autoRelease);
        if (player is null) return null;
        (player.EquipmentWeaponId, player.EquipmentGodWeaponId, player.EquipmentGodWeaponLevel, player.EquipmentGodWeaponStar, player.EquipmentGodWeaponState) =
            (local.EquipmentWeaponId, local.EquipmentGodWeaponId, local.EquipmentGodWeaponLevel, local.EquipmentGodWeaponStar, local.EquipmentGodWeaponState);
        player.EquipWithWing((uint)local.WingId);
        player.DirtyAllSkin();
        return player;
    }

    /// <param name="dataId">The career.</param>
    public UIPatternPlayer? CreatePatternPlayer(int dataId, int fateLevel, int quality, float scaleFactor, Transform? parent, bool autoRelease) =>
        ShowPlayer(new CharacterUtils.PlayerInitInfo { m_dataId = dataId, m_fateLevel = (uint)fateLevel, m_quality = quality }, scaleFactor, parent, autoRelease, null);

    /// <summary>A player with what a script's table says that it wears.</summary>
    public UIPatternPlayer? CreatePatternPlayer(LuaTable? playerInfo, float scaleFactor, Transform? parent, bool autoRelease)
    {
        if (playerInfo is null) return null;
        return ShowPlayer(new CharacterUtils.PlayerInitInfo { m_dataId = (int)Number(playerInfo, "m_career") }, scaleFactor, parent, autoRelease, player =>
        {
            if (playerInfo.RawGet("m_eq_list") is LuaTable worn)
            {
                for (var i = 1; worn[i] is LuaTable piece; i++)
                    player.EquipWithEquipmentAndLevel(Number(piece, "m_itemid"), (byte)Number(piece, "m_level"));
            }
            player.EquipWithWing(Number(playerInfo, "m_wingCfgID"));
            player.EquipWithGodWeapon(Number(playerInfo, "m_weapon_id"), Number(playerInfo, "m_weapon_level"), Number(playerInfo, "m_weapon_star"),
                Number(playerInfo, "m_weapon_vfx") != 0);
            player.EquipElderGodEquip(Number(playerInfo, "m_ancient_holy_eq_id"), Number(playerInfo, "m_ancient_holy_eq_enhance_level"), true);
        });
    }

    public void ReleasePatternObject(Character? patternObject) => GameSceneManager.Instance.DestoryObject(patternObject);

    private static uint Number(LuaTable table, string field) => table.RawGet(field) is { } value ? Convert.ToUInt32(value) : 0;

    private UIPatternObject? CreatePatternObject(int cfgid, UIPatternObjectType type, Transform? parent, float scaleFactor, bool useBaseConfig, bool autoRelease)
    {
        if (parent == null || GameSceneManager.Instance.CreateUIPatternObject(0, cfgid, (int)type) is not { } model) return null;
        Place(model, type, cfgid, parent, scaleFactor, useBaseConfig, autoRelease);
        return model;
    }

    private void Place(UIPatternObject model, UIPatternObjectType type, int cfgid, Transform parent, float scaleFactor, bool useBaseConfig, bool autoRelease)
    {
        if (model.gameObject.OrNull() is not { } thing) return;
        var placement = useBaseConfig
            ? ModelPlacement.OfThing(type, cfgid)
            : ModelPlacement.OfModel(CharacterUtils.GetUIPatternObjectModelID((int)type, cfgid));
        Hang(thing, parent);
        thing.Transform.LocalPosition = placement.Position * scaleFactor;
        thing.Transform.LocalEulerAngles = placement.Angles;
        FinishModel(model, thing, placement.Scale * scaleFactor, autoRelease);
    }

    private UIPatternPlayer? ShowPlayer(CharacterUtils.PlayerInitInfo info, float scaleFactor, Transform? parent, bool autoRelease, Action<UIPatternPlayer>? dress)
    {
        if (parent == null || GameSceneManager.Instance.CreateUIPatternPlayer(info) is not { gameObject: { } thing } player) return null;
        dress?.Invoke(player);
        Hang(thing, parent);
        thing.Transform.LocalPosition = Vector3.Zero;
        thing.SetActive(true);
        FinishModel(player, thing, scaleFactor, autoRelease);
        return player;
    }

    /// <summary>Models keep their size in the world: a canvas unit is hundreds of times smaller than a metre.</summary>
    private static void Hang(GameObject thing, Transform parent)
    {
        KivoUtils.Reset(thing.Transform);
        thing.Transform.SetParent(parent);
    }

    private void FinishModel(Character model, GameObject thing, float scale, bool autoRelease)
    {
        thing.Transform.LocalScale *= scale * UIManager.Instance.GetCanvasScaleFactor();
        KivoUtils.SetLayer(thing.Transform, ModelLayer, true, 100);
        if (autoRelease) m_uiPatternObjects.Add(model);
    }

    private int ModelLayer => LayerUtils.UILayers[Chain.cameraDepth + 1];

    private void ReleasePatternObjects()
    {
        foreach (var model in m_uiPatternObjects) ReleasePatternObject(model);
        m_uiPatternObjects.Clear();
    }
}
