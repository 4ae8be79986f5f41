using System.Collections;
using Common;
using MapElement;
using ZuzOzidi;

namespace Mirad;

// In the quiz room players answer by standing on the O side or the X side.
public partial class GameSceneManager
{
    private const int QuizRoomRow = 3300002;
    private const float SecondsToLeaveWrongSide = 5.5f;

    private static readonly Vector3 s_sideO = new(36.335f, 12.9f, 23.219f), s_sideX = new(23.109f, 12.9f, 23.219f);

    // Stored as ids, because a new map returns the pooled effects, which are then reused.
    private uint vfxRight, vfxError, vfxTransmit;

    public DynamicBlocker? FindXoBlock(uint id) => FindSceneObject(id) as DynamicBlocker;

    public void CloseOrOpenBlock(uint id, bool isOpen)
    {
        if (FindXoBlock(id) is { } blocker) Switch(blocker, isOpen);
    }

    public void ResetBlockState(uint id) => FindXoBlock(id)?.ResetBlockState();

    /// <summary>Shows which side was right, and later the light that takes the other players away.</summary>
    public void LoadXoEffect(bool isOSure) => Root.UILoadingCoro!.StartTask(WaitForDisplayEff(isOSure));

    private IEnumerator WaitForDisplayEff(bool isOSure)
    {
        Replace(ref vfxRight, "Scenes/Fx_scene_xoroom_right");
        yield return null;
        Move(vfxRight, isOSure ? s_sideO : s_sideX);
        Replace(ref vfxError, "Scenes/Fx_scene_xoroom_wrong");
        if (vfxError == 0) yield break;
        yield return null;
        Move(vfxError, isOSure ? s_sideX : s_sideO);
        KivoUtils.WaitDo(() => ShowWayOut(isOSure), SecondsToLeaveWrongSide);
    }

    private void ShowWayOut(bool isOSure)
    {
        if (currentMapAI != EMapAI.XORoom) return;
        Replace(ref vfxTransmit, "Scenes/Fx_scene_xoroom_chuansong");
        var room = XoRoomBaseData.Get(QuizRoomRow);
        if ((isOSure ? room?.TransferEffectX : room?.TransferEffectO) is [var x, var y, var z, ..])
            Move(vfxTransmit, new(x, y, z));
    }

    private static void Replace(ref uint effect, string path)
    {
        if (effect != 0) VFXManager.Instance.Remove(effect);
        effect = VFXManager.Instance.RequireLoad<VFXffect>(path)?.id ?? 0;
        Move(effect, Vector3.Zero);
    }

    private static void Move(uint effect, Vector3 place)
    {
        if (VFXManager.Instance.Get(effect)?.transform.OrNull() is { } root) root.Position = place;
    }
}
