/*
 * Lets a dead player pay for revival, by the cost button or automatically. AddCostRev binds the
 * button to Pay, while CheckNeedAutoRev, run at a death and again some seconds after a refusal,
 * tries the way on the spot through AotuCostRev. Both ask through ConfirmPayment and end in
 * Revive, which sends no second request while one is awaited. While the question in
 * _automaticPayment is pending, the countdown to the free revival stands still. If the automatic
 * payment can't be made, its setting is switched off.
 */
namespace Mirad;

// Paid revival: by a button, or automatically if the player has enabled that.
public sealed partial class LocalDeadPanel
{
    private const int PaysWithMoney = 2;
    private const string costText1 = "RevPoint6", costText2 = "RevPoint7";

    [Child(Site + "btnGroup/costBtn")] private readonly Button m_CostBtn = null!;
    [Child(Site + "btnGroup/costBtn/Text")] private readonly Text _costLabel = null!;
    [Child(Site + "btnGroup/costBtn/cost/value")] private readonly Text m_CostText = null!;
    [Child(Site + "btnGroup/costBtn/cost/value/icon")] private readonly RawImage m_costImg = null!;
    [Child(Site + "ComUI_choiceLabel")] private readonly GameObject m_autoRecToggle = null!;
    [Child(Site + "ComUI_choiceLabel")] private readonly Toggle m_autoRecToggleIns = null!;
    [Child(Site + "ComUI_choiceLabel/Text")] private readonly Text _toggleLabel = null!;

    /// <summary>The only type of revival that may be paid for without confirmation.</summary>
    private static ReviveData? PaidOnTheSpot => WaysOf(ReviveWay.Pay).FirstOrDefault(static way => way.RevivePointType == OnTheSpot);

    /// <summary>
    /// Null until the first question and kept after the answer, so IsPending decides and not the
    /// mere presence of a value.
    /// </summary>
    private Question? _automaticPayment;

    /// <summary>The free revival waits for the answer.</summary>
    private bool IsAskedToPay => _automaticPayment is { IsPending: true };

    /// <summary>Called when the player's balance has changed.</summary>
    public void RefreshCost()
    {
        // All paid ways share one button, so the last one in the map's list determines its label,
        // price and action.
        foreach (var way in WaysOf(ReviveWay.Pay)) AddCostRev(way);
    }

    public void AutoRecToggle(bool isOn) => m_autoRecToggleIns.On = isOn;

    /// <summary>The price, which increases with each paid revival.</summary>
    public static int GetCostReviveCoinNum(ReviveData cfg)
    {
        if (cfg.AddConsume is [_, _, var column, ..])
        {
            using var counts = LuaConfigManager.Instance.GetCfg("VariantDataSetInfo");
            // The row is the number of the coming paid revival: after 3 paid ones it is row 4, and
            // a missing count converts to 0 and gives row 1. Past the end of the table, the row
            // named by MaxTime in row 1 applies, so the price stops rising.
            var step = ReviveAddData.Get(1 + Convert.ToInt32(counts?["costReviveNum"])) ?? ReviveAddData.Get(ReviveAddData.Get(1)?.MaxTime ?? 0);
            if (step != null) return column == 2 ? step.ReviveAdd2 : step.ReviveAdd1;
        }
        // The fixed price, used if the way has no rising price or no row was found; 0 if no price
        // is listed.
        return cfg.ReviveConsume is [_, _, var price, ..] ? price : 0;
    }

    private void AddCostRev(ReviveData cfg)
    {
        _costLabel.Value = Text(cfg.RevivePointType == OnTheSpot ? costText1 : costText2);
        // This runs again whenever the balance changes; without clearing, one click would call Pay
        // several times.
        m_CostBtn.Clicked.Clear();
        m_CostBtn.Clicked.Add(() => Pay(cfg));
        m_CostText.GameObject.SetActive(cfg.ReviveConsume is { Count: > 0 });
        if (cfg.ReviveConsume is not [var kind, var currency, ..]) return;
        // The two kinds number their icons differently: money needs the offset UIItem.Currencies,
        // anything else uses its ID directly.
        SetTextureToArray(m_costImg, kind == PaysWithMoney ? currency + UIItem.Currencies : currency);
        var price = GetCostReviveCoinNum(cfg);
        m_CostText.Value = ScriptTables.Ask("CW", CheckCurrencyEnough(currency, price) ? "WGreen" : "WRed", $"{price}", $"{price}");
    }

