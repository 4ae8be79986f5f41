/*
 * Offers a dead player the ways to revive that the map's ReviveID list names, and sends the chosen
 * one to the server. LocalPlayerDead counts the death, tries the automatic payment, and otherwise
 * fills the panel through SetPanelInfo and opens it. From then on SecondUpdate runs the countdown,
 * the buttons send their own way, and RefreshCost rewrites the price. Revive only sends a request;
 * LocalPlayerReborn closes the panel and stops the countdown. The death counts are static and kept
 * by map, because the waiting time depends on them.
 */
namespace Mirad;

/// <summary>Who has killed the player, and the ways back: waiting, paying, or simply standing up, whatever the map offers.</summary>
public sealed class LocalDeadPanel : BattleUIScene
{
    private const string Site = "Panel/Panel/bgBox/PanelSite/";
    /// <summary>
    /// OnTheSpot and AtTheNextPlace are values of RevivePointType, PaysWithMoney is one of the
    /// first entry in ReviveConsume. Money has its picture under an item id counted from
    /// FirstMoneyItem: currency 3 uses item 1003.
    /// </summary>
    private const int OnTheSpot = 2, AtTheNextPlace = 4, PaysWithMoney = 2, FirstMoneyItem = 1000;

    /// <summary>
    /// The numbers are matched against ReviveType in the map's data, so they can't be renumbered
    /// here alone. SetPanelInfo passes over a type that isn't listed.
    /// </summary>
    private enum ReviveWay { Wait = 1, Pay = 2, Plain = 3 }

    // Deaths count for as long as the client runs, also when the map is left.
    private static readonly Dictionary<int, ReviveCount> s_counts = [];

    [Child("Panel")] private readonly ClipPlayer m_animation = null!;
    [Child("Panel/Panel/Text")] private readonly Text _title = null!;
    [Child("Panel/Panel/quitBtn")] private readonly Button m_closeBtn = null!;
    [Child(Site + "killer")] private readonly Text m_killerText = null!;
    [Child(Site + "Auto")] private readonly GameObject _wait = null!;
    [Child(Site + "Auto/PiLao")] private readonly Text m_piLaoText = null!;
    [Child(Site + "Auto/Number")] private readonly Text m_CountDownText = null!;
    [Child(Site + "Auto/des")] private readonly Text m_Des = null!;
    [Child(Site + "btnGroup")] private readonly GameObject m_btnGroup = null!;
    [Child(Site + "noBtnDes")] private readonly GameObject m_noBtnDes = null!;
    [Child(Site + "noBtnDes/ComUI_text_tips")] private readonly Text _noButtonText = null!;
    [Child(Site + "btnGroup/normalBtn")] private readonly Button m_normalBtn = null!;
    [Child(Site + "btnGroup/normalBtn/Text")] private readonly Text _normalLabel = null!;
    [Child(Site + "btnGroup/costBtn")] private readonly Button m_CostBtn = null!;
    [Child(Site + "btnGroup/costBtn/Text")] private readonly Text _costLabel = null!;
    [Child(Site + "btnGroup/costBtn/cost/value")] private readonly Text m_CostText = null!;
    [Child(Site + "btnGroup/costBtn/cost/value/icon")] private readonly RawImage m_costImg = null!;
    [Child(Site + "ComUI_choiceLabel")] private readonly Toggle m_autoRecToggleIns = null!;
    [Child(Site + "ComUI_choiceLabel/Text")] private readonly Text _toggleLabel = null!;

    /// <summary>
    /// Seconds left, 0 when no countdown runs. Closing the panel with its button doesn't stop it,
    /// so the wait still ends in a request.
    /// </summary>
    private int m_countDownTime;
    private int m_timeId, m_normalId;

    private static double Now => LuaScriptManager.GetInstance().serverTime;
    /// <summary>
    /// Evaluated anew at each use, so it follows the current map. Without map data it is empty, and
    /// OfType drops the nulls of ids that have no row.
    /// </summary>
    private static IEnumerable<ReviveData> Ways => (GameSceneManager.Instance.mapsettingData?.ReviveID ?? []).Select(ReviveData.Get).OfType<ReviveData>();
    private bool IsOpen => m_animation.GameObject.ActiveSelf;

    protected override void InitBattleUI()
    {
        _title.Value = Text("BranchAuto2814");
        _noButtonText.Value = Text("BranchAuto2815");
        _normalLabel.Value = Text("RevPoint5");
        _toggleLabel.Value = Text("zdfh_desc01");
        m_autoRecToggleIns.Changed.Add(OnClickAutoRecToggle);
        // m_normalId is read at the click, so this one handler serves whichever way SetPanelInfo
        // has stored last.
        m_normalBtn.Clicked.Add(() => Revive(m_normalId));
        m_closeBtn.Clicked.Add(CloseDeadPanel);
        m_animation.GameObject.SetActive(false);
    }

