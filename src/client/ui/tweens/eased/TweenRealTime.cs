namespace GameUI;

/// <summary>The clock that goes on while the game is slowed down.</summary>
public sealed class TweenRealTime : Behaviour
{
    public static float time => Clock.UnscaledTime;

    public static float deltaTime => Clock.UnscaledDelta;
}
