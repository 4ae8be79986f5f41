namespace Mirad;

/// <summary>A sound of a skill; the delay is in milliseconds.</summary>
public sealed record SFXCfg(int Index = 0, string Sound = "", int Delay = 0, float speed = 0);
