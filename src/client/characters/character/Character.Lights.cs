/*
 * Runs three shader effects on the character's renderers, each from state in Life that an update
 * turns into material values. Blink only records a flash; UpdateRimBlink, reached through
 * UpdateSkinEffect, shows and ends it. A point light is described with SetLocalPointLightInfo,
 * switched with EnableLocalPointLight, and moved or faded by UpdateLocalPointLightInfo, which
 * UpdateSkinEffect doesn't call. Flash and light both clear a renderer's property block before
 * writing to it, so the flash has to write the light's values as well.
 */
using Common;
using Mirad;
using Mirad.Engine;
using Mirad.Maths;

namespace VeRazov;

// Light effects on the character: the flash when hit, a skill's light, and the moving glow of good equipment.
public partial class Character
{
    protected partial class Life
    {
        /// <summary>
        /// A negative BlinkLeft means that no flash is running.
        /// </summary>
        public float BlinkLeft = -1, BlinkSeconds = 1, BlinkPower = 1, BlinkIntensity = 1;
        public LightingInfo? PointLight;
        /// <summary>
        /// Null until InitSwipeData finds a curve; SwipeTime is the position on it.
        /// </summary>
        public Curve? SwipeCurve;
        public float SwipeTime;
    }

    /// <summary>The colour of the character's flash.</summary>
    protected virtual Vector3 RimColor => RedRimColor;
    public static Vector3 RedRimColor => new(1, 0, 0);
    /// <summary>
    /// The colour comes from the configuration, whatever the name says, and its alpha is dropped.
    /// </summary>
    public static Vector3 WhiteRimColor => GameConfigManager.Instance.EnemyRimColor is var color ? new(color.r, color.g, color.b) : default;

    public static Curve BlinkCurve => GameConfigManager.Instance.BlinkCurve;
    /// <summary>
    /// The length by which a flash's progress is scaled; 1 for a curve without keys.
    /// </summary>
    public static float BlinkCurveTime => BlinkCurve.Keys.Count == 0 ? 1 : BlinkCurve.Length;

    /// <summary>Flashes with the entry at that index; an index past the end uses the last one.</summary>
    public void Blink(List<List<float>>? param, int index)
    {
        // An entry that doesn't have exactly three values is ignored. The index must not be
        // negative.
        if (param is { Count: > 0 } && param[Math.Min(index, param.Count - 1)] is { Count: 3 } entry) Blink(entry);
    }

    /// <param name="param">Seconds, power, intensity.</param>
    public void Blink(List<float>? param)
    {
        // A transparent body doesn't start a flash. Otherwise only the state is set here, and a
        // running flash starts over with the new values.
        if (param is not [var seconds, var power, var intensity, ..] || _life.Transparency.Value < 1) return;
        _life.BlinkLeft = _life.BlinkSeconds = seconds;
        _life.BlinkPower = power;
        _life.BlinkIntensity = intensity;
    }

    public virtual void UpdateRimBlink(float dt)
    {
        // A flash of 0 seconds gets past this check and ends below, before anything is divided by
        // its length.
        if (_life.BlinkLeft < 0) return;
        _life.BlinkLeft -= dt;
        if (_life.BlinkLeft <= 0)
        {
            EnableRimColorBlink(Vector3.One, 1, 0, false);
            return;
        }
        // The curve is stretched over the flash: with 0.3 of 0.4 seconds left, a quarter is done,
        // and a curve of length 2 is read at 0.5.
        var done = Math.Clamp(1 - _life.BlinkLeft / _life.BlinkSeconds, 0, 1);
        EnableRimColorBlink(RimColor, _life.BlinkPower, Math.Clamp(BlinkCurve.Evaluate(done * BlinkCurveTime) * _life.BlinkIntensity, 0, 1), true);
    }

