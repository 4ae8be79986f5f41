/*
 * Passes on the engine clock that ignores the time scale.
 */
namespace GameUI;

/// <summary>The unscaled clock.</summary>
public sealed class TweenRealTime : Behaviour
{
    public static float time => Clock.UnscaledTime;

    public static float deltaTime => Clock.UnscaledDelta;
}
