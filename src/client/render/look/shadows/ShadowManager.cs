using Common;

namespace Mirad;

/// <summary>
/// Shadow mapping: a camera looks along the scene's light at one spot and renders the depth. It starts once a depth shader was
/// chosen and <see cref="CreateShadowMapAndCamera"/> called; before that only the setting is stored.
/// </summary>
public sealed class ShadowManager : Singleton<ShadowManager>
{
    private const float DefaultNearPlane = -10, DefaultFarPlane = 150, DefaultViewPortSize = 5;
    private const float Border = 2;
    private const string ObjectName = "[ShadowManager]", IntensityName = "_ShadowIntensity";

    private readonly Dictionary<string, Shader> m_dicDepthShaders = [];
    private readonly List<Material> m_shadowSceneMaterials = [];
    private bool m_enableShadowMap;
    private int m_shadowMapInstanceID = -1;
    private Camera? m_shadowMapCamera;
    private RenderTexture? m_shadownMap;
    private Vector3 m_sceneDirectionlightDir;
    private float m_shadowValue = 0.6f, m_cameraSize = DefaultViewPortSize;
    private Shader? m_currentShader;
    private string m_replaceTag = "";

    public RenderTexture? shadownMap => m_shadownMap;

    /// <summary>Are real shadows drawn?</summary>
    public bool IsRendering => m_enableShadowMap && m_currentShader != null && m_shadowMapCamera != null;

    public override void Initialize() => m_enableShadowMap = false;

    public override void Uninitialize()
    {
        RenderTexture.Return(m_shadownMap);
        if (m_shadowMapCamera != null) KivoUtils.DestroyObject(m_shadowMapCamera.GameObject);
        (m_shadownMap, m_shadowMapCamera) = (null, null);
    }

    public Shader? AddDepthShader(string shaderName)
    {
        if (m_dicDepthShaders.TryGetValue(shaderName, out var known)) return known;
        if (MaterialManager.Instance.GenerateShader(shaderName) is not { } shader) return null;
        return m_dicDepthShaders[shaderName] = shader;
    }

    public void CreateShadowMapAndCamera()
    {
        if (m_dicDepthShaders.Count == 0 || m_shadowMapCamera != null) return;
        m_shadownMap = RenderTexture.Rent(Screen.Width, Screen.Height, 24);
        var camera = new GameObject(ObjectName).Add<Camera>();
        camera.Transform.SetParent(Root.ProgramRoot, false);
        // It only renders on request.
        camera.Enabled = false;
        (camera.ClearFlags, camera.Background, camera.Depth) = (ClearFlags.Color, Color.White, -1);
        (camera.Target, camera.Orthographic, camera.OrthographicSize) = (m_shadownMap, true, m_cameraSize);
        (camera.Near, camera.Far) = (DefaultNearPlane, DefaultFarPlane);
        m_shadowMapCamera = camera;
    }

    /// <summary>Excludes the border of the shadow map from rendering. It stays white, so that nothing outside the map is in shadow.</summary>
    public void ModifyCameraPixelRect()
    {
        if (m_shadowMapCamera.OrNull() is not { Target: { } map } camera || map.InstanceId == m_shadowMapInstanceID)
            return;
        m_shadowMapInstanceID = map.InstanceId;
        float x = Border / map.Width, y = Border / map.Height;
        camera.Viewport = new Rect(x, y, 1 - 2 * x, 1 - 2 * y);
    }

    public void SetShadowMapCameraCullingMask(int mask)
    {
        if (m_shadowMapCamera != null) m_shadowMapCamera.CullingMask = mask;
    }

    /// <summary>The strength of the shadows, from the next <see cref="SwitchShader"/> on.</summary>
    public void SetShawdowValue(float value)
    {
        if (m_shadowMapCamera != null) m_shadowValue = value;
    }

    /// <param name="value">Half the height of the area with shadows, in metres.</param>
    public void SetCameraSize(float value)
    {
        if (m_shadowMapCamera != null) m_shadowMapCamera.OrthographicSize = m_cameraSize = value;
    }

    /// <summary>False when the shader was never added.</summary>
    public bool SwitchShader(string shaderName, string tag)
    {
        if (!m_dicDepthShaders.TryGetValue(shaderName, out var shader)) return false;
        (m_currentShader, m_replaceTag) = (shader, tag);
        Shader.Globals.Set(MaterialManager.ShaderPropId_ShadowMap, m_shadownMap);
        Shader.Globals.Set(IntensityName, m_shadowValue);
        return true;
    }

    public void SetLightDirection(GameObject light)
    {
        if (m_shadowMapCamera == null) return;
        m_shadowMapCamera.Transform.Rotation = light.Transform.Rotation;
        m_sceneDirectionlightDir = light.Transform.Forward;
    }

    /// <summary>Collects all renderers on this layer as receivers of shadows.</summary>
    public void GetSceneReceiveShadowRenders(int layer)
    {
        m_shadowSceneMaterials.Clear();
        foreach (var renderer in EngineObject.FindAllOfType<Renderer>())
            if (renderer.GameObject.Layer == layer && renderer.Material is { } material)
                m_shadowSceneMaterials.Add(material);
    }

    /// <param name="renderQueue">For the receivers; unchanged when not above 0.</param>
    public void EnableRenderShadowMap(bool isEnable, int renderQueue)
    {
        m_enableShadowMap = isEnable;
        foreach (var material in m_shadowSceneMaterials)
        {
            if (material == null) continue;
            if (isEnable) material.EnableKeyword(MaterialManager.ShadowKeyWords);
            else material.DisableKeyword(MaterialManager.ShadowKeyWords);
            if (isEnable && renderQueue > 0) material.RenderQueue = renderQueue;
        }
    }

    /// <param name="position">The centre of the area with shadows.</param>
    public void RenderShadowMap(Vector3 position)
    {
        if (!m_enableShadowMap || m_currentShader == null || m_shadowMapCamera.OrNull() is not { } camera) return;
        if (m_sceneDirectionlightDir != Vector3.Zero) camera.Transform.Forward = m_sceneDirectionlightDir;
        camera.Transform.Position = position;
        camera.RenderWith(m_currentShader, m_replaceTag);
        ModifyCameraPixelRect();
        Shader.Globals.Set(MaterialManager.ShaderPropId_World2ShadowProj, camera.Projection * camera.View);
    }
}
