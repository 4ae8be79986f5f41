using Common;

namespace Mirad;

/// <summary>Mounts and dismounts. Shown on maps where riding is possible, to players with a mount for fights.</summary>
public sealed class MountButton(Button mount, ControlPadInput.ESlotType type) : ControlButton(mount, type)
{
    private readonly Image m_image = mount.Image!;
    private bool m_isDisplay, m_isGrey;
    private bool m_isOnMount = true, m_isInteractable = true;

    /// <summary>The button is allowed on this map.</summary>
    public bool isDisplay { get => m_isDisplay; set => m_isDisplay = value; }

    public void CheckDisplayCondition()
    {
        var scene = GameSceneManager.Instance;
        var maps = globalSetupTextData.Get("mount_map")?.Param2;
        var allowed = scene.IsBattleFieldGuide || maps is [{ } first, ..] && first.Contains((int)scene.currentMapAI);
        m_isDisplay = allowed && LuaScriptManager.GetInstance().CallPushWithArrays("MountManagerNew.GetMountHaveBattle") is [long and > 0, ..];
        SetActive(m_isDisplay);
    }

    /// <param name="show">If true, it is only shown where it is allowed.</param>
    public void MountButtonSetActive(bool show)
    {
        if (show) CheckDisplayCondition();
        else SetActive(false);
    }

    /// <summary>Even when grey it can be pressed while on foot, to show the player why riding isn't possible.</summary>
    public override bool UpdateButtonEffect()
    {
        if (GameSceneManager.Instance.localPlayer is not { } player) return true;
        if (player.IsOnMount() != m_isOnMount) SetMountState(!m_isOnMount);
        var grey = m_isOnMount ? player.IsUseSkilling() : player.IsBattleState || player.TransformID != 0;
        var interactable = !(grey && m_isOnMount);
        if (grey != m_isGrey || interactable != m_isInteractable) SetImageState(grey, interactable);
        return true;
    }

    public void SetMountState(bool isOnMount)
    {
        m_isOnMount = isOnMount;
        SpriteLoader.SetSprite(m_image, isOnMount ? "Atlas03/03_btn_XiaChe" : "Atlas03/03_btn_ShangMa");
    }

    public void SetImageState(bool grey, bool interactable)
    {
        (m_isGrey, m_isInteractable) = (grey, interactable);
        m_uiButton.Interactable = interactable;
        if (grey) KivoUtils.SetGraphicGrey(m_image);
        else KivoUtils.SetGraphicNormal(m_image);
    }
}
