using Mirad;

namespace VisualEffect;

/// <summary>A horizontal floor that mirrors what the main camera sees. It only keeps its texture while it is in view.</summary>
public sealed class PlaneReflectionHelper : MirrorSurface
{
    /// <summary>A bit for each layer that is mirrored.</summary>
    public int m_cullingMask = -1;

    /// <summary>The height of the mirror plane above the floor.</summary>
    public float m_offsetY;

    private RenderTexture? m_renderTexture;

    protected override void OnCreated()
    {
        base.OnCreated();
        if (m_render != null) m_render.BecameInvisible += Release;
    }

    protected override void OnDisabled() => Release();

    protected override void Prepare(Material material, Camera viewer)
    {
        RTCameraUtils.Fit(ref m_renderTexture, Screen.Width, Screen.Height);
        RTCameraUtils.ReflectionRender(m_renderTexture, CameraManager.Instance.mainCamera.OrNull() ?? viewer, Transform.Position, Vector3.Up,
            m_offsetY, m_cullingMask);
        material.EnableKeyword(MaterialManager.RelflectionKeyWords);
        material.Set(MaterialManager.ShaderPropId_ReflectionTex, m_renderTexture);
    }

    private void Release()
    {
        RTCameraUtils.Release(m_renderTexture);
        m_renderTexture = null;
        m_render.OrNull()?.SharedMaterial.OrNull()?.DisableKeyword(MaterialManager.RelflectionKeyWords);
    }
}
