namespace Mirad;

/// <summary>The player's killer, and the ways of revival that the map offers: waiting, paying, or immediately for free.</summary>
public sealed partial class LocalDeadPanel : BattleUIScene
{
    private const string Site = "Panel/Panel/bgBox/PanelSite/";
    private const int OnTheSpot = 2, AtTheNextPlace = 4, RememberedMaps = 3, EffectOrder = 102;
    private const int FewestSecondsToRetry = 3;

    private enum ReviveWay { Wait = 1, Pay = 2, Plain = 3 }

    [Child("Panel")] private readonly GameObject m_uiPanel = null!;
    [Child("Panel")] private readonly ClipPlayer m_animation = null!;
    [Child("Panel/vfx")] private readonly Transform m_vfxTrans = null!;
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

    private VFXBase? m_vfx;
    private ReviveCount reviveCount;
    private int m_countDownTime, m_timeId, m_normalId;

    /// <summary>Already false while it is closing.</summary>
    private bool _isOpen;

    /// <summary>True if the player is dead and this death was counted. It is reported again if the server refuses the revival.</summary>
    private bool _isDead;
    private PendingAnswer _revival;

    /// <summary>Seconds until the automatic payment is tried again after a refusal.</summary>
    private int _payAgainIn;

    private static GameSceneManager Scene => GameSceneManager.Instance;

    protected override void InitBattleUI()
    {
        _title.Value = Text("BranchAuto2814");
        _noButtonText.Value = Text("BranchAuto2815");
        _normalLabel.Value = Text("RevPoint5");
        _toggleLabel.Value = Text("zdfh_desc01");
        if (GetChildComponent<Text>("Panel/Panel2/TheOmen/Toggle1/Label") is { } omen)
            omen.Value = Text("BranchAuto2857");
        m_autoRecToggleIns.Changed.Add(OnClickAutoRecToggle);
        m_normalBtn.Clicked.Add(NormalBtnClicked);
        m_closeBtn.Clicked.Add(CloseDeadPanel);
        m_uiPanel.SetActive(false);
    }

    public void LocalPlayerDead()
    {
        // Also reported when the server refuses the revival.
        _revival = default;
        // The same death may be reported several times.
        if (_isOpen && m_countDownTime >= 1 || IsAskedToPay) return;
        // What was just refused isn't requested again at once: the player sees the panel.
        var isRefused = _isDead;
        if (isRefused) _payAgainIn = FewestSecondsToRetry;
        else CountDeath();
        if ((isRefused || !CheckNeedAutoRev()) && !SetPanelInfo(isRefused ? FewestSecondsToRetry : IsAskedToPay ? 1 : 0)) OpenDeadPanel();
    }

    /// <summary>Also called by the button that remains after the panel was closed.</summary>
    public void OpenDeadPanel()
    {
        if (_isOpen) return;
        _isOpen = true;
        BattleUIManager.Instance.ShowRebornButton(false);
        m_uiPanel.SetActive(true);
        PlayAnimation(m_animation, PanelShow, false, force: true);
        m_vfx = PlayVFX("Prefabs/VFX/UI/Fx_UI_Challenge_Lose_Nostar", m_vfxTrans, order: EffectOrder);
        SFXManager.Instance.Play2DSound("*juqingbenshibai");
    }

    public void LocalPlayerReborn()
    {
        CloseDeadPanel();
        CancelPayment();
        (m_countDownTime, _payAgainIn, _isDead, _revival) = (0, 0, false, default);
        BattleUIManager.Instance.ShowRebornButton(false);
    }

    public override void SecondUpdate()
    {
        if (!GameSceneManager.IsOnTheWay && _revival.IsOverdue) LocalPlayerDead();
        if (_payAgainIn > 0 && --_payAgainIn == 0 && !_revival.IsAwaited) CheckNeedAutoRev();
        // A payment may be refused, so the free way waits for the answer.
        if (m_countDownTime < 1 || IsAskedToPay || _revival.IsAwaited) return;
        m_CountDownText.Value = $"{--m_countDownTime}";
        if (m_countDownTime == 0) Revive(m_timeId);
    }

    private void CloseDeadPanel()
    {
        if (!_isOpen) return;
        _isOpen = false;
        BattleUIManager.Instance.ShowRebornButton(true);
        StopVFX(ref m_vfx);
        PlayAnimation(m_animation, PanelShow, true, () => m_uiPanel.SetActive(_isOpen), force: true);
    }

