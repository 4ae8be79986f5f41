namespace Mirad;

/// <summary>The names of the pools of effects and models.</summary>
public enum EPoolName { VFX, Scene }
