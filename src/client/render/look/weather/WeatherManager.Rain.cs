/*
 * Keeps the rain and splash effects of the current map in one list, switches them together and
 * moves them. Effects join the list disabled and stay so until EnableWeatherEffect turns the whole
 * list on. An update first tests some boxes against the camera's view, which sets their layer, and
 * then updates the whole list; effects on the hidden layer skip their own step.
 */
using Common;

namespace Mirad;

// The map contains boxes for rain, which are all on or off together.
public sealed partial class WeatherManager
{
    private const int DefaultUpdateWeatherMaxCount = 10;

    private sealed partial class Shown
    {
        public readonly List<WeatherBase> Rains = [];
        /// <summary>Those that still have to be tested against the camera's view.</summary>
        public readonly List<WeatherBase> Untested = [];
    }

    public Rain CreateRain(Transform transform, string meshPath, float height, float fallingSpeed, Vector3 rangeCenter, Vector3 rangeSize)
    {
        var rain = new Rain();
        rain.Start(transform, meshPath, height, fallingSpeed);
        return Add(rain, rangeCenter, rangeSize);
    }

    public RainDrop CreateRainDrop(Transform transform, string meshPath, Vector3 rangeCenter, Vector3 rangeSize)
    {
        var splashes = new RainDrop();
        splashes.Start(transform, meshPath);
        return Add(splashes, rangeCenter, rangeSize);
    }

    private T Add<T>(T effect, Vector3 rangeCenter, Vector3 rangeSize) where T : WeatherBase
    {
        effect.SetAABBBox(rangeCenter, rangeSize);
        effect.Enable(false);
        _now.Rains.Add(effect);
        return effect;
    }

    public void EnableWeatherEffect(bool enable)
    {
        foreach (var effect in _now.Rains) effect.Enable(enable);
    }

    public void UpdateWeatherEffect(float dt)
    {
        if (_now.Rains.Count == 0) return;
        LookForSome();
        foreach (var effect in _now.Rains) effect.Update(dt);
    }

    /// <summary>Tests a few each frame.</summary>
    private void LookForSome()
    {
        // A new round starts only when the last one is finished, so an effect added meanwhile
        // waits for the next. With 25 effects a round takes three updates: 10, 10 and 5.
        if (_now.Untested.Count == 0) _now.Untested.AddRange(_now.Rains);
        var view = CameraManager.Instance.GetViewFrustum();
        for (var left = DefaultUpdateWeatherMaxCount; left > 0 && _now.Untested.Count > 0; left--)
        {
            _now.Untested[^1].UpdateView(view);
            // Removing from the end shifts no other entries.
            _now.Untested.RemoveAt(_now.Untested.Count - 1);
        }
    }
}
