using Mirad;
using ZuzOzidi;

namespace VeRazov;

public static partial class CharacterUtils
{
    /// <summary>The record from which a character is created. Each derived class returns the path of its model.</summary>
    public abstract class EntityInfo : EntityInitInfo
    {
        /// <summary>No row is chosen yet: a record with this data id loads the placeholder.</summary>
        public const int NoData = -1000;
        public const string Placeholder = "Prefabs/PlaceHolder/PlaceHolder_Character";

        /// <summary>The character's state as sent by the server, <see cref="EServerFlag"/>.</summary>
        public int m_flagState;

        protected static string PathOf(int model) => ModelData.Get(model) is { } row ? "Prefabs/" + row.Model : "";

        // In the main city followers use their detailed models.
        protected static int SceneModel(int model, int baseModel) => GameSceneManager.Instance.IsMainScene ? model : baseModel;

        public static string GetResourcePath(NpcData row) => PathOf(row.modelid);
        public static string GetResourcePath(MonsterBaseData row) => PathOf(row.Model);
        public static string GetResourcePath(MountBaseNewData row) => PathOf(row.Model);
        public static string GetResourcePath(GuardBaseNewData row) => PathOf(SceneModel(row.Model, row.BaseModel));
        public static string GetResourcePath(PetBaseData row) => PathOf(SceneModel(row.Model, row.BaseModel));
        public static string GetResourcePath(HallowsBaseNewData row) => PathOf(SceneModel(row.Model, row.BaseModel));
        public static string GetResourcePath(ShengdunShowNewData row) => PathOf(SceneModel(row.Model, row.BaseModel));
        public static string GetResourcePath(BuffObjectData row) => row.model is { Length: > 0 } model ? "Prefabs/" + model : Placeholder;
        public static string GetResourcePath(Dungeon_TeleportData row) => "Prefabs/Items/" + row.Model;

        /// <summary>Null when the model has no row.</summary>
        public static string? GetResourcePath(CollectionData row) => ModelData.Get(row.Model) is { } model ? "Prefabs/" + model.Model : null;

        // Flag machines show the emblem of the guild that owns them.
        public static string GetResourcePath(Dungeon_machineData row) =>
            "Prefabs/" + row.Model + (row.Type == 3 ? BattleManager.Instance.m_guildIcon.ToString() : "");
    }

    /// <summary>A character with a plain model, which is given by the data id.</summary>
    public sealed class CharacterInfo : EntityInfo
    {
        public CharacterInfo() => m_dataId = NoData;

        public override string GetResourcePath() => PathOf(m_dataId) is { Length: > 0 } path ? path : Placeholder;
    }
}
