using VeRazov;

namespace Mirad;

/// <summary>A player's body with equipment, created for a cinematic.</summary>
public sealed class CinematicPlayer : GeneralPlayer
{
    public bool IsLoopCinematic { get; set; }

    public override bool IsCinematicObject() => true;
    public override bool PlayBirthEffect() => false;
}
