/*
 * Turns a shader, its keywords and the kind of vertex source into a linked OpenGL program and
 * caches the result. Find first reduces the keywords to those that the family's source mentions,
 * so requests that differ only in other keywords share a program. On a miss, BuildWithFallback
 * calls Build, which puts #define lines before the source and compiles it once per stage; if that
 * throws, it retries with fewer keywords. Build leaves the new program bound, so a caller that
 * remembers the current program has to bind again afterwards.
 */
using System.Text;
using System.Text.RegularExpressions;
using Silk.NET.OpenGL;

namespace Mirad.Devices;

/// <summary>The vertex source of a draw.</summary>
internal enum VertexKind { Mesh, Skinned, Stream }

/// <summary>
/// Compiles shaders. A family is one source file; its keywords are defined or not, and each combination in use becomes
/// a program of its own.
/// </summary>
internal sealed partial class GlPrograms(GL gl)
{
    /// <summary>
    /// Attribute locations for the vertex arrays. Build binds no locations by name, so the shader
    /// source has to assign the same numbers itself.
    /// </summary>
    public const uint Position = 0, Normal = 1, Uv = 2, Uv2 = 3, Color = 4, Bones = 5, Weights = 6;

    /// <summary>Material textures use the units below these.</summary>
    public const int MatrixUnit = 15, LightmapUnit = 14;
    /// <summary>
    /// The binding point where GlRenderer's uniform buffer and the View block of a program meet.
    /// </summary>
    public const int ViewBlock = 0;

    private readonly Dictionary<(ShaderFamily Family, UInt128 Keywords, VertexKind Kind, bool Lightmap, int Pass), GlProgram> _programs = [];
    private readonly Dictionary<ShaderFamily, Family> _families = [];

    public GlProgram Find(Shader shader, UInt128 keywords, VertexKind kind, bool lightmap, int pass)
    {
        if (!_families.TryGetValue(shader.Family, out var family))
            _families.Add(shader.Family, family = new Family(shader.Family));
        // Fixed keywords are added before filtering. A shader with a single pass gets pass 0 in
        // its key whatever was asked for; with two, passes 0 and 1 are separate programs.
        var key = (shader.Family, family.Filter(keywords | shader.FixedKeywords), kind, lightmap, shader.Passes.Count > 1 ? pass : 0);
        // A fallback program is stored under the keywords that were asked for, so a rejected
        // combination isn't compiled again on the next draw.
        if (!_programs.TryGetValue(key, out var program))
            _programs.Add(key, program = BuildWithFallback(family, key.Item2, family.Filter(shader.FixedKeywords), kind, lightmap, key.Item5));
        return program;
    }

    /// <summary>
    /// Drivers differ in what they accept. A combination of keywords that one rejects is replaced by the shader's own, without which
    /// some have no code, and then by the plain family.
    /// </summary>
    private GlProgram BuildWithFallback(Family family, UInt128 keywords, UInt128 own, VertexKind kind, bool lightmap, int pass)
    {
        try
        {
            return Build(family, keywords, kind, lightmap, pass);
        }
        catch (InvalidOperationException e) when (keywords != 0)
        {
            Log.Exception(e);
            // With keywords 110 and own 010 in binary, the attempts are 110, 010 and 000. The
            // filter on the catch lets a failure without keywords through to the caller, which
            // ends the recursion.
            return BuildWithFallback(family, keywords == own ? 0 : own, own, kind, lightmap, pass);
        }
    }

