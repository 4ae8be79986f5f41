namespace Mirad.Engine;

/// <summary>Scripts name one of these when they play a clip. Clips have no layers here, so both stop all others.</summary>
public enum PlayMode { StopSameLayer = 0, StopAll = 4 }
