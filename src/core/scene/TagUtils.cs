/*
 * Holds tag names as constants, which are compiled into their callers, so changing one requires
 * rebuilding those.
 */
namespace Mirad;

/// <summary>The tags of scene objects.</summary>
public static class TagUtils
{
    public const string Untagged = "Untagged";
    public const string UI_Item = "UI_Item";
    public const string UI_ClickEffect = "UI_ClickEffect";
    public const string VFX = "VFX";
    public const string GuidePanle = "GuidePanle";
}
