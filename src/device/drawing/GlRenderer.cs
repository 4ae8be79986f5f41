/*
 * Carries out draw lists on an OpenGL context. Draw binds and clears the view's target, uploads
 * the list's triangles and matrices and the view's constants, then issues the commands in list
 * order, choosing program, clip and state for each. This class and its helpers remember what is
 * bound in order to skip repeated calls, so code that changes a binding elsewhere has to reset the
 * matching field. EndFrame closes a frame: it drops remembered bindings and frees the objects that
 * were queued for deletion.
 */
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Mirad.Devices;

/// <summary>Draws lists with OpenGL 3.3.</summary>
internal sealed unsafe class GlRenderer : IRenderer, IDisposable
{
    private readonly GL _gl;
    /// <summary>
    /// Shared by textures and meshes. Its identity also tells whether device data belongs to this
    /// renderer or to another one.
    /// </summary>
    private readonly GlDeletionQueue _deletions;
    private readonly GlTextures _textures;
    private readonly GlTargets _targets;
    private readonly GlPrograms _programs;
    private readonly GlStream _stream;
    private readonly GlState _state;
    private readonly uint _viewBuffer;
    /// <summary>
    /// The program made current last, or null if unknown, which makes the next draw bind its own.
    /// </summary>
    private GlProgram? _program;
    /// <summary>
    /// The mesh whose vertex array is bound. It is null while the stream is bound or the binding is
    /// unknown.
    /// </summary>
    private Mesh? _mesh;
    private bool _streamIsBound;
    private int _calls;

    /// <summary>
    /// The OpenGL context has to be current already, since objects are created and facts are
    /// queried here.
    /// </summary>
    public GlRenderer(Func<string, nint> findFunction)
    {
        _gl = GL.GetApi(findFunction);
        _deletions = new GlDeletionQueue(_gl);
        _textures = new GlTextures(_gl, _deletions);
        _targets = new GlTargets(_gl, _textures);
        _programs = new GlPrograms(_gl);
        _stream = new GlStream(_gl);
        _state = new GlState(_gl);
        _viewBuffer = _gl.GenBuffer();
        // The buffer stays at this binding point; Draw only replaces its contents.
        _gl.BindBufferBase(BufferTargetARB.UniformBuffer, GlPrograms.ViewBlock, _viewBuffer);
        // The depth test stays on because OpenGL writes no depth without it. GlState varies only
        // the comparison and the write mask.
        _gl.Enable(EnableCap.DepthTest);
        string GetString(StringName name) => _gl.GetStringS(name) ?? "";
        Facts = new RendererFacts(GetString(StringName.Renderer), GetString(StringName.Vendor), GetString(StringName.Version),
            _gl.GetInteger(GetPName.MaxTextureSize));
    }

    public RendererFacts Facts { get; }

    /// <summary>
    /// The count of the last finished frame; the running one is in _calls.
    /// </summary>
    public int DrawCalls { get; private set; }

    public void Draw(in DrawView view, DrawList list)
    {
        _targets.Bind(view.Target, view.DepthTarget);
        _gl.Viewport(view.X, view.Y, (uint)view.Width, (uint)view.Height);
        Clear(view);
        // An empty list still clears its target, but needs no uploads.
        if (list.Commands.Length == 0) return;
        _stream.Upload(list, _textures);
        // Upload binds the stream's vertex array only if the list has indices, so afterwards
        // neither a mesh nor the stream can be assumed to be bound.
        _mesh = null;
        _streamIsBound = false;
        var constants = ViewConstants.Of(view);
        _gl.BindBuffer(BufferTargetARB.UniformBuffer, _viewBuffer);
        _gl.BufferData(BufferTargetARB.UniformBuffer, (nuint)sizeof(ViewConstants), &constants, BufferUsageARB.StreamDraw);
        foreach (ref readonly var command in list.Commands) Draw(view, command);
    }

