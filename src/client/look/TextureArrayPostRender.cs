namespace Mirad;

/// <summary>Tells the atlas of icons when the camera beside it has drawn.</summary>
public sealed class TextureArrayPostRender : Behaviour
{
    protected override void OnEnabled() => Camera.AfterAnyRendered += OnPostRender;

    protected override void OnDisabled() => Camera.AfterAnyRendered -= OnPostRender;

    private void OnPostRender(Camera camera)
    {
        if (camera.GameObject == GameObject) TextureArrayManager.Instance.OnPostRender();
    }
}
