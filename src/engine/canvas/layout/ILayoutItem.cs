namespace Mirad.Engine;

/// <summary>A component with a preferred size, in canvas units.</summary>
public interface ILayoutItem
{
    float MinWidth { get; }

    float MinHeight { get; }

    float PreferredWidth { get; }

    /// <summary>For the current width: narrow texts are higher.</summary>
    float PreferredHeight { get; }
}
