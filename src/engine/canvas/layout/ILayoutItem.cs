namespace Mirad.Engine;

/// <summary>A component that knows how large its object would like to be, in canvas units.</summary>
public interface ILayoutItem
{
    float MinWidth { get; }

    float MinHeight { get; }

    float PreferredWidth { get; }

    /// <summary>At the present width: texts are higher when they are narrow.</summary>
    float PreferredHeight { get; }
}
