namespace Mirad.Engine;

/// <summary>A recorded movement: curves for places in a tree and for fields of their components.</summary>
public sealed class Clip : EngineObject
{
    /// <summary>In seconds.</summary>
    public float Length { get; set; }

    public WrapMode Wrap { get; set; }
}
