namespace Mirad.Engine;

/// <summary>A combination of keywords that is compiled to a program of its own.</summary>
public readonly record struct ShaderVariant(Shader Shader, string[] Keywords, bool Skinned, bool Lightmapped);

/// <summary>The variants that the game uses. Compiling one takes several frames, so it is done before the first use.</summary>
public sealed class ShaderVariantCollection(IReadOnlyList<ShaderVariant> variants) : EngineObject
{
    public IReadOnlyList<ShaderVariant> Variants => variants;

    public bool IsWarmedUp { get; private set; }

    /// <summary>Compiles all of them now.</summary>
    public void WarmUp()
    {
        foreach (var variant in variants) Hardware.Current?.Renderer.WarmUp(variant);
        IsWarmedUp = true;
    }
}
