using Common;
using VeRazov;

namespace Mirad;

/// <summary>
/// The materials of one model that a character wears: the normal ones, and a set for each look. Values that change every frame are set
/// through one shared property block, so a caller clears it, fills it and applies it in one go.
/// </summary>
public sealed partial class MaterialRender
{
    /// <summary>Renderers beyond these keep their own material.</summary>
    private const int MaxRenderers = 6;
    private const float FadeMatCapIntensity = 1.5f;

    private static readonly PropertyBlock m_materialPropertyBlock = new();

    private readonly Dictionary<int, Material?[]> m_visualMulitMaterials = [];
    /// <summary>Maps a replacement material to its original.</summary>
    private readonly Dictionary<Material, Material> m_switchMaterials = [];
    private readonly Material?[] m_materials = new Material?[MaxRenderers];
    /// <summary>The model's original materials, which are restored before it returns to its pool.</summary>
    private readonly Material?[] _ownOfModel = new Material?[MaxRenderers];
    private Material?[]? m_curMaterials;
    private int m_visualType = VisualMaterialConfig.Default;
    private Character? m_owner;
    private EquipmentType m_equipmentType;
    private Renderer?[] m_renderers = [];

    public EquipmentType EquipmentType { get => m_equipmentType; set => m_equipmentType = value; }
    public Renderer?[] Renderers => m_renderers;
    /// <summary>Null until a look has been chosen.</summary>
    public IReadOnlyList<Material?>? CurMaterials => m_curMaterials;
    public PropertyBlock MaterialPropertyBlock => m_materialPropertyBlock;

    public void Set(Character? character, Renderer?[] renderers, int lod, EquipmentType type)
    {
        Reset();
        m_owner = character;
        EquipmentType = type;
        m_renderers = renderers;
        for (var i = 0; i < Count; i++) _ownOfModel[i] = Existing(renderers[i])?.SharedMaterial;
    }

    public void Reset()
    {
        m_switchMaterials.Clear();
        m_referenceTextures?.Clear();
        m_switchTextures?.Clear();
        m_visualMulitMaterials.Clear();
        Array.Clear(m_materials);
        Array.Clear(_ownOfModel);
        m_curMaterials = null;
        m_visualType = VisualMaterialConfig.Default;
        m_renderers = [];
    }

    private int Count => Math.Min(Renderers.Length, MaxRenderers);

    /// <param name="material">For all renderers; null keeps what the model has.</param>
    /// <param name="extendVisualTypes">The looks to prepare, as a combination of their bits.</param>
    /// <param name="switchShareMaterial">Whether the model's own materials may be replaced with cheaper ones.</param>
    public void SetMaterial(Material? material, int extendVisualTypes, int renderQueue, bool switchShareMaterial)
    {
        for (var i = 0; i < Count; i++)
        {
            if (Existing(Renderers[i]) == null) continue;
            var shown = material != null ? material : _ownOfModel[i];
            if (EquipmentType == EquipmentType.Wing || switchShareMaterial && material == null)
                shown = SwitchMaterial(shown);
            m_materials[i] = shown;
            shown?.Set(MaterialManager.ShaderPropId_ModelAmbientIntensity, 1f);
        }
        SetRenderQueue(m_materials, renderQueue);
        if (m_owner?.IsPatternEntity() == true) return;
        Prepare(extendVisualTypes, VisualMaterialConfig.Fade, MaterialManager.AlphaKeyWords);
        Prepare(extendVisualTypes, VisualMaterialConfig.RimLight, MaterialManager.RimLightKeyWords);
        Prepare(extendVisualTypes, VisualMaterialConfig.MixRimColor, MaterialManager.MixColorKeyWords);
        Prepare(extendVisualTypes, VisualMaterialConfig.Dissolve, MaterialManager.DissolveKeyWords);
    }

