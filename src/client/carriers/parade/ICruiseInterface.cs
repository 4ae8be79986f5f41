namespace VeRazov;

/// <summary>What a parade needs of those who go in it. Distances are metres along the stage's route.</summary>
public interface ICruiseInterface
{
    void SetCruiseState(EMarryCruiseState state);
    EMarryCruiseState GetCruiseState();

    /// <summary>Ahead of the first car, so less than 0 for those that follow.</summary>
    float GetFollowDistance();

    float GetCurrentDistance();
    void SetSpeedScale(float scale);
    void SetCurrentDistance(float targetDistance);
}
