namespace Mirad.Engine;

/// <summary>Resizes its object to the preferred size of its text, picture or children.</summary>
[Needs(typeof(RectTransform))]
public sealed class ContentFitter : Behaviour
{
    private bool _width;
    private bool _height;

    public bool Width
    {
        get => _width;
        set
        {
            _width = value;
            Layout.Mark(Transform);
        }
    }

    public bool Height
    {
        get => _height;
        set
        {
            _height = value;
            Layout.Mark(Transform);
        }
    }

    protected override void OnEnabled() => Layout.Mark(Transform);
}
