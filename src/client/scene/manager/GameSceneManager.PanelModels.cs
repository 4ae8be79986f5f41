/*
 * Creates the characters that panels show as models. They go through LoadEntity, so they live in
 * the entity container under generated codes, but nothing here adds them to the lists per
 * character type. Players come from LoadPanelPlayer and other objects from LoadPanelObject, both
 * at LOD0. A panel gives its model back through DestoryObject.
 */
using Common;
using VeRazov;
using ZuzOzidi;

namespace Mirad;

// Models that stand in panels.
public partial class GameSceneManager
{
    public UIPatternPlayer? CreateUIPatternPlayer(CharacterUtils.PlayerInitInfo info) => LoadPanelPlayer<UIPatternPlayer>(info);

    public UIOrnamentPlayer? CreateUIOrnamentPlayer(CharacterUtils.PlayerInitInfo info) => LoadPanelPlayer<UIOrnamentPlayer>(info);

    /// <param name="type">One of <see cref="UIPatternObjectType"/>.</param>
    public UIPatternObject? CreateUIPatternObject(int indexId, int dataId, int type) => LoadPanelObject<UIPatternObject>(indexId, dataId, type);

    public UIPatternGodWeapon? CreateUIPatternGodWeapon(int indexId, int dataId, int type) =>
        LoadPanelObject<UIPatternGodWeapon>(indexId, dataId, type);

    /// <param name="slotPlayer">The rider of the dragon, or null.</param>
    public UIPatternDragon? CreateUIPatternDragon(int modelId, int layer, GeneralPlayer? slotPlayer, bool bPlayerShape)
    {
        // Without a loaded dragon that has a game object there is nothing to attach a rider to, so
        // the result is null.
        if (LoadPanelObject<UIPatternDragon>(0, modelId, (int)UIPatternObjectType.Dragon) is not { gameObject: { } thing } dragon)
            return null;
        dragon.IsPlayerShape = bPlayerShape;
        KivoUtils.SetLayer(thing.Transform, layer, recursive: true);
        // A missing rider, or one without a game object, is no error: the dragon is returned
        // alone.
        if (slotPlayer?.gameObject is not { } rider) return dragon;
        // The rider is attached to the dragon's slot before its own transform is reset. It needs
        // its own SetLayer call, since the dragon's ran before it was attached.
        rider.Transform.SetParent(SlotTool.GetSlotTransform(thing.Transform, SlotTool.Slot.slot_zuoqi), false);
        KivoUtils.Reset(rider.Transform);
        KivoUtils.SetLayer(rider.Transform, layer, recursive: true);
        slotPlayer.PlayAnimation("idle_mount", WrapMode.Loop, true, AnimationPlayer.DefaultCrossFadeTime, 1, 0);
        return dragon;
    }

    /// <summary>Removes a panel's model.</summary>
    public void DestoryObject(Character? entityObject)
    {
        // Removal goes by code, and null is ignored.
        if (entityObject is not null) PostRemove(entityObject.code);
    }

    /// <summary>
    /// Replaces m_id in the caller's record with a generated code.
    /// </summary>
    private T? LoadPanelPlayer<T>(CharacterUtils.PlayerInitInfo info) where T : Player, new()
    {
        info.m_id = CharacterUtils.GenerateCode((int)GenerateId(), ObjectType.Player);
        return LoadEntity<T>(info, player => player.SwitchModelLod(SceneModelL0D.LOD0));
    }

    private T? LoadPanelObject<T>(int indexId, int dataId, int type) where T : UIPatternObject, new()
    {
        // The index is added to a fresh id: index 3 with id 20005 gives 20008. LoadEntity returns
        // null if the resulting code is in use.
        var info = new CharacterUtils.UIObjectInitInfo
        {
            m_id = CharacterUtils.GenerateCode(indexId + (int)GenerateId(), ObjectType.UIPatternObject), m_dataId = dataId, m_type = type,
        };
        return LoadEntity<T>(info, model => model.SwitchModelLod(SceneModelL0D.LOD0));
    }

    /// <summary>A copy of the player that rides a mount in a panel.</summary>
    public GeneralPlayer? CreateMountLocalPlayer() => localPlayer?.Clone(true);
}
