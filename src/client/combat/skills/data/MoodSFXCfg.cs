namespace Mirad;

/// <summary>Voice lines with their chances in percent. The first one whose roll succeeds is played.</summary>
public sealed record MoodSFXCfg(List<string> Sound, List<int> Radom);
