/*
 * Holds a relic beside its owner on the map, or beside a model in a panel. SetOwner with isUI
 * picks the mode, and m_isUIShow then decides which offset is loaded and how GetFinalPosition
 * works. RelicManager wakes the relic, gives it an owner, and calls Show and Hide as the relics
 * take turns. These two switch the rendering, the active state and the effects, which are named in
 * the data row.
 */
using Mirad;
using ZuzOzidi;

namespace VeRazov;

/// <summary>A floating relic that casts its player's skill of its element. <see cref="RelicManager"/> decides which one is shown.</summary>
public sealed class Relic : Follower
{
    private const float m_uiScale = 0.6f;

    private bool m_isUIShow;
    private int m_elementType;
    private Vector3 m_offset, m_uiOffset;
    // In a panel the relic doesn't follow the player's breathing animation, so the slot's position is only read once.
    private Transform? m_slot;
    private Vector3 m_slotPos;

    public int ElementType => m_elementType;

    public override bool IsHidden => base.IsHidden || Owner is Player { Relics.IsHidden: true };

    public bool IsUIShow() => m_isUIShow;
    public override bool IsRelic() => true;
    public override int GetCharacterType() => (int)CharacterType.Relic;
    protected override bool Fights => true;
    protected override int ModelOf(EntityInitInfo record) => record is CharacterUtils.RelicInitInfo relic ? relic.ModelID() : NoModel;

    private HallowsBaseNewData? Row => HallowsBaseNewData.Get(dataId);

    /// <param name="isUI">The player is a model in a panel.</param>
    public void SetOwner(Character owner, bool isUI)
    {
        if (Row is not { } row) return;
        // Set first, because LoadOffset and GetFinalPosition both branch on it; the offset in turn
        // must be loaded before ResetPosition places the body.
        m_isUIShow = isUI;
        SetOwner(owner);
        LoadOffset(row);
        if (isUI) BodyScale *= m_uiScale;
        ResetPosition();
        m_elementType = row.Element;
        if (!isUI) InitBehaviorTree();
    }

    public override void InitBehaviorTree() => FollowTree(2);

    private void LoadOffset(HallowsBaseNewData row)
    {
        if (!m_isUIShow)
        {
            TakePlace(ByCareer(row.TranformInfo1, row.TranformInfo2, row.TranformInfo3, row.TranformInfo4), ref m_offset);
            return;
        }
        // The career's own list is used if it has entries; a missing or empty one gives way to
        // SoulTranformInfo.
        var place = ByCareer(row.RankTranformInfo1, row.RankTranformInfo2, row.RankTranformInfo3, row.RankTranformInfo4);
        TakePlace(place is { Count: > 0 } ? place : row.SoulTranformInfo, ref m_uiOffset);
    }

    public override uint GetAttackSkill() => skillComponent?.First(SkillShowType.Relic, SkillIndexType.Relic, (RelicElementType)ElementType) ?? 0;

    public override Vector3 GetFinalPosition()
    {
        var place = m_isUIShow ? BesideModel() : BesideOwner(m_offset);
        // Show falls back on this Height above the owner when the wanted position is blocked.
        Height = place.GetHeightForTerrain();
        return place;
    }

    private Vector3 BesideModel()
    {
        if (Owner?.transform.OrNull() is not { } root) return Vector3.Zero;
        if (m_slot == null)
        {
            m_slot = root.GetChildByName("slot_wing");
            // m_slot stays null here, so the next call looks for the slot again.
            if (m_slot == null) return Vector3.Zero;
            // Puts the model at the start of its idle animation before the slot is read, so the
            // stored position doesn't depend on the moment of the call.
            Owner!.animation?.SampleStart("idle");
            m_slotPos = m_slot.Position;
        }
        return m_slotPos + root.Rotation * m_uiOffset;
    }

    public void ResetPosition()
    {
        if (transform.OrNull() is not { } body) return;
        body.Position = GetFinalPosition();
        if (Owner?.transform.OrNull() is { } root) body.Rotation = root.Rotation;
    }

    public void Show(Vector3 position)
    {
        if (Owner is not { } owner || transform.OrNull() is not { } body) return;
        // A panel's stage isn't on the map, so there is nothing to collide with.
        body.Position = m_isUIShow || IsFree(position) ? position : owner.position + Vector3.Up * Height;
        SetRender(!(owner.IsLocalPlayer() && GameSettingManager.Instance.HideSelfRelic), owner.IsPatternEntity() ? owner.Layer : -1);
        SetActive(true);
        SetMoveBreak(EMoveBreakType.Show, true);
        if (Row is not { } row) return;
        if (owner.IsLocalPlayer())
        {
            // Clears the clothing effects before the entrance effect is worn there; the other way
            // round, that effect would be stopped at once.
            ResetVFX();
            Wear(row.BornShow, false);
        }
        skillComponent?.RelicOnTriggerSkill(row.Element);
    }

    public void Hide()
    {
        // Read before SetActive below, and only for an active relic, so hiding one that is already
        // away plays no effect. The text must split into exactly two parts.
        if (HasFlag(ECharacterFlag.Active) && GameSceneManager.Instance.IsMainScene && Row?.ChangeShow?.Split(',') is [var slot, var effect])
            PlayVFX(effect, slot, false);
        SetRender(false, -1);
        SetActive(false);
    }

    protected override void OnNewBody() => ResetVFX();

    public void ResetVFX()
    {
        StopSlotVfxs(EquipmentType.Clothing);
        LoadVFX(m_isUIShow);
    }

    private void LoadVFX(bool isUI)
    {
        if (!isUI && !HasSlotVFX(EquipmentType.Clothing)) return;
        // Entries are separated by a bar: "a,b|c,d" wears effect b on slot a and effect d on slot
        // c.
        foreach (var effect in Row?.BaseShow?.Split('|') ?? []) Wear(effect, UseHighQualitySlotVFX());
    }

    // The text has the form "slot,effect".
    private void Wear(string? effect, bool highQuality)
    {
        // Null, or text without exactly two parts, is skipped silently.
        if (effect?.Split(',') is [var slot, var path])
            PlaySlotVFX(path, slot, EquipmentType.Clothing, highQuality, "");
    }

    public override void Uninitialize()
    {
        // The relic may get another model when it is reused; with the old slot kept, BesideModel
        // would go on using the stored position.
        m_slot = null;
        m_offset = m_uiOffset = Vector3.Zero;
        base.Uninitialize();
    }

    protected override void BackToPool() => GameSceneManager.Instance.PushRelic(this);
}
