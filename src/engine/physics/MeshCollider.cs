namespace Mirad.Engine;

/// <summary>The triangles of a mesh, for ground and walls. Only rays meet it.</summary>
public sealed class MeshCollider : Collider;
