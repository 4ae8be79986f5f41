/*
 * Plays the lasting visual effects that equipment has at named slots of a model and takes them
 * away again. The Sync methods stop one kind of equipment's effects, look up its model row and let
 * Forced decide which slots may show. The row's slot columns then give prefab paths, which are
 * preloaded asynchronously and attached to the slot's transform. Attach records the effect's id
 * under the equipment type, and StopSlotVfxs uses these ids to remove it. A counter for each type,
 * raised by every stop, discards loads that finish too late.
 */
using Common;
using Mirad;
using Mirad.Engine;
using ZuzOzidi;
using ZuzOzidi.VFX;
using Slot = ZuzOzidi.SlotTool.Slot;

namespace VeRazov;

// Permanent effects of the equipment, such as a glowing blade or a wing's trail. They stay until the equipment changes.
public partial class Character
{
    protected partial class Life
    {
        /// <summary>
        /// Effect ids by equipment type. They are the only record of what to remove, so
        /// StopAllBindVfxs has to run before Reset replaces the life.
        /// </summary>
        public readonly Dictionary<int, List<uint>> SlotVFXs = [];
    }

    /// <summary>
    /// Each slot in these arrays needs a string property in ModelData, or building s_columns throws
    /// and the class can't be initialized. The arrays must also stay above s_columns, because
    /// static fields are initialized in textual order.
    /// </summary>
    private static readonly Slot[] s_bodySlots =
    [
        Slot.wing, Slot.slot_head01, Slot.slot_head02, Slot.slot_eyeL01, Slot.slot_eyeR01, Slot.slot_shoulderL01, Slot.slot_shoulderR01,
        Slot.slot_elbowL01, Slot.slot_elbowR01, Slot.slot_wristL01, Slot.slot_wristR01, Slot.slot_hit, Slot.slot_abdomen01,
        Slot.slot_footL01, Slot.slot_footR01, Slot.slot_handR01, Slot.slot_handL01, Slot.slot_handR02, Slot.slot_handL02,
        Slot.slot_kneeL01, Slot.slot_kneeR01, Slot.slot_wristLD01, Slot.slot_effect01, Slot.slot_effect02, Slot.slot_effect03,
        Slot.slot_effect04, Slot.slot_effect05, Slot.slot_effect06,
    ];

    private static readonly Slot[] s_weaponSlots = [Slot.slot_w_t, Slot.slot_w_b, Slot.slot_w_m, Slot.slot_w_e, Slot.slot_w_h];

    /// <summary>
    /// Shares many slots with the body; the union in s_columns drops the duplicates, which would
    /// otherwise make ToDictionary throw.
    /// </summary>
    private static readonly Slot[] s_mountSlots =
    [
        Slot.slot_head01, Slot.slot_head02, Slot.slot_eyeL01, Slot.slot_eyeR01, Slot.slot_shoulderL01, Slot.slot_shoulderR01,
        Slot.slot_elbowL01, Slot.slot_elbowR01, Slot.slot_wristL01, Slot.slot_wristR01, Slot.slot_hit, Slot.slot_abdomen01,
        Slot.slot_footL01, Slot.slot_footR01, Slot.slot_handR01, Slot.slot_handL01, Slot.slot_wristLD01, Slot.slot_kneeL01,
        Slot.slot_kneeR01, Slot.slot_effect01, Slot.slot_effect02, Slot.slot_effect03, Slot.slot_effect04, Slot.slot_effect05,
        Slot.slot_effect06, Slot.slot_handL02, Slot.slot_handR02, Slot.slot_elbowL02, Slot.slot_elbowR02, Slot.slot_wristL02,
        Slot.slot_wristR02, Slot.slot_kneeL02, Slot.slot_kneeR02, Slot.slot_footL02, Slot.slot_footR02, Slot.slot_handL03,
        Slot.slot_handR03, Slot.slot_elbowL03, Slot.slot_elbowR03, Slot.slot_wristL03, Slot.slot_wristR03, Slot.slot_kneeL03,
        Slot.slot_kneeR03, Slot.slot_footL03, Slot.slot_footR03, Slot.slot_kneeL04, Slot.slot_kneeR04, Slot.slot_footL04,
        Slot.slot_footR04,
    ];

