/*
 * Names the basic shapes; the explicit numbers pin each value.
 */
namespace Mirad.Engine;

public enum PrimitiveShape { Sphere = 0, Capsule = 1, Cylinder = 2, Cube = 3, Plane = 4, Quad = 5 }
