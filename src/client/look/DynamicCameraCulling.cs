using Math3d;

namespace Mirad;

/// <summary>Switches off those of its renderers that lie outside a view. It knows the ones that were on when it came to life.</summary>
public sealed class DynamicCameraCulling : Behaviour
{
    /// <summary>Renderers, each tested by the box that it has at that moment.</summary>
    public sealed class RenderAABB
    {
        private Renderer[] renders = [];

        public void Init(Renderer[] found) => renders = found;

        public void Update(ViewFrustum cameraViewFrustum)
        {
            foreach (var render in renders)
            {
                if (render != null && render.Enabled != cameraViewFrustum.IntersectsWithoutBoxTest(render.Bounds)) render.Enabled = !render.Enabled;
            }
        }
    }

    private readonly RenderAABB m_renderAABB = new();

    protected override void OnCreated() => m_renderAABB.Init(GameObject.GetAllInChildren<Renderer>(false));

    /// <summary>Does its work only in every second frame.</summary>
    public void UpdateCulling(ViewFrustum cameraViewFrustum)
    {
        if (Clock.Frame % 2 == 1) m_renderAABB.Update(cameraViewFrustum);
    }

    /// <summary>For the whole tree, also below what is on that layer already.</summary>
    public static void SetLayer(Transform trans, int layer)
    {
        trans.GameObject.Layer = layer;
        for (int i = 0; i < trans.ChildCount; i++) SetLayer(trans.Child(i), layer);
    }
}