    /// <summary>A model's row has a column for each slot, named like the slot except for the wing.</summary>
    private static readonly Dictionary<Slot, Func<ModelData, string?>> s_columns = s_bodySlots.Union(s_weaponSlots).Union(s_mountSlots).ToDictionary(
        slot => slot,
        slot => typeof(ModelData).GetProperty(slot == Slot.wing ? "slot_wing"
            : slot.ToString())!.GetMethod!.CreateDelegate<Func<ModelData, string?>>());

    // How often the effects of each kind of equipment were stopped, so that one that was still loading then is discarded.
    private readonly int[] _slotRounds = new int[EntitySkin.MaxEquipCount];

    /// <summary>May all effects of this equipment be shown? Otherwise only those that its row marks as mandatory.</summary>
    public virtual bool HasSlotVFX(EquipmentType type)
    {
        if (IsPatternEntity() || HasFlag(ECharacterFlag.InPhotoState)) return true;
        // With reduced scene effects, another player's weapon still returns true here but its
        // clothing false, so the clothing shows only the slots in its row's compulsion.
        if (!GameSceneManager.Instance.IsSkyCityScene && !IsSceneVFXLOD0)
        {
            if (IsFollowObject()) return false;
            if (IsMonster() && MonsterBaseData.Get(dataId)?.MonsterType == (int)EMonsterType.Friend) return true;
            if (type is not (EquipmentType.Weapon or EquipmentType.Offhand)) return false;
        }
        return !IsNpc();
    }

    /// <summary>
    /// The &amp;&amp; binds first: the scene's level of detail matters only for the local player,
    /// not for models in panels or in photo state.
    /// </summary>
    public virtual bool UseHighQualitySlotVFX() => IsPatternEntity() || HasFlag(ECharacterFlag.InPhotoState) || IsLocalPlayer() && IsSceneVFXLOD0;

    public virtual void SyncBodySlotVfxs()
    {
        // The old effects keep playing while the new clothing loads, since the stop comes after
        // this check.
        if (characterSkin?.IsAsyncLoading(EquipmentType.Clothing) == true) return;
        StopSlotVfxs(EquipmentType.Clothing);
        Wear(EquipmentType.Clothing);
    }

    public virtual void SyncWeaponSlotVfxs(EquipmentType type)
    {
        // The god weapon is required of players only; monsters and NPCs go on without one.
        if (characterSkin?.IsAsyncLoading(type) == true || IsPlayer() && EquipmentGodWeaponId == 0) return;
        StopSlotVfxs(type);
        // Checked after the stop, so that a sync with this setting turned on also removes effects
        // that are already playing.
        if (IsRemotePlayer() && GameSettingManager.Instance.HideOthersPlayerEquipVFX) return;
        Wear(type);
    }

    public void SyncMountSlotVfxs()
    {
        StopSlotVfxs(EquipmentType.Mount);
        if (IsRemotePlayer() && GameSettingManager.Instance.HideOthersPlayerMountVFX) return;
        // Calls PlaySlots directly because LoadSlotVfx has no branch for mounts.
        if (ModelData.Get(EquipUtils.GetModelId(this, EquipmentType.Mount)) is { } row && Forced(row, EquipmentType.Mount) is { } forced)
            PlaySlots(row, s_mountSlots, EquipmentType.Mount, forced);
    }

    private void Wear(EquipmentType type)
    {
        // A null from Forced plays nothing. A list of mandatory slots plays only those, and never
        // in high quality.
        if (ModelData.Get(EquipUtils.GetModelId(this, type)) is { } row && Forced(row, type) is { } forced)
            LoadSlotVfx(row, type, forced.Length == 0 && UseHighQualitySlotVFX(), forced);
    }