    /// <summary>Counts the deaths per map. The count is kept when the player leaves the map and enters it again.</summary>
    private void CountDeath()
    {
        _isDead = true;
        var counts = BattleManager.Instance.SavaReviveCount;
        if (!counts.ContainsKey(Scene.mapId) && counts.Count >= RememberedMaps) counts.Clear();
        var window = WaysOf(ReviveWay.Wait).Select(static way => way.DeathAddReviveTime is [_, _, var seconds, ..] ? seconds : 0).DefaultIfEmpty()
            .Max();
        counts[Scene.mapId] = reviveCount = counts.GetValueOrDefault(Scene.mapId).Died(LuaScriptManager.GetInstance().serverTime, window);
    }

    /// <summary>Fills the panel. True if the player is revived immediately.</summary>
    private bool SetPanelInfo(int fewestSeconds)
    {
        // For a monster, the name is the key of a text; for a player, it is the name itself.
        var killer = Scene.localPlayer?.KillerName ?? "";
        m_killerText.Value = killer == "" ? "" : LuaCallCS.String1("Heaven_Desc44", Text(killer) is { Length: > 0 } name ? name : killer);
        RefreshCost();
        foreach (var way in WaysOf(ReviveWay.Plain)) AddFreeRev(way);
        AutoRecToggle(GameSettingManager.Instance.AutomaticResurrection);
        var (pays, plain, wait) = (WaysOf(ReviveWay.Pay).Any(), WaysOf(ReviveWay.Plain).Any(), WaysOf(ReviveWay.Wait).LastOrDefault());
        m_autoRecToggle.SetActive(PaidOnTheSpot != null);
        m_CostBtn.GameObject.SetActive(pays);
        m_normalBtn.GameObject.SetActive(plain);
        m_btnGroup.SetActive(pays || plain);
        m_noBtnDes.SetActive(!pays && !plain);
        _wait.SetActive(wait != null);
        return wait != null && AddTimeRev(wait, fewestSeconds);
    }

    private bool AddTimeRev(ReviveData cfg, int fewestSeconds)
    {
        m_timeId = cfg.ID;
        m_Des.Value = RevivalPlace(cfg.RevivePointType);
        m_piLaoText.Value = cfg.RevivePointType == AtTheNextPlace ? Text("RevPoint4") : "";
        var milliseconds = cfg.DeathAddReviveTime is [var many, var longer, ..] && reviveCount.num >= many ? longer : cfg.ReviveTime;
        m_countDownTime = Math.Max(milliseconds / 1000, fewestSeconds);
        m_CountDownText.Value = $"{m_countDownTime}";
        if (m_countDownTime > 0) return false;
        Revive(m_timeId);
        return true;
    }

    private static string RevivalPlace(int pointType) => (pointType, Scene.currentMapAI) switch
    {
        (OnTheSpot, _) => Text("RevPoint1"),
        (AtTheNextPlace, _) => Text("RevPoint3"),
        (_, EMapAI.TheSeaOfDemons) => RevivalFloor("TheSeaOfDemonsManager", "emzh_desc14"),
        (_, EMapAI.ColdWindForest) => RevivalFloor("ColdWindForestManager", "hfsl_desc14"),
        _ => Text("RevPoint2"),
    };

    private const int UnknownFloor = -1;

    private static string RevivalFloor(string script, string key) =>
        ScriptTables.Ask(script, "GetRevFloor", UnknownFloor) is not UnknownFloor and var floor ? LuaCallCS.String1(key, floor) : "";

    private void AddFreeRev(ReviveData cfg) => m_normalId = cfg.ID;

    private void NormalBtnClicked() => Revive(m_normalId);

    private static IEnumerable<ReviveData> WaysOf(ReviveWay kind) =>
        (Scene.mapsettingData?.ReviveID ?? []).Select(ReviveData.Get).OfType<ReviveData>().Where(way => way.ReviveType == (int)kind);

    /// <returns>False if another tap has already asked for it, or if the player was revived meanwhile or has left the map, because the question
    /// about the price may still be open.</returns>
    private bool Revive(int way)
    {
        if (m_destroyed || !_isDead || _revival.IsAwaited) return false;
        _revival = PendingAnswer.Await();
        NetSender.Instance.SendRequestRevive(way);
        return true;
    }
}
