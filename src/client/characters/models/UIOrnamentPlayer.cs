/*
 * Dresses a panel model in ornaments and greys the parts that are not owned.
 * EquipWithOrnamentEquipment sets the look of a part and records its ownership in
 * m_ornamentEquipInfo, which LoadPieceMaterial reads to choose the material, and
 * GetOrnamentEffectID to choose the effect of the set. When the clothing changes,
 * OnEquipVisualChanged plays that effect and hangs a separate head model on the new body.
 */
using Common;
using Mirad;
using ZuzOzidi;

namespace VeRazov;

/// <summary>A model in a panel with a set of ornaments; parts that the player doesn't own are grey.</summary>
public class UIOrnamentPlayer : UIPatternPlayer
{
    private const int OrnamentSkeleton = 9999;
    // An ornament's look is the equipment whose id is the ornament's type plus this.
    private const int OrnamentEquipment = 10000000;

    public readonly record struct OrnamentInfo(int part, int star, int effectID, bool equiped);

    /// <summary>
    /// Keyed by equipment part, so a second ornament for the same part replaces the first.
    /// </summary>
    private readonly Dictionary<int, OrnamentInfo> m_ornamentEquipInfo = new(CAvatarDef.AvatarUnitCount);
    private Transform? m_headResHolder;

    protected override int SkeletonOf(EntityInitInfo baseInfo) => OrnamentSkeleton;

    protected override void InitSkillComponent(EntityInitInfo initInfo) { }

    /// <param name="equip">Does the player own it?</param>
    public void EquipWithOrnamentEquipment(uint itemID, bool equip)
    {
        if (characterSkin == null || props == null || ItemData.Get((int)itemID) is not { ItemType: CItemType.Ornament } item)
            return;
        // Type 12, for example, looks for equipment 10000012.
        if (EquipBaseData.Get(item.DetailedType + OrnamentEquipment) is not { } piece) return;
        SetEquipmentModelID(piece);
        // Without this row the piece is worn but not recorded, and so counts as not owned.
        if (OrnamentStreamerNewData.Get($"{item.DetailedType}_{item.Character}_{item.DetailedType3}") is not { } light)
            return;
        SetEquipmentLevel(piece, light.EquipStreamerNew_ID);
        m_ornamentEquipInfo[piece.Part] = new(piece.Part, item.DetailedType3, light.OrnamentEffect, equip);
    }

    /// <summary>
    /// A part without a record yields the default struct, whose flag is false.
    /// </summary>
    public bool IsOrnamentPartEquiped(int part) => m_ornamentEquipInfo.GetValueOrDefault(part).equiped;

    /// <summary>The effect level of a set is that of its weakest part; -1 while a part is missing.</summary>
    public int GetOrnamentEffectID() =>
        m_ornamentEquipInfo.Values.Aggregate(int.MaxValue, (weakest, ornament) => Math.Min(weakest, ornament.equiped ? ornament.effectID : -1));

    public override void OnEquipVisualChanged(EntitySkin.EquipInfo info)
    {
        base.OnEquipVisualChanged(info);
        if (info.type != EquipmentType.Clothing) return;
        // Effects 3, 5 and 2 give 2, and one unowned part gives -1. With nothing recorded the id
        // is int.MaxValue. An effect plays only if the table has a row for the result.
        if (OrnamentEffectData.Get(GetOrnamentEffectID())?.slot_01_1 is { } effect)
            PlaySlotVFX(effect, "slot_origin", info.type, true, "");
        PutOnHead();
    }

    // There are no ornaments for the face.
    private void PutOnHead()
    {
        // The old head goes first, so none is left over when a later check returns early.
        EquipUtils.UnloadEquip(ref m_headResHolder, false);
        // The setting reads "model|slot"; with fewer than two fields no head is worn.
        if (globalSetupTextData.Get("Seagod_head")?.Param?.Split('|') is not [var model, var slot, ..]) return;
        if (transform.OrNull() is not { } body || SlotTool.FindSlotTransform(body, slot).OrNull() is not { } neck)
            return;
        m_headResHolder = GameAssetsLoader.LoadModelFromPool("Prefabs/" + model);
        if (m_headResHolder == null) return;
        m_headResHolder.SetParent(neck);
        KivoUtils.Reset(m_headResHolder);
        KivoUtils.SetLayer(m_headResHolder, Layer, recursive: true);
    }

    protected override Material? LoadPieceMaterial(CAvatarUnitModelInfo unit)
    {
        var own = base.LoadPieceMaterial(unit);
        if (own == null || IsOrnamentPartEquiped(unit.equipData?.Part ?? 0)) return own;
        if (MaterialManager.Instance.GetPlain(MaterialManager.UnlitTexture) is not { } grey) return own;
        // The texture must be taken before the piece's own material is given back below.
        grey.MainTexture = own.MainTexture;
        grey.EnableKeyword(MaterialManager.GrayColorKeyWord);
        // Only the grey material is returned, so nobody else would free this one.
        MaterialManager.Instance.Free(own);
        return grey;
    }

    public override void Uninitialize()
    {
        EquipUtils.UnloadEquip(ref m_headResHolder, false);
        base.Uninitialize();
    }
}
