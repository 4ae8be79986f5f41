using Common;
using Mirad;
using Mirad.Engine;
using Mirad.Maths;
using ZuzOzidi;
using ZuzOzidi.VFX;

namespace VeRazov;

// Temporary effects on the slots of the character's model. Permanent effects of its equipment are
// in Character.WornEffects.cs.
public partial class Character
{
    protected partial class Life
    {
        public ECharacterVFXFlag VFXFlags;
        public uint SpecVFX;
        public readonly Dictionary<string, Transform> Slots = [];
        /// <summary>Made by a creation record.</summary>
        public bool IsCreate = true;
    }

    /// <summary>Are skills shown with full effects?</summary>
    public static bool IsSceneVFXLOD0 =>
        ClientProxy.UseSkillEditor ? ClientProxy.UseHighQuality : GameSceneManager.Instance.SceneVFXLod == SceneModelL0D.LOD0;

    public virtual bool UseHighQualitySkillVFX() => IsSceneVFXLOD0;

    /// <summary>The model's root when it has no such slot; null without a model.</summary>
    public Transform? GetSlot(string? slot)
    {
        var root = transform;
        if (root == null) return null;
        if (slot == null) return root;
        if (_life.Slots.TryGetValue(slot, out var known)) return known != null ? known : root;
        var found = KivoUtils.SearchHierarchy(root, slot);
        if (found == null) return root;
        return _life.Slots[slot] = found;
    }

    /// <summary>A new body has other slots. The ones that hits and skills use most are looked up at once.</summary>
    protected void InitSlots()
    {
        _life.Slots.Clear();
        var root = transform;
        if (BodyLOD != ModelLODLevel.Default || root == null) return;
        var crowded = !IsLocalPlayer() && GameSceneManager.Instance.IsCityScene;
        if (crowded || IsNpc() || IsCinematicObject() || IsRobotEntity() || IsPatternEntity() || IsCreateCharacter())
            return;
        Keep("slot_hit", SlotTool.GetSlotTransform(root, "slot_hit"));
        if (IsMonster()) return;
        Keep("p_m_origin", root.Find("p_m_origin"));
        Keep("slot_origin", root.Find("slot_origin"));
        Keep("slot_abdomen01", SlotTool.GetSlotTransform(root, "slot_abdomen01"));

        void Keep(string name, Transform? place)
        {
            if (place != null) _life.Slots[name] = place;
        }
    }

    /// <summary>Plays an effect from the effects folder. Characters over the limit get an empty one.</summary>
    /// <returns>The id of the effect; 0 when nothing was played.</returns>
    public uint PlayVFX(string prefabPath, string? slot, bool bind = false, Vector3? direction = null, float speedScale = 1,
        float scaleSize = 1, bool async = false, Vector3? pos = null, bool bodyScale = true) =>
        PlayAt(prefabPath, bind, GetSlot(slot), direction, speedScale, scaleSize * (bodyScale ? BodyScale : 1), async, pos);

    /// <param name="strikes">It has boxes that hit, also when it isn't shown.</param>
    internal uint PlayCastVFX(string prefabPath, string? slot, bool bind, float scaleSize, bool strikes) =>
        PlayAt(prefabPath, bind, GetSlot(slot), null, 1, scaleSize * BodyScale, false, null, strikes);

    public uint PlayVFX(string prefabPath, bool bind, Transform? trans = null, Vector3? direction = null, float speedScale = 1,
        float scaleSize = 1, float bodyScale = 1, Vector3? pos = null) =>
        PlayAt(prefabPath, bind, trans != null ? trans : transform, direction, speedScale, scaleSize * bodyScale, true, pos);

    /// <summary>False while its effects are hidden and empty placeholders play instead.</summary>
    internal bool ShowsEffects => VFXHelper.GetLOD(this) == 0;

    private uint PlayAt(string path, bool bind, Transform? place, Vector3? direction, float speedScale, float scale, bool async, Vector3? offset,
        bool strikes = false)
    {
        if (string.IsNullOrEmpty(path) || VfxPlayer is not { } player) return 0;
        var shown = ShowsEffects;
        var (file, isReal, layer) = shown ? (path, true, VFXHelper.GetVFXLayer(this)) : VFXHelper.Unseen(this, path, strikes);
        return Counted(shown, player.Play(file, bind, place, direction, layer, speedScale, scale, offset, isReal, async, UseHighQualitySkillVFX()));
    }

