/*
 * Shows one kill at a time: KillPlayer fills the panel at once if it is hidden and otherwise
 * queues the name, and UpdateUI hides the panel when its time is up and takes the next name. The
 * panel's active state thus serves as the busy flag.
 */
using ZuzOzidi;

namespace Mirad;

/// <summary>Announces the players that the local player has killed, one after the other.</summary>
public sealed class KillPlayerPanel : ActivityPanel
{
    private const float Seconds = 1.5f;

    [Child("Panel")] private readonly GameObject m_panel = null!;
    [Child("Panel/kuang/BG/FX")] private readonly Transform vfxParent = null!;
    [Child("Panel/Image/Text")] private readonly Text m_playerName = null!;

    private readonly Queue<string> m_cachePlayer = [];
    private VFXBase? VFX;
    private float m_countDown;

    protected override void InitBattleUI()
    {
        LetFingersThrough();
        m_panel.SetActive(false);
    }

    public void KillPlayer(string name)
    {
        if (m_panel.ActiveSelf)
        {
            m_cachePlayer.Enqueue(name);
            return;
        }
        m_playerName.Value = Format("BranchAuto1465", name);
        m_panel.SetActive(true);
        StopVFX(ref VFX);
        VFX = PlayVFX("Prefabs/VFX/UI/Fx_ui_jisha", vfxParent);
        SFXManager.Instance.Play2DSound("Sounds/UI/UI_zhansha");
        m_countDown = Seconds;
    }

    public override void UpdateUI(float time)
    {
        if (m_countDown <= 0 || (m_countDown -= time) > 0) return;
        // Must come before the next KillPlayer call, which would otherwise put the name back into
        // the queue.
        m_panel.SetActive(false);
        if (m_cachePlayer.TryDequeue(out var next)) KillPlayer(next);
    }
}
