/*
 * Numbers the elements from 1, so an unset field reads None.
 */
namespace Mirad;

public enum RelicElementType { None = 0, Fire = 1, Water = 2, Thunder = 3, Soil = 4 }
