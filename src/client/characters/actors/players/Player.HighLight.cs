/*
 * Gives the materials of newly shown equipment the values of a shared flash row, then blends their
 * intensities back to the equipment's own row. The enable methods load the flash and start a
 * countdown, kept in blinkTime for body pieces and in PlayerLife for the hands.
 * UpdateModeHighLightEffect runs the countdowns down and has Shine write the blend. It returns at
 * once unless UseAvatarHighLight is set, which the enable methods do and the update undoes when no
 * countdown is left.
 */
using Mirad;
using Mirad.Engine;
using Mirad.Maths;
using ZuzOzidi;

namespace VeRazov;

// New equipment flashes, then fades back to its normal glow.
public partial class Player
{
    private sealed partial class PlayerLife
    {
        public float WeaponFlash, OffHandFlash;
    }

    private const int FlashRow = 999;

    private static Curve Ease => GameConfigManager.Instance.m_avatarHighLightEffectCurve;
    /// <summary>
    /// Also null for an empty curve; then no flash starts and Shine writes nothing.
    /// </summary>
    private static EquipStreamerNewData? Flash => Ease.Length > 0 ? EquipStreamerNewData.Get(FlashRow) : null;

    public override void EnableAvatarModeHighLightEffect(bool isEnable)
    {
        if (IsPatternEntity() || m_avatarController == null || !UseAvatarController()) return;
        var shown = 0;
        for (var i = 0; i < CAvatarDef.AvatarUnitCount; i++)
        {
            if (PieceAt(i, ref shown, out var material) is not { } unit) continue;
            if (!isEnable)
            {
                if (unit.blinkTime > 0) Shine(material, unit.streamerData, 0);
                unit.blinkTime = 0;
            }
            else if (unit.isSwitchUnit && Flash is { } flash)
            {
                EquipUtils.LoadMaterialStreamerParams(material, flash);
                unit.blinkTime = Ease.Length;
                // LoadBodyMaterial asks for the flash with each new body material, so clearing the
                // mark makes a switched piece flash just once.
                unit.isSwitchUnit = false;
                SetFlag(ECharacterFlag.UseAvatarHighLight, true);
            }
        }
    }

    public void StopAvatarModeHighLightEffect() => EnableAvatarModeHighLightEffect(false);

    /// <summary>The piece of equipment in a slot, with its material.</summary>
    /// <param name="shown">The number of pieces with a model so far; only those have a material.</param>
    private CAvatarUnitModelInfo? PieceAt(int place, ref int shown, out Material? material)
    {
        material = null;
        if (m_avatarController!.avatarUnitModelInfos[place] is not { IsOnBody: true } unit) return null;
        var materials = GetMateiralRender(EquipmentType.Clothing)?.CurMaterials;
        if (materials != null && shown < materials.Count) material = materials[shown];
        // Counts a worn piece even if its material is missing, so that later pieces keep their
        // index. With slots 0 and 2 worn and slot 1 empty, slot 2 gets materials[1], which is why
        // callers have to go through the slots in order from 0.
        shown++;
        return material == null ? null : unit;
    }

    public override void EnableWeaponModeHighLightEffect(bool isEnable, EquipmentType type)
    {
        if (IsPatternEntity() || m_avatarController == null || !UseAvatarController() || EquipmentGodWeaponId != 0
            || GetMateiralRender(type)?.CurMaterials is not { } materials) return;
        // A reference to the field, so assigning to left changes the countdown itself.
        ref var left = ref BlinkTimeOf(type);
        if (!isEnable)
        {
            if (left > 0) ShineAll(materials, 0);
            left = 0;
        }
        else if (Flash is { } flash)
        {
            left = Ease.Length;
            for (var i = 0; i < materials.Count; i++) EquipUtils.LoadMaterialStreamerParams(materials[i], flash);
            SetFlag(ECharacterFlag.UseAvatarHighLight, true);
        }
    }

    public void StopWeaponModeHighLightEffect(EquipmentType type) => EnableWeaponModeHighLightEffect(false, type);

    private ref float BlinkTimeOf(EquipmentType type)
    {
        if (type == EquipmentType.Weapon) return ref _playerLife.WeaponFlash;
        return ref _playerLife.OffHandFlash;
    }

    public override void UpdateModeHighLightEffect(float dt)
    {
        if (!HasFlag(ECharacterFlag.UseAvatarHighLight)) return;
        var goesOn = false;
        var shown = 0;
        for (var i = 0; m_avatarController != null && i < CAvatarDef.AvatarUnitCount; i++)
        {
            if (PieceAt(i, ref shown, out var material) is not { blinkTime: > 0 } unit) continue;
            // Stops at exactly 0, where Shine restores the normal values: with 0.01 left and a dt
            // of 0.03 the result is 0, not -0.02.
            unit.blinkTime = Math.Max(unit.blinkTime - dt, 0);
            Shine(material, unit.streamerData, unit.blinkTime);
            goesOn |= unit.blinkTime > 0;
        }
        // The operator |= evaluates its right side even if goesOn is already true, so both hands
        // keep counting down while a body piece flashes.
        goesOn |= UpdateWeaponHighLightEffect(dt, EquipmentType.Weapon);
        goesOn |= UpdateWeaponHighLightEffect(dt, EquipmentType.Offhand);
        SetFlag(ECharacterFlag.UseAvatarHighLight, goesOn);
    }

    /// <returns>False when the normal glow is restored.</returns>
    private bool UpdateWeaponHighLightEffect(float dt, EquipmentType type)
    {
        ref var left = ref BlinkTimeOf(type);
        if (left <= 0) return false;
        left = Math.Max(left - dt, 0);
        if (GetMateiralRender(type)?.CurMaterials is { } materials) ShineAll(materials, left);
        return left > 0;
    }

    private void ShineAll(IReadOnlyList<Material?> materials, float left)
    {
        var own = EquipStreamerNewData.Get(EquipmentWeaponLevel);
        for (var i = 0; i < materials.Count; i++) Shine(materials[i], own, left);
    }

    // Doesn't touch the shader keywords, since the material may be showing another look.
    private static void Shine(Material? material, EquipStreamerNewData? own, float left)
    {
        if (material == null || own == null || Flash is not { } flash) return;
        // As the time left shrinks, the curve is read from its end towards its start. At 0 it is
        // bypassed and back is 1, so the own values return exactly, whatever the curve holds
        // there.
        var back = left > 0 ? Ease.Evaluate(left) : 1;
        // Speeds and range are the equipment's own from the start, and just the intensities blend:
        // a flash of 8, an own value of 4 and a back of 0.25 give 7.
        material.Set(MaterialManager.ShaderPropId_FlowParam,
            new Vector4(own.FlowSpeed, Numbers.Lerp(flash.FlowIntensity, own.FlowIntensity, back), 0, 0));
        material.Set(MaterialManager.ShaderPropId_SwipeParam,
            new Vector4(own.SwipeSpeed, own.SwipeRange, Numbers.Lerp(flash.SwipeIntensity, own.SwipeIntensity, back), 0));
        material.Set(MaterialManager.ShaderPropId_RimIntensity, Numbers.Lerp(flash.RimIntensiry, own.RimIntensiry, back));
    }
}
