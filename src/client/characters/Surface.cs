/*
 * Gives entities, characters and players a common set of members to call. The methods that return
 * nothing just call Unbuilt.Report, and those that fetch a value return what its generic form
 * yields. State is held in plain properties, which trigger nothing when they are set. IsMonster is
 * answered by the types themselves, through an override in Monster.
 */
using Mirad;
using VeRazov;

namespace ZuzOzidi
{
    /// <summary>
    /// Default has the number 0, so a level that was never set is Default and not None.
    /// </summary>
    public enum ModelLODLevel { None = -1, Default = 0, Placeholder = 1, Hide = 2 }

    public abstract partial class Entity
    {
        public ulong code { get; set; }
        public Vector2 position2d { get; set; }
        /// <summary>
        /// Can only be written: the setter reports and keeps nothing, so the level can't be read
        /// back from here.
        /// </summary>
        public ModelLODLevel UserModelLOD { set => Unbuilt.Report(); }
        public Vector2 GetFacingDirection2d() => Unbuilt.Report<Vector2>();
        /// <summary>
        /// Virtual so that a kind of entity can end in its own way: RobotPlayer resets itself and
        /// is handed to the scene manager, without calling the base.
        /// </summary>
        public virtual void Uninitialize() => Unbuilt.Report();
    }

    public sealed partial class EntityContainer
    {
        /// <summary>
        /// A null from the report becomes an empty list, so callers can loop over the result
        /// without a test.
        /// </summary>
        public List<Entity> GetAll(bool clone) => Unbuilt.Report<List<Entity>>() ?? [];
        public bool Remove(ulong code) => Unbuilt.Report<bool>();
    }

    public static partial class GameAssetsLoader
    {
        public static void TrimUnusedPrefabPools() => Unbuilt.Report();
    }
}

namespace VeRazov
{
    public partial class Character : ZuzOzidi.Entity
    {
        public ulong GuildId { get; set; }
        public bool HudVipHide { get; set; }
        public bool ChatVipHide { get; set; }
        public bool HideNotice { get; set; }
        public virtual void LoadMaterial(EquipmentType type, int currentVisualType) => Unbuilt.Report();
        public void UnloadMaterials(EquipmentType type) => Unbuilt.Report();
        public void StopSlotVfxs(EquipmentType type) => Unbuilt.Report();
        public void SyncMountSlotVfxs() => Unbuilt.Report();
        public void TryEnableSimpleShadow(bool enable) => Unbuilt.Report();
        public virtual void SetRender(bool render, int layer) => Unbuilt.Report();
        public virtual bool IsDead() => Unbuilt.Report<bool>();
        /// <summary>
        /// Lets callers tell monsters apart without a type test; a new kind of character counts as
        /// no monster unless it overrides this.
        /// </summary>
        public virtual bool IsMonster() => false;
        public long GetBattleProp(CharacterBattleAttribute type, bool checkBuff) => Unbuilt.Report<long>();
    }

    public partial class Monster : Character
    {
        public override bool IsMonster() => true;
    }

    public partial class Player : Character
    {
        /// <summary>
        /// Always null here, so callers have to allow for a player without relics.
        /// </summary>
        public RelicManager? Relics => null;
        /// <summary>
        /// Pet, relic and guard each have a method to unload and one to build again. Hiding and
        /// showing exist for pet and guard, but not for the relic.
        /// </summary>
        public void UnloadPet() => Unbuilt.Report();
        public void ReCreatePet() => Unbuilt.Report();
        public void UnloadRelic() => Unbuilt.Report();
        public void ReInitRelic() => Unbuilt.Report();
        public void UnloadGuard() => Unbuilt.Report();
        public void ReCreateGuard() => Unbuilt.Report();
        public void SetHidePet() => Unbuilt.Report();
        public void SetShowPet() => Unbuilt.Report();
        public void SetHideGuard() => Unbuilt.Report();
        public void SetShowGuard() => Unbuilt.Report();
    }

    public partial class LocalPlayer : Player
    {
        public void BackToLogin() => Unbuilt.Report();
    }

    public partial class PlayerControlManager : Singleton<PlayerControlManager>;
}
