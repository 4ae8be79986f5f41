/*
 * Keeps a helper object for each attached wing or god weapon model. SyncWingInfo and
 * SyncGodWeaponInfo create it around the model, the two Update methods advance it with each tick,
 * and OnUnEquip resets and drops it. GroundTime connects wings with movement:
 * ResetFlyStateDelayTime sets it, UpdateWingState counts it down and IsInFlyState allows flying
 * only once it has run out.
 */
using Mirad;
using Mirad.Engine;
using Mirad.Maths;
using ZuzOzidi;

namespace VeRazov;

// Wings and god weapons: models that animate themselves. A player with wings flies, except for a while after each skill.
public partial class Player
{
    private sealed partial class PlayerLife
    {
        /// <summary>Seconds until it may fly again.</summary>
        public float GroundTime;
    }

    /// <summary>
    /// First of three numbers each in a list of nine: 0 to 2 position, 3 to 5 rotation, 6 to 8
    /// scale.
    /// </summary>
    private const int VariedModelTransformPostionIndex = 0, VariedModelTransformRorateIndex = 3, VariedModelTransformScaleIndex = 6;

    /// <summary>
    /// Null until the model is attached, so a WingId above 0 alone doesn't mean that there is
    /// something to animate.
    /// </summary>
    protected WingUtils? m_wingUtils;
    protected GodWeapnUtils? m_godWeaponUtils, m_godOffHandUtils;

    public WingUtils? CurWingUtils => m_wingUtils;
    public GodWeapnUtils? CurGodWeaponUtils => m_godWeaponUtils;
    public GodWeapnUtils? CurGodOffHandUtils => m_godOffHandUtils;

    public override bool IsInFlyState() =>
        m_wingUtils != null && WingId >= 1 && _playerLife.GroundTime <= 0 && !BattleManager.Instance.LimitFly && !IsUseSkilling() && !IsOnMount();

    /// <summary>Stops the player from flying for some seconds.</summary>
    public void ResetFlyStateDelayTime()
    {
        // The table holds milliseconds: 1500 gives 1.5 seconds. Without the row the remaining time
        // stays as it is.
        if (globalSetupData.Get("ChangeState") is { } row) _playerLife.GroundTime = row.Param / 1000f;
    }

    public void ResetWingState()
    {
        if (m_wingUtils == null) return;
        _playerLife.GroundTime = 0;
        m_wingUtils.PlayIdleVisual();
    }

    /// <summary>
    /// Unlike IsInFlyState this ignores mounts and skills, but it is false in another shape.
    /// </summary>
    public override bool IsEquipWithWing() => m_wingUtils != null && WingId > 0 && TransformID == 0;

    public override void PlayWingShaw()
    {
        if (IsEquipWithWing()) m_wingUtils!.PlayShow();
    }

    protected void UpdateWingState(float dt)
    {
        if (m_wingUtils == null) return;
        if (!IsPatternEntity())
        {
            // During a skill neither the time nor the wings move on, so the wait only runs down
            // between skills.
            if (IsUseSkilling() || m_stateAutomat?.currentState == null) return;
            if (_playerLife.GroundTime > 0)
            {
                _playerLife.GroundTime -= dt;
                // Passing zero switches idle and walking to the flying clips. With 0.01 left and a
                // tick of 0.03 it becomes -0.02, and the outer test keeps this from happening
                // again.
                if (_playerLife.GroundTime <= 0 && TransformID == 0 && !GameSceneManager.Instance.IsSettling)
                    RefreshMoveAndIdle(true);
            }
            // The time has already been counted, so only the wings' animation pauses during a
            // jump.
            if (IsInState(EntityState.SceneJump)) return;
        }
        m_wingUtils.UpdateVisual(dt);
    }

    protected void UpdateGodWeaponState(float dt)
    {
        m_godWeaponUtils?.UpdateVisual(dt);
        m_godOffHandUtils?.UpdateVisual(dt);
    }

