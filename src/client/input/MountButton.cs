namespace Mirad;

/// <summary>Mounts and dismounts. It shows on maps for riding, to players who own a mount for fights.</summary>
public sealed class MountButton(Button mount) : ControlButton(mount, ControlPadInput.ESlotType.Mount)
{
    private bool m_isOnMount;
    private bool m_isGrey;

    /// <summary>The button is allowed on this map.</summary>
    public bool isDisplay { get; private set; }

    public void CheckDisplayCondition()
    {
        var scene = GameSceneManager.Instance;
        var maps = globalSetupTextData.Get("mount_map")?.Param2;
        var allowed = scene.IsBattleFieldGuide || maps is [{ } first, ..] && first.Contains((int)scene.currentMapAI);
        isDisplay = allowed && LuaScriptManager.GetInstance().CallPushWithArrays("MountManagerNew.GetMountHaveBattle") is [long and > 0, ..];
        SetActive(isDisplay);
    }

    /// <summary>Grey, it still takes a press while on foot: the player is told why there is no riding now.</summary>
    public override bool UpdateButtonEffect(float dt)
    {
        if (GameSceneManager.Instance.localPlayer is not { } player) return false;
        if (player.IsOnMount() != m_isOnMount)
        {
            m_isOnMount = !m_isOnMount;
            SpriteLoader.SetSprite(button.Image, m_isOnMount ? "Atlas00/dismount" : "Atlas00/horse");
        }
        var grey = m_isOnMount ? player.IsUseSkilling() : player.IsBattleState || player.TransformID != 0;
        if (grey == m_isGrey) return true;
        m_isGrey = grey;
        button.Interactable = !(grey && m_isOnMount);
        if (grey) Common.KivoUtils.SetGraphicGrey(button.Image);
        else Common.KivoUtils.SetGraphicNormal(button.Image);
        return true;
    }
}
