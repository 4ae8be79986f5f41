/*
 * Builds the scene that the crowd benchmark draws. Make creates the landscape, a camera for the
 * world and a second one for the labels, then 36 walkers that share one material and a few meshes.
 * A walker gets a shadow as its child and a label on the common canvas. The interface layer
 * separates the two cameras: one skips it, the other draws nothing else.
 */
using Mirad.Engine;
using Mirad.Maths;

namespace Mirad.Benchmarks;

/// <summary>A busy square: 36 walking characters, each with a shadow, a name and a health bar, among trees and fog.</summary>
internal static class Crowd
{
    private const int Figures = 36;
    private const int InterfaceLayer = 5;

    /// <summary>
    /// Latin and Chinese names alternate, so the labels need glyphs of both scripts.
    /// </summary>
    private static readonly string[] _names = ["Ayla", "云中鹤", "Borin", "小月", "Cedric", "青衣", "Dara", "落霞", "Elwin", "长风", "Fenja", "听雨"];

    public static Camera Make()
    {
        Landscape.Make();
        var camera = new GameObject("camera") { Tag = "MainCamera" }.Add<Camera>();
        (camera.CullingMask, camera.FieldOfView, camera.Far, camera.Depth) = (~(1 << InterfaceLayer), 45, 65, 20);
        camera.Background = RenderSettings.FogColor;
        camera.Transform.Position = new Vector3(0, 7.5f, -15.5f);
        camera.Transform.LookAt(new Vector3(0, 0.8f, 0));

        // Has the higher depth and clears only the depth buffer, so the labels are drawn over the
        // finished picture of the world.
        var flat = new GameObject("interface camera") { Layer = InterfaceLayer }.Add<Camera>();
        (flat.CullingMask, flat.Depth, flat.ClearFlags) = (1 << InterfaceLayer, 50, ClearFlags.Depth);
        (flat.Orthographic, flat.OrthographicSize) = (true, 1);
        var canvas = new GameObject("labels", typeof(RectTransform), typeof(Canvas), typeof(CanvasScaler)) { Layer = InterfaceLayer }.Get<Canvas>()!;

        var shader = Shader.Find("Carvane/Character/Character-MapCap")!;
        var material = new Material(shader) { RenderQueue = 1800 };
        var meshes = MakeMeshes();
        var blob = new Material(Shader.Find("Tamsik/NoLit/MyMultiply_ForShadow")!) { MainTexture = Blob() };
        for (var i = 0; i < Figures; i++)
        {
            // Three rings of 12, with radii 2.6, 5.5 and 8.4. The inner rings are turned against
            // the outer ones by 0.3 radians each, so the figures don't line up.
            var ring = i % 3;
            var angle = i / 3 * MathF.Tau / 12 + ring * 0.3f;
            var (z, x) = MathF.SinCos(angle);
            var center = new Vector3(x, 0, z) * (2.6f + ring * 2.9f);
            var walker = Walker.Make($"figure {i}", meshes[i % meshes.Length], material, center, 0.9f, angle * 3);
            // Neighbours in the list walk in opposite directions, and outer rings are faster: 0.9,
            // 1.05 and 1.2.
            walker.Speed = (i % 2 == 0 ? 1 : -1) * (0.9f + ring * 0.15f);
            AddShadow(walker.Transform, blob);
            // The last value spreads from 0.3 to 0.93 in ten steps. Figure 3 has 21 % 10 = 1, so
            // 0.37.
            var label = Label.Make(canvas, camera, walker.Transform, _names[i % _names.Length], 0.3f + i * 7 % 10 * 0.07f);
            // Only after the label is complete, as its children need the layer too, or the wrong
            // camera would draw them.
            SetLayer(label.Transform, InterfaceLayer);
        }
        return camera;
    }

    private static Mesh[] MakeMeshes()
    {
        (Color Robe, Color Hair)[] looks =
        [
            (new(0.86f, 0.36f, 0.33f), new(0.2f, 0.16f, 0.18f)), (new(0.36f, 0.55f, 0.8f), new(0.35f, 0.24f, 0.18f)),
            (new(0.4f, 0.66f, 0.52f), new(0.16f, 0.15f, 0.2f)), (new(0.94f, 0.8f, 0.5f), new(0.5f, 0.33f, 0.2f)),
            (new(0.62f, 0.48f, 0.76f), new(0.85f, 0.82f, 0.8f)), (new(0.93f, 0.93f, 0.95f), new(0.18f, 0.17f, 0.22f)),
        ];
        return [.. looks.Select(look => FigureShape.Make(look.Robe, look.Hair))];
    }

    private static void AddShadow(Transform below, Material material)
    {
        var shadow = new GameObject("shadow");
        shadow.Transform.SetParent(below, false);
        // Slightly above the walker's origin, so the shadow doesn't flicker against ground at the
        // same height.
        shadow.Transform.LocalPosition = new Vector3(0, 0.02f, 0);
        shadow.Transform.LocalScale = Vector3.One * 0.1f;
        shadow.Add<MeshFilter>().SharedMesh = StockMeshes.Plane;
        shadow.Add<MeshRenderer>().SharedMaterial = material;
    }

    private static Texture2D Blob()
    {
        const int size = 64;
        var texture = new Texture2D(size, size) { Name = "blob" };
        for (var y = 0; y < size; y++)
            for (var x = 0; x < size; x++)
            {
                // Distance of the pixel's middle from the centre, 1 at the middle of an edge. The
                // corners exceed 1 and are clamped to transparent.
                var away = Vector2.Distance(new Vector2(x + 0.5f, y + 0.5f) / size, new Vector2(0.5f, 0.5f)) * 2;
                var dark = Math.Clamp(1 - away, 0, 1);
                // A smooth step, flat at both ends, so the blob has no visible rim. Halfway out,
                // dark is 0.5 and alpha 0.25 * 2 * 255, so 127.
                texture.SetPixel(x, y, new Color32(0, 0, 0, (byte)(dark * dark * (3 - 2 * dark) * 255)));
            }
        texture.Changed();
        return texture;
    }

    private static void SetLayer(Transform top, int layer)
    {
        top.GameObject.Layer = layer;
        foreach (var child in top) SetLayer(child, layer);
    }
}
