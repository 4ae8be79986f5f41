/*
 * Registers the engine's shaders in one dictionary when the class is first used, so that Find can
 * return them by name. The helper for each common family supplies its draw state, queue and
 * default properties, and all registrations end in Add, which builds the Shader and stores it. A
 * variant is a family plus fixed keywords, so names that share both differ only in state, queue,
 * passes or defaults. Draw state is kept among the defaults as ordinary properties, where Material
 * reads it and can override it.
 */
namespace Mirad.Engine;

/// <summary>The shaders of a family share one source file in the device.</summary>
internal enum ShaderFamily { Interface, Scene, Character, Shadow, Effect, Depth, Screen }

/// <summary>All shaders by the names that models, data and scripts use.</summary>
internal static class ShaderCatalogue
{
    /// <summary>
    /// Must stay above the properties: static initialisers run in textual order, and those of the
    /// properties already add to it.
    /// </summary>
    private static readonly Dictionary<string, Shader> _shaders = [];

    public static Shader Interface { get; } = AddInterface("Carvane/NoLit/UISprite", [], ("_MaskUv", new Vector4(1, 1, 0, 0)));

    public static Shader Unlit { get; } = AddScene("Carvane/NoLit/UnlitTexture", ["UNLIT"]);

    /// <summary>Copies a texture.</summary>
    public static Shader Copy { get; } = AddScreen("Copy", ["COPY"]);

    /// <summary>Copies a depth buffer, and no colours.</summary>
    public static Shader CopyDepth { get; } = Add("CopyDepth", ShaderFamily.Screen, ["COPY_DEPTH"],
        new DrawState(DrawState.Zero, DrawState.One, DrawState.CullNothing, DrawState.Always, true), 3000, [""]);

