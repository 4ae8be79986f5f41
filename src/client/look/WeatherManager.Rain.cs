using Common;

namespace Mirad;

// Rain stands in boxes that the map has placed. All of them are on or off together.
public sealed partial class WeatherManager
{
    private const int DefaultUpdateWeatherMaxCount = 10;

    private readonly List<WeatherBase> m_weatherEffects = new(150);
    /// <summary>Those that have yet to be looked for in the camera's view.</summary>
    private readonly List<WeatherBase> m_updateWeatherEffects = new(150);

    public Rain CreateRain(Transform parent, string mesh, float height, float speed, Bounds box) => Add(new Rain(parent, mesh, height, speed, box));

    public RainDrop CreateRainDrop(Transform parent, string mesh, Bounds box) => Add(new RainDrop(parent, mesh, box));

    private T Add<T>(T effect) where T : WeatherBase
    {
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

    /// <summary>A few in each frame.</summary>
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
