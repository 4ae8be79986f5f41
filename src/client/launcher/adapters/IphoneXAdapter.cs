namespace Mirad;

/// <summary>Stretches something that was made to fill 16:9 over a wider screen.</summary>
public sealed class IphoneXAdapter : Behaviour
{
    /// <summary>It fits itself some other way.</summary>
    public bool isAdjustBy18_9;

    /// <summary>How much wider than 16:9 the screen is, as a change of scale.</summary>
    internal static Vector3 Stretch => new(Launcher.Launcher.isFullScree ? Launcher.Launcher.adjustor - 1 : 0, 0, 0);

    protected override void OnCreated()
    {
        if (!isAdjustBy18_9) Transform.LocalScale += Stretch;
    }
}
