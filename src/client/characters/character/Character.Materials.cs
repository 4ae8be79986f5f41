using Mirad;
using Mirad.Engine;
using Mirad.Maths;
using ZuzOzidi;

namespace VeRazov;

// The materials of the models that the character wears, and the effects that change them.
public partial class Character
{
    public List<MaterialRender> MaterialRenderers => m_materialRenderers;

    public MaterialRender? GetMateiralRender(EquipmentType type) => m_materialRenderers.Find(render => render.EquipmentType == type);

    public virtual void LoadMaterial(EquipmentType type, int currentVisualType) => Unbuilt.Report();
    public void UnloadMaterials(EquipmentType type) => Unbuilt.Report();
    public void UnloadMaterials() => Unbuilt.Report();
    public void ActiveMaterials(int type, bool force) => Unbuilt.Report();
    public void ActiveMaterials(EquipmentType equipType, int visualType, bool force) => Unbuilt.Report();

    public void SetAlpha(float alpha) => Unbuilt.Report();
    public void SetTransparency(float tran) => Unbuilt.Report();
    public void SetAmbientLightIntensity(float intentisy) => Unbuilt.Report();
    public void EnableOutLine(Color outLineColor, bool isEnable) => Unbuilt.Report();
    public void EnableBlendColorBlink(Vector3 blendColor, float blendIntensity, bool isEnable) => Unbuilt.Report();
    public virtual void EnableRimColorBlink(Vector3 rimColor, float rimPower, float rimIntensity, bool isEnable) => Unbuilt.Report();
    public void Blink(List<List<float>>? param, int index) => Unbuilt.Report();
    public void Blink(List<float>? param) => Unbuilt.Report();
    public virtual void UpdateRimBlink(float dt) => Unbuilt.Report();
    public virtual void EnableMixRimColor(Color mixColor, Color rimColor, float rimPower, float rimIntensify, bool isEnable) => Unbuilt.Report();
    public void EnableMixRimColor(bool isEnable) => Unbuilt.Report();
    public void EnableDissolve(bool isEnable, string noiseTexPath, Color dissolveEdgeColor, Color dissolveEdgeColorExtend,
        float dissolveEdgeColorIntensify, float dissolveEdgeWidth, float dissolveExpand, float dissolvePercent) => Unbuilt.Report();
    public void EnableShaderKeyword(string keyword, bool enable) => Unbuilt.Report();

    public void SetLocalPointLightInfo(Vector3 position, Color color, float atten, float intensity, float minRange, float maxRange,
        float disapearTime) => Unbuilt.Report();
    public void EnableLocalPointLight(bool isEnable) => Unbuilt.Report();
    public void UpdateLocalPointLightInfo() => Unbuilt.Report();
    public bool IsLightInfoValid() => m_pointLightInfo is { intensity: > 0 };

    public bool HasSwipeLightEffect()
    {
        Unbuilt.Report();
        return false;
    }

    public void InitSwipeData() => Unbuilt.Report();
    public void UpdateSwipeLightEffect(float dt) => Unbuilt.Report();
    public virtual void UpdateSkinEffect(float dt)
    {
        if (m_blinkTime >= 0) Unbuilt.Report();
    }

    /// <summary>Keeps the character's look going while the scene is held.</summary>
    public void DoUpdateSkin(float deltaTime)
    {
        UpdateSkin(deltaTime);
        UpdateSkinEffect(deltaTime);
    }

    // Only players shine.
    public virtual void UpdateAvatarModelEffect(float dt) { }
    public virtual void UpdateModeHighLightEffect(float dt) { }
    public virtual void EnableAvatarModeHighLightEffect(bool isEnable) { }
    public virtual void EnableWeaponModeHighLightEffect(bool isEnable, EquipmentType type) { }
}
