/*
 * Callbacks of the effects; the unit of the float depends on the effect, such as frames so far or
 * seconds left.
 */
namespace VisualEffect.PostProcessing;

public delegate void VisualEffectAction();

public delegate void VisualEffectActionPerFrame(float time);
