namespace Mirad;

/// <summary>Voices of which one may be heard: the first whose chance in percent comes true.</summary>
public sealed record MoodSFXCfg(List<string> Sound, List<int> Radom);