    public void Read(RenderTexture? source, int x, int y, int width, int height, Span<byte> pixels)
    {
        // Four bytes per pixel: 2 x 2 pixels need 16. A null source reads from the window, and as
        // usual in OpenGL the first row is the bottom one.
        if (pixels.Length < width * height * 4)
            throw new ArgumentException($"{width} x {height} pixels don't fit into {pixels.Length} bytes.");
        _targets.Bind(source);
        _gl.PixelStore(PixelStoreParameter.PackAlignment, 1);
        fixed (byte* start = pixels) _gl.ReadPixels(x, y, (uint)width, (uint)height, PixelFormat.Rgba, PixelType.UnsignedByte, start);
    }

    /// <summary>
    /// Builds the programs of all passes ahead of their first draw. Draw adds Keywords.Global to a
    /// material's keywords and this doesn't, so the variant has to name the global keywords that
    /// will be on, or Draw will look for another program.
    /// </summary>
    public void WarmUp(in ShaderVariant variant)
    {
        var kind = variant.Skinned ? VertexKind.Skinned : VertexKind.Mesh;
        for (var pass = 0; pass < variant.Shader.Passes.Count; pass++)
            _programs.Find(variant.Shader, Keywords.Bits(variant.Keywords), kind, variant.Lightmapped, pass);

        // Building a program binds it, so the cached one is no longer current.
        _program = null;
    }

    public void StartFrame()
    {
        _targets.Bind(null);
        // The scissor rectangle also limits clearing, so the clip of the last draw has to be
        // replaced first.
        _state.SetClip(new PixelRect(0, 0, Screen.Width, Screen.Height));
        _gl.ClearColor(0, 0, 0, 1);
        _gl.Clear(ClearBufferMask.ColorBufferBit);
    }

    /// <summary>
    /// The remembered bindings are dropped before Free, because a deleted id can come back for a
    /// new object, which would then seem to be bound already.
    /// </summary>
    public void EndFrame()
    {
        (DrawCalls, _calls) = (_calls, 0);
        _targets.ResetBindings();
        _textures.ResetBindings();
        _deletions.Free();
    }

    public void Dispose() => _gl.Dispose();

    private void Clear(in DrawView view)
    {
        if (!view.ClearColor && !view.ClearDepth) return;
        // OpenGL's clear ignores the viewport. Only the scissor keeps it inside the view when
        // several views share a target.
        _state.SetClip(new PixelRect(view.X, view.Y, view.Width, view.Height));
        ClearBufferMask mask = 0;
        if (view.ClearColor)
        {
            _gl.ClearColor(view.Background.r, view.Background.g, view.Background.b, view.Background.a);
            mask |= ClearBufferMask.ColorBufferBit;
        }
        if (view.ClearDepth)
        {
            _state.AllowDepth();
            mask |= ClearBufferMask.DepthBufferBit;
        }
        _gl.Clear(mask);
    }

    private void Draw(in DrawView view, in DrawCommand command)
    {
        var kind = command.Mesh is null ? VertexKind.Stream : command.Skinned ? VertexKind.Skinned : VertexKind.Mesh;
        // Global keywords join in at each draw, so switching one changes the program without
        // touching the material.
        var program = _programs.Find(command.Shader, command.Material.KeywordBits | Keywords.Global, kind, command.Lightmap is not null,
            command.Pass);
        if (!ReferenceEquals(program, _program)) (_program = program).Use();
        program.Set(command, _textures);
        // A command without a clip of its own takes the view's. Both are relative to the view's
        // corner: with view.X = 100, a clip at X = 10 starts at 110 in the target.
        var clip = command.Clip.IsWhole ? view.Needed : command.Clip;
        _state.SetClip(clip.IsWhole ? default : clip with { X = clip.X + view.X, Y = clip.Y + view.Y });
        // Two reversals cancel out: a mirrored object in a flipped view has its usual winding.
        _state.SetFlipped(view.FlipFaces != command.Mirrored);

        var state = command.Material.State;
        // Stream triangles have no mesh to bind, and they skip the depth-only draw below even if
        // they blend and write depth.
        if (command.Mesh is null)
        {
            if (!_streamIsBound) _stream.Bind();
            (_streamIsBound, _mesh) = (true, null);
            _state.Set(state);
            _stream.Draw(command.FirstIndex, command.IndexCount);
            _calls++;
            return;
        }
        var mesh = Bind(command.Mesh);
        // For an unskinned mesh, 20 matrices mean 20 instances in one call. A skinned mesh is a
        // single instance however many matrices it has.
        var instances = command.Skinned ? 1 : command.MatrixCount;
        if (state.Blends && state.DepthWrite)
        {
            // A fading character is first drawn into the depth buffer alone, so that its far side doesn't show through.
            _state.Set(state with { SourceBlend = DrawState.One, TargetBlend = DrawState.Zero });
            // GlState doesn't track the colour mask, so it has to be switched back on right after
            // this draw, or later draws and clears would write no colour. The second draw shows
            // only where the depth test accepts a depth equal to the stored one.
            _gl.ColorMask(false, false, false, false);
            mesh.Draw(command.Part, instances);
            _gl.ColorMask(true, true, true, true);
            _calls++;
        }
        _state.Set(state);
        mesh.Draw(command.Part, instances);
        _calls++;
    }