    /// <summary>
    /// Runs after the initialisers above, so their shaders are registered already. A name may be
    /// added only once: a duplicate throws during initialisation and leaves the whole class
    /// unusable.
    /// </summary>
    static ShaderCatalogue()
    {
        AddInterface("Carvane/NoLit/UISprite-Horizontal", ["USE_HORIZONTAL_SPLIT"]);
        AddInterface("Carvane/NoLit/UISprite-Vertical", ["USE_VERTICAL_SPLIT"]);
        AddInterface("Carvane/NoLit/UISprite-Mask", ["USE_ALPHA_MASK"]);
        // The second pass has a name of its own, so Material.SetPass can switch it without
        // touching the first.
        AddInterface("Carvane/NoLit/UISprite-EffectScale", ["EFFECT_SCALE"], passes: ["", "UISPRITE_SCALE"]);
        AddInterface("Carvane/NoLit/UISprite-EffectLight", ["EFFECT_LIGHT"]);
        AddInterface("UI/UISprite-Frame", ["FRAMES"], ("_UIFrameParam", new Vector4(1, 1, 1, 1)));
        AddInterface("Carvane/Text/Text-VertexColorChange", ["COLOR_CHANGE"],
            ("_ColorFrom", Vector4.One), ("_ColorTo", Vector4.One), ("_TotalTime", new Vector4(1, 0, 0, 0)));
        AddInterface("Carvane/Text/Text-Cycle", ["TEXT_CYCLE"],
            ("_RectWidth", default), ("_MoveSpeed", default), ("_SpaceWidth", default), ("_UnitToRight", default));
        AddInterface("Carvane/Effect/AlphaValueShow", ["VEIL"],
            ("_MinX", default), ("_MinY", default), ("_MaxX", default), ("_MaxY", default), ("_CenterPos", default),
            ("_Distance", default), ("_Cycle", default));

        AddScene("Carvane/Environment/TerrainObject", ["LIGHTMAPPED"]);
        AddScene("Carvane/Environment/TerrainObject-Cutout", ["LIGHTMAPPED", "CUTOUT"], properties: ("_Cutoff", new Vector4(0.5f, 0, 0, 0)));
        // Has the same keywords as TerrainObject and so the same shader variant; only draw state
        // and queue differ.
        AddScene("Carvane/Environment/TerrainObject-Transparent", ["LIGHTMAPPED"], DrawState.Faded, 3000);
        AddScene("Carvane/Environment/TerrainObject-Transparent-Mask", ["LIGHTMAPPED", "USE_ALPHA_MASK"], DrawState.Faded, 3000);
        AddScene("Carvane/NoLit/Diffuse", []);
        // Queue 2010 comes after the opaque scene at 2000, so the depth test rejects sky behind
        // objects that are already drawn. It writes no depth, so it can't hide what is drawn
        // later.
        AddScene("Carvane/Environment/Skybox", ["UNLIT", "SKY"], new DrawState(1, 0, DrawState.CullNothing, DrawState.LessOrEqual, false), 2010);
        // Between the sky and the rain, which falls in front of it.
        AddScene("Carvane/Environment/Water", ["WATER"], DrawState.Faded, 2012,
            ("_FlowParams", new Vector4(1, 0.6f, -0.4f, 0.8f)), ("_WaterParams", new Vector4(0.12f, 0, 0, 0)),
            ("_WaveOffset", default), ("_WaveScale", new Vector4(0.12f, 0.12f, 0.05f, 0.05f)));

        AddCharacter("Carvane/Character/Character-MapCap", []);
        AddCharacter("Carvane/Character/Character-MapCapMask", ["MASKED"]);
        AddCharacter("Carvane/Character/Character-MapCapMask-Transparent", ["MASKED", "USE_ALPHA"], DrawState.Faded, 3000);

        AddEffect("Carvane/VFX/VFX-Base", []);
        AddEffect("Carvane/VFX/VFX-BaseMask", ["UI_CLIP"]);
        // Defaults is the shader's own block, so these changes still apply after registration, to
        // materials that don't set the properties themselves. Light is added in proportion to
        // alpha: 0.4 at alpha 0.5 over 0.3 gives 0.4 * 0.5 + 0.3 = 0.5. Back faces are culled,
        // which AddEffect doesn't do by itself.
        var ghost = AddEffect("Carvane/Effect/TransparentRimLight", ["RIM_GHOST"]).Defaults;
        ghost.Set("_SrcBlend", (float)DrawState.SourceAlpha);
        ghost.Set("_DstBlend", (float)DrawState.One);
        ghost.Set("_ZCull", (float)DrawState.CullBack);
        // Queue 2015 puts both rain shaders after the water at 2012 and before the effects at
        // 3000.
        AddEffect("Carvane/Environment/Rain", [], 2015);
        AddEffect("Carvane/Environment/RainDrop", ["SPLASH"], 2015);

        // The source factor Zero drops the shader's own colour as a summand, so it can act only
        // through the factor on the picture beneath. Queue 2005 places it after the opaque scene
        // and before the sky.
        var shadow = new DrawState(DrawState.Zero, 3, DrawState.CullNothing, DrawState.LessOrEqual, false);
        Add("Tamsik/NoLit/MyMultiply_ForShadow", ShaderFamily.Shadow, [], shadow, 2005, [""], ("_Color", Vector4.One));

        Add("Carvane/NoLit/Depth", ShaderFamily.Depth, [], DrawState.Opaque, 2000, [""], ("_Color", Vector4.One));

        AddScreen("Carvane/PostProcessing/Downsample4X", ["DOWNSAMPLE"]);
        AddScreen("Carvane/PostProcessing/BlurEffectConeTap", ["TAPS"]);
        // Both passes have an empty name, so only their index tells them apart, and
        // Material.SetPass switches them together.
        AddScreen("Carvane/PostProcessing/GaussBlur", ["BLUR", "WIDE"], ["", ""]);
        AddScreen("Carvane/PostProcessing/Optimized_GaussBlur", ["BLUR"], ["", ""]);
        AddScreen("Carvane/PostProcessing/RippleComputer", ["RIPPLE_STEP"], ["", ""]);
        AddScreen("Carvane/PostProcessing/Bloom", ["BLOOM"]);
        AddScreen("Carvane/PostProcessing/BoxFilter", ["BOX"]);
        AddScreen("Carvane/PostProcessing/Dying", ["WOUND"]);
        AddScreen("Carvane/PostProcessing/SimpleDistortion", ["SWIM"]);
        AddScreen("Carvane/PostProcessing/Vignette", ["VIGNETTE"]);
        AddScreen("Carvane/PostProcessing/Compose", ["COMPOSE"]);
        // A second name for the same variant as Compose, with a Shader object and defaults of its
        // own.
        AddScreen("Carvane/PostProcessing/ComposeInstant", ["COMPOSE"]);
    }

