/*
 * Tells the users of the animated-model base class which kind they hold.
 */
namespace Mirad;

public enum VariedModelType { None = 0, Wing = 1, GodWeapon = 2 }
