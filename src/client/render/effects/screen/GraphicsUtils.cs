using Mirad;

namespace VisualEffect;

/// <summary>Helpers for full-screen passes, and the matrices for reflections.</summary>
public static class GraphicsUtils
{
    private static Material? m_downsample4XMaterial, m_blurEffectConeTapMaterial;

    private static Mesh? m_quad;

    /// <summary>A quad that covers the whole target without any camera transform.</summary>
    public static Mesh Quad => m_quad != null ? m_quad : m_quad = NewQuad();

    private static Material? ConeTap => Fetch(ref m_blurEffectConeTapMaterial, "Carvane/PostProcessing/BlurEffectConeTap");

    private static Mesh NewQuad()
    {
        var quad = new Mesh
        {
            Vertices = [new(-1, -1, 0), new(1, 1, 0), new(1, -1, 0), new(-1, 1, 0)],
            Uv = [new(0, 0), new(1, 1), new(1, 0), new(0, 1)],
            Triangles = [0, 1, 2, 1, 0, 3],
        };
        quad.RecalculateNormals();
        quad.RecalculateBounds();
        return quad;
    }

    public static void Dispose()
    {
        EngineObject.Destroy(m_quad);
        m_quad = null;
    }

    /// <summary>Gets a material of this shader once and keeps it. Null when the shader doesn't exist.</summary>
    internal static Material? Fetch(ref Material? kept, string shader) => kept != null ? kept : kept = MaterialManager.Instance.Get(shader);

    /// <summary>Draws the material over the whole active target.</summary>
    public static void RenderQuad(Material mat, int pass) => Blit(RenderTexture.Active, mat, pass);

    public static void RenderQuad(Material mat, Rect src, Rect dest, int pass) => Blit(RenderTexture.Active, mat, src, dest, pass);

    /// <summary>Draws the material over the whole target.</summary>
    public static void Blit(RenderTexture? renderTarget, Material mat, int pass) => Painter.Quad(renderTarget, mat, new Rect(0, 0, 1, 1), pass);

    /// <summary>Draws the material into a part of the target.</summary>
    /// <param name="src">The part, in the same units as <paramref name="dest"/>, which is the whole target.</param>
    public static void Blit(RenderTexture? renderTarget, Material mat, Rect src, Rect dest, int pass) =>
        Painter.Quad(renderTarget, mat, new Rect(src.X / dest.Width, src.Y / dest.Height, src.Width / dest.Width, src.Height / dest.Height), pass);

    /// <summary>Copies a texture to a pixel position of the target, without scaling.</summary>
    public static void Blit(Texture tex, RenderTexture renderTarget, Material mat, int x, int y)
    {
        mat.MainTexture = tex;
        Blit(renderTarget, mat, new Rect(x, y, tex.Width, tex.Height), new Rect(0, 0, renderTarget.Width, renderTarget.Height), 0);
    }

    public static void ClearAndBlit(Texture source, RenderTexture destination, Material material, int pass, bool clearColor, bool clearDepth)
    {
        Painter.Clear(destination, clearColor, clearDepth, Color.Clear);
        Painter.Copy(source, destination, material, pass);
    }

    public static void DownSample4x(Texture source, RenderTexture destination) =>
        Painter.Copy(source, destination, Fetch(ref m_downsample4XMaterial, "Carvane/PostProcessing/Downsample4X"));

    public static void DownSampleFourTapCone(Texture source, RenderTexture destination) => Cone(source, destination, 1);

    /// <summary>One iteration of a cone blur; each one reaches further.</summary>
    public static void FourTapCone(Texture source, RenderTexture dest, int iteration, float blurSpread) =>
        Cone(source, dest, iteration * blurSpread + 0.5f);

    private static void Cone(Texture source, RenderTexture target, float pixels)
    {
        if (ConeTap.OrNull() is { } taps)
            Painter.CopyTaps(source, target, taps, [new(-pixels, -pixels), new(-pixels, pixels), new(pixels, pixels), new(pixels, -pixels)]);
        else Painter.Copy(source, target);
    }

    public static float SignExt(float a) => a > 0 ? 1 : a < 0 ? -1 : 0;

    /// <summary>A world plane in camera space: its normal, then its distance.</summary>
    /// <param name="sideSign">-1 flips the plane.</param>
    public static Vector4 CameraSpacePlane(Camera cam, Vector3 pos, Vector3 normal, float sideSign)
    {
        var view = cam.View;
        var seen = view.MultiplyVector(normal).Normalized * sideSign;
        return new(seen, -Vector3.Dot(view.MultiplyPoint(pos), seen));
    }

    /// <summary>The matrix that reflects points in a plane with a normalized normal.</summary>
    public static void CalculateReflectionMatrix(ref Matrix4x4 reflectionMat, Vector4 plane)
    {
        reflectionMat = Matrix4x4.Identity;
        reflectionMat.SetRow(0, reflectionMat.GetRow(0) - plane * (2 * plane.x));
        reflectionMat.SetRow(1, reflectionMat.GetRow(1) - plane * (2 * plane.y));
        reflectionMat.SetRow(2, reflectionMat.GetRow(2) - plane * (2 * plane.z));
    }

    /// <summary>Replaces the projection's near plane by another plane, so that nothing behind that is drawn.</summary>
    public static void CalculateObliqueMatrix(ref Matrix4x4 projection, Vector4 clipPlane)
    {
        var farCorner = projection.Inverse * new Vector4(SignExt(clipPlane.x), SignExt(clipPlane.y), 1, 1);
        projection.SetRow(2, clipPlane * (2 / Vector4.Dot(clipPlane, farCorner)) - projection.GetRow(3));
    }
}
