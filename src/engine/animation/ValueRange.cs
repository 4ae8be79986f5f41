using System.Globalization;

namespace Mirad.Engine;

/// <summary>A random value between the two is picked for each particle.</summary>
public readonly record struct ValueRange(float Min, float Max)
{
    public static implicit operator ValueRange(float value) => new(value, value);

    public float Pick() => Dice.Range(Min, Max);

    public override string ToString() => string.Create(CultureInfo.InvariantCulture, $"{Min} … {Max}");
}
