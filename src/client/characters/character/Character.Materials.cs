using Common;
using Mirad;
using Mirad.Engine;
using ZuzOzidi;

namespace VeRazov;

// The materials of the character's models, and which set of them is shown.
public partial class Character
{
    protected partial class Life
    {
        public readonly List<MaterialRender> MaterialRenderers = [];
        public int VisualType = VisualMaterialConfig.Default;
        public readonly OverrideStack<float> Transparency = new(1);
        public readonly OverrideStack<MixedGlow?> Glow = new(null);
        public Texture2D? DissolveNoise;
    }

    protected sealed record MixedGlow(Color MixColor, Color RimColor, float RimPower, float RimIntensity);

    protected const int ModelDepth = 2;
    private const int LooksOfMonsters = VisualMaterialConfig.Fade | VisualMaterialConfig.RimLight | VisualMaterialConfig.Dissolve;

    /// <summary>One for each model that the character wears.</summary>
    public List<MaterialRender> MaterialRenderers => _life.MaterialRenderers;

    public MaterialRender? GetMateiralRender(EquipmentType type)
    {
        foreach (var render in _life.MaterialRenderers)
            if (render.EquipmentType == type) return render;
        return null;
    }

    /// <summary>Registers the materials of a model that has just been attached.</summary>
    public virtual void LoadMaterial(EquipmentType type, int currentVisualType)
    {
        if (characterSkin == null) return;
        UnloadMaterials(type);
        if (WornModel(type) is not { } model || EquipUtils.GetModelId(this, type) < 1 && !ClientProxy.UseSkillEditor)
            return;
        var isHeld = type is EquipmentType.Weapon or EquipmentType.Offhand;
        var looks = IsMonster() || ClientProxy.UseSkillEditor ? LooksOfMonsters
            : IsCinematicCharacter ? VisualMaterialConfig.Fade : VisualMaterialConfig.Default;
        if (IsMonsterBoss()) looks |= VisualMaterialConfig.MixRimColor;
        var queue = type == EquipmentType.Wing ? RenderQuequeConfig.SceneTranparent : RenderQuequeConfig.RemotePlayer;
        var thunders = WeatherManager.Instance.CurWeatherType is WeatherManager.WeatherType.Thunder or WeatherManager.WeatherType.ThunderRain;
        if (TakeController(type, isHeld ? EquipUtils.GetMeshRenders(model, ModelDepth)
            : EquipUtils.GetSkinMeshRenders(model, ModelDepth)) is not { } render)
            return;
        var row = ModelData.Get(EquipUtils.GetModelId(this, type));
        render.SetMaterial(MaterialManager.Instance.Load(row?.Materials), looks, queue, IsPatternEntity() && thunders);
        ActiveMaterials(type, currentVisualType, true);
    }

    /// <summary>Null for a placeholder, and for an empty slot.</summary>
    protected Transform? WornModel(EquipmentType type) =>
        characterSkin?.TryGet(type) is { lod: ModelLODLevel.Default, equip: { } model } && model != null
        ? model : null;

    /// <summary>Creates a controller for these renderers, which the character then owns. Null when there are none.</summary>
    protected MaterialRender? TakeController(EquipmentType type, Renderer?[]? renderers)
    {
        if (renderers is not { Length: > 0 }) return null;
        var render = MaterialRenderPool.Get();
        render.Set(this, renderers, _life.ModelLod, type);
        _life.MaterialRenderers.Add(render);
        return render;
    }

    public void UnloadMaterials(EquipmentType type)
    {
        if (GetMateiralRender(type) is not { } render) return;
        render.UnloadMaterials();
        _life.MaterialRenderers.Remove(render);
        MaterialRenderPool.Release(render);
    }

    public void UnloadMaterials()
    {
        foreach (var render in _life.MaterialRenderers)
        {
            SetSkinMeshRenderUpdateOffScreen(render, false);
            render.UnloadMaterials();
            MaterialRenderPool.Release(render);
        }
        _life.MaterialRenderers.Clear();
        ReleaseDissolveNoise();
    }

    private void ReleaseDissolveNoise()
    {
        if (_life.DissolveNoise != null) TextureLoader.UnloadTexture(_life.DissolveNoise);
        _life.DissolveNoise = null;
    }

    /// <param name="type">One of <see cref="VisualMaterialConfig"/>.</param>
    /// <param name="force">Apply it even if this look is already shown, because a model is new.</param>
    public void ActiveMaterials(int type, bool force)
    {
        if (type == _life.VisualType && !force) return;
        _life.VisualType = type;
        foreach (var render in _life.MaterialRenderers) render.Active(type);
        FillLook();
    }

    public void ActiveMaterials(EquipmentType equipType, int visualType, bool force)
    {
        if (visualType == _life.VisualType && !force) return;
        _life.VisualType = visualType;
        GetMateiralRender(equipType)?.Active(visualType);
        // A model that loads while the character is half transparent or glows has to look like the others.
        FillLook();
    }

    public void SetAlpha(float alpha)
    {
        foreach (var render in _life.MaterialRenderers) render.SetAlpha(alpha);
    }

