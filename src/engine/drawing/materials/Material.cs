/*
 * Holds what is set on top of a shared shader: property values, keywords, a render queue and
 * disabled passes. Reads try the material's own PropertyBlock first and then the shader's
 * defaults. Blending, culling and depth settings are ordinary properties too, which State gathers
 * into a DrawState on each read. Overloads that take a name look up its id through
 * Shader.PropertyId first.
 */
namespace Mirad.Engine;

/// <summary>A shader with its property values.</summary>
public sealed class Material : EngineObject
{
    private static readonly int _mainTexture = Shader.PropertyId("_MainTex");
    private static readonly int _color = Shader.PropertyId("_Color");
    private static readonly int _sourceBlend = Shader.PropertyId("_SrcBlend");
    private static readonly int _targetBlend = Shader.PropertyId("_DstBlend");
    private static readonly int _cull = Shader.PropertyId("_ZCull");
    private static readonly int _depthTest = Shader.PropertyId("_ZTest");
    private static readonly int _depthWrite = Shader.PropertyId("_ZWrite");
    private static readonly UInt128 _alphaKeyword = Keywords.Bit("USE_ALPHA");
    private readonly PropertyBlock _properties = new();
    private Shader _shader;
    /// <summary>
    /// Negative means no queue of its own, so RenderQueue follows the shader, even after the shader
    /// is replaced.
    /// </summary>
    private int _queue = -1;
    /// <summary>
    /// One bit for each pass index, set if the pass is off. There is room for 64 passes.
    /// </summary>
    private ulong _passesOff;

    public Material(Shader shader)
    {
        _shader = shader;
        Name = shader.Name;
    }

    /// <summary>A copy of another material.</summary>
    public Material(Material source) : this(source.Shader)
    {
        Name = source.Name;
        CopyFrom(source);
    }

    public Shader Shader
    {
        get => _shader;
        // Values, keywords and an explicit queue stay. So do the bits of disabled passes, which
        // then apply to the same indices in the new shader.
        set => _shader = value;
    }

    public Texture? MainTexture
    {
        get => GetTexture(_mainTexture);
        set => Set(_mainTexture, value);
    }

    public Color Color
    {
        get => GetColor(_color);
        set => Set(_color, value);
    }

    /// <summary>The render queue; -1 resets it to the shader's own.</summary>
    public int RenderQueue
    {
        get => _queue < 0 ? _shader.RenderQueue : _queue;
        set => _queue = value;
    }

    internal PropertyBlock Properties => _properties;

    internal DrawState State
    {
        get
        {
            var state = new DrawState(GetInt(_sourceBlend), GetInt(_targetBlend), GetInt(_cull), GetInt(_depthTest), GetFloat(_depthWrite) > 0);
            // USE_ALPHA makes a material that doesn't blend alpha-blended by replacing only the
            // two blend factors; culling, depth test and depth writing stay. A material that
            // blends already keeps its factors. Only the material's own keywords count here, not
            // the shader's fixed ones.
            return !state.Blends && (KeywordBits & _alphaKeyword) != 0
                ? state with { SourceBlend = DrawState.SourceAlpha, TargetBlend = DrawState.OneMinusSourceAlpha }
                : state;
        }
    }

    internal UInt128 KeywordBits { get; private set; }

    /// <summary>
    /// Keywords past the limit have no bit, so enabling them changes nothing and IsKeywordEnabled
    /// still returns false.
    /// </summary>
    public void EnableKeyword(string keyword) => KeywordBits |= Keywords.Bit(keyword);

    public void DisableKeyword(string keyword) => KeywordBits &= ~Keywords.Bit(keyword);

    public bool IsKeywordEnabled(string keyword) => (KeywordBits & Keywords.Bit(keyword)) != 0;

    public void ClearKeywords() => KeywordBits = 0;

    /// <summary>The enabled keywords, in no particular order.</summary>
    public string[] EnabledKeywords
    {
        get
        {
            var names = new List<string>();
            // If KeywordBits is 5, shifting by 0, 1 and 2 leaves last bits of 1, 0 and 1, so the
            // first and third names are listed.
            for (var bit = 0; bit < Keywords.Count; bit++)
                if ((KeywordBits >> bit & 1) != 0) names.Add(Keywords.Name(bit));
            return [.. names];
        }
        set => KeywordBits = Keywords.Bits(value);
    }

    /// <summary>True if the shader has the property, even if it isn't set here.</summary>
    public bool HasProperty(int id) => _shader.HasProperty(id);

    public bool HasProperty(string name) => HasProperty(Shader.PropertyId(name));

    public void Set(int id, float value) => _properties.Set(id, value);

    public void Set(int id, Vector4 value) => _properties.Set(id, value);

    public void Set(int id, Color value) => _properties.Set(id, value);

    public void Set(int id, Matrix4x4 value) => _properties.Set(id, value);

    public void Set(int id, Texture? value) => _properties.Set(id, value);

    public void Set(string name, float value) => _properties.Set(name, value);

    public void Set(string name, Vector4 value) => _properties.Set(name, value);

    public void Set(string name, Color value) => _properties.Set(name, value);

    public void Set(string name, Matrix4x4 value) => _properties.Set(name, value);

    public void Set(string name, Texture? value) => _properties.Set(name, value);

    public float GetFloat(int id) => GetVector(id).x;

    public int GetInt(int id) => (int)GetVector(id).x;

    public Vector4 GetVector(int id)
    {
        // TryGet writes zero if it finds nothing, so a property that neither block has reads as
        // zero. Shader.Globals isn't consulted.
        if (!_properties.TryGet(id, out var value)) _shader.Defaults.TryGet(id, out value);
        return value;
    }

    public Color GetColor(int id)
    {
        var value = GetVector(id);
        return new Color(value.x, value.y, value.z, value.w);
    }

    public Texture? GetTexture(int id)
    {
        // A texture set to null counts as found and hides the shader's default.
        if (!_properties.TryGetTexture(id, out var value)) _shader.Defaults.TryGetTexture(id, out value);
        return value;
    }

    public float GetFloat(string name) => GetFloat(Shader.PropertyId(name));

    public int GetInt(string name) => GetInt(Shader.PropertyId(name));

    public Vector4 GetVector(string name) => GetVector(Shader.PropertyId(name));

    public Color GetColor(string name) => GetColor(Shader.PropertyId(name));

    public Texture? GetTexture(string name) => GetTexture(Shader.PropertyId(name));

    /// <summary>Copies values, keywords, queue and passes of another material, but not its shader.</summary>
    public void CopyFrom(Material source)
    {
        _properties.CopyFrom(source._properties);
        KeywordBits = source.KeywordBits;
        // Copies the field and not RenderQueue, so that -1 stays -1 and this material keeps
        // following its own shader.
        _queue = source._queue;
        _passesOff = source._passesOff;
    }

    /// <summary>Enables or disables a named pass of the shader; unknown names are ignored.</summary>
    public void SetPass(string pass, bool on)
    {
        for (var i = 0; i < _shader.Passes.Count; i++)
        {
            // The loop goes on after a match because passes can share a name, and then all of them
            // are switched.
            if (_shader.Passes[i] != pass) continue;
            if (on) _passesOff &= ~(1ul << i);
            else _passesOff |= 1ul << i;
        }
    }

    protected override EngineObject Copy() => new Material(this);

    /// <summary>
    /// With only pass 1 off, _passesOff is 2: 2 &gt;&gt; 1 &amp; 1 is 1, so pass 1 is off, while
    /// pass 0 gives 0 and is on.
    /// </summary>
    public bool IsPassOn(int pass) => (_passesOff >> pass & 1) == 0;
}
