namespace Mirad.Engine;

/// <summary>The point from which sounds are heard. Of several, the one that was enabled last counts.</summary>
public sealed class SoundListener : Behaviour
{
    public static SoundListener? Active => Stage.Current.Listeners is [.., var last] ? last : null;

    /// <summary>Volume of everything.</summary>
    public static float Volume { get; set; } = 1;

    protected override void OnEnabled() => Stage.Current.Listeners.Add(this);

    protected override void OnDisabled() => Stage.Current.Listeners.Remove(this);
}