    /// <param name="materials">One for each renderer. Null, for all or for one of them, keeps what the model has.</param>
    public void SetMaterials(Material?[]? materials, int extendVisualTypes, int renderQueue)
    {
        for (var i = 0; i < Count; i++)
            if (Existing(Renderers[i]) != null)
                m_materials[i] = i < materials?.Length && materials[i].OrNull() is { } own ? own : _ownOfModel[i];
        SetRenderQueue(m_materials, renderQueue);
        if (m_owner == null || m_owner.IsPatternEntity() || m_owner.IsRobotPlayer()) return;
        var fading = Prepare(extendVisualTypes, VisualMaterialConfig.Fade, MaterialManager.AlphaKeyWords, MaterialManager.ShaderCharacterMapCap);
        if (materials != null)
            SetMaterialFloatProterty(fading, MaterialManager.ShaderPropId_MatCapIntensity, FadeMatCapIntensity);
        Prepare(extendVisualTypes, VisualMaterialConfig.RimLight, MaterialManager.RimLightKeyWords);
    }

    private Material?[]? Prepare(int wanted, int visualType, string keyword, string? shader = null)
    {
        if ((wanted & visualType) == 0) return null;
        var set = new Material?[MaxRenderers];
        if (shader == null) CloneMaterials(set, m_materials);
        else CopyProperiesMaterials(set, m_materials, shader);
        EnableKeyword(set, keyword, true);
        if (visualType == VisualMaterialConfig.Fade) SetRenderQueue(set, RenderQuequeConfig.SceneTranparent);
        return m_visualMulitMaterials[visualType] = set;
    }

    /// <summary>Only the local player on fast devices keeps transparent materials; for a crowd they are too expensive.</summary>
    private Material? SwitchMaterial(Material? material)
    {
        if (material == null || m_owner == null) return material;
        if (GameSettingManager.Instance.IsHighQualitySetting && Root.SupportFeatureHighPerformance && m_owner.IsLocalPlayer())
            return material;
        var shader = material.Shader.Name;
        var other = m_owner.IsPatternEntity() ? m_owner is UIPatternObject { PatternObjectType: (int)UIPatternObjectType.Npc } ? shader : null
            : shader == MaterialManager.ShaderCharacterMapCapMaskTransparnt ? MaterialManager.ShaderCharacterMapCapMask : null;
        if (other == null || MaterialManager.Instance.Get(other) is not { } standIn) return material;
        standIn.CopyFrom(material);
        m_switchMaterials.Add(standIn, material);
        return standIn;
    }

    /// <summary>Shows a look. If it wasn't prepared, the normal one is shown.</summary>
    public void Active(int visualType)
    {
        m_curMaterials = m_visualMulitMaterials.GetValueOrDefault(visualType, m_materials);
        m_visualType = visualType;
        Show(m_curMaterials);
        // Clears the values that the previous look has set.
        ResetMaterialProperty();
        if (m_owner?.IsLightInfoValid() == true) EnableKeyword(MaterialManager.LocalPointLightKeyWords, true);
    }

    private void Show(Material?[] materials)
    {
        for (var i = 0; i < Count; i++)
            if (Existing(Renderers[i]) is { } renderer) renderer.SharedMaterial = materials[i];
    }

    /// <summary>Releases all materials that it has created or received.</summary>
    public void UnloadMaterials()
    {
        Show(_ownOfModel);
        ResetMaterialProperty();
        foreach (var set in m_visualMulitMaterials.Values)
        {
            SetMaterialFloatProterty(set, MaterialManager.ShaderPropId_ModelAmbientIntensity, 1);
            SetMaterialFloatProterty(set, MaterialManager.ShaderPropId_MatCapIntensity, 1);
            foreach (var material in set)
            {
                UnloadTextures(material);
                MaterialManager.Instance.Free(material);
            }
        }
        for (var i = 0; i < MaxRenderers; i++)
        {
            var shown = m_materials[i];
            UnloadTextures(shown);
            // The next model may share it.
            shown?.Set(MaterialManager.ShaderPropId_ModelAmbientIntensity, 1f);
            shown?.DisableKeyword(MaterialManager.LocalPointLightKeyWords);
            if (shown is not null && m_switchMaterials.TryGetValue(shown, out var replaced))
            {
                MaterialManager.Instance.Free(shown);
                shown = replaced;
            }
            if (!ReferenceEquals(shown, _ownOfModel[i])) MaterialManager.Instance.Free(shown);
        }
        Reset();
    }

    private static Renderer? Existing(Renderer? renderer) => renderer != null ? renderer : null;
}
