namespace Mirad.Engine;

/// <summary>Passed by scripts. Clips have no layers here, so both modes stop all others.</summary>
public enum PlayMode { StopSameLayer = 0, StopAll = 4 }
