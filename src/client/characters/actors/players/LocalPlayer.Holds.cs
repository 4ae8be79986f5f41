using Mirad;

namespace VeRazov;

// What takes the player out of the user's hands.
public partial class LocalPlayer
{
    /// <summary>While somebody holds it, the player doesn't act.</summary>
    public Hold ActionHold { get; private set; } = new();

    /// <summary>While somebody holds it, the user's input is ignored. The player still does what the game orders.</summary>
    public Hold InputHold { get; private set; } = new();

    public override void SetActive(bool actived) => base.SetActive(actived && !ActionHold.IsHeld);

    public void HoldStill(Holder who, bool holds)
    {
        ActionHold.Set(who, holds);
        SetActive(!holds);
    }

    /// <summary>The player is kept across maps, but nothing that has held it on the last one.</summary>
    public void EndHolds() => (ActionHold, InputHold) = (new(), new());
}
