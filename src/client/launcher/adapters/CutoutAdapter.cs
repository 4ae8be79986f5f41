namespace Mirad;

/// <summary>Keeps something clear of the screen's cut-out, which changes sides when the device is turned.</summary>
public abstract class CutoutAdapter : Behaviour
{
    private const float phoneXoffset = 72;

    private ScreenOrientation mLastOrientation;

    protected override void OnCreated() => Follow();

    protected override void OnFrame() => Follow();

    /// <summary>So much is hidden at each side.</summary>
    protected abstract void KeepClear(float left, float right);

    private void Follow()
    {
        if (!Launcher.Launcher.isIphoneX || Screen.Orientation == mLastOrientation)
            return;
        mLastOrientation = Screen.Orientation;
        if (mLastOrientation == ScreenOrientation.LandscapeLeft)
            KeepClear(phoneXoffset, 0);
        else if (mLastOrientation == ScreenOrientation.LandscapeRight)
            KeepClear(0, phoneXoffset);
    }
}
