namespace Mirad;

/// <summary>Keeps something clear of the screen's cut-out, which changes sides when the device is turned.</summary>
public abstract class CutoutAdapter : Behaviour
{
    protected const float phoneXoffset = 72;

    private ScreenOrientation mLastOrientation;

    /// <summary>Whether the device has been turned onto one of its long sides since the last time. Never without a cut-out.</summary>
    protected bool HasTurned()
    {
        if (!Launcher.Launcher.isIphoneX || Screen.Orientation == mLastOrientation) return false;
        mLastOrientation = Screen.Orientation;
        return mLastOrientation is ScreenOrientation.LandscapeLeft or ScreenOrientation.LandscapeRight;
    }

    /// <summary>So much is hidden at each side.</summary>
    protected static (float Left, float Right) Hidden(ScreenOrientation orientation) =>
        orientation == ScreenOrientation.LandscapeLeft ? (phoneXoffset, 0) : (0, phoneXoffset);
}
