using Common;

namespace Mirad;

/// <summary>Helpers for models in panels: camera layers, and a shared light.</summary>
public sealed class UIModelTool : Behaviour
{
    public static Light? m_DirecLight;

    /// <summary>Changes only objects with an active renderer.</summary>
    public static void SetModelLayer(GameObject go, int layer)
    {
        foreach (var renderer in go.GetAllInChildren<Renderer>(false)) renderer.GameObject.Layer = layer;
    }

    /// <summary>Creates the light, or moves the existing one.</summary>
    /// <param name="rotation">In degrees; zero keeps the current rotation.</param>
    public static void AddDirectionalLight(Transform? parent, double intensity = 0.5, Vector3 rotation = default)
    {
        if (m_DirecLight == null)
        {
            m_DirecLight = new GameObject("DirectLight4UIModel").Add<Light>();
            m_DirecLight.Kind = LightKind.Directional;
        }
        m_DirecLight.Transform.SetParent(parent);
        m_DirecLight.Intensity = (float)intensity;
        if (rotation != Vector3.Zero) m_DirecLight.Transform.EulerAngles = rotation;
    }

    public static void DelDirectionalLight()
    {
        if (m_DirecLight != null) KivoUtils.DestroyObject(m_DirecLight.GameObject);
        // The object exists until the end of the frame, so it must not be returned as the current light.
        m_DirecLight = null;
    }
}
