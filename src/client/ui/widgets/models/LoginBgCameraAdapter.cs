namespace Mirad;

/// <summary>Narrows a camera's view on wide screens, which would show the edges of the scene behind the login.</summary>
public sealed class LoginBgCameraAdapter : WideScreenAdapter
{
    protected override void Fit(float from, float to)
    {
        if (Get<Camera>() is { } camera) camera.FieldOfView *= Share(to) / Share(from);
    }

    private static float Share(float width) => 1 - (width - 1) / 2;
}
