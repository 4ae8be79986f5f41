using SkiaSharp;

namespace Mirad.Sample.Art;

/// <summary>A picture of the interface.</summary>
/// <param name="Border">Width of the nine-slice border on all sides.</param>
internal sealed record SpriteArt(string Name, int Width, int Height, int Border, Action<SKCanvas, SKRect> Draw);
