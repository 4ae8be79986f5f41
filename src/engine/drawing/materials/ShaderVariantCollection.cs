namespace Mirad.Engine;

/// <summary>One of the programs that a shader can become.</summary>
public readonly record struct ShaderVariant(Shader Shader, string[] Keywords, bool Skinned, bool Lightmapped);

/// <summary>Variants that the game is known to draw with. A driver takes several frames to make one, which would show at its first use.</summary>
public sealed class ShaderVariantCollection(IReadOnlyList<ShaderVariant> variants) : EngineObject
{
    public IReadOnlyList<ShaderVariant> Variants => variants;

    public bool IsWarmedUp { get; private set; }

    /// <summary>Has all of them made now.</summary>
    public void WarmUp()
    {
        foreach (var variant in variants) Hardware.Current?.Renderer.WarmUp(variant);
        IsWarmedUp = true;
    }
}
