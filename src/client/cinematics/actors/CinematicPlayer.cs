using VeRazov;

namespace Mirad;

/// <summary>A player's body in a suit of equipment, made for a film.</summary>
public sealed class CinematicPlayer : GeneralPlayer
{
    public bool IsLoopCinematic { get; set; }

    public override bool IsCinematicObject() => true;
    public override bool PlayBirthEffect() => false;
}