    public virtual void EnableRimColorBlink(Vector3 rimColor, float rimPower, float rimIntensity, bool isEnable)
    {
        // This comes before the check of the look, so that the countdown also ends while rage or a
        // dissolve hides the flash.
        if (!isEnable) _life.BlinkLeft = -1;
        // A flash must not end the look of rage or make a dissolving body solid again.
        if (_life.VisualType is VisualMaterialConfig.MixRimColor or VisualMaterialConfig.Dissolve) return;
        // Materials are switched only when the look changes, so later frames of a flash just write
        // new values. Switching off returns to the glow, the fade or the default look.
        SwitchLook(VisualMaterialConfig.RimLight, isEnable);
        if (!isEnable) return;
        foreach (var render in _life.MaterialRenderers)
        {
            render.ClearMaterialPropertyBlock();
            render.SetMaterialPropertyBlock(MaterialManager.ShaderPropId_RimColor, new Vector4(rimColor, 0));
            render.SetMaterialPropertyBlock(MaterialManager.ShaderPropId_RimIntensity, rimIntensity);
            render.SetMaterialPropertyBlock(MaterialManager.ShaderPropId_RimPower, rimPower);
            // The clearing above dropped the light's values, and UpdateLocalPointLightInfo leaves
            // them to this loop during a flash.
            SetMaterialPropertyPointLightInfo(render);
            render.ApplyMaterialPropertyBlock();
        }
    }

    /// <param name="position">Relative to the model.</param>
    public void SetLocalPointLightInfo(Vector3 position, Color color, float atten, float intensity, float minRange, float maxRange,
        float disapearTime)
    {
        // The object is reused, so the rate of an earlier fade is set back to 0 below; otherwise
        // the new light would start fading at once. The shader keyword is left to
        // EnableLocalPointLight.
        _life.PointLight ??= new();
        (_life.PointLight.position, _life.PointLight.lightColor) = (position, color);
        (_life.PointLight.atten, _life.PointLight.intensity) = (atten, intensity);
        (_life.PointLight.minRange, _life.PointLight.maxRange) = (minRange, maxRange);
        (_life.PointLight.disapearTime, _life.PointLight.intensityDisapearRate) = (disapearTime, 0);
    }

    /// <summary>Switching a light off lets it fade.</summary>
    public void EnableLocalPointLight(bool isEnable)
    {
        if (!Root.SupportFeatureHighPerformance && !ClientProxy.UseSkillEditor) return;
        // Only the local player's light is updated each frame, so only that one can fade out.
        if (_life.VisualType == VisualMaterialConfig.MixRimColor || !isEnable && !IsLocalPlayer())
        {
            // Under the look of rage even a request to switch on ends here, and puts out a light
            // that is still lit.
            if (!IsLightInfoValid()) return;
            EnableShaderKeyword(MaterialManager.LocalPointLightKeyWords, false);
            _life.PointLight!.intensity = 0;
            return;
        }
        if (_life.MaterialRenderers.Count == 0) return;
        // A lit light keeps its keyword and only gets a rate. Without a fade time the rate is so
        // large that the next update puts it out.
        if (isEnable || !IsLightInfoValid()) EnableShaderKeyword(MaterialManager.LocalPointLightKeyWords, isEnable);
        else _life.PointLight!.intensityDisapearRate = _life.PointLight.disapearTime > 0
            ? _life.PointLight.disapearTime / GameSceneManager.Instance.GameFPS : float.MaxValue;
    }

    public void UpdateLocalPointLightInfo()
    {
        if (!IsLightInfoValid()) return;
        // The rate is taken off per call, not per second: intensity 1 at rate 0.25 goes out on the
        // fourth call. A steady light has rate 0.
        _life.PointLight!.intensity -= _life.PointLight.intensityDisapearRate;
        if (!IsLightInfoValid())
        {
            EnableShaderKeyword(MaterialManager.LocalPointLightKeyWords, false);
            return;
        }
        // During a flash the light is written together with the flash's own values.
        if (_life.VisualType == VisualMaterialConfig.RimLight) return;
        // Written again on each update, because the light is placed relative to a model that may
        // have moved.
        foreach (var render in _life.MaterialRenderers)
        {
            render.ClearMaterialPropertyBlock();
            SetMaterialPropertyPointLightInfo(render);
            render.ApplyMaterialPropertyBlock();
        }
    }

