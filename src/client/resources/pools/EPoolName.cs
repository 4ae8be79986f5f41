namespace Mirad;

/// <summary>The pools of effects and of models. They are found by these names.</summary>
public enum EPoolName { VFX, Scene }
