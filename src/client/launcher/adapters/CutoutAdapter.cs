namespace Mirad;

/// <summary>Keeps an object clear of the screen's cut-out, which changes sides when the device is turned.</summary>
public abstract class CutoutAdapter : Behaviour
{
    protected const float phoneXoffset = 72;

    private ScreenOrientation mLastOrientation;

    /// <summary>True if the device was turned to a landscape orientation since the last call. Always false without a cut-out.</summary>
    protected bool HasTurned()
    {
        if (!Launcher.Launcher.isIphoneX || Screen.Orientation == mLastOrientation) return false;
        mLastOrientation = Screen.Orientation;
        return mLastOrientation is ScreenOrientation.LandscapeLeft or ScreenOrientation.LandscapeRight;
    }

    /// <summary>The width that is covered at each side.</summary>
    protected static (float Left, float Right) Hidden(ScreenOrientation orientation) =>
        orientation == ScreenOrientation.LandscapeLeft ? (phoneXoffset, 0) : (0, phoneXoffset);
}