    private void Pay(ReviveData cfg)
    {
        // Worked out again at the click, since the balance and the price may have changed since
        // the button was drawn.
        var (currency, price) = (CurrencyOf(cfg), GetCostReviveCoinNum(cfg));
        if (CheckCurrencyEnough(currency, price))
        {
            ConfirmPayment(GetCostNum(currency, price), () => Revive(cfg.ID));
            return;
        }
        // The player can't pay, so the ways to obtain the currency are shown, and automatic
        // payment ends as well.
        ScriptTables.Tell("GetItemWayManger", "show", currency);
        ScriptTables.Tell("GetItemWayManger", "BackToLocalDeadPanel");
        DisableAutomaticPayment();
    }

    /// <summary>True if the revival was paid without the panel. A player who is asked may decline, and then needs the other ways.</summary>
    private bool CheckNeedAutoRev()
    {
        // Stops if there is no paid way on the spot, or if neither the player's setting nor the
        // script asks for automatic revival.
        if (PaidOnTheSpot is not { } way || !GameSettingManager.Instance.AutomaticResurrection && !CallScriptBool("AiFridayHost.AutoRebornCS"))
            return false;
        if (!AotuCostRev(way, out var hasPaid)) DisableAutomaticPayment();
        // Still false while the question is open. LocalPlayerDead then fills the panel with a
        // countdown of at least 1 second, so that the free revival can't start before the answer.
        return hasPaid;
    }

    /// <returns>True if the player can pay.</returns>
    private bool AotuCostRev(ReviveData cfg, out bool hasPaid)
    {
        // A local function can't capture an out parameter, so Paid sets isPaid, which is copied to
        // hasPaid at the end. An answer that arrives after the return no longer reaches the
        // caller.
        var isPaid = hasPaid = false;
        var (currency, price) = (CurrencyOf(cfg), GetCostReviveCoinNum(cfg));
        if (!CheckCurrencyEnough(currency, price)) return false;
        // For a hosted player, 0 allows the payment without the further consent of CostZSCS.
        var unbound = GetCostNum(currency, price);
        // While the scripts play for an absent player, nobody can answer a question.
        if (!CallScriptBool("AiFridayMgr.IsHostedInt")) _automaticPayment = ConfirmPayment(unbound, Paid);
        else if (CallScriptBool("AiFridayHost.AutoRebornCS") && (unbound == 0 || CallScriptBool("AiFridayMgr.CostZSCS"))) Paid();
        else return false;
        hasPaid = isPaid;
        return true;

        void Paid()
        {
            // Revive returns false if a request is already awaited or the player is alive again;
            // then no price is announced.
            isPaid = Revive(cfg.ID);
            if (isPaid) LuaConfigManager.Instance.ShowPopupText(LuaCallCS.String1("zdfh_desc04", price));
        }
    }

    private static void OnClickAutoRecToggle(bool isOn)
    {
        if (!isOn)
        {
            DisableAutomaticPayment();
            return;
        }
        // Shows the currency and the current price to a player who switches this on; the setting
        // is stored even if this map has no such way.
        if (PaidOnTheSpot is { } way)
            ScriptTables.Tell("CommonUI", "OpenAutoRecToggle", CurrencyOf(way), GetCostReviveCoinNum(way));
        ScriptTables.Tell("GameSettingData", "SetDoAutomaticResurrection");
    }

    private static void DisableAutomaticPayment() => ScriptTables.Tell("GameSettingData", "SetNotAutomaticResurrection");

    /// <summary>
    /// The currency is the second entry; 0 stands for a missing or shorter list.
    /// </summary>
    private static int CurrencyOf(ReviveData way) => way.ReviveConsume?.ElementAtOrDefault(1) ?? 0;

    private static bool CallScriptBool(string question) => LuaScriptManager.GetInstance().CallPushBInt(question) == 1;
}
