using Mirad;

namespace ZuzOzidi.VFX;

/// <summary>Keeps the number of effects on characters within what the frame rate allows.</summary>
public static partial class VFXHelper
{
    public static void VFXLimitUpdate(float deltaTime) => Unbuilt.Report();
    public static void RemoveEntityVfx(VFXBase effect) => Unbuilt.Report();
    public static List<VFXBase> EntityVfxs { get; } = [];
}
