namespace Mirad;

// Sprites and textures that the panel loads, and lets go of when it is switched off.
public partial class UIScene
{
    public void SetImageSprite(Image? image, string spritePath, bool nativeSize, bool autoRelease) => Unbuilt.Report();

    public void SetImageSprite(string imagePath, string spritePath, bool nativeSize, bool autoRelease) =>
        SetImageSprite(GetChildComponent<Image>(imagePath), spritePath, nativeSize, autoRelease);

    public void SetRawImageTexture(RawImage? rawImage, string texurePath, bool nativeSize, bool autoRelease) => Unbuilt.Report();

    public void SetRawImageTexture(string rawImagePath, string texurePath, bool nativeSize, bool autoRelease) =>
        SetRawImageTexture(GetChildComponent<RawImage>(rawImagePath), texurePath, nativeSize, autoRelease);

    public void SetTextureToArray(RawImage? rawImage, string path) => Unbuilt.Report();

    /// <summary>Shows an item's icon.</summary>
    public void SetTextureToArray(RawImage? image, int itemID) => Unbuilt.Report();

    protected void DisposeAllTexture() => Unbuilt.Report();
}