    public uint PlayPointVFX(string realPath, Vector3 position, Vector3? direction = null, float speedScale = 1, float scaleSize = 1,
        bool async = false, bool useHighQuality = false, bool strikes = false)
    {
        if (string.IsNullOrEmpty(realPath) || VfxPlayer is not { } player) return 0;
        var shown = ShowsEffects;
        var (file, isReal, layer) = shown ? (realPath, true, VFXHelper.GetVFXLayer(this)) : VFXHelper.Unseen(this, realPath, strikes);
        return Counted(shown, player.Play(file, position, direction, layer, speedScale, scaleSize, isReal, async, useHighQuality));
    }

    private uint Counted(bool shown, uint id)
    {
        if (shown && id != 0) VFXHelper.CacheEntityVfx(id, IsLocalPlayer());
        return id;
    }

    public bool HasVFXFlag(ECharacterVFXFlag flag) => (_life.VFXFlags & flag) != 0;

    public void SetVFXFlag(ECharacterVFXFlag flag, bool set)
    {
        _life.VFXFlags = set ? _life.VFXFlags | flag : _life.VFXFlags & ~flag;
        UpdateSpecVFX();
    }

    /// <summary>Shows the one effect that marks a special character; the charm effect has the highest priority.</summary>
    public void UpdateSpecVFX()
    {
        RemoveSpecVFX();
        if (RenderSelfLOD != ModelLODLevel.Default) return;
        if (HasVFXFlag(ECharacterVFXFlag.Charm)) PlayCharmVFX();
        else if (HasVFXFlag(ECharacterVFXFlag.Cherish)) PlayCherishVFX();
        else if (HasVFXFlag(ECharacterVFXFlag.Marry)) PlayMarryVFX();
    }

    private void RemoveSpecVFX()
    {
        if (_life.SpecVFX != 0) VFXManager.Instance.RemoveImmediate(_life.SpecVFX);
        _life.SpecVFX = 0;
    }

    public void PlayCharmVFX() => PlaySpecVFX("Prefabs/VFX/common/player_wedding_4");

    public void PlayCherishVFX() => PlaySpecVFX("Prefabs/VFX/common/player_wedding_3");

    /// <summary>Marks couples and lovers, on the kinds of maps listed in the settings.</summary>
    public void PlayMarryVFX()
    {
        var row = globalSetupTextData.Get(DatingActionManager.Instance.GetPlayerRelationship(code) == 1 ? "LoverVFX" : "MarriedVFX");
        var map = (int)GameSceneManager.Instance.currentMapAI;
        if (row?.Param2?.Exists(entry => entry is [var kind, ..] && kind == map) == true) PlaySpecVFX(row.Param);
    }

    private void PlaySpecVFX(string path)
    {
        var root = transform;
        if (root == null || VFXManager.Instance.Load(path, withRootPath: false) is not { transform: { } place } effect)
            return;
        _life.SpecVFX = effect.id;
        KivoUtils.SetLayer(place, Layer, recursive: true);
        place.SetParent(root);
        KivoUtils.Reset(place);
        // A flying character is shown above its own root.
        if (IsFly) place.LocalPosition = new Vector3(0, 0.8f, 0);
        effect.Play(true, true);
    }

    /// <summary>Plays the character's entrance effect, on maps with fights.</summary>
    public virtual bool PlayBirthEffect()
    {
        if (IsLocalPlayer() || BodyLOD != ModelLODLevel.Default || !HasFlag(ECharacterFlag.Render) && !IsRobotEntity())
            return false;
        if (GameSceneManager.Instance.mapsettingData is not { } map) return false;
        if (map.Type == (int)ESceneMapType.GamePlay)
            InitStateAutomat((uint)(_life.IsCreate ? EntityState.Begin : EntityState.Idle));
        return true;
    }

    public virtual void SkipBirthEffect() => InitStateAutomat();
}
