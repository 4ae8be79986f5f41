namespace Mirad;

/// <summary>Pictures of the scene and of the screen.</summary>
public static partial class LuaCallCS
{
    /// <summary>Takes a picture and shows it in the camera's panel. The answer is always empty.</summary>
    public static string TakeSceneShot(EngineObject? obj)
    {
        if (GetTranformType(obj) is { } panel && CameraManager.Instance.mainCamera.OrNull() is { } camera)
        {
            var picture = PhotoHandler.TakeTexture(panel, camera);
            if (GetRawImage(panel, PhotoHandler.ResultImage) is { } result) result.Picture = picture;
        }
        return "";
    }

    public static bool SaveSceneShot() => PhotoHandler.SavaSceneShot();
    public static bool ShareSceneShot() => PhotoHandler.ShareSceneShot();

    public static void ReleaseSceneShot()
    {
        PhotoHandler.Release();
        BattleUIManager.Instance.EnableBarrageButton();
    }

    /// <summary>Saves the screen as a picture and hands it to the publisher's sharing.</summary>
    public static bool ShareFullScreenImage()
    {
        var picture = Drawing.Photograph();
        PhotoHandler.Share(picture);
        EngineObject.Destroy(picture);
        return true;
    }

    /// <summary>Older scripts still call it; the panel is opened by its name.</summary>
    public static void OpenSharePanel(uint heroItemId, LuaFunction? callBack) => callBack?.Dispose();
}
