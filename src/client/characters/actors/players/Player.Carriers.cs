using Mirad;

namespace VeRazov;

// Shared by riding in a convoy car and riding in a parade.
public partial class Player
{
    /// <summary>Leaves whatever carries the player.</summary>
    public void ResetCarrierAction()
    {
        BreakOnConvoyCar(syncUI: false, sendMsg: true);
        if (IsMarryCruiseState()) EndCruise();
        ReleaseCarrier();
    }

    private void ReleaseCarrier()
    {
        DropSoulball();
        (m_curCarrier as Carrier)?.LoseHost();
        (m_curCarrier, m_slot) = (null, null);
        bCorrectOnceHud = false;
        m_cruiseState = EMarryCruiseState.None;
        m_carrierActionState = ECarrierActionState.None;
    }

    private void Vanish()
    {
        SetRender(false, -1);
        HUDManager.Instance.RemoveHUD(this);
        HoldStill(true);
    }

    private void Reappear()
    {
        SetRender(true, -1);
        HUDManager.Instance.AddHUD(this);
    }

    /// <summary>Disables the local player's input, or enables it again.</summary>
    private void HoldStill(bool hold)
    {
        if (IsLocalPlayer()) GameSceneManager.Instance.FreezeLocalPlayer(hold ? float.MaxValue : -1);
    }

    private void StopWalking()
    {
        m_actionController?.StopAction();
        m_stateAutomat?.RequestTransitionTo((uint)EntityState.Idle);
    }
}
