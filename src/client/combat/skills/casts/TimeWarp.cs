using System.Collections;
using Common;

namespace Mirad;

/// <summary>How a cast slows, speeds or stops the game. What it did ends with it at the latest.</summary>
internal sealed class TimeWarp
{
    private TimedTask? _end;
    private int _lastTick;

    /// <param name="stopSeconds">How long a time scale of 0 lasts in the player's time, since the game's own clock stands still meanwhile.</param>
    public void Set(float scale, float stopSeconds)
    {
        Release();
        if (scale == 1) return;
        GameSpeed.Set(Holder.Cast, scale, this);
        _lastTick = Clock.Frame;
        _end = Root.coro.OrNull()?.StartTask(EndInTime(scale > 0 ? float.PositiveInfinity : Clock.UnscaledTime + stopSeconds));
    }

    public void Tick() => _lastTick = Clock.Frame;

    public void Release()
    {
        if (_end == null) return;
        _end.Stop();
        _end = null;
        GameSpeed.Set(Holder.Cast, 1, this);
    }

    // A task of its own: a cast rests while a dialogue, a cinematic or the guide pauses the world, and those need the usual speed.
    private IEnumerator EndInTime(float end)
    {
        while (Clock.UnscaledTime < end && Clock.Frame <= _lastTick + 1) yield return null;
        Release();
    }
}
