/*
 * Sets the uniforms of one shader program from a draw command. The constructor sorts the material
 * properties into plain values, samplers and matrices and looks up their locations once. For each
 * draw, Set finds the current value of each through the Find methods and sends it. Uniform calls
 * act on the program in use, so the program must be current when the constructor runs, and Use
 * must come before Set.
 */
using Silk.NET.OpenGL;

namespace Mirad.Devices;

/// <summary>A linked program. Caches its uniforms, so that unchanged values cost no calls.</summary>
internal sealed unsafe class GlProgram
{
    private static readonly int _mainTexture = Shader.PropertyId("_MainTex");
    private readonly GL _gl;
    private readonly uint _number;
    /// <summary>
    /// Each entry remembers what was sent last. That holds because a program keeps its uniforms
    /// while others are in use, and as long as nothing else sets them.
    /// </summary>
    private readonly Value[] _values;
    private readonly Sampler[] _samplers;
    private readonly (int Id, int Location)[] _matrices;
    private readonly int _firstMatrix;
    private readonly int _lightmapLocation;
    private readonly bool _drawsWorld;

    /// <param name="drawsWorld">True for shaders of objects in the world, false for panels and screen effects.</param>
    public GlProgram(GL gl, uint number, bool drawsWorld, IEnumerable<(string Type, string Name)> uniforms)
    {
        _gl = gl;
        _drawsWorld = drawsWorld;
        _number = number;
        List<Value> values = [];
        List<Sampler> samplers = [];
        List<(int, int)> matrices = [];
        // Names with _ are material properties; the renderer sets the others, and the texel sizes of the samplers.
        foreach (var (type, name) in uniforms.Distinct().Where(u => u.Name.StartsWith('_') && u.Name.LastIndexOf("_TexelSize") <= 0))
        {
            var location = gl.GetUniformLocation(number, name);
            // The driver reports -1 for a uniform that the linked program doesn't use, so it costs
            // nothing later.
            if (location < 0) continue;
            var id = Shader.PropertyId(name);
            switch (type)
            {
                case "sampler2D":
                    // A sampler's unit is its position in the list. Set counts the units in the
                    // same order, so this is sent only once.
                    gl.Uniform1(location, samplers.Count);
                    samplers.Add(new Sampler(id, gl.GetUniformLocation(number, name + "_TexelSize")));
                    break;
                case "mat4":
                    matrices.Add((id, location));
                    break;
                default:
                    // The last character gives the size: "vec3" ends in '3', and '3' - '0' is 3.
                    values.Add(new Value { Id = id, Location = location, Size = type == "float" ? 1 : type[^1] - '0' });
                    break;
            }
        }
        (_values, _samplers, _matrices) = ([.. values], [.. samplers], [.. matrices]);
        // If the program lacks one of these, the location is -1, which OpenGL ignores without an
        // error.
        gl.Uniform1(gl.GetUniformLocation(number, "uMatrices"), GlPrograms.MatrixUnit);
        gl.Uniform1(gl.GetUniformLocation(number, "uLightmap"), GlPrograms.LightmapUnit);
        _firstMatrix = gl.GetUniformLocation(number, "uFirstMatrix");
        _lightmapLocation = gl.GetUniformLocation(number, "uLightmapPlace");
    }

    public void Use() => _gl.UseProgram(_number);

    public void Set(in DrawCommand command, GlTextures textures)
    {
        // By reference, so that Last and IsSet are stored in the array and not in a copy that is
        // lost.
        foreach (ref var uniform in _values.AsSpan())
        {
            var value = Find(command, uniform.Id);
            // IsSet is needed besides the comparison: Last starts as zero, and a first value of
            // zero would otherwise count as sent.
            if (uniform.IsSet && uniform.Last.Equals(value)) continue;
            (uniform.Last, uniform.IsSet) = (value, true);
            switch (uniform.Size)
            {
                case 1: _gl.Uniform1(uniform.Location, value.x); break;
                case 2: _gl.Uniform2(uniform.Location, value.x, value.y); break;
                case 3: _gl.Uniform3(uniform.Location, value.x, value.y, value.z); break;
                default: _gl.Uniform4(uniform.Location, value.x, value.y, value.z, value.w); break;
            }
        }
        for (var unit = 0; unit < _samplers.Length; unit++)
        {
            // Textures are bound at each draw, without a comparison here, since the units are
            // shared by all programs.
            var texture = FindTexture(command, _samplers[unit].Id);
            textures.Bind(texture, unit, _drawsWorld);
            if (_samplers[unit].SizeLocation < 0) continue;
            // A missing or destroyed texture has no size to ask for, so ones are sent.
            var size = texture is { IsDestroyed: false } ? texture.TexelSize : Vector4.One;
            _gl.Uniform4(_samplers[unit].SizeLocation, size.x, size.y, size.z, size.w);
        }
        foreach (var (id, location) in _matrices)
        {
            var matrix = FindMatrix(command, id);
            // The address of a local variable is enough, as the driver copies the matrix during
            // the call. False means that it is not transposed.
            _gl.UniformMatrix4(location, 1, false, (float*)&matrix);
        }
        if (_firstMatrix >= 0) _gl.Uniform1(_firstMatrix, command.FirstMatrix);
        // Without a lightmap, its unit and its place keep what an earlier draw left there.
        if (command.Lightmap is null || _lightmapLocation < 0) return;
        textures.Bind(command.Lightmap, GlPrograms.LightmapUnit);
        var scaleOffset = command.LightmapScaleOffset;
        _gl.Uniform4(_lightmapLocation, scaleOffset.x, scaleOffset.y, scaleOffset.z, scaleOffset.w);
    }

    // The renderer's own value has priority, then the material's, then the global one, then the default of the material's shader, then that of
    // a shader which replaces it.

    private static Vector4 Find(in DrawCommand command, int id)
    {
        // The first hit ends the search: a colour set on one renderer hides the material's and the
        // global one of the same id.
        if (command.Properties is { } own && own.TryGet(id, out var value)) return value;
        if (command.Material.Properties.TryGet(id, out value) || Shader.Globals.TryGet(id, out value)) return value;
        if (!command.Material.Shader.Defaults.TryGet(id, out value)) command.Shader.Defaults.TryGet(id, out value);
        return value;
    }

    private static Texture? FindTexture(in DrawCommand command, int id)
    {
        // The command's own texture replaces only _MainTex and goes before all properties; other
        // samplers skip this step.
        if (id == _mainTexture && command.Texture is not null) return command.Texture;
        if (command.Properties is { } own && own.TryGetTexture(id, out var texture)) return texture;
        if (command.Material.Properties.TryGetTexture(id, out texture) || Shader.Globals.TryGetTexture(id, out texture))
            return texture;
        command.Shader.Defaults.TryGetTexture(id, out texture);
        return texture;
    }

    private static Matrix4x4 FindMatrix(in DrawCommand command, int id)
    {
        if (command.Properties is { } own && own.TryGetMatrix(id, out var matrix)) return matrix;
        // Matrices have no shader defaults. One that is set nowhere becomes the identity, which
        // leaves positions as they are.
        return command.Material.Properties.TryGetMatrix(id, out matrix) || Shader.Globals.TryGetMatrix(id, out matrix) ? matrix : Matrix4x4.Identity;
    }

    private struct Value
    {
        public int Id;
        public int Location;
        public int Size;
        public Vector4 Last;
        public bool IsSet;
    }

    /// <summary>
    /// SizeLocation is -1 if the shader doesn't use the sampler's _TexelSize; Set then skips the
    /// size.
    /// </summary>
    private readonly record struct Sampler(int Id, int SizeLocation);
}
