namespace VeRazov;

/// <summary>A player's progress in a wedding parade.</summary>
public enum EMarryCruiseState
{
    None = 0, MarryCruiseReady = 1, MarryCruiseInitMoving = 2, MarryCruiseIdel = 3, MarryCruiseMoving = 4, MarryCruisePause = 5,
    MarryCruiseStageEnd = 6, MarryCruiseWaitTeleport = 7, MarryCruiseWaitComplete = 8, MarryCruiseComplete = 9,
}