    public void LocalPlayerDead()
    {
        // Has to come first: AddTimeRev reads the count, and a death that returns early below must
        // be counted too.
        CountDeath();
        // && binds before ||: an open panel with a running countdown is left as it is, and payment
        // isn't even tried.
        if (IsOpen && m_countDownTime >= 1 || PaysByItself()) return;
        if (!SetPanelInfo()) OpenDeadPanel();
    }

    /// <summary>Also from the button that the closed panel leaves behind.</summary>
    public void OpenDeadPanel()
    {
        if (IsOpen) return;
        BattleUIManager.Instance.ShowRebornButton(false);
        m_animation.GameObject.SetActive(true);
        PlayAnimation(m_animation, PanelShow, false, force: true);
        SFXManager.Instance.Play2DSound("*juqingbenshibai");
    }

    public void LocalPlayerReborn()
    {
        CloseDeadPanel();
        // Otherwise SecondUpdate would count on and request a revival for a player who already
        // stands.
        m_countDownTime = 0;
        // Must follow CloseDeadPanel, which shows this button when it closes an open panel.
        BattleUIManager.Instance.ShowRebornButton(false);
    }

    /// <summary>The player's money has changed.</summary>
    public void RefreshCost()
    {
        foreach (var way in Ways)
        {
            if (way.ReviveType == (int)ReviveWay.Pay) AddCostRev(way);
        }
    }

    public override void SecondUpdate()
    {
        if (m_countDownTime < 1) return;
        // Lowered before it is written: from 2 the player sees 1, then 0, and the request goes out
        // together with the 0. The check above then keeps it from being sent again.
        m_CountDownText.Value = $"{--m_countDownTime}";
        if (m_countDownTime == 0) Revive(m_timeId);
    }

    private void CloseDeadPanel()
    {
        if (!IsOpen) return;
        BattleUIManager.Instance.ShowRebornButton(true);
        PlayAnimation(m_animation, PanelShow, true, () => m_animation.GameObject.SetActive(false), force: true);
    }

    private static void CountDeath()
    {
        var map = GameSceneManager.Instance.mapId;
        // The largest third entry among the ways, so 300 and 600 give 600. Shorter or missing
        // lists count as 0, and DefaultIfEmpty keeps Max from throwing on a map without ways.
        var window = Ways.Select(way => way.DeathAddReviveTime is [_, _, var seconds, ..] ? seconds : 0).DefaultIfEmpty().Max();
        s_counts[map] = s_counts.GetValueOrDefault(map).Died(Now, window);
    }

    /// <summary>Fills the panel. True when the player stands up at once.</summary>
    private bool SetPanelInfo()
    {
        // A monster's name comes as the key of a text, a player's as it is.
        var killer = GameSceneManager.Instance.localPlayer?.KillerName ?? "";
        m_killerText.Value = LuaCallCS.String1("Heaven_Desc44", Text(killer) is { Length: > 0 } name ? name : killer);
        bool pays = false, plain = false, canPayByItself = false, waits = false, risen = false;
        foreach (var way in Ways)
        {
            switch ((ReviveWay)way.ReviveType)
            {
                case ReviveWay.Wait:
                    waits = true;
                    risen = AddTimeRev(way);
                    break;
                case ReviveWay.Pay:
                    pays = true;
                    // PaysByItself looks for the same kind of way, so the toggle appears only on
                    // maps that have one.
                    canPayByItself |= way.RevivePointType == OnTheSpot;
                    AddCostRev(way);
                    break;
                case ReviveWay.Plain:
                    plain = true;
                    m_normalId = way.ID;
                    break;
            }
        }
        m_autoRecToggleIns.SetWithoutNotice(GameSettingManager.Instance.AutomaticResurrection);
        m_autoRecToggleIns.GameObject.SetActive(canPayByItself);
        _wait.SetActive(waits);
        m_CostBtn.GameObject.SetActive(pays);
        m_normalBtn.GameObject.SetActive(plain);
        m_btnGroup.SetActive(pays || plain);
        m_noBtnDes.SetActive(!pays && !plain);
        return risen;
    }