    /// <summary>
    /// Adds the light to the renderer's property block; the caller clears the block before and
    /// applies it after. Without a light nothing is written.
    /// </summary>
    public void SetMaterialPropertyPointLightInfo(MaterialRender? materialRender)
    {
        if (materialRender == null || !IsLightInfoValid()) return;
        var light = _life.PointLight!;
        // The shader gets the transformed position; once the transform is gone, the offset is used
        // as it is.
        var place = transform.OrNull()?.TransformPoint(light.position) ?? light.position;
        var values = new Vector4(light.minRange, light.maxRange, light.atten, light.intensity);
        materialRender.SetMaterialPropertyBlock(MaterialManager.ShaderPropId_LocalPointLightPos, new Vector4(place, 0));
        materialRender.SetMaterialPropertyBlock(MaterialManager.ShaderPropId_LocalPointLightColor, light.lightColor);
        materialRender.SetMaterialPropertyBlock(MaterialManager.ShaderPropId_LocalPointLightParam, values);
    }

    /// <summary>
    /// False without a light and for one that has faded out, so a true result also means that
    /// PointLight isn't null.
    /// </summary>
    public bool IsLightInfoValid() => _life.PointLight is { intensity: > 0 };

    public bool HasSwipeLightEffect()
    {
        foreach (var render in _life.MaterialRenderers)
            if (render.IsEnableKeyword(MaterialManager.SwipeLightKeyWords)) return true;
        return false;
    }

    /// <summary>Finds the curve that moves the equipment's glow; its id is stored in the materials.</summary>
    public void InitSwipeData()
    {
        // Until a curve is found, each update searches again, so models that load later are still
        // considered.
        if (_life.SwipeCurve != null || GameConfigManager.Instance.SwipeLightCurves is not { } curves) return;
        foreach (var render in _life.MaterialRenderers)
        {
            var id = render.GetSwipLightDirCurveID();
            if (id < 0 || id >= curves.Length) continue;
            render.SetSwipLightDirTexture();
            // The loop goes on, so with several valid ids the last renderer's curve moves the glow
            // of them all.
            _life.SwipeCurve = curves[id];
        }
    }

    public void UpdateSwipeLightEffect(float dt)
    {
        if (!HasSwipeLightEffect()) return;
        InitSwipeData();
        if (_life.SwipeCurve == null) return;
        _life.SwipeTime += dt;
        // Starts again at 0 and drops the excess: on a curve of length 2, 2.02 becomes 0, not
        // 0.02.
        if (_life.SwipeTime > _life.SwipeCurve.Length) _life.SwipeTime = 0;
        var direction = _life.SwipeCurve.Evaluate(_life.SwipeTime);
        foreach (var render in _life.MaterialRenderers) render.SetSwipeLightDirControl(direction);
    }

    public virtual void UpdateSkinEffect(float dt)
    {
        UpdateRimBlink(dt);
        UpdateSwipeLightEffect(dt);
        UpdateAvatarModelEffect(dt);
        UpdateModeHighLightEffect(dt);
    }

    /// <summary>Keeps updating the character's look while the scene is paused.</summary>
    public void DoUpdateSkin(float deltaTime)
    {
        UpdateSkin(deltaTime);
        if (!IsPatternEntity()) UpdateBodyScale(deltaTime);
        UpdateSkinEffect(deltaTime);
    }

    // Only players have this effect.
    public virtual void UpdateAvatarModelEffect(float dt) { }
    protected virtual void AbandonAvatarModelEffects() { }
    public virtual void UpdateModeHighLightEffect(float dt) { }
    public virtual void EnableAvatarModeHighLightEffect(bool isEnable) { }
    public virtual void EnableWeaponModeHighLightEffect(bool isEnable, EquipmentType type) { }
}
