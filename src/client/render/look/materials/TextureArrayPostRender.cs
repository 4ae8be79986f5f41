namespace Mirad;

/// <summary>Notifies the atlas when the camera on the same object has rendered.</summary>
public sealed class TextureArrayPostRender : Behaviour
{
    protected override void OnEnabled() => Camera.AfterAnyRendered += OnPostRender;

    protected override void OnDisabled() => Camera.AfterAnyRendered -= OnPostRender;

    private void OnPostRender(Camera camera)
    {
        if (camera.GameObject == GameObject) TextureArrayManager.Instance.OnPostRender();
    }
}
