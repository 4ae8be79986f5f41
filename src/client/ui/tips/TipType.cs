namespace Mirad;

public enum TipType
{
    Normal = 0,

    /// <summary>Goes out for good when the player has seen it.</summary>
    Once = 1,
}
