using Math3d;

namespace Mirad;

/// <summary>Turns off the renderers outside a view. Only handles those that were active when it was created.</summary>
public sealed class DynamicCameraCulling : Behaviour
{
    /// <summary>Renderers, each tested with its current bounding box.</summary>
    public sealed class RenderAABB
    {
        private Renderer[] renders = [];

        public void Init(Renderer[] found) => renders = found;

        public void Update(ViewFrustum cameraViewFrustum)
        {
            foreach (var render in renders)
            {
                if (render != null && render.Enabled != cameraViewFrustum.IntersectsWithoutBoxTest(render.Bounds))
                    render.Enabled = !render.Enabled;
            }
        }
    }

    private readonly RenderAABB m_renderAABB = new();

    protected override void OnCreated() => m_renderAABB.Init(GameObject.GetAllInChildren<Renderer>(false));

    /// <summary>Only runs every second frame.</summary>
    public void UpdateCulling(ViewFrustum cameraViewFrustum)
    {
        if (Clock.Frame % 2 == 1) m_renderAABB.Update(cameraViewFrustum);
    }

    /// <summary>Sets the layer of the whole tree, including objects below one that already has it.</summary>
    public static void SetLayer(Transform trans, int layer)
    {
        trans.GameObject.Layer = layer;
        for (var i = 0; i < trans.ChildCount; i++) SetLayer(trans.Child(i), layer);
    }
}
