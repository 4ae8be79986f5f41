/*
 * Turns the scene into a draw list for one camera and sends it to the renderer. Collect has to run
 * before Draw: it culls, notifies the visible visuals and fills the list that Draw passes on.
 * Between the two calls the instance holds that list, so it belongs to one render until Return
 * puts it back on the shared stack.
 */
namespace Mirad.Engine;

/// <summary>
/// Renders one camera: culls, lets the visuals add their draws, and passes them to the renderer.
/// Pooled, because a reflective surface may render another camera while this one draws.
/// </summary>
internal sealed class CameraPass
{
    private static readonly Stack<CameraPass> _spare = [];
    private readonly List<(Visual Visual, float Distance)> _visible = [];
    private readonly DrawList _list = new();

    public static CameraPass Rent() => _spare.Count > 0 ? _spare.Pop() : new CameraPass();

    public static void Return(CameraPass pass)
    {
        // Keeps a spare pass from holding on to visuals; the list is begun anew by the next
        // Collect.
        pass._visible.Clear();
        _spare.Push(pass);
    }

    public void Collect(Camera camera, Shader? replacement, string tag)
    {
        Matrix4x4 view = camera.View, viewProjection = camera.Projection * view;
        Cull(camera, view, new Frustum(viewProjection, camera.NeededPart));
        // All notifications come before the first draw is added, and Shown is tested afterwards,
        // so a visual that is no longer shown by then adds nothing.
        for (var i = 0; i < _visible.Count; i++) _visible[i].Visual.NotifyWillDraw(camera);
        _list.Begin(viewProjection, camera.PixelWidth, camera.PixelHeight, replacement, tag);
        foreach (var (visual, distance) in _visible)
            if (visual.Shown) visual.Draw(_list, camera, new DrawOrder(visual.SortingOrder, visual.Sibling, distance));
        if (camera.ClearFlags == ClearFlags.Skybox && replacement is null) AddSky(camera);
        _list.Finish();
    }

    public void Draw(Camera camera, RenderTexture? source)
    {
        // An image effect source is only as large as the viewport, so drawing starts at its
        // corner. For the right half of a target 1920 wide, X is 960 without a source and 0 with
        // one; Width is 960 in both cases.
        var whole = source is not null;
        var view = new DrawView
        {
            View = camera.View, Projection = camera.Projection, Target = source ?? camera.Target, DepthTarget = camera.DepthTarget,
            X = whole ? 0 : (int)MathF.Round(camera.Viewport.X * camera.TargetWidth),
            Y = whole ? 0 : (int)MathF.Round(camera.Viewport.Y * camera.TargetHeight),
            Width = camera.PixelWidth, Height = camera.PixelHeight,
            ClearColor = camera.ClearFlags is ClearFlags.Skybox or ClearFlags.Color,
            ClearDepth = camera.ClearFlags != ClearFlags.Nothing, Background = camera.Background, FlipFaces = camera.FlipFaces,
            Needed = Pixels(camera.NeededPart, camera.PixelWidth, camera.PixelHeight),
        };
        Hardware.Current.Renderer.Draw(view, _list);
    }

    private void Cull(Camera camera, in Matrix4x4 view, in Frustum frustum)
    {
        _visible.Clear();
        var stage = Stage.Current;
        var cullDistances = camera.LayerCullDistances;
        for (var layer = 0; layer < 32; layer++)
        {
            if ((camera.CullingMask >> layer & 1) == 0) continue;
            // A missing or zero entry sets no limit of its own, which leaves the far plane to the
            // frustum test.
            var cullDistance = layer < cullDistances.Length && cullDistances[layer] > 0 ? cullDistances[layer] : float.MaxValue;
            foreach (var visual in stage.On(layer))
            {
                var box = visual.WorldBounds;
                var center = box.Center;
                // Only the third row of the view matrix is needed. Camera space looks along -z, so
                // the negated result is positive in front of the camera.
                var distance = -(view.m20 * center.x + view.m21 * center.y + view.m22 * center.z + view.m23);
                // Subtracting half the box's diagonal keeps a box whose near side may still be
                // within the limit. With a distance of 50 and extents (3, 4, 0), 45 is compared: a
                // limit of 40 culls it, 46 doesn't.
                if (visual.CanBeCulled && (distance - box.Extents.Length > cullDistance || !frustum.Intersects(box))) continue;
                visual.SeenInFrame = Clock.Frame;
                _visible.Add((visual, distance));
            }
        }
    }

    private static PixelRect Pixels(in Rect part, int width, int height)
    {
        // Rounds outwards, so partly needed pixels are drawn: 0.25 to 0.75 of 101 pixels gives 25
        // to 76. Clamping the upper edge to the lower one keeps the size from going negative.
        int left = Math.Clamp((int)MathF.Floor(part.XMin * width), 0, width), right = Math.Clamp((int)MathF.Ceiling(part.XMax * width), left, width);
        int low = Math.Clamp((int)MathF.Floor(part.YMin * height), 0, height), high = Math.Clamp((int)MathF.Ceiling(part.YMax * height), low, height);
        return new PixelRect(left, low, right - left, high - low);
    }

    private void AddSky(Camera camera)
    {
        // Without a sky the background colour remains, as Draw clears the colour for Skybox too.
        if (RenderSettings.Skybox is not { IsDestroyed: false } sky) return;
        // A cube around the camera that just fits before the far plane.
        var size = camera.Far * 0.5f;
        var matrix = Matrix4x4.Trs(camera.Transform.Position, Quaternion.Identity, new Vector3(size, size, size));
        _list.AddMesh(StockMeshes.SkyCube, 0, sky, matrix, new DrawOrder(0, 0, camera.Far));
    }
}