    public static IReadOnlyCollection<Shader> All => _shaders.Values;

    /// <summary>
    /// Names must match exactly, including case; an unknown one gives null.
    /// </summary>
    public static Shader? Find(string name) => _shaders.GetValueOrDefault(name);

    private static Shader AddInterface(string name, string[]? keywords = null, params ReadOnlySpan<(string, Vector4)> properties) =>
        AddInterface(name, keywords ?? [], [""], properties);

    private static Shader AddInterface(string name, string[] keywords, string[] passes, params ReadOnlySpan<(string, Vector4)> properties)
    {
        // The family's defaults come first, so that an entry of the same name in properties
        // replaces them.
        var shader = Add(name, ShaderFamily.Interface, keywords, DrawState.Flat, 3000, passes,
            [("_Color", Vector4.One), ("_VertexEffectParams", default), ("_VertexEffectColor", Vector4.One), .. properties]);
        // Setting null still records the name, so HasProperty is true although there is no
        // texture.
        shader.Defaults.Set("_MaskTex", (Texture?)null);
        return shader;
    }

    private static Shader AddScene(string name, string[] keywords, DrawState? state = null, int queue = 2000,
        params ReadOnlySpan<(string, Vector4)> properties)
    {
        var shader = Add(name, ShaderFamily.Scene, keywords, state ?? DrawState.Opaque, queue, [""],
            [("_Color", Vector4.One), ("_MixlightmapIntensity", default), .. properties]);
        shader.Defaults.Set("_MixLightmap", (Texture?)null);
        shader.Defaults.Set("_MaskTex", (Texture?)null);
        return shader;
    }

    private static void AddCharacter(string name, string[] keywords, DrawState? state = null, int queue = 2000)
    {
        var shader = Add(name, ShaderFamily.Character, keywords, state ?? DrawState.Opaque, queue, [""],
            ("_Color", Vector4.One), ("_MatCapIntensity", One), ("_MatCapIntensityAdd", default), ("_ModelAmbientIntensity", One),
            ("_RimLightColor", Vector4.One), ("_RimLightPower", new Vector4(2, 0, 0, 0)), ("_RimLightIntensity", One),
            ("_MixColor", Vector4.One), ("_DissolvePercent", One), ("_DissolveEdgeWidth", new Vector4(0.12f, 0, 0, 0)),
            ("_DissolveEdgeColor", new Vector4(1, 0.72f, 0.3f, 1)), ("_DissolveEdgeColorExtend", new Vector4(0.9f, 0.25f, 0.1f, 1)),
            ("_DissolveEdgeColorIntensity", new Vector4(1.6f, 0, 0, 0)), ("_DissolveExpand", default),
            ("_exLocalPointLightPos", default), ("_exLocalPointLightColor", default), ("_exLocalPointLightParam", default),
            ("_VfxType", new Vector4(-1, 0, 0, 0)), ("_UIMaskRect", new Vector4(-1, -1, 1, 1)));
        shader.Defaults.Set("_NoiseTex", StockTextures.Noise);
        shader.Defaults.Set("_MatCapTex", StockTextures.DefaultMatCap);
        // Only masked characters declare the mask, flow, swipe and normal map properties below;
        // for the others, HasProperty returns false for them.
        if (!keywords.Contains("MASKED")) return;
        shader.Defaults.Set("_MaskTex", (Texture?)null);
        shader.Defaults.Set("_FlowTex", StockTextures.Noise);
        shader.Defaults.Set("_FlowCubeTex", (Texture?)null);
        shader.Defaults.Set("_SwipeDirTex", (Texture?)null);
        shader.Defaults.Set("_NormalMap", (Texture?)null);
        shader.Defaults.Set("_SpecGlossMap", (Texture?)null);
        // Equipment only has flowing light if its level sets a strength, which is y.
        shader.Defaults.Set("_FlowParam", new Vector4(0.3f, 0, 0, 0));
        shader.Defaults.Set("_FlowColor", Vector4.One);
        shader.Defaults.Set("_SwipeParam", new Vector4(1, 0.2f, 1, 0));
        shader.Defaults.Set("_SwipeColor", Vector4.One);
        shader.Defaults.Set("_SwipeDirControl", default(Vector4));
        shader.Defaults.Set("_SwipeCurveIndex", default(Vector4));
    }

