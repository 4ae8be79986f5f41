namespace Mirad.Maths;

/// <summary>The tangents are slopes, in value per unit of time.</summary>
public record struct CurveKey(float Time, float Value, float InTangent = 0f, float OutTangent = 0f);
