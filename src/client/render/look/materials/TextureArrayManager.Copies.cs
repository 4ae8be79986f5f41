using Common;

namespace Mirad;

// Textures can also be queued and copied into the atlas during rendering, after a camera that is only enabled while some are waiting.
public sealed partial class TextureArrayManager
{
    /// <summary>A queued texture, and its pixel position in the atlas.</summary>
    public sealed record postRendData(string mCacheKey, Texture? mTexture, int nodeX, int nodeY);

    public List<postRendData> mPostRendList { get; } = [];

    public GameObject? RenderCameraObj { get; private set; }

    public void OnPostRender()
    {
        if (mPostRendList.Count == 0) return;
        foreach (var copy in mPostRendList)
        {
            // Removed from the cache, so that the next request loads it again.
            if (copy.mTexture == null) m_textureCache.Remove(copy.mCacheKey);
            else Draw(copy.mTexture, copy.nodeX, copy.nodeY);
        }
        mPostRendList.Clear();
        SetRenderCameraActive(false);
    }

    public void SetRenderCameraActive(bool bActive)
    {
        if (bActive && RenderCameraObj == null) CreateRenderCamera();
        RenderCameraObj.OrNull()?.SetActive(bActive);
    }

    public void CreateRenderCamera()
    {
        RenderCameraObj = new GameObject("[PRenderCameraObj]");
        RenderCameraObj.Transform.SetParent(CameraManager.Instance.mainCamera.OrNull()?.Transform.Parent, false);
        var camera = RenderCameraObj.Add<Camera>();
        (camera.Near, camera.Far) = (CameraConfig.cameraNearPlane, CameraConfig.cameraFarPlane);

        // This camera must not change the picture in the window.
        (camera.Depth, camera.ClearFlags, camera.CullingMask) = (0, ClearFlags.Nothing, 0);
        RenderCameraObj.Add<TextureArrayPostRender>();
    }
}