    private static Shader AddEffect(string name, string[] keywords, int queue = 3000)
    {
        // Premultiplied blending: the result is source + target * (1 - alpha). Over a target of
        // 0.5, a source of 0.2 gives 0.7 at alpha 0, which glows, and 0.2 at alpha 1, which
        // covers. Without depth writes, effects don't cut holes into each other.
        var glow = new DrawState(DrawState.One, DrawState.OneMinusSourceAlpha, DrawState.CullNothing, DrawState.LessOrEqual, false);
        var shader = Add(name, ShaderFamily.Effect, keywords, glow, queue, [""],
            ("_Color", Vector4.One), ("_ColorIntensity", One), ("_UVSpeed", new Vector4(0, 0, 1, 1)), ("_DissolvePercent", One),
            ("_RimLightColor", Vector4.One), ("_RimLightPower", new Vector4(2, 0, 0, 0)), ("_RimLightIntensity", One));
        shader.Defaults.Set("_NoiseTex", StockTextures.Noise);
        // The two properties below exist only with UI_CLIP, so HasProperty tells which effects
        // take them.
        if (!keywords.Contains("UI_CLIP")) return shader;
        shader.Defaults.Set("_VfxType", -1f);
        shader.Defaults.Set("_UIMaskRect", new Vector4(-1, -1, 1, 1));
        return shader;
    }

    /// <summary>
    /// The factors One and Zero replace the target's colour whatever it was, and existing depth
    /// neither blocks the drawing nor is changed by it.
    /// </summary>
    private static Shader AddScreen(string name, string[] keywords, string[]? passes = null) => Add(name, ShaderFamily.Screen, keywords,
        new DrawState(DrawState.One, DrawState.Zero, DrawState.CullNothing, DrawState.Always, false), 3000, passes ?? [""]);

    /// <summary>
    /// A float of 1 as PropertyBlock stores it, in x alone. Vector4.One sets all four components,
    /// as an opaque white needs.
    /// </summary>
    private static Vector4 One => new(1, 0, 0, 0);

    private static Shader Add(string name, ShaderFamily family, string[] keywords, DrawState state, int queue, string[] passes,
        params ReadOnlySpan<(string Name, Vector4 Value)> properties)
    {
        var defaults = new PropertyBlock();
        defaults.Set("_MainTex", (Texture?)null);
        // Stored as floats, which Material.State turns back into a DrawState. This lets a single
        // material change its blending or depth test by setting a property.
        defaults.Set("_SrcBlend", (float)state.SourceBlend);
        defaults.Set("_DstBlend", (float)state.TargetBlend);
        defaults.Set("_ZCull", (float)state.Cull);
        defaults.Set("_ZTest", (float)state.DepthTest);
        defaults.Set("_ZWrite", state.DepthWrite ? 1f : 0);
        // Runs after the draw state is stored, so a property of the same name would replace it;
        // among the properties, the last one wins.
        foreach (var property in properties) defaults.Set(property.Name, property.Value);
        // In the condition for the tags, "or" joins the two families within the pattern, so a
        // shader needs a state that doesn't blend and must be Scene or Character. Other families
        // get no tags, and cameras with a replacement shader skip objects whose shader lacks the
        // tag they look for.
        var shader = new Shader(name, family)
        {
            FixedKeywords = Keywords.Bits(keywords), RenderQueue = queue, Passes = passes, Defaults = defaults,
            Tags = !state.Blends && family is ShaderFamily.Scene or ShaderFamily.Character
                ? new Dictionary<string, string> { ["RenderType"] = "Opaque", ["ShadowMapRange"] = "Opaque" }
                : new Dictionary<string, string>(),
        };
        _shaders.Add(name, shader);
        return shader;
    }
}
