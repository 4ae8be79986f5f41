using System.Globalization;
using Common;

namespace Mirad;

/// <summary>Takes photos of the scene, with a frame that contains the character's name, and keeps the last one until it is saved.</summary>
public static class PhotoHandler
{
    /// <summary>The path in the camera's panel where the photo is shown.</summary>
    public const string ResultImage = "PhotoResultInfo/PhotoRawImage";

    private const string Frame = "PhotoInfoPanel";
    private const int DepthBits = 16;
    private const float Border = 2;

    private static Texture2D? m_cachedSceneShot;
    private static Sprite? m_urlSprite;

    /// <param name="trans">The camera's panel, which contains the frame.</param>
    public static Texture2D? TakeTexture(Transform trans, Camera mainCamera)
    {
        var target = RenderTexture.Rent(Screen.Width, Screen.Height, DepthBits, RenderFormat.Default);
        try
        {
            Keep(CameraManager.Instance.topCamera.OrNull() is { } people ? Draw(target, mainCamera, people) : Draw(target, mainCamera));
            FillFrame(trans);
            Canvas.UpdateAll();
            if (UIManager.Instance.GetCameraUI(0).OrNull() is { } interfaceCamera) Keep(Draw(target, interfaceCamera));
            var size = AdjustRectTransformSize(trans, ResultImage, Screen.Width, Screen.Height);
            SetRectTransformSize(trans, "PhotoResultInfo/bg", size.x + Border, size.y + Border);
        }
        catch (Exception e)
        {
            ULogFile.sharedInstance.LogExceptionEx(LogFile.Exception, e);
        }
        finally
        {
            LuaCallCS.SetActive(trans, Frame, false);
            RenderTexture.Return(target);
        }
        return m_cachedSceneShot;
    }

    /// <summary>False if there is no photo or permission, or if it can't be written. It can be saved later then.</summary>
    public static bool SavaSceneShot()
    {
        if (m_cachedSceneShot == null || !PlatformToGame.cheakExternalPermission()) return false;
        var path = $"{PlatformToGame.GetDCIMPath()}/{NewName()}";
        if (!FileUtils.SaveByteFile(path, m_cachedSceneShot.EncodePng())) return false;
        Keep(null);
        PlatformToGame.RefreshPhotoInfo(path);
        return true;
    }

    /// <summary>False if there is no photo. It can still be saved afterwards.</summary>
    public static bool ShareSceneShot() => m_cachedSceneShot != null && Share(m_cachedSceneShot);

    /// <summary>Passes any picture to the publisher's share function. False if it can't be written.</summary>
    public static bool Share(Texture2D picture)
    {
        var name = NewName();
        if (!FileUtils.SaveByteFile(ResourcesUtils.InDataFolder(name), picture.EncodePng())) return false;
        PlatformInterface.ZelmFBImageShare(name);
        return true;
    }

    public static void Release()
    {
        KeepCode(null);
    }

    /// <summary>Changes the height of a child to a picture's aspect ratio. Returns its new size; zero if there is no such child.</summary>
    public static Vector2 AdjustRectTransformSize(Transform trans, string childPath, float width, float height) =>
        trans.Find(childPath) is RectTransform child ? child.SizeDelta = new(child.SizeDelta.x, child.SizeDelta.x * height / width) : Vector2.Zero;

    public static void SetRectTransformSize(Transform trans, string childPath, float width, float height)
    {
        if (trans.Find(childPath) is RectTransform child) child.SizeDelta = new(width, height);
    }

    private static string NewName() => string.Create(CultureInfo.InvariantCulture, $"Tavelo2-{WallClock.LocalNow:yyyy-MM-dd_HH-mm-ss}.png");

    private static Texture2D Draw(RenderTexture target, params ReadOnlySpan<Camera> cameras)
    {
        foreach (var camera in cameras) camera.Target = target;
        try
        {
            foreach (var camera in cameras) camera.Render();
            return Painter.Read(target);
        }
        finally
        {
            foreach (var camera in cameras) camera.Target = null;
        }
    }

    private static void Keep(Texture2D? picture)
    {
        EngineObject.Destroy(m_cachedSceneShot);
        m_cachedSceneShot = picture;
    }

    private static void KeepCode(Sprite? code)
    {
        if (m_urlSprite != null) SpriteLoader.ReleaseSprite(m_urlSprite);
        m_urlSprite = code;
    }

    private static void FillFrame(Transform panel)
    {
        LuaCallCS.SetActive(panel, Frame, true);
        LuaCallCS.SetRawImageTexture(panel, Frame + "/PhotoRawImage", m_cachedSceneShot);
        if (GameSceneManager.Instance.localPlayer is { } player) NameCharacter(panel, player);
        if (globalSetupTextData.Get("QR_code") is not { } code) return;
        KeepCode(SpriteLoader.CreateSprite(code.Param, false));
        LuaCallCS.SetImageSpriteWithNativeSize(panel, Frame + "/URL", m_urlSprite);
    }

    private static void NameCharacter(Transform panel, VeRazov.LocalPlayer player)
    {
        var server = StoredSettings.GetText("ServerName", $"{player.GetBaseProp<uint>(CharacterBaseAttribute.ServerID)}");
        LuaCallCS.SetText(panel, Frame + "/InfoBG/Text", LuaCallCS.String3("CameraFun_Info", player.Name, player.Level, server));
        if (LuaCallCS.GetCerateData(player.dataId) is { } career)
            LuaCallCS.SetText(panel, Frame + "/InfoBG/TextCarrer", LuaCallCS.String0(career.Create_Name));
    }
}
