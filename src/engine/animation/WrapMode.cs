namespace Mirad.Engine;

/// <summary>What a clip does at its end. Data files use the numbers.</summary>
public enum WrapMode { Default = 0, Once = 1, Clamp = 1, Loop = 2, PingPong = 4, ClampForever = 8 }
