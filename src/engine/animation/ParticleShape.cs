namespace Mirad.Engine;

/// <summary>Where particles begin and where they fly: out of a ball, up a cone, or up from a box.</summary>
public enum ParticleShape { Point, Sphere, Cone, Box }
