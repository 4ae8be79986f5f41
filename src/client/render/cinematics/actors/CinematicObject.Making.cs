/*
 * Creates actors in two ways and gives plain models back. One Create borrows a character that
 * stays in the scene; the other makes a new actor, through Own for characters or LoadModel for
 * plain models. The flags set here, m_localReplace and _isPooled, later tell Destory and
 * ReleaseModel whether to return, uninitialize, release or destroy the body, so they have to match
 * how it was obtained.
 */
using Common;
using VeRazov;
using ZuzOzidi;

namespace Mirad;

// How actors are created.
public sealed partial class CinematicObject
{
    private static uint GenerateID = 10000;

    // A pooled model is returned to its pool; one copied from a template is destroyed.
    private bool _isPooled;

    /// <summary>
    /// The whole body moves to the cinematic layer, even a borrowed one; Destory puts that one back
    /// on the local player's layer.
    /// </summary>
    private CinematicObject(uint id, GameObject skin, Character? pattern)
    {
        (this.id, m_skin, m_pattern, m_animationPlayer) = (id, skin, pattern, pattern?.animation);
        KivoUtils.SetLayer(skin.Transform, LayerUtils.Cinematic, recursive: true);
    }

    /// <summary>
    /// Counts up before returning, so the first id is 10001.
    /// </summary>
    public static uint GenerateId() => ++GenerateID;

    /// <summary>-1 when the tables have no model.</summary>
    public static int GetModelID(ModelDataType dataType, int dataID, int dataIndex) => dataID <= 0 ? -1 : dataType switch
    {
        ModelDataType.GodBase => DragonBaseNewData.Get(dataID)?.Mode2,
        ModelDataType.HeroStars => GameDataManager.Instance.GetPetBaseData(dataID)?.Model,
        ModelDataType.Monster => MonsterBaseData.Get(dataID)?.Model,
        ModelDataType.MountStar => MountBaseNewData.Get(dataID)?.Model,
        ModelDataType.Npc => NpcData.Get(dataID)?.modelid,
        ModelDataType.WingBase => WingBaseNewData.Get(dataID)?.Model,
        _ => null,
    } ?? -1;

    /// <summary>Borrows a character of the scene, at its current position.</summary>
    public static CinematicObject? Create(Character? character)
    {
        if (character?.gameObject.OrNull() is not { } body) return null;
        character.IsCinematicCharacter = true;
        var actor = new CinematicObject(GenerateId(), body, character) { m_localReplace = true };
        // If the character leaves the scene first, the handler destroys the actor. Destory
        // unsubscribes, so a borrowed actor has to end there.
        GameSig.Scene.slot_CharacterRemove += actor.OnCharacterRemove;
        return actor;
    }

    /// <summary>Creates an actor at the origin. Null when there is no model.</summary>
    public static CinematicObject? Create(ModelDataType dataType, int dataID, int dataIndex, string modelPath, bool isLocalPlayerReplace,
        bool isLoopCinematic)
    {
        var id = GenerateId();
        // The player's clone comes first, whatever dataID says. Otherwise dataID 0 loads the plain
        // model at modelPath, while dataID 5 ignores the path. The clone isn't marked as borrowed,
        // so Destory uninitializes it.
        var actor = isLocalPlayerReplace ? Own(id, GameSceneManager.Instance.localPlayer?.Clone(toScene: false))
            : dataID < 1 ? LoadModel(id, modelPath)
            : Own(id, MakeCharacter((int)id, dataType, dataID, dataIndex, isLoopCinematic));
        if (actor == null) return null;
        (actor.DataID, actor.DataIndex) = (dataID, dataIndex);
        actor.Place.Reset();
        // Creating a character puts it on the ground, so its position has to be reset.
        if (actor.pattern?.transform.OrNull() is { } root) root.LocalPosition = Vector3.Zero;
        return actor;
    }

    /// <summary>
    /// Wraps a character in an actor that owns it from then on.
    /// </summary>
    private static CinematicObject? Own(uint id, Character? character)
    {
        if (character == null) return null;
        character.IsCinematicCharacter = true;
        // Only bosses bring a shadow of their own, and without one an actor seems to float.
        character.characterSkin?.EnableFastShadow(true);
        if (character.transform != null && character.gameObject.OrNull() is { } body) return new(id, body, character);
        // No actor will exist to clean up a character without a body, so it has to happen here.
        character.Uninitialize();
        return null;
    }

