namespace Mirad;

/// <summary>Shadows with the same key are drawn as one mesh.</summary>
public sealed record KD_MeshKey(bool isStatic, Material? mat);
