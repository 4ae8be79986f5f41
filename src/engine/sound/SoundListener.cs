namespace Mirad.Engine;

/// <summary>The position from which sounds are heard. The one enabled last is used.</summary>
public sealed class SoundListener : Behaviour
{
    public static SoundListener? Active => Stage.Current.Listeners is [.., var last] ? last : null;

    /// <summary>Master volume.</summary>
    public static float Volume { get; set; } = 1;

    protected override void OnEnabled() => Stage.Current.Listeners.Add(this);

    protected override void OnDisabled() => Stage.Current.Listeners.Remove(this);
}