    /// <summary>Empty when all slots show their effects, otherwise the names of those that do; null for none.</summary>
    private string? Forced(ModelData row, EquipmentType type) =>
        HasSlotVFX(type) ? "" : string.IsNullOrEmpty(row.compulsion) ? null : row.compulsion;

    /// <param name="compulsion">The only slots to use; empty for all.</param>
    public void LoadSlotVfx(ModelData? md, EquipmentType type, bool highQualityVFX, string compulsion)
    {
        if (md == null || VFXHelper.GetSelfLOD(this) > 1) return;
        if (type == EquipmentType.Clothing)
        {
            PlaySlots(md, s_bodySlots, type, compulsion, highQualityVFX);
            // For monsters and NPCs the weapon slots are read from the body's row too.
            if (IsMonster() || IsNpc()) PlaySlots(md, s_weaponSlots, type, compulsion, highQualityVFX);
        }
        else if (type is EquipmentType.Weapon or EquipmentType.Offhand)
        {
            // With an equipped weapon id the row's body slots are used. Without one, the weapon
            // slots are, plus the hand that belongs to the type: right for the weapon, left for
            // the offhand.
            if (EquipmentWeaponId >= 1)
            {
                PlaySlots(md, s_bodySlots, type, compulsion, highQualityVFX);
                return;
            }
            PlaySlots(md, s_weaponSlots, type, compulsion, highQualityVFX);
            PlaySlots(md, type == EquipmentType.Weapon ? [Slot.slot_handR01] : [Slot.slot_handL01], type, compulsion, highQualityVFX);
        }
    }

    private void PlaySlots(ModelData row, ReadOnlySpan<Slot> slots, EquipmentType type, string forced) =>
        PlaySlots(row, slots, type, forced, forced.Length == 0 && UseHighQualitySlotVFX());

    private void PlaySlots(ModelData row, ReadOnlySpan<Slot> slots, EquipmentType type, string forced, bool highQuality)
    {
        // A slot that is in none of the three arrays has no column, and the lookup throws. An
        // empty column means no effect.
        foreach (var slot in slots)
            if (s_columns[slot](row) is { Length: > 0 } path) PlaySlotVFX(path, slot, type, highQuality, forced);
    }

    public void PlaySlotVFX(string vfxPrefabPath, Slot slot, EquipmentType type, bool highQualityVFX, string compulsion)
    {
        if (SlotTool.GetSlotName(slot) is { } name) PlaySlotVFX(vfxPrefabPath, name, type, highQualityVFX, compulsion);
    }

    public void PlaySlotVFX(string vfxPrefabPath, string slot, EquipmentType type, bool highQualityVFX, string compulsion)
    {
        if (!IsLocalPlayer() && OptimizeManager.Instance.OnLowMemory()) return;
        // A substring search, so the slot's name may stand anywhere in the list.
        if (string.IsNullOrEmpty(vfxPrefabPath) || compulsion.Length > 0 && !compulsion.Contains(slot, StringComparison.Ordinal))
            return;
        var isHeld = type is EquipmentType.Weapon or EquipmentType.Offhand;
        if (isHeld && IsHideWeapon()) return;
        var root = transform;
        if (root == null) return;
        var worn = characterSkin?.TryGet(type)?.equip;
        var hasItsOwn = isHeld ? EquipmentGodWeaponId != 0 : type is EquipmentType.Wing or EquipmentType.Mount;
        // Equipment with a model of its own carries the effect on that model. If the model is
        // absent, a held weapon gets no effect, while wings and mounts fall back to the
        // character's own slots.
        if (hasItsOwn && worn != null) root = worn;
        else if (hasItsOwn && isHeld) return;
        // The path is complete from here on, which is why the loads below add no root.
        AsyncLoadSlotVFX(SlotTool.FindSlotTransform(root, slot), "Prefabs/VFX/" + vfxPrefabPath, (int)type, highQualityVFX);
    }

