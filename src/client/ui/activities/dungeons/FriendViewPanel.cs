using VeRazov;

namespace Mirad;

/// <summary>Offers a dead player to watch through the eyes of a team-mate who still fights.</summary>
public sealed class FriendViewPanel : ActivityPanel
{
    private const string VFXPATH = "Prefabs/VFX/UI/HD/UI_duiyoushijiao";
    private const string Choice = "Panel/MessageBox/Panel/SureOrCancel/";
    private const float ViewScale = 455;

    [Child("Panel/MessageBox")] private readonly ClipPlayer m_animation = null!;
    [Child(Choice + "SureBtn")] private readonly Button m_sureButton = null!;
    [Child(Choice + "CancelBtn")] private readonly Button m_cancelButton = null!;
    [Child("Panel/ViewChangeInfo")] private readonly Transform m_vfxPoint = null!;

    protected override void InitBattleUI()
    {
        Captions(Choice, ("Image/title", "BranchAuto1485"), ("Cancel/Text", "BranchAuto2816"), ("Sure/Text", "BranchAuto2858"));
        m_sureButton.Clicked.Add(() => CloseBox(m_animation, ChangeView));
        m_cancelButton.Clicked.Add(() => CloseBox(m_animation));
        m_animation.Show(false);
    }

    public void ShowFriendViewPanel()
    {
        if (GetChangePlayer() == null) return;
        Manager.HideUseSkillPanel();
        OpenBox(m_animation);
    }

    private static Character? GetChangePlayer() => Scene.remotePlayers.Find(player => !player.IsDead() && CombatUtils.IsFriend(Scene.localPlayer, player));

    private void ChangeView()
    {
        if (GetChangePlayer() is not { } mate) return;
        CameraManager.Instance.SetCameraTarget(mate, true);
        PlayVFX(VFXPATH, m_vfxPoint, scale: ViewScale);
    }
}