    private GlProgram Build(Family family, UInt128 keywords, VertexKind kind, bool lightmap, int pass)
    {
        // GLSL wants #version ahead of the other code, so it is written here and the source files
        // can't have their own.
        var options = new StringBuilder("#version 330 core\n");
        options.Append("#define ").Append(kind.ToString().ToUpperInvariant()).Append("\n#define PASS ").Append(pass).Append('\n');
        if (lightmap) options.Append("#define LIGHTMAP\n");
        for (var bit = 0; bit < Keywords.Count; bit++)
            if ((keywords >> bit & 1) != 0) options.Append("#define ").Append(Keywords.Name(bit)).Append('\n');

        var program = gl.CreateProgram();
        var vertex = Compile(ShaderType.VertexShader, $"{options}#define VERTEX\n{family.Source}", family.Name);
        var fragment = Compile(ShaderType.FragmentShader, $"{options}#define FRAGMENT\n{family.Source}", family.Name);
        gl.AttachShader(program, vertex);
        gl.AttachShader(program, fragment);
        gl.LinkProgram(program);
        gl.GetProgram(program, ProgramPropertyARB.LinkStatus, out var linked);
        if (linked == 0)
            throw new InvalidOperationException($"Shader {family.Name} doesn't link with\n{options}{gl.GetProgramInfoLog(program)}");
        // The linked program keeps what it needs; an attached shader is only marked here and goes
        // away with the program.
        gl.DeleteShader(vertex);
        gl.DeleteShader(fragment);
        gl.UseProgram(program);
        var block = gl.GetUniformBlockIndex(program, "View");
        // OpenGL returns the largest uint if the program has no active block of that name, as when
        // a shader reads none of the view's constants.
        if (block != uint.MaxValue) gl.UniformBlockBinding(program, block, ViewBlock);
        // The uniforms are taken from the source text as pairs of type and name, so the list may
        // hold some that the compiler has dropped.
        return new GlProgram(gl, program, family.DrawsWorld,
            UniformPattern().Matches(family.Source).Select(m => (m.Groups[1].Value, m.Groups[2].Value)));
    }

    private uint Compile(ShaderType type, string source, string name)
    {
        var shader = gl.CreateShader(type);
        gl.ShaderSource(shader, source);
        gl.CompileShader(shader);
        gl.GetShader(shader, ShaderParameterName.CompileStatus, out var compiled);
        // OpenGL reports a failed compilation only through this status. The exception is what
        // makes BuildWithFallback try fewer keywords.
        if (compiled == 0)
            throw new InvalidOperationException($"Shader {name} ({type}) doesn't compile: {gl.GetShaderInfoLog(shader)}");
        return shader;
    }

    /// <summary>
    /// Matches "uniform vec4 tint;" as vec4 and tint. The semicolon has to follow the name, so
    /// arrays, initial values and uniform blocks aren't matched.
    /// </summary>
    [GeneratedRegex(@"^\s*uniform\s+(\w+)\s+(\w+)\s*;", RegexOptions.Multiline)]
    private static partial Regex UniformPattern();

    /// <summary>A family's source and the keywords that it uses.</summary>
    private sealed class Family
    {
        private readonly HashSet<string> _keywords;
        /// <summary>
        /// The bits of the keywords that occur in the source, complete for the first _checkedCount
        /// keywords.
        /// </summary>
        private UInt128 _known;
        private int _checkedCount;

        public Family(ShaderFamily family)
        {
            Name = family.ToString().ToLowerInvariant();
            DrawsWorld = family is ShaderFamily.Scene or ShaderFamily.Character;
            // The common source precedes the family's own, so its keywords and uniforms count as
            // the family's too.
            Source = Read("common") + Read(Name);
            _keywords = [.. KeywordPattern().Matches(Source).Select(m => m.Value)];
        }

        public string Name { get; }

        public string Source { get; }

        public bool DrawsWorld { get; }

        public UInt128 Filter(UInt128 keywords)
        {
            // Keywords may be registered after the family was read, so the check resumes where it
            // stopped: if Count grows from 5 to 7, only bits 5 and 6 are looked up.
            for (; _checkedCount < Keywords.Count; _checkedCount++)
                if (_keywords.Contains(Keywords.Name(_checkedCount))) _known |= UInt128.One << _checkedCount;
            return keywords & _known;
        }

        private static string Read(string name)
        {
            using var file = typeof(GlPrograms).Assembly.GetManifestResourceStream($"{name}.glsl")
                ?? throw new InvalidOperationException($"There is no shader source {name}.glsl.");
            using var reader = new StreamReader(file);
            return reader.ReadToEnd();
        }
    }

    /// <summary>
    /// Finds runs of at least two capitals, digits and underscores that start with a capital. Other
    /// macros match too, which does no harm, as Filter only looks up registered names.
    /// </summary>
    [GeneratedRegex("[A-Z][A-Z_0-9]+")]
    private static partial Regex KeywordPattern();
}
