namespace Mirad;

/// <summary>Narrows a camera's view on a wide screen, which would show the edges of the scene behind the login.</summary>
public sealed class LoginBgCameraAdapter : Behaviour
{
    protected override void OnCreated()
    {
        if (UIManager.Instance.IsFullScreen && Get<Camera>() is { } camera)
            camera.FieldOfView *= 1 - (UIManager.Instance.ScreenAdjustor - 1) / 2;
    }
}