    public void AsyncLoadSlotVFX(Transform? transSlot, string vfxPrefabPath, int type, bool highQualityVFX)
    {
        if (transSlot == null) return;
        // If the round is 3 now and StopSlotVfxs raises it to 4 during loading, the callback does
        // nothing. The counters are outside of Life, so this also holds when the pooled character
        // has begun another life. The type is an index and must be below MaxEquipCount.
        var round = _slotRounds[type];
        VFXManager.Instance.PreAsyncLoad(vfxPrefabPath, withPathRoot: false, lifeTrimTimes: IsLocalPlayer() ? 1 : 0, () =>
        {
            if (round == _slotRounds[type]) PlaySlotVFX(transSlot, vfxPrefabPath, type, highQualityVFX);
        });
    }

    /// <summary>
    /// Loads synchronously, as the callback above comes here after the preload. It doesn't check
    /// the round itself.
    /// </summary>
    public void PlaySlotVFX(Transform? transSlot, string vfxPrefabPath, int type, bool highQualityVFX) =>
        Attach(VFXManager.Instance.Load(vfxPrefabPath, withRootPath: false, async: false, highQualityVFX), transSlot, type);

    /// <summary>
    /// Takes over the loaded effect: it is either removed here or recorded for StopSlotVfxs.
    /// </summary>
    private void Attach(VFXBase? effect, Transform? place, int type)
    {
        if (effect == null) return;
        var root = transform;
        // The model may have changed while the effect was loading.
        if (effect.transform.OrNull() is not { } own || place == null || root == null)
        {
            VFXManager.Instance.Remove(effect);
            return;
        }
        own.SetParent(place);
        KivoUtils.Reset(own);
        effect.SetScaleSize(1);
        effect.Play(false, true);
        // The layer comes from the character's root, not from the slot, and applies to the
        // effect's children too.
        KivoUtils.SetLayer(own, root.GameObject.Layer, recursive: true);
        if (!_life.SlotVFXs.TryGetValue(type, out var playing)) _life.SlotVFXs[type] = playing = [];
        playing.Add(effect.id);
    }

    public void StopSlotVfxs(EquipmentType type)
    {
        // Must come before the return: an effect that is still loading has no id yet, and only the
        // new round stops it.
        _slotRounds[(int)type]++;
        if (GetSlotVfxIDs((int)type) is not { } playing) return;
        foreach (var id in playing) VFXManager.Instance.RemoveImmediate(id);
        playing.Clear();
    }

    /// <summary>
    /// Release relies on this list, so another type that gets slot effects has to be added here.
    /// </summary>
    public void StopAllBindVfxs()
    {
        StopSlotVfxs(EquipmentType.Clothing);
        StopSlotVfxs(EquipmentType.Weapon);
        StopSlotVfxs(EquipmentType.Offhand);
        StopSlotVfxs(EquipmentType.Mount);
        StopSlotVfxs(EquipmentType.Wing);
    }

    /// <summary>
    /// Null until the type's first effect is attached. Afterwards it is the live list, not a copy,
    /// and empty after a stop.
    /// </summary>
    public List<uint>? GetSlotVfxIDs(int type) => _life.SlotVFXs.GetValueOrDefault(type);

    public uint ElderGodEquipId
    {
        get => Number(CharacterBaseAttribute.ElderGodsEquip);
        set => SetBaseProp(CharacterBaseAttribute.ElderGodsEquip, value);
    }
    public uint ElderGodEquipLevel
    {
        get => Number(CharacterBaseAttribute.ElderGodsEquipLevel);
        set => SetBaseProp(CharacterBaseAttribute.ElderGodsEquipLevel, value);
    }

    /// <summary>The number of the equipment's moving glow at its level; 0 for none.</summary>
    public int GetElderGodEquipEffect()
    {
        if (ElderGodEquipId == 0 || ElderGodEquipLevel == 0 || ItemData.Get((int)ElderGodEquipId) is not { } item)
            return 0;
        // The key joins type and level: a detailed type of 3 at level 5 looks up "3_5". A missing
        // row gives 0.
        return DivinityStrengthData.Get($"{item.DetailedType}_{ElderGodEquipLevel}")?.EquipStreamerNew_ID ?? 0;
    }
}
