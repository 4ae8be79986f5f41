using Mirad;
using Mirad.Engine;
using ZuzOzidi;

namespace VeRazov;

/// <summary>The local player's command queue. The player's own input comes before it.</summary>
public partial class PlayerController(LocalPlayer host) : QActionCmdController(host)
{
    /// <summary>The effect that marks the selected character; 0 for none.</summary>
    public static uint selectedVfxId;

    /// <summary>Marks a character as the selected one.</summary>
    public static void Mark(Character selected, bool friend)
    {
        Unmark();
        selectedVfxId = selected.PlayVFX(friend ? "Common/scene_luquan" : "Common/scene_hongquan", true, selected.transform);
    }

    public static void Unmark()
    {
        if (selectedVfxId != 0) VFXManager.Instance.Remove(selectedVfxId);
        selectedVfxId = 0;
    }
}
