namespace Mirad;

/// <summary>Photos of the scene and screenshots.</summary>
public static partial class LuaCallCS
{
    /// <summary>Takes a photo and shows it in the camera's panel. Always returns an empty string.</summary>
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

    /// <summary>Saves a screenshot and passes it to the publisher's share function. False if it can't be written.</summary>
    public static bool ShareFullScreenImage()
    {
        var picture = Drawing.Screenshot();
        var isWritten = PhotoHandler.Share(picture);
        EngineObject.Destroy(picture);
        return isWritten;
    }

    /// <summary>For older scripts; the panel is opened by its name now.</summary>
    public static void OpenSharePanel(uint heroItemId, LuaFunction? callBack) => callBack?.Dispose();
}
