using Common;

namespace Mirad;

// The map contains boxes for rain, which are all on or off together.
public sealed partial class WeatherManager
{
    private const int DefaultUpdateWeatherMaxCount = 10;

    private readonly List<WeatherBase> m_weatherEffects = new(150);
    /// <summary>The effects that still have to be tested against the camera's view.</summary>
    private readonly List<WeatherBase> m_updateWeatherEffects = new(150);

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
        m_weatherEffects.Add(effect);
        return effect;
    }

    public void EnableWeatherEffect(bool enable)
    {
        foreach (var effect in m_weatherEffects) effect.Enable(enable);
    }

    public void UpdateWeatherEffect(float dt)
    {
        if (m_weatherEffects.Count == 0) return;
        if (SceneLoader.Instance.EnableUpdataSceneBlock()) LookForSome();
        foreach (var effect in m_weatherEffects) effect.Update(dt);
    }

    /// <summary>Tests a few each frame.</summary>
    private void LookForSome()
    {
        if (m_updateWeatherEffects.Count == 0) m_updateWeatherEffects.AddRange(m_weatherEffects);
        var view = CameraManager.Instance.GetViewFrustum();
        for (var left = DefaultUpdateWeatherMaxCount; left > 0 && m_updateWeatherEffects.Count > 0; left--)
        {
            m_updateWeatherEffects[^1].UpdateView(view);
            m_updateWeatherEffects.RemoveAt(m_updateWeatherEffects.Count - 1);
        }
    }
}
