using Mirad;

namespace HUD.NHUD;

/// <summary>The resource that a scheme provides for an element's unit: a sprite, a texture or a colour.</summary>
public sealed record sHUDRes
{
    public sHUDRes(Sprite? sprite) => this.sprite = sprite;
    public sHUDRes(Texture? texture) => this.texture = texture;
    public sHUDRes(Color color) => this.color = color;

    public Sprite? sprite { get; }
    public Texture? texture { get; }
    public Color color { get; } = Color.White;
}
