namespace Mirad.Engine;

/// <summary>Start position and direction of particles: outwards from a sphere, up a cone, or up from a box.</summary>
public enum ParticleShape { Point, Sphere, Cone, Box }
