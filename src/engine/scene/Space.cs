/*
 * Chooses between the world's axes and the object's own ones.
 */
namespace Mirad.Engine;

public enum Space { World = 0, Self = 1 }
