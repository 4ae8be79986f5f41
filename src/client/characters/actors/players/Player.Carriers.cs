using Mirad;

namespace VeRazov;

// Shared by riding in a convoy car and riding in a parade.
public partial class Player
{
    /// <summary>How the player gets to what carries it, and sits there, until it has left.</summary>
    private struct Ride
    {
        public ECarrierActionState Action;
        public CarrierSoulball? Soulball;
        public bool CorrectOnceHud;
        public EMarryCruiseState Cruise;
        public Transform? Seat;
    }

    private Ride _ride;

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
        (CurrentCarrier as Carrier)?.LoseHost();
        SetCarrier(null);
        _ride = new();
    }

    private void Vanish()
    {
        SetRender(false, -1);
        HUDManager.Instance.RemoveHUD(this);
        FreezeAboard(true);
    }

    private void Reappear()
    {
        SyncRenderSelfLOD();
        HUDManager.Instance.AddHUD(this);
    }

    /// <summary>Disables the local player's input, or enables it again.</summary>
    private void FreezeAboard(bool hold)
    {
        if (IsLocalPlayer()) GameSceneManager.Instance.FreezeLocalPlayer(Holder.Carrier, hold);
    }

    /// <summary>In a car of its own or of its parade, or on the way there.</summary>
    internal bool IsAboard => IsOnConvoyCar() || _ride.Cruise is not (EMarryCruiseState.None or EMarryCruiseState.MarryCruiseWaitComplete);

    private void StopWalking()
    {
        m_actionController?.StopAction();
        m_stateAutomat?.RequestTransitionTo((uint)EntityState.Idle);
    }
}
