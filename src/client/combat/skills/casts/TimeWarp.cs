using Common;

namespace Mirad;

/// <summary>
/// How a cast slows, speeds or stops the game. What it did ends with it at the latest, and a stop ends in the player's time: the game's own
/// clock stands still meanwhile.
/// </summary>
internal sealed class TimeWarp
{
    private bool _warps;
    private float _stopEnds = float.PositiveInfinity;

    /// <param name="stopSeconds">How long a time scale of 0 lasts.</param>
    public void Set(float scale, float stopSeconds)
    {
        Clock.Scale = Math.Max(scale, 0);
        _warps = scale != 1;
        _stopEnds = scale > 0 ? float.PositiveInfinity : Clock.UnscaledTime + stopSeconds;
    }

    public void Tick()
    {
        if (Clock.UnscaledTime >= _stopEnds) Release();
    }

    public void Release()
    {
        if (_warps) GameTime.FrameFreeze = 0;
        _warps = false;
        _stopEnds = float.PositiveInfinity;
    }
}
