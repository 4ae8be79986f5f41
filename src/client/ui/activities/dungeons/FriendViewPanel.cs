/*
 * Asks a dead player once whether to watch a living friend, and keeps the camera on one until the
 * revival. The sure button closes the box and hands over ChangeView, which picks the friend; the
 * cancel button only closes it. _hasAsked stays true from the question to LocalPlayerRevive.
 * SecondUpdate uses _view to tell whether a friend is being watched, and calls ChangeView again
 * when the camera's target is dead.
 */
using VeRazov;
using ZuzOzidi;

namespace Mirad;

/// <summary>Offers a dead player the camera view of a team member who is alive.</summary>
public sealed class FriendViewPanel : ActivityPanel
{
    private const string VFXPATH = "Prefabs/VFX/UI/HD/UI_duiyoushijiao";
    private const string Choice = "Panel/MessageBox/Panel/SureOrCancel/";
    private const float ViewScale = 455;
    private const int ViewOrder = 127;

    [Child("Panel/MessageBox")] private readonly GameObject m_messageBox = null!;
    [Child("Panel/MessageBox")] private readonly ClipPlayer m_animation = null!;
    [Child(Choice + "SureBtn")] private readonly Button m_sureButton = null!;
    [Child(Choice + "CancelBtn")] private readonly Button m_cancelButton = null!;
    [Child("Panel/ViewChangeInfo")] private readonly Transform m_vfxPoint = null!;

    private VFXBase? _view;
    private bool _hasAsked;

    protected override void InitBattleUI()
    {
        Captions(Choice, ("Image/title", "BranchAuto1485"), ("Cancel/Text", "BranchAuto2816"), ("Sure/Text", "BranchAuto2858"));
        m_sureButton.Clicked.Add(OnClickSure);
        m_cancelButton.Clicked.Add(OnClickCancel);
        m_messageBox.SetActive(false);
    }

    public void ShowFriendViewPanel()
    {
        // Without a living friend the flag stays false, so a later call can still open the box.
        if (_hasAsked || GetChangePlayer() == null) return;
        _hasAsked = true;
        HideOtherUI();
        OpenBox(m_animation);
    }

    /// <summary>Restores the revived player's own camera view and skills.</summary>
    public void LocalPlayerRevive()
    {
        // Nothing was asked, so there is no camera or skill panel to restore.
        if (!_hasAsked) return;
        _hasAsked = false;
        m_messageBox.SetActive(false);
        StopVFX(ref _view);
        CameraManager.Instance.SetFollowDefaultTarget(true);
        Manager.ShowUseSkillPanel();
    }

    public override bool OnESCKeyDown() => CloseByKey(m_animation, OnClickCancel);

    private static void HideOtherUI() => Manager.HideUseSkillPanel();

    private void OnClickSure() => CloseBox(m_animation, ChangeView);

    private void OnClickCancel() => CloseBox(m_animation);

    /// <summary>
    /// The first match in list order, not the nearest; null if nobody qualifies.
    /// </summary>
    private static Character? GetChangePlayer() =>
        Scene.remotePlayers.Find(player => !player.IsDead() && CombatUtils.IsFriend(Scene.localPlayer, player));

    private void ChangeView()
    {
        // The revival may have come before this callback runs, and the camera must then stay with
        // the revived player.
        if (!_hasAsked) return;
        StopVFX(ref _view);
        var mate = GetChangePlayer();
        // With no living friend left, the camera returns to the local player and no new effect
        // starts.
        CameraManager.Instance.SetCameraTarget(mate ?? Scene.localPlayer, true);
        if (mate != null) _view = PlayVFX(VFXPATH, m_vfxPoint, order: ViewOrder, scale: ViewScale);
    }

    /// <summary>Looks for another team member when this one has died, or has left and the camera is back at the dead player.</summary>
    public override void SecondUpdate()
    {
        if (_view != null && Scene.FindEntity(CameraManager.Instance.GetCameraTarget())?.IsDead() == true) ChangeView();
    }
}