    protected void SyncWingInfo(EntitySkin.EquipInfo info, bool delayDisplay)
    {
        // Without a living model or a row the previous helper stays untouched.
        if (info.equip.OrNull() is not { } wing || WingBaseNewData.Get(WingId) is not { } row) return;
        m_wingUtils?.Reset();
        m_wingUtils = null;
        // A career not listed gives null, and PlaceWing then leaves the model where it is.
        PlaceWing(wing, dataId switch
        {
            CharacterDefine.Sword => row.TranformInfo1,
            CharacterDefine.Staff => row.TranformInfo2,
            CharacterDefine.Bow => row.TranformInfo3,
            CharacterDefine.Killer => row.TranformInfo4,
            _ => null,
        });
        // Has to be assigned before ShowNewEquipment, because IsInFlyState is false while it is
        // null.
        m_wingUtils = new WingUtils(wing, this);
        m_wingUtils.Init(info.GetAnimationPlayer(), WingId, EffectLevel(EquipmentType.Wing), delayDisplay);
        // With wings the player has other idle and walking clips.
        ShowNewEquipment();
    }

    // The row has a position, rotation and scale for each career.
    private static void PlaceWing(Transform wing, List<float>? place)
    {
        // A short list is ignored as a whole, so a wing is never placed only in part.
        if (place is not { Count: >= 9 }) return;
        wing.LocalPosition = From(VariedModelTransformPostionIndex);
        wing.LocalEulerAngles = From(VariedModelTransformRorateIndex);
        wing.LocalScale = From(VariedModelTransformScaleIndex);

        Vector3 From(int first) => new(place[first], place[first + 1], place[first + 2]);
    }

    protected void SyncGodWeaponInfo(EntitySkin.EquipInfo info, bool delayDisplay)
    {
        if (EquipmentGodWeaponId == 0 || info.equip.OrNull() is not { } weapon || WeaponBaseNewData.Get((int)EquipmentGodWeaponId) == null)
            return;
        weapon.LocalEulerAngles = new Vector3(0, 90, 0);
        var clips = info.GetAnimationPlayer();
        var utils = new GodWeapnUtils(weapon, this);
        // Any type other than Weapon is taken as the off hand. The old helper of that hand is
        // reset before the new one replaces it; the other hand isn't touched.
        if (info.type == EquipmentType.Weapon)
        {
            ShowNewEquipment();
            m_godWeaponUtils?.Reset();
            m_godWeaponUtils = utils;
        }
        else
        {
            m_godOffHandUtils?.Reset();
            m_godOffHandUtils = utils;
        }
        utils.Init(clips, (int)EquipmentGodWeaponId, EffectLevel(info.type), delayDisplay);
        utils.IaActived = EquipmentGodWeaponState > 0;
    }

    private void ShowNewEquipment()
    {
        // Panel models and a scene that is settling keep the clip they are playing.
        if (!IsPatternEntity() && !GameSceneManager.Instance.IsSettling) RefreshMoveAndIdle(true);
    }

    /// <summary>
    /// No slot effects for this type means none at all; otherwise the quality setting decides
    /// between high and low.
    /// </summary>
    private int EffectLevel(EquipmentType type) =>
        !HasSlotVFX(type) ? VariedModelUtilsBase.VFXNone
        : UseHighQualitySlotVFX() ? VariedModelUtilsBase.VFXHighQuality : VariedModelUtilsBase.VFXLowQuality;

    /// <summary>The model returns to its pool, so nothing may animate it any more.</summary>
    protected override void OnUnEquip(EquipmentType type)
    {
        // Only the helper of the removed type goes; other types have none and fall through without
        // effect.
        switch (type)
        {
            case EquipmentType.Wing:
                m_wingUtils?.Reset();
                m_wingUtils = null;
                break;
            case EquipmentType.Weapon:
                m_godWeaponUtils?.Reset();
                m_godWeaponUtils = null;
                break;
            case EquipmentType.Offhand:
                m_godOffHandUtils?.Reset();
                m_godOffHandUtils = null;
                break;
        }
    }
}