    /// <param name="tran">From 0 (invisible) to 1, which lets go of it.</param>
    /// <param name="one">Tells those apart who share a name.</param>
    public void SetTransparency(float tran, Holder who = Holder.Script, object? one = null)
    {
        _life.Transparency.Set(who, Math.Min(tran, 1), one);
        // A flash isn't seen on a transparent body.
        if (_life.Transparency.Value < 1) _life.BlinkLeft = -1;
        if (_life.VisualType != VisualMaterialConfig.Dissolve) ShowLastingLook();
    }

    // What buffs and rages want, which is seen again when a flash or a dissolve has ended. A glow hides the transparency.
    private void ShowLastingLook()
    {
        // Only bosses have materials that glow.
        var glows = _life.Glow.Value != null && IsMonsterBoss();
        ActiveMaterials(glows ? VisualMaterialConfig.MixRimColor
            : _life.Transparency.Value < 1 ? VisualMaterialConfig.Fade : VisualMaterialConfig.Default, true);
    }

    private void FillLook()
    {
        if (_life.VisualType == VisualMaterialConfig.Fade) SetAlpha(_life.Transparency.Value);
        if (_life.VisualType != VisualMaterialConfig.MixRimColor || _life.Glow.Value is not { } glow) return;
        foreach (var render in _life.MaterialRenderers)
        {
            render.ClearMaterialPropertyBlock();
            render.SetMaterialPropertyBlock(MaterialManager.ShaderPropId_RimColor, glow.RimColor);
            render.SetMaterialPropertyBlock(MaterialManager.ShaderPropId_RimPower, glow.RimPower);
            render.SetMaterialPropertyBlock(MaterialManager.ShaderPropId_RimIntensity, glow.RimIntensity);
            render.SetMaterialPropertyBlock(MaterialManager.ShaderPropId_MixColor, glow.MixColor);
            render.ApplyMaterialPropertyBlock();
        }
    }

    public void SetAmbientLightIntensity(float intentisy)
    {
        foreach (var render in _life.MaterialRenderers) render.SetAmbientLightIntensity(intentisy);
    }

    public void EnableShaderKeyword(string keyword, bool enable)
    {
        foreach (var render in _life.MaterialRenderers) render.EnableKeyword(keyword, enable);
    }

    private void SwitchLook(int visualType, bool isEnable)
    {
        if (!isEnable) ShowLastingLook();
        else if (_life.MaterialRenderers.Count > 0) ActiveMaterials(visualType, false);
    }

    public void EnableOutLine(Color outLineColor, bool isEnable) => SwitchLook(VisualMaterialConfig.OutLine, isEnable);

    public void EnableBlendColorBlink(Vector3 blendColor, float blendIntensity, bool isEnable) =>
        SwitchLook(VisualMaterialConfig.BlendColor, isEnable);

    /// <summary>The look of rage. Flashes and transparency are suspended until the last of those who want it let go.</summary>
    /// <param name="one">Tells those apart who share a name.</param>
    public virtual void EnableMixRimColor(Color mixColor, Color rimColor, float rimPower, float rimIntensify, bool isEnable,
        Holder who = Holder.Script, object? one = null)
    {
        _life.Glow.Set(who, isEnable ? new(mixColor, rimColor, rimPower, rimIntensify) : null, one);
        if (_life.VisualType != VisualMaterialConfig.Dissolve) ShowLastingLook();
        if (isEnable) EnableLocalPointLight(false);
    }

    public void EnableMixRimColor(bool isEnable, Holder who = Holder.Script, object? one = null) =>
        EnableMixRimColor(Color.White, Color.White, 1, 1, isEnable, who, one);

    /// <param name="noiseTexPath">Empty for the default noise texture.</param>
    /// <param name="dissolvePercent">1 shows the whole body, 0 nothing.</param>
    public void EnableDissolve(bool isEnable, string noiseTexPath, Color dissolveEdgeColor, Color dissolveEdgeColorExtend,
        float dissolveEdgeColorIntensify, float dissolveEdgeWidth, float dissolveExpand, float dissolvePercent)
    {
        // Called every frame, but each load adds a reference to the texture.
        if (isEnable && _life.DissolveNoise == null) _life.DissolveNoise = TextureLoader.SyncloadTexture(noiseTexPath);
        SwitchLook(VisualMaterialConfig.Dissolve, isEnable);
        if (!isEnable)
        {
            ReleaseDissolveNoise();
            return;
        }
        foreach (var render in _life.MaterialRenderers)
        {
            render.ClearMaterialPropertyBlock();
            render.SetMaterialPropertyBlock(MaterialManager.ShaderPropId_DissolveEdgeColor, dissolveEdgeColor);
            render.SetMaterialPropertyBlock(MaterialManager.ShaderPropId_DissolveEdgeColorExtend, dissolveEdgeColorExtend);
            render.SetMaterialPropertyBlock(MaterialManager.ShaderPropId_DissolvePercent, dissolvePercent);
            render.SetMaterialPropertyBlock(MaterialManager.ShaderPropId_DissolveEdgeWidth, dissolveEdgeWidth);
            render.SetMaterialPropertyBlock(MaterialManager.ShaderPropId_DissolveEdgeColorIntensity, dissolveEdgeColorIntensify);
            if (_life.DissolveNoise != null)
                render.SetMaterialPropertyBlock(MaterialManager.ShaderPropId_DissolveNoiseTex, _life.DissolveNoise);
            render.SetMaterialPropertyBlock(MaterialManager.ShaderPropId_DissolveExpand, dissolveExpand);
            render.ApplyMaterialPropertyBlock();
        }
    }
}
