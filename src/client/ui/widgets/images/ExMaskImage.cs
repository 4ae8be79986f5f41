/*
 * Draws a sprite as one rectangle and masks it while both sprites share a texture. FillMesh then
 * stores the mapping from picture to mask coordinates in a material of the component's own, which
 * DrawnMaterial hands out; otherwise Material is used.
 */
namespace Mirad;

/// <summary>A picture that is masked by another sprite. Both have to be in the same atlas.</summary>
public sealed class ExMaskImage : Image
{
    private static readonly int ShaderPropId_MaskUv = Shader.PropertyId("_MaskUv");

    private Sprite? m_maskSprite;
    private Material? _masking;

    public Sprite? maskSprite { get => m_maskSprite; set => Set(ref m_maskSprite, value); }

    protected override Material? DrawnMaterial => IsMasked ? _masking : Material;

    private bool IsMasked => Sprite != null && m_maskSprite != null && Sprite.Texture == m_maskSprite.Texture;

    protected override void FillMesh(CanvasMesh mesh)
    {
        var rect = DrawnRect;
        mesh.AddRect(rect.XMin, rect.YMin, rect.XMax, rect.YMax, SpriteUv, Color);
        if (IsMasked) PointAtMask(Sprite!.Uv, m_maskSprite!.Uv);
    }

    /// <summary>
    /// PointAtMask creates this material for one component, so it has to go with it.
    /// </summary>
    protected override void OnDestroyed() => Destroy(_masking);

    private void PointAtMask(Vector4 own, Vector4 mask)
    {
        if (_masking == null)
        {
            _masking = new Material(MaterialManager.Instance.GenerateShader(MaterialManager.ShderUISprite)!);
            _masking.EnableKeyword(MaterialManager.SpriteMaskKeyWords);
        }
        // Makes u * scale + offset run over the mask: for own 0.2 to 0.4 and mask 0.5 to 0.9,
        // scale is 2 and offset 0.1, so 0.2 gives 0.5.
        var scale = new Vector2((mask.z - mask.x) / (own.z - own.x), (mask.w - mask.y) / (own.w - own.y));
        _masking.Set(ShaderPropId_MaskUv, new Vector4(scale.x, scale.y, mask.x - own.x * scale.x, mask.y - own.y * scale.y));
    }
}