    private static Character? MakeCharacter(int id, ModelDataType dataType, int dataID, int dataIndex, bool loops)
    {
        if (dataType == ModelDataType.Monster && CharacterUtils.IsMonsterBoss(dataID))
            return Begin(new CinematicBossMonster { IsLoopCinematic = loops }, new CharacterUtils.MonsterInitInfo(), ObjectType.Monster, dataID);
        // The data id becomes the row of the model table, or -1 when there is no model.
        if (dataType != ModelDataType.EquipSuit)
            return Begin(new CinematicCharacter { IsLoopCinematic = loops }, new CharacterUtils.CharacterInfo(), ObjectType.Character,
                GetModelID(dataType, dataID, dataIndex));
        // The key puts the index first: dataIndex 3 and dataID 1004 look up "3_1004". The same
        // dataID then serves as the player's data id.
        if (EquipStreamShowData.Get($"{dataIndex}_{dataID}")?.EquipItem is not { } suit) return null;
        var player = Begin(new CinematicPlayer { IsLoopCinematic = loops }, new CharacterUtils.PlayerInitInfo(), ObjectType.Player, dataID);
        foreach (var item in suit) player.EquipWithEquipmentAndLevel((uint)item, 1);
        return player;

        T Begin<T>(T character, EntityInitInfo info, ObjectType type, int dataId) where T : Character
        {
            (info.m_id, info.m_dataId) = (CharacterUtils.GenerateCode(id, type), dataId);
            // Set before Initialize, so that it already holds while the character is being built.
            character.IsCinematicCharacter = true;
            character.Initialize(info);
            return character;
        }
    }

    private static CinematicObject? LoadModel(uint id, string path)
    {
        if (path.Length == 0) return null;
        // The pool is asked first, and a template is copied only when it has nothing. _isPooled
        // records which it was, since the two are released differently.
        var pooled = GameAssetsLoader.LoadModelFromFile(path).go.OrNull();
        if ((pooled ?? CopyTemplate(path)) is not { } model) return null;
        var actor = new CinematicObject(id, model, null) { _isPooled = pooled != null };
        Renderer[] renders = EquipUtils.GetSkinMeshRenders(model.Transform, -1);
        // Plain meshes count only when there are no skinned ones, so in a model with both only the
        // skinned ones fade.
        if (renders.Length == 0) renders = EquipUtils.GetMeshRenders(model.Transform, -1);
        // Renderers without a material or a colour property are left out, and SetAlpha doesn't
        // touch them. The copy is taken before any fade, because each fade step starts from it.
        actor.m_renders = [.. from render in renders
            where render.SharedMaterial != null && render.SharedMaterial.HasProperty(MaterialManager.ShaderPropId_Color)
            select (render, new Material(render.SharedMaterial!))];
        // Without a ClipPlayer the animation player stays null, and requests to play or freeze an
        // animation have no effect.
        if (model.Get<ClipPlayer>().OrNull() is not { } clips) return actor;
        actor.m_animationPlayer = new();
        actor.m_animationPlayer.Initialize(clips);
        actor.m_animationPlayer.SetCullingType(CullingType.AlwaysAnimate);
        // A model from the pool stays switched on there, so its clip doesn't start by itself.
        if (clips is { PlaysAutomatically: true, DefaultClip: { } first }) actor.m_animationPlayer.Play(first.Name, first.Wrap, false, 0, 1, 0);
        return actor;
    }

    private static GameObject? CopyTemplate(string path)
    {
        // Whether the asset is listed decides the loader. An unlisted one has no entry, so its
        // material isn't modified below either.
        var isListed = ResourcesUtils.ExistAsset(ResourcesUtils.GetAssetFullPath(path, AssetsUtils.m_extPrefab), out var entry);
        var asset = isListed ? ResourcesManager.sharedInstance.SyncLoadFileAssets(entry!) : AssetsUtils.ResourcesLoad(path, AssetsUtils.m_extPrefab);
        if (asset is not GameObject template) return null;
        // The actor gets a clone, since ReleaseModel destroys the object it was given and the
        // loaded asset must outlive it.
        var model = EngineObject.Clone(template);
        if (entry?.m_type == ClassesType.CHARACTER_PREFAB)
            EquipUtils.ModifyCharacterMatieral(model.Transform, MaterialManager.UnlitTexture);
        return model;
    }

    private void ReleaseModel()
    {
        if (_isPooled)
        {
            // The next user gets the pooled model as it was.
            if (_hasFaded)
                foreach (var (render, usual) in m_renders) render.OrNull()?.Material?.CopyFrom(usual);
            GameAssetsLoader.Release(Place);
            return;
        }
        // Has to come before the model is destroyed, as it works on the model's transform.
        EquipUtils.UnloadCharacterMatieral(Place);
        KivoUtils.DestroyObject(m_skin);
    }
}
