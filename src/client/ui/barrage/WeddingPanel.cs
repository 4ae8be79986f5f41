namespace Mirad;

/// <summary>A panel on which guests and the couple spend money.</summary>
public abstract class WeddingPanel : ActivityPanel
{
    /// <summary>The currency that these panels show.</summary>
    protected const int Coins = 11;

    /// <summary>Ids below this are currencies, not items.</summary>
    private const int FirstItem = 100;

    // The scripts' results when checking if the player can pay.
    private const int Affordable = 1, TooDear = 2, Agreed = 4;

    protected static bool IsCouple => MarryManager.Instance.isSelfLovers();

    protected static int AsItem(int id) => id < FirstItem ? UIItem.Currencies + id : id;

    /// <summary>Lets the scripts check the player's balance and ask for confirmation if needed. Opens the shop if it is too low.</summary>
    protected void Afford(int currency, int amount, Action affordable, Action? tooDear = null) =>
        LuaCallCS.CSCallCheckCurrencyEnough(currency, amount, true, (code, _) =>
        {
            if (this == null) return;
            if (code is Affordable or Agreed) affordable();
            if (code != TooDear) return;
            tooDear?.Invoke();
            OfferRecharge();
        });

    protected static void OfferRecharge()
    {
        ShowPopup("DanMu_text6");
        OpenRechargePanel();
    }
}
