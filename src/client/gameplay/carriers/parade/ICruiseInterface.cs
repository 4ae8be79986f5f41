namespace VeRazov;

/// <summary>Something that takes part in a parade. Distances are in metres along the stage's route.</summary>
public interface ICruiseInterface
{
    void SetCruiseState(EMarryCruiseState state);
    EMarryCruiseState GetCruiseState();

    /// <summary>Relative to the first car, so negative for those behind it.</summary>
    float GetFollowDistance();

    float GetCurrentDistance();
    void SetSpeedScale(float scale);
    void SetCurrentDistance(float targetDistance);
}
