namespace Mirad.Engine;

/// <summary>What a clip does at its end. The numbers stand in data files.</summary>
public enum WrapMode { Default = 0, Once = 1, Clamp = 1, Loop = 2, PingPong = 4, ClampForever = 8 }