    private bool AddTimeRev(ReviveData way)
    {
        m_timeId = way.ID;
        m_Des.Value = Text(way.RevivePointType switch { OnTheSpot => "RevPoint1", AtTheNextPlace => "RevPoint3", _ => "RevPoint2" });
        m_piLaoText.Value = way.RevivePointType == AtTheNextPlace ? Text("RevPoint4") : "";
        var deaths = s_counts.GetValueOrDefault(GameSceneManager.Instance.mapId).num;
        // With the entries 3 and 20000 and a ReviveTime of 10000, a count of 2 waits 10 seconds, a
        // count of 3 or more waits 20. The division drops the remainder, so anything below 1000
        // gives 0 and revives at once.
        var milliseconds = way.DeathAddReviveTime is [var many, var longer, ..] && deaths >= many ? longer : way.ReviveTime;
        m_countDownTime = milliseconds / 1000;
        m_CountDownText.Value = $"{m_countDownTime}";
        if (m_countDownTime > 0) return false;
        Revive(m_timeId);
        return true;
    }

    private void AddCostRev(ReviveData way)
    {
        _costLabel.Value = Text(way.RevivePointType == OnTheSpot ? "RevPoint6" : "RevPoint7");
        m_CostText.GameObject.SetActive(way.ReviveConsume is { Count: > 0 });
        if (way.ReviveConsume is not [var kind, var currency, ..]) return;
        SetTextureToArray(m_costImg, kind == PaysWithMoney ? currency + FirstMoneyItem : currency);
        var price = GetCostReviveCoinNum(way);
        m_CostText.Value = $"{price}";
        m_CostText.Color = CheckCurrencyEnough(currency, price) ? GameColorDefine.DefaultColor : GameColorDefine.RedName;
        // This runs again on later deaths and changes of money. Without clearing, one click would
        // also run the older handlers with their older prices.
        m_CostBtn.Clicked.Clear();
        m_CostBtn.Clicked.Add(() =>
        {
            if (CheckCurrencyEnough(currency, price)) SinglePanelManger.Instance.ShowConsumeNotBindNoticePanel(GetCostNum(currency, price), () => Revive(way.ID));
            else
            {
                CallScript("GetItemWayManger", "show", currency);
                CallScript("GameSettingData", "SetNotAutomaticResurrection");
            }
        });
    }

    /// <summary>The price rises with each time that the player pays.</summary>
    private static int GetCostReviveCoinNum(ReviveData way)
    {
        if (way.AddConsume is [_, _, var column, ..])
        {
            using var counts = LuaConfigManager.Instance.GetCfg("VariantDataSetInfo");
            var step = 1 + Convert.ToInt32(counts?["costReviveNum"] ?? 0);
            // A costReviveNum of 4 asks for row 5. If there is none, the row that MaxTime of row 1
            // names is used, so the price stays at that row's. If that is missing too, the fixed
            // price below applies. The third entry of AddConsume picks the column.
            if ((ReviveAddData.Get(step) ?? ReviveAddData.Get(ReviveAddData.Get(1)?.MaxTime ?? 0)) is { } row) return column == 2 ? row.ReviveAdd2 : row.ReviveAdd1;
        }
        return way.ReviveConsume is [_, _, var price, ..] ? price : 0;
    }

    /// <summary>Whether the player has paid, or is asked to, without opening the panel.</summary>
    private bool PaysByItself()
    {
        if (!GameSettingManager.Instance.AutomaticResurrection) return false;
        if (Ways.FirstOrDefault(way => way.ReviveType == (int)ReviveWay.Pay && way.RevivePointType == OnTheSpot) is not { ReviveConsume: [_, var currency, ..] } way) return false;
        var price = GetCostReviveCoinNum(way);
        if (!CheckCurrencyEnough(currency, price))
        {
            CallScript("GameSettingData", "SetNotAutomaticResurrection");
            // False sends LocalPlayerDead on to the panel, where a player who is short of money
            // can still take another way.
            return false;
        }
        SinglePanelManger.Instance.ShowConsumeNotBindNoticePanel(GetCostNum(currency, price), () =>
        {
            Revive(way.ID);
            LuaConfigManager.Instance.ShowPopupText(LuaCallCS.String1("zdfh_desc04", price));
        });
        return true;
    }

    private void OnClickAutoRecToggle(bool isOn) => CallScript("GameSettingData", isOn ? "SetDoAutomaticResurrection" : "SetNotAutomaticResurrection");

    private static void Revive(int way) => NetSender.Instance.SendRequestRevive(way);

    /// <summary>
    /// The table is fetched and disposed for each call. A missing table or function is passed over
    /// without an error.
    /// </summary>
    private static void CallScript(string table, string function, params ReadOnlySpan<object?> arguments)
    {
        using var script = LuaConfigManager.Instance.GetCfg(table);
        script?.Get<LuaFunction>(function)?.Call(arguments);
    }
}
