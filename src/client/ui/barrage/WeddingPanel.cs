namespace Mirad;

/// <summary>A panel on which guests and couple spend money.</summary>
public abstract class WeddingPanel : ActivityPanel
{
    /// <summary>The currency whose balance these panels show.</summary>
    protected const int Coins = 11;

    /// <summary>An id below this is a type of currency, not an item.</summary>
    private const int FirstItem = 100;

    // What the scripts answer when they are asked whether the player can pay.
    private const int Affordable = 1, TooDear = 2, Agreed = 4;

    protected static bool IsCouple => MarryManager.Instance.isSelfLovers();

    protected static int AsItem(int id) => id < FirstItem ? UIItem.Currencies + id : id;

    /// <summary>Has the scripts check the player's money and ask for consent if needed. With too little money, the shop opens.</summary>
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
        Tell("DanMu_text6");
        OpenRechargePanel();
    }
}