    private GlMesh Bind(Mesh mesh)
    {
        // Device data that is missing, freed or from another renderer is replaced, and the new
        // data is then bound even if this mesh was the last one drawn. Only valid data of the mesh
        // that is still bound skips the binding.
        if (mesh.DeviceData is not GlMesh known || !known.BelongsTo(_deletions)) mesh.DeviceData = known = new GlMesh(_gl, _deletions);
        else if (ReferenceEquals(mesh, _mesh)) return known;
        known.Bind(mesh);
        (_mesh, _streamIsBound) = (mesh, false);
        return known;
    }

    /// <summary>The constants of a view that all shaders share. The layout matches the block in common.glsl.</summary>
    [StructLayout(LayoutKind.Sequential)]
    private struct ViewConstants
    {
        /// <summary>
        /// The order of the fields is the layout in memory, so a change here needs the same change
        /// in the shader's block. Matrices and four-component vectors alone need no padding between
        /// them.
        /// </summary>
        private Matrix4x4 _viewProjection, _view;
        private Vector4 _eye, _time, _fogColor, _fogRange, _sunDirection, _sunColor, _ambient, _size;

        public static ViewConstants Of(in DrawView view)
        {
            // The origin of view space, taken back through the inverse view matrix, is the
            // camera's position in the world.
            var eye = view.View.Inverse.MultiplyPoint(Vector3.Zero);
            var time = Clock.Time;
            var sun = Sun();
            // The lower limit prevents a division by zero when fog starts and ends at the same
            // distance. From 10 to 60, the factor 1 / depth is 0.02.
            var depth = Math.Max(RenderSettings.FogEnd - RenderSettings.FogStart, 0.001f);
            // At 40 seconds, _time holds 2, 40, 80 and 120. The alpha of the fog colour is 1 or 0
            // to switch fog on or off. The sun's direction points towards the light, hence the
            // minus, and fixed values replace it on a stage without a directional light.
            return new ViewConstants
            {
                _viewProjection = view.Projection * view.View,
                _view = view.View,
                // An orthographic view has no eye position, which w indicates to the shaders.
                _eye = new Vector4(eye, view.Projection.m33),
                _time = new Vector4(time / 20, time, time * 2, time * 3),
                _fogColor = RenderSettings.FogColor.WithAlpha(RenderSettings.Fog ? 1 : 0),
                _fogRange = new Vector4(RenderSettings.FogStart, 1 / depth, 0, 0),
                _sunDirection = sun != null ? -sun.Transform.Forward : new Vector3(-0.35f, 0.8f, -0.5f).Normalized,
                _sunColor = sun != null ? sun.Color * sun.Intensity : new Color(1, 0.96f, 0.88f),
                _ambient = RenderSettings.AmbientColor,
                _size = new Vector4(view.Width, view.Height, 1f / view.Width, 1f / view.Height),
            };
        }

        private static Light? Sun()
        {
            // If there are several directional lights, the first in the stage's order is the sun.
            foreach (var light in Stage.Current.Lights)
                if (light.Kind == LightKind.Directional) return light;
            return null;
        }
    }
}
