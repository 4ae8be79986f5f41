namespace VeRazov;

/// <summary>How a character died.</summary>
public sealed class DeadInfo;
