namespace Mirad.Engine;

/// <summary>The ears. The one that was switched on last is heard with.</summary>
public sealed class SoundListener : Behaviour
{
    public static SoundListener? Active => Stage.Current.Listeners is [.., var last] ? last : null;

    /// <summary>Volume of everything.</summary>
    public static float Volume { get; set; } = 1;

    protected override void OnEnabled() => Stage.Current.Listeners.Add(this);

    protected override void OnDisabled() => Stage.Current.Listeners.Remove(this);
}
